#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueJigsawFrame.h"

#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"

namespace Dialogue {
namespace {

constexpr SIZE kUsualTileSize{512, 288};
constexpr double kUsualSubtitleRatio = 0.85;

// Tiles are named by the index of their line.
bool CompareFramesByName(IYWElement* first, IYWElement* second) {
    return TextToInt(GetElementName(first)) <= TextToInt(GetElementName(second));
}

}  // namespace

CDialogueJigsawFrame::CDialogueJigsawFrame(IYWElement* window, const CompositionEvents& events)
    : CDialogueComposition(window, {L"JigsawFrame", L"PicLoadErrTipFrm", L"PicLoadErrTipErrorMessage"}, kJigsaw, events.onShared),
      m_events(events),
      m_previewButton(window, L"Btn_Preview"),
      m_previewLabel(window, L"Btn_Preview_Text"),
      m_scrollView(Get(), L"DialoguePicScrollView"),
      m_panel(Get(), L"DialoguePicFrm") {
    if (const auto stack = QueryFor<IYWStackPanel>(m_panel.Get())) stack->SetSortProxy(CompareFramesByName);
    m_panel.ListenToMessage(YWM_SIZECHANGED, [this](const tagBaseArg&) {
        UpdatePreviewControls();
        return false;
    });

    // The button and its label act as one.
    m_previewButton.WhenClicked([this] { SetFitted(m_previewButton.GetCheck()); });
    m_previewLabel.WhenClicked([this] { SetFitted(!m_previewButton.GetCheck()); });
    const auto onHover = [this](bool inside) {
        m_previewButton.SetHotState(inside);
        m_previewLabel.SetTextColor(inside ? kAccent : kLight);
    };
    m_previewButton.WhenHovered(onHover);
    m_previewLabel.WhenHovered(onHover);
    Reset();
}

void CDialogueJigsawFrame::Reset() {
    m_tileSize = kUsualTileSize;
    m_editable = true;
    SetLineList(nullptr, kUsualSubtitleRatio);
}

void CDialogueJigsawFrame::SetVideoSize(SIZE video) {
    m_tileSize = kUsualTileSize;
    if (IsBitmapSize(video.cx, video.cy)) m_tileSize.cy = video.cy * m_tileSize.cx / video.cx;
}

void CDialogueJigsawFrame::SetLineList(LineList lines, double subtitleRatio) {
    ForgetShare();  // it is of the picture that these lines replace
    m_alive.Renew();
    m_tiles.clear();
    m_lines = std::move(lines);
    m_subtitleRatio = subtitleRatio > 0 ? std::min(subtitleRatio, 1.0) : 0;
    SetFitted(false);
}

void CDialogueJigsawFrame::ChangePicList(size_t index, bool picked) {
    const Line line = FindLine(index);
    if (!line || picked == m_tiles.contains(index)) return;
    SetFitted(false);
    if (picked) AddTile(index, line);
    ScrollToTile(index);
    if (!picked) m_tiles.erase(index);
    TellBusy();
}

void CDialogueJigsawFrame::ShowSinglePicture(IQKBuffer* picture, uint32_t timeMs) {
    m_tiles.clear();
    AddTile(0, std::make_shared<DialogueItemInfo>(DialogueItemInfo{.startTime = timeMs, .picture = CComPtr<IQKBuffer>(picture)}));
}

void CDialogueJigsawFrame::RefreshBufferItem() {
    for (auto& [index, tile] : m_tiles)
        if (tile.GetPiece().line->pictureKind == PictureKind::InMemory) tile.LoadPicture();
}

// Only the first tile of an empty stack shows its whole picture.
void CDialogueJigsawFrame::AddTile(size_t index, const Line& line) {
    const JigsawPiece piece{line, m_tiles.empty()};
    const auto onLoaded = [this, index](bool shown) { OnPictureLoaded(index, shown); };
    auto& tile = m_tiles.try_emplace(index, m_panel.Get(), piece, m_tileSize, m_subtitleRatio, onLoaded).first->second;
    tile.SetName(std::to_wstring(index).c_str());
    if (m_panel.Get()) m_panel.Get()->LayoutNow();
    tile.LoadPicture();
}

void CDialogueJigsawFrame::ScrollToTile(size_t index) {
    m_scrollView.ScrollTo(0, m_tiles.at(index).GetLayoutRect().top);
}

void CDialogueJigsawFrame::OnPictureLoaded(size_t index, bool shown) {
    TellBusy();
    if (shown) return;
    ShowTip(kLoadFailedText);
    // Later, since the line may still be on its way to being picked, and unpicking ends the tile.
    zv_async::PostTask(m_alive.Guard([this, index] { m_events.onLoadFailed(index); }));
}

void CDialogueJigsawFrame::TellBusy() {
    m_events.onBusy(std::ranges::any_of(m_tiles, [](const auto& entry) { return entry.second.IsLoading(); }));
}

// The fitted view shows the whole stack at once, and is only for looking.
void CDialogueJigsawFrame::SetFitted(bool fitted) {
    const double view = m_scrollView.GetSize().cy, stack = m_panel.GetSize().cy;
    m_previewButton.SetCheck(fitted);
    m_previewLabel.SetText(fitted ? L"1:1原大" : L"适应屏幕");
    for (auto& [index, tile] : m_tiles) tile.SetZoom(fitted && stack > view ? view / stack : 1);
    SetEditable(m_editable);
}

void CDialogueJigsawFrame::SetEditable(bool editable) {
    m_editable = editable;
    for (auto& [index, tile] : m_tiles) tile.SetExpandable(editable && !m_previewButton.GetCheck());
    UpdatePreviewControls();
}

void CDialogueJigsawFrame::UpdatePreviewControls() {
    const bool enabled = m_editable && (m_previewButton.GetCheck() || m_panel.GetSize().cy > m_scrollView.GetSize().cy);
    m_previewButton.Enable(enabled);
    m_previewLabel.Enable(enabled);
}

void CDialogueJigsawFrame::ShowPreviewControls(bool show) {
    m_previewButton.SetHidden(!show);
    m_previewLabel.SetHidden(!show);
}

void CDialogueJigsawFrame::GeneratePicture() {
    std::vector<JigsawPiece> pieces;
    for (const auto& [index, tile] : m_tiles) pieces.push_back(tile.GetPiece());
    m_pipeline.Start(ComposeJigsaw(pieces, m_tileSize, m_subtitleRatio), pieces.empty() ? 0 : pieces[0].line->startTime / 1000);
}

}  // namespace Dialogue
