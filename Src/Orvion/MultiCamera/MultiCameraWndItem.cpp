/*
 * Builds one tile of a camera strip from a fixed layout and keeps it in step with a camera record,
 * two picture loads and the mouse. SetData writes the name and starts both loads; their callbacks
 * later set the corner picture or pick, through SetLoadState, the frame that shows. Clicks and
 * finished thumbnails go to the owner, which is held by reference and has to outlive the tile.
 * Selection and hover meet in UpdateTitleColor.
 */
#include "Src/Orvion/MultiCamera/MultiCameraWndItem.h"

#include "Client/Scribo/Log.h"
#include "Client/YW/Colors.h"

namespace {

constexpr DWORD kTitle = 0xFFFFFFFF, kMarkedTitle = kAccent, kNote = 0xFF7F8385;

// clang-format off
constexpr ElementLayout kLayout{.name = L"LiveCamera", .anchor = Anchor::Center, .size = {156, 136}, .margin = {0, 0, 10, 0}, .children = {
    {.kind = Kind::StackPanel, .name = L"cameraBody", .margin = {0, 12, 0, 0}, .fillParent = true, .cursor = L"hand", .takesMouse = true, .children = {
        {.name = L"imgMovieBg", .size = {156, 86}, .background = {.color = 0xFF1F1F1F}, .children = {
            {.name = L"frm_data", .fillParent = true, .children = {
                {.kind = Kind::ImageStatic, .name = L"imgMovie", .margin = {0, 0, 0, 1}, .fillParent = true},
                {.kind = Kind::ImageStatic, .name = L"cornerPic", .anchor = Anchor::TopRight, .margin = {0, 4, 4, 0}, .autoWidth = true,
                 .autoHeight = true},
                {.kind = Kind::ImageStatic, .name = L"highLightPic", .anchor = Anchor::TopRight, .autoWidth = true, .autoHeight = true,
                 .text = L"platformres:ctrlbar_btn\\multicamera\\pic_sel.svg", .hidden = true},
            }},
            {.name = L"frm_loading", .anchor = Anchor::Center, .size = {80, 40}, .hidden = true, .children = {
                {.kind = Kind::AnimatedPicture, .anchor = Anchor::TopCenter, .size = {20, 20}, .text = L"sysres:Common/loading.gif"},
                {.kind = Kind::Static, .anchor = Anchor::BottomCenter, .autoWidth = true, .autoHeight = true, .text = L"正在加载...", .textColor = kNote},
            }},
            {.name = L"frm_loadfail", .anchor = Anchor::Center, .size = {60, 50}, .hidden = true, .children = {
                {.anchor = Anchor::TopCenter, .size = {36, 30}, .background = {.image = L"platformres:progress_slider\\loadfail.svg"}},
                {.kind = Kind::Static, .anchor = Anchor::BottomCenter, .autoWidth = true, .autoHeight = true, .text = L"加载失败", .textColor = kNote},
            }},
        }},
        {.kind = Kind::Static, .name = L"titile", .anchor = Anchor::Center, .size = {156, 0}, .margin = {0, 2, 0, 0}, .autoHeight = true,
         .textColor = kTitle, .font = {9, L"Microsoft YaHei"}, .textAlign = 1, .endEllipsis = true},
    }},
}};
// clang-format on

}  // namespace

CMultiCameraWndItem::CMultiCameraWndItem(IYWElement* panel, size_t number, IMultiCameraItemCallback& owner) : m_owner(owner) {
    m_root.CreateFromLayout(panel, kLayout);
    // The number makes siblings from the same layout distinct: 3 gives "frm_3". The inner names
    // repeat in each tile, so lookups start from this tile's own root.
    m_root.SetName(FormatText(L"frm_%d", number).c_str());
    m_title.Attach(m_root.Get(), L"titile");
    m_thumbnail.Attach(m_root.Get(), L"imgMovie");
    m_corner.Attach(m_root.Get(), L"cornerPic");
    if (m_corner.Get()) m_corner.Get()->SetScaling(TRUE, 2);

    m_body.Attach(m_root.Get(), L"cameraBody");
    m_body.WhenHovered([this](bool inside) {
        m_hovered = inside;
        UpdateTitleColor();
    });
    // A click only tells the owner. The mark moves when SetSelected is called, so a refused choice
    // leaves the tile as it was.
    m_body.ListenToMessage(YWM_CLICK, [this](const tagBaseArg&) {
        if (!m_selected) m_owner.OnItemSelected(m_camera);
        return false;
    });
}

// The index is kept for OnPicReady, which reports the value held when the picture arrives, not the
// one at the start of the load.
void CMultiCameraWndItem::SetData(int index, const LiveCameraRecord& camera) {
    m_index = index;
    m_camera = camera;
    m_title.SetText(camera.name);
    m_title.SetTooltip(camera.name);
    const bool hasBadge = camera.cornerState == 1 || camera.cornerState == 2;
    m_corner.SetHidden(!hasBadge);
    if (hasBadge && camera.cornerPictureUrl.IsEmpty()) LogError(L"没有直播角标图片");
    // This slot gets no element, so the callback sets the picture itself. The thumbnail's slot
    // gets its element, and that callback deals only with the state.
    m_cornerSlot.Load(nullptr, camera.cornerPictureUrl, [this](const CString& file) { m_corner.SetPicture(file); });

    // A tile that already shows a picture skips the loading frame on a refresh. After a failure,
    // or at first, it goes back to Loading.
    if (m_loadState != LoadState::Picture) SetLoadState(LoadState::Loading);
    if (camera.pictureUrl.IsEmpty()) LogError(L"没有直播视角图片");
    m_thumbnailSlot.Load(m_thumbnail.Get(), camera.pictureUrl, [this](const CString& file) {
        // An empty file name means that the load failed. That hides a former picture too, since it
        // lives in "frm_data".
        SetLoadState(file.IsEmpty() ? LoadState::Failed : LoadState::Picture);
        if (!file.IsEmpty()) m_owner.OnPicReady(m_index);
    });
}

// Exactly one of the three frames is visible after this. The corner and highlight pictures are
// children of "frm_data", so they too are unseen while the tile loads or has failed.
void CMultiCameraWndItem::SetLoadState(LoadState state) {
    m_loadState = state;
    CQJYWFrame(m_root.Get(), L"frm_loading").SetHidden(state != LoadState::Loading);
    CQJYWFrame(m_root.Get(), L"frm_loadfail").SetHidden(state != LoadState::Failed);
    CQJYWFrame(m_root.Get(), L"frm_data").SetHidden(state != LoadState::Picture);
}

void CMultiCameraWndItem::SetSelected(bool selected) {
    m_selected = selected;
    CQJYWFrame(m_root.Get(), L"highLightPic").SetHidden(!selected);
    UpdateTitleColor();
}

void CMultiCameraWndItem::UpdateTitleColor() {
    m_title.SetTextColor(m_selected || m_hovered ? kMarkedTitle : kTitle);
}
