/*
 * Runs the poster's picture area: sources become thumbnails in a strip, and the chosen one is
 * shown in a box that covers the poster's square and can be enlarged, dimmed and dragged. New
 * sources lead to ResetPicScroll, which rebuilds the strip, selects the first thumbnail and
 * scrolls back to the start. A selection or a move of the size slider ends in ShowSelected, which
 * loads the picture, sizes the box and centres it. Brightness only changes the opacity of a cover
 * over the picture. Handlers hold `this`, so the objects must stay where they were made.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PosterPictures.h"

#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Edition.h"
#include "Windows/Desktop.h"

namespace Dialogue {

// The texts and range of one slider. PercentSlider's handler keeps a reference to its row, so a
// row has to outlive the slider, as the constants below do.
struct PercentSlider::Row {
    const wchar_t *frame, *titleName, *valueName, *sliderName;
    const wchar_t *title, *leftIcon, *rightIcon;
    int least, most;
    const wchar_t* report;
};

namespace {

// The step is a thumbnail's width plus its right margin, 77 + 13 = 90; change them together, or
// scrolling stops in the middle of a thumbnail.
constexpr LONG kThumbnailSide = 70, kThumbnailStep = 90;
constexpr int kThumbnailsInView = 6;

// clang-format off
constexpr ElementLayout kThumbnail{.name = L"frm_single_poster_pic", .anchor = Anchor::TopLeft, .size = {77, 80}, .margin = {0, 0, 13, 0}, .children = {
    {.name = L"frm_Album_pic", .anchor = Anchor::TopLeft, .size = {kThumbnailSide, kThumbnailSide}, .margin = {0, 6, 0, 0}, .children = {
        {.name = L"frm_whole_Album_pic", .anchor = Anchor::Center, .size = {kThumbnailSide, kThumbnailSide}, .children = {
            {.kind = Kind::ImageStatic, .name = L"single_pic", .fillParent = true},
            {.kind = Kind::ImageStatic, .name = L"single_pic_cover", .fillParent = true, .text = DIALOGUE_PICTURE(L"defaultpic.svg")},
        }},
        {.kind = Kind::Control, .name = L"pic_btn_ctrl", .fillParent = true, .cursor = L"hand"},
    }},
    {.kind = Kind::ImageStatic, .name = L"pic_border", .anchor = Anchor::TopLeft,
     .margin = {0, 6, 0, 0}, .text = DIALOGUE_PICTURE(L"border.svg"), .mouseTransparent = true},
    {.kind = Kind::ImageStatic, .name = L"pic_choose", .anchor = Anchor::TopRight, .size = {14, 14},
     .text = DIALOGUE_PICTURE(L"brn_selected_after.svg"), .mouseTransparent = true},
}};

constexpr PercentSlider::Row kBrightness{
    L"BrightnessSliderFrm", L"DialogueTextTitleName", L"DialogueImageBrightnessValue", L"Frame_BrightnessVolumeSliderBar",
    L"亮度", DIALOGUE_PICTURE(L"icon_lighten.svg"), DIALOGUE_PICTURE(L"icon_darken.svg"), 0, 100, L"调节亮度"};
// The size starts at 100, since anything smaller would no longer cover the poster.
constexpr PercentSlider::Row kPictureSize{
    L"ImageSizeSliderFrm", L"DialogueTextTitleName2", L"DialogueImageSizeValue", L"Frame_ImageSizeVolumeSliderBar",
    L"图片大小", DIALOGUE_PICTURE(L"zoomIn.svg"), DIALOGUE_PICTURE(L"zoomOut.svg"), 100, 150, L"调节图片大小"};

void BuildSlider(IYWElement* frame, const PercentSlider::Row& row) {
    BuildLayout(frame, {.fillParent = true, .children = {
        {.kind = Kind::Static, .name = row.titleName, .anchor = Anchor::TopLeft, .text = row.title, .textColor = kLight, .font = {9, kFace}},
        {.kind = Kind::Static, .name = row.valueName, .anchor = Anchor::TopRight, .textColor = kLight, .font = {9, kFace}, .textAlign = 2},
        {.kind = Kind::ImageStatic, .anchor = Anchor::TopLeft, .size = {14, 14}, .margin = {0, 25, 0, 0}, .text = row.leftIcon},
        {.kind = Kind::ImageStatic, .anchor = Anchor::TopLeft, .size = {14, 14}, .margin = {100, 25, 0, 0}, .text = row.rightIcon},
        {.kind = Kind::Slider, .name = row.sliderName, .anchor = Anchor::TopLeft,
         .size = {77, 14}, .margin = {20, 25, 0, 0}, .style = L"BrightnessSliderHorizen"},
    }});
}
// clang-format on

}  // namespace

// The shorter side becomes exactly `side` and the longer one follows: 1920x1080 with side 70 gives
// 124x70. Multiplying before dividing keeps the proportions in whole numbers.
SIZE CalcPicCoverSize(SIZE picture, LONG side) {
    if (picture.cx <= 0 || picture.cy <= 0) return {};
    return picture.cx > picture.cy ? SIZE{side * picture.cx / picture.cy, side} : SIZE{side, side * picture.cy / picture.cx};
}

// The square may be covered only after a download, when the picture's natural size is known, so
// `picture` and `box` are held by reference and must live as long as a load can still end.
void CDialogueNetworkImage::Show(const PosterSource& source, CQJYWImageStatic& picture, CQJYWFrame& box, LONG side, int percent) {
    const auto coverSquare = [&picture, &box, side, percent] {
        const SIZE size = CalcPicCoverSize(picture.GetNaturalSize(), side);
        if (size != SIZE{}) box.SetSize(size.cx * percent / 100, size.cy * percent / 100);
    };
    if (source.frame) {
        // A photo still on its way would otherwise resize the box for the wrong picture when it
        // arrives.
        m_download.Cancel();
        picture.SetPictureBuffer(source.frame);
        return coverSquare();
    }
    m_download.Load(nullptr, source.url, [&picture, coverSquare](const CString& file) {
        if (file != picture.GetPicture()) picture.SetPicture(file);  // the size slider asks for the same one again and again
        coverSquare();
    });
}

CDialoguePosterPicItem::CDialoguePosterPicItem(IYWElement* strip, PosterSource source, std::function<void()> onClick)
    : m_source(std::move(source)) {
    CreateFromLayout(strip, kThumbnail);
    m_box.Attach(Get(), L"frm_whole_Album_pic");
    m_picture.Attach(Get(), L"single_pic");
    m_control.Attach(Get(), L"pic_btn_ctrl");
    m_control.WhenClicked(std::move(onClick));
    m_control.WhenHovered([this](bool inside) { UpdateLook(inside); });
    m_image.Show(m_source, m_picture, m_box, kThumbnailSide);
    UpdateLook(false);
}

void CDialoguePosterPicItem::SetSelected(bool selected) {
    m_selected = selected;
    UpdateLook(false);
}

void CDialoguePosterPicItem::UpdateLook(bool hovered) {
    // Lowering the cover's opacity from 180 to 1 lets the picture show clearly.
    CQJYWFrame(Get(), L"single_pic_cover").SetOpacity(m_selected || hovered ? 1 : 180);
    for (const wchar_t* mark : {L"pic_choose", L"pic_border"}) CQJYWFrame(Get(), mark).SetHidden(!m_selected);
}

PercentSlider::PercentSlider(IYWElement* poster, const Row& row, std::function<void()> onMoved) : m_frame(poster, row.frame) {
    BuildSlider(m_frame.Get(), row);
    m_label.Attach(m_frame.Get(), row.valueName);
    m_slider.Attach(m_frame.Get(), row.sliderName);
    m_slider.SetRange(row.least, row.most);
    m_slider.WhenMoved([this, &row, onMoved](int percent) {
        kPoster.ReportClick(row.report);
        SetPercent(percent);
        onMoved();
    });
}

void PercentSlider::SetPercent(int percent) {
    m_slider.SetPos(percent);
    m_label.SetText(FormatText(L"%d%%", percent).c_str());
}

PosterPictures::PosterPictures(IYWElement* window, IYWElement* poster)
    : m_view(poster, L"PicShowFrm"),
      m_box(poster, L"PicWholeFrm"),
      m_dragTip(window, L"image_can_drag_tips_frm"),
      m_strip(poster, L"frm_all_scroll"),
      m_thumbnailPanel(poster, L"frm_inner_pic_collection"),
      m_framePicture(poster, L"poster_picbuf_show"),
      m_photo(poster, L"poster_pic_show"),
      m_cover(poster, L"poster_pic_show_cover"),
      m_scrollView(poster, L"scroll_pic_collection"),
      m_left(poster, L"btn_more_left"),
      m_right(poster, L"btn_more_right"),
      m_brightness(poster, kBrightness, [this] { ApplyBrightness(); }),
      m_size(poster, kPictureSize, [this] { ShowSelected(); }) {
    m_left.WhenClicked([this] { ScrollStrip(-kThumbnailsInView); });
    m_right.WhenClicked([this] { ScrollStrip(kThumbnailsInView); });
    ListenToDrag();
}

void PosterPictures::Reset() {
    m_frame.Release();
    m_photoUrls.clear();
    // The sources are gone by now, so this empties the strip, hides both pictures and cancels a
    // running download.
    ResetPicScroll();
    m_brightness.SetPercent(100);
    ApplyBrightness();
    ShowDragTip(false);
}

void PosterPictures::SetLocalPicBuffer(IQKBuffer* frame) {
    m_frame = frame;
    ResetPicScroll();
}

void PosterPictures::SetPosterPhotoInfo(const DialoguePosterPhotoInfo& info) {
    m_photoUrls.clear();
    // Null entries are skipped, but `info.photos` itself must be set.
    for (const auto& photo : *info.photos)
        if (photo) m_photoUrls.push_back(photo->url);
    ResetPicScroll();
}

void PosterPictures::SetEditable(bool editable) {
    m_editable = editable;
    // Ends a drag in progress, as mouse moves would otherwise go on shifting the picture.
    m_dragPoint.reset();
    m_strip.SetHidden(!editable);
    m_brightness.SetHidden(!editable);
    m_size.SetHidden(!editable);
}

void PosterPictures::ResetPicScroll() {
    m_thumbnails.clear();
    const auto add = [this](PosterSource source) {
        // The index is taken before the thumbnail is added, so it equals its place: a video frame
        // gets 0 and the photos then start at 1. A deque doesn't move its items when one is added
        // at the end, which their handlers rely on.
        m_thumbnails.emplace_back(m_thumbnailPanel.Get(), std::move(source), [this, index = m_thumbnails.size()] {
            if (index > 0) kPoster.ReportClick(L"选择非默认海报");
            SelectPosterPic(index);
        });
    };
    if (m_frame) add({.frame = m_frame});
    for (const CString& url : m_photoUrls) add({.url = url});
    // Needed although SelectPosterPic resets the size too: it does so only when the index changes,
    // and 0 may be selected already.
    m_size.SetPercent(100);
    SelectPosterPic(0);
    ScrollStrip(-m_firstInView);
}

void PosterPictures::ScrollStrip(int way) {
    // With 15 thumbnails `last` is 9: from 0, one page right leads to 6 and an offset of 540; the
    // next is cut from 12 to 9 and hides the right arrow. Up to six thumbnails give 0 and hide
    // both arrows.
    const int last = std::max(static_cast<int>(m_thumbnails.size()) - kThumbnailsInView, 0);
    m_firstInView = std::clamp(m_firstInView + way, 0, last);
    m_scrollView.ScrollTo(m_firstInView * kThumbnailStep, 0);
    m_left.SetHidden(m_firstInView == 0);
    m_right.SetHidden(m_firstInView == last);
}

void PosterPictures::SelectPosterPic(size_t index) {
    // Choosing the same one again keeps its size. The reset must come before ShowSelected, which
    // reads the slider.
    if (std::exchange(m_selected, index) != index) m_size.SetPercent(100);
    for (size_t other = 0; other < m_thumbnails.size(); ++other) m_thumbnails[other].SetSelected(other == index);
    ShowSelected();
}

// In the middle again, wherever it was dragged.
void PosterPictures::ShowSelected() {
    const PosterSource* const source = m_selected < m_thumbnails.size() ? &m_thumbnails[m_selected].GetSource() : nullptr;
    m_framePicture.SetHidden(!source || !source->frame);
    m_photo.SetHidden(!source || source->frame);
    m_box.SetMargin({});
    if (!source) return m_image.Cancel();
    m_image.Show(*source, source->frame ? m_framePicture : m_photo, m_box, kPosterSide, m_size.GetPercent());
}

void PosterPictures::ApplyBrightness() {
    constexpr int kDarkest = 220;
    // Brightness 100 gives 220 - 220 = 0, raised to 1; 50 gives 110, and 0 gives the darkest, 220.
    m_cover.SetOpacity(std::max(kDarkest - m_brightness.GetPercent() * kDarkest / 100, 1));
}

void PosterPictures::ListenToDrag() {
    const auto on = [this](YWMessage id, std::function<void(POINT)> handler) {
        m_box.ListenToMessage(id, [handler](const tagBaseArg& message) {
            handler(GetMessagePoint(message));
            return false;
        });
    };
    on(YWM_LBUTTONDOWN, [this](POINT point) {
        ShowDragTip(false);
        if (m_editable) m_dragPoint = point;
    });
    on(YWM_MOUSEMOVE, [this](POINT point) {
        if (!m_dragPoint) return;
        MovePicture(point.x - m_dragPoint->x, point.y - m_dragPoint->y);
        // Each message counts from the one before, so MovePicture gets small steps and not the
        // whole way.
        m_dragPoint = point;
    });
    on(YWM_LBUTTONUP, [this](POINT) { m_dragPoint.reset(); });
    m_box.WhenHovered([this](bool inside) { ShowDragTip(inside && m_editable); });
}

// The box is centred with its margins, so it moves by half of them. It never uncovers the poster.
void PosterPictures::MovePicture(LONG dx, LONG dy) {
    // A box 400 wide in a view 300 wide starts at -50. Dragging 10 to the right makes the left
    // margin 20, which puts the box at (300 - 400 - 20) / 2 + 20 = -40. A step that would leave a
    // gap on either axis is undone as a whole.
    const RECT margin = m_box.GetMargin();
    m_box.SetMargin({margin.left + 2 * dx, margin.top + 2 * dy, 0, 0});
    const RECT box = m_box.GetLayoutRect();
    const SIZE view = m_view.GetSize();
    if (box.left > 0 || box.top > 0 || box.right < view.cx || box.bottom < view.cy) m_box.SetMargin(margin);
}

void PosterPictures::ShowDragTip(bool show) {
    constexpr LONG kBesidePointer = 10;
    m_dragTip.SetHidden(!show);
    if (!show) return;
    POINT pointer = GetCursorPoint();
    // From screen to window coordinates, then out of the DPI scaling, since the margin is set in
    // unscaled units.
    ScreenToClient(m_box.GetHostHwnd(), &pointer);
    Util::YW::DPI::UnscalePOINT(pointer);
    m_dragTip.SetMargin({pointer.x + kBesidePointer, pointer.y, 0, 0});
}

}  // namespace Dialogue
