#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialoguePosterFrame.h"

#include "Client/Pictra/Bitmaps.h"
#include "Client/YW/Framework.h"

namespace Dialogue {
namespace {

constexpr int kPrintScale = 2;

// A larger copy of an element of the poster.
CComPtr<IYWFrame> Enlarge(IYWElement* poster, const wchar_t* name, IYWElement* parent, ElementLayout copy) {
    const CQJYWFrame twin(poster, name);
    const SIZE size = twin.GetSize();
    const RECT margin = twin.GetMargin();
    copy.size = {size.cx * kPrintScale, size.cy * kPrintScale};
    copy.margin = {margin.left * kPrintScale, margin.top * kPrintScale, margin.right * kPrintScale, margin.bottom * kPrintScale};
    copy.opacity = twin.GetOpacity();
    copy.hidden = twin.IsHidden();
    const CComPtr<IYWFrame> element = BuildLayout(parent, copy);
    const auto picture = QueryFor<IYWImageStatic>(element), twinPicture = QueryFor<IYWImageStatic>(twin.Get());
    if (picture && twinPicture) {
        CComPtr<IYWImage> image;
        twinPicture->GetImageObject(&image);
        picture->SetImageObject(image);
    }
    return element;
}

Picture RenderFrameToBitmap(IYWFrame* frame) {
    const OwnTexture texture(Util::YW::PrintFrame(frame));
    TextureLock lock;
    if (!texture || !LockTextureBitsEx(texture.get(), &lock, 0)) return {};
    const auto* const pixels = static_cast<const uint32_t*>(lock.bmBits);
    Picture picture{lock.bmWidth, lock.bmHeight, {pixels, pixels + lock.bmWidth * lock.bmHeight}};
    UnlockTextureBits(texture.get(), 0, 1);
    return picture;
}

}  // namespace

CDialoguePosterFrame::CDialoguePosterFrame(IYWElement* window, ShareCallback onShared)
    : CDialogueComposition(window, {L"PosterFrame", L"PosterPicLoadErrTipFrm", L"PosterPicLoadErrTipFrmErrorMessage"}, kPoster,
                           std::move(onShared)),
      m_pictures(window, Get()),
      m_text(Get()) {
    Reset();
}

void CDialoguePosterFrame::Reset() {
    SetLineList(nullptr);
    m_text.ResetStyle();
    m_pictures.Reset();
    SetEditable(true);
}

// Lines that are picked for the jigsaw may make the font step down; the user's size comes back with the poster.
void CDialoguePosterFrame::SetEditMode(Mode mode) {
    if (mode == Mode::Poster)
        m_text.SetStyle(PosterText::FontSize, m_savedFontSize);
    else
        m_savedFontSize = m_text.GetStyle(PosterText::FontSize);
}

void CDialoguePosterFrame::SetLineList(LineList lines) {
    ForgetShare();
    m_lines = std::move(lines);
    m_picked.clear();
    m_text.Clear();
}

// The list of lines keeps the picks within the poster's limits.
void CDialoguePosterFrame::ChangeTextList(size_t index, bool picked) {
    const Line line = FindLine(index);
    if (!line) return;
    if (picked) {
        m_picked.insert(index);
        if (line->text != kNoSubtitleText) m_text.AddLine(index, line->text);
    } else {
        m_picked.erase(index);
        m_text.RemoveLine(index);
    }
}

void CDialoguePosterFrame::SetEditable(bool editable) {
    m_pictures.SetEditable(editable);
    m_text.ShowStyleButtons(editable);
}

void CDialoguePosterFrame::GeneratePicture() {
    CQJYWFrame preview;
    BuildBigPreview(preview);
    const UINT seconds = m_picked.empty() ? 0 : FindLine(*m_picked.begin())->startTime / 1000;
    m_pipeline.Start(RenderFrameToBitmap(preview.Get()), seconds);
}

// The picture is a print of the poster's elements, built once more at twice their size.
void CDialoguePosterFrame::BuildBigPreview(CQJYWFrame& preview) const {
    const SIZE size = CQJYWFrame(Get(), L"PicShowFrm").GetSize();
    if (!preview.CreateFromLayout(
            Get(), {.name = L"BigPicShowFrame", .size = {size.cx * kPrintScale, size.cy * kPrintScale}, .hidden = true}))
        return;
    const auto box = Enlarge(Get(), L"PicWholeFrm", preview.Get(), {.anchor = Anchor::Center});
    for (const wchar_t* layer : {L"poster_picbuf_show", L"poster_pic_show", L"poster_pic_show_cover"})
        Enlarge(Get(), layer, box, {.kind = Kind::ImageStatic, .fillParent = true});
    Enlarge(Get(), L"Quota_Image", preview.Get(), {.kind = Kind::ImageStatic, .anchor = Anchor::TopLeft});
    CQJYWFrame lines(BuildLayout(preview.Get(), {.kind = Kind::StackPanel, .anchor = Anchor::BottomLeftToRight}));
    m_text.BuildLines(lines, kPrintScale);
}

}  // namespace Dialogue
