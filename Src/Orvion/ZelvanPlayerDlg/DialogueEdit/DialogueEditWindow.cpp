#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditWindow.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/FrameBitmap.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Controls/Images/Pictures.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueHeadFrame.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueMiddlePicFrame.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueShareBar.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueTextFrame.h"

namespace Dialogue {
namespace {

constexpr const wchar_t* kWindowProperty = L"DIALOGUEEDIT_DLG_IYWWIN";
constexpr LONG kDragStrip = 42;

// Empty for a bitmap without pixels.
std::string BitmapToBmpFile(IYWBitmap& bitmap) {
    constexpr int kFileHeader = 14, kInfoHeader = 40;
    LONG width = 0, height = 0;
    void* pixels = nullptr;
    bitmap.GetWidth(&width);
    bitmap.GetHeight(&height);
    bitmap.GetPixels(&pixels);
    if (!pixels || !IsBitmapSize(width, std::abs(int64_t{height}))) return {};

    const int size = width * std::abs(height) * 4, start = kFileHeader + kInfoHeader;
    constexpr int kOnePlaneOf32Bits = 1 | 32 << 16;
    const int32_t header[] = {start + size, 0, start, kInfoHeader, width, -std::abs(height), kOnePlaneOf32Bits, 0,
                              size,         0, 0,     0,           0};
    static_assert(2 + sizeof header == kFileHeader + kInfoHeader);
    return std::string("BM")
        .append(reinterpret_cast<const char*>(header), sizeof header)
        .append(static_cast<char*>(pixels), size);
}

// Over the player's middle, but on its screen. On a small one the stack and the list of lines get less room.
RECT PlaceOver(HWND player) {
    RECT around, screen = base::GetWindowWorkArea(player);
    GetWindowRect(player, &around);
    return FitInto(base::ResizeRect(Util::YW::DPI::UnscaleRECT(around), kEditorSize), Util::YW::DPI::UnscaleRECT(screen));
}

}  // namespace

struct CDialogueEditWindow::Frames {
    Frames(IYWElement* window, std::function<void()> onRetry)
        : closeButton(window, L"Btn_Close"),
          head(window, [this](Mode mode) { SwitchTab(mode); }),
          middle(window, {.onBusy = [this](bool busy) { share.EnableGenerate(!busy); },
                          .onLoadFailed = [this](size_t index) { text.List().ChangeLinePick(index, false); },
                          .onShared = [this](const ShareResult& result) { share.Active().SetShareInfo(result); }}),
          text(
              window, [this](size_t index, bool picked) { middle.OnLinePickChanged(index, picked); }, std::move(onRetry)),
          share(window, {.onGenerate = [this] { Generate(); },
                         .onShareFailed = [this] { OnShareFailed(); },
                         .onReEdit = [this] { SetEditable(true); }}) {}

    void SwitchTab(Mode mode) {
        text.List().SetMode(mode);
        middle.SwitchTab(mode);
        share.SetShareMode(mode);
    }
    void SetEditable(bool editable) {
        head.ShowResultTitle(!editable);
        middle.Active().SetEditable(editable);
        text.Enable(editable);
    }
    // Locked first, since it may fail at once.
    void Generate() {
        SetEditable(false);
        middle.Generate();
    }
    void OnShareFailed() {
        SetEditable(true);
        middle.Active().ShowCaptureFailedTip();
    }
    void Reset() {
        head.SelectTab(Mode::Jigsaw);
        middle.Reset();
        text.Reset();
        share.Reset();
        SetEditable(true);
    }

    CQJYWPlainButton closeButton;
    CDialogueHeadFrame head;
    CDialogueMiddlePicFrame middle;
    CDialogueTextFrame text;
    CDialogueBottomShareFrame share;
};

CDialogueEditWindow::CDialogueEditWindow(Events events) : m_events(std::move(events)) {}

CDialogueEditWindow::~CDialogueEditWindow() {
    DestroyWindow();
}

bool CDialogueEditWindow::Init() {
    if (m_pWnd) return true;
    if (!CreateFromLayout(business::GetZelvanPlayerDlgHwnd(), kEditorLayout)) return false;
    m_pWnd->EnableD2D(TRUE);  // as the player's own window
    ZV_SetPlayerSubWindow(PlayerSubWindow::QuoteEditor, m_hWnd);
    SetPropW(m_hWnd, kWindowProperty, static_cast<IYWWnd*>(m_pWnd));
    ModifyStyle(WS_CHILD, WS_POPUP);
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    m_frames = std::make_unique<Frames>(m_pWnd, m_events.onRetry);
    m_frames->closeButton.WhenClicked([this] { OnUserClose(); });
    ListenWindowEvents();
    return true;
}

void CDialogueEditWindow::OnDestroy() {
    m_presence = Presence::Closed;
    m_frames.reset();
    RemovePropW(m_hWnd, kWindowProperty);
    ZV_SetPlayerSubWindow(PlayerSubWindow::QuoteEditor, nullptr);
    m_others.reset();
}

void CDialogueEditWindow::ResetData() {
    m_data.reset();
    m_dragPoint.reset();
    m_aspect = 1;
    m_frames->Reset();
    m_framePicture->Clear();
}

void CDialogueEditWindow::Show() {
    m_presence = Presence::Shown;
    SetRect(PlaceOver(business::GetZelvanPlayerDlgHwnd()));
    UseMarginsForLines(GetSize().cx < kEditorSize.cx);
    ShowWindow(SW_SHOW);
    m_others.emplace(/*owner=*/nullptr, m_hWnd);
    ReportExposure(L"dialogue_photo");
}

// On a small screen the lines get the empty places at the left of both halves, but not the share bar's.
void CDialogueEditWindow::UseMarginsForLines(bool narrow) {
    CQJYWFrame(m_pWnd, L"EditorContent").SetMargin({narrow ? -52 : 0, 0, 0, 0});
    CQJYWFrame(m_pWnd, L"DialogueDivider").SetHidden(narrow);
    m_frames->text.SetMargin(narrow ? RECT{-36, 0, 0, 90} : RECT{});
    m_frames->text.List().SetMargin(narrow ? RECT{0, kLineListMargin.top, 0, 0} : kLineListMargin);
}

void CDialogueEditWindow::SetTemporarilyHidden(bool hidden) {
    if (hidden && m_presence == Presence::Shown) {
        m_presence = Presence::TemporarilyHidden;
        ShowWindow(SW_HIDE);
    } else if (!hidden && m_presence == Presence::TemporarilyHidden) {
        Show();
    }
}

bool CDialogueEditWindow::OnUserClose() {
    if (std::exchange(m_presence, Presence::Closed) == Presence::Closed) return false;
    ResetData();
    m_others.reset();
    ShowWindow(SW_HIDE);
    m_events.onClosed();
    return false;
}

void CDialogueEditWindow::SetVideo(SIZE size, uint32_t positionMs) {
    if (IsBitmapSize(size.cx, size.cy)) m_aspect = static_cast<double>(size.cy) / size.cx;
    m_frames->middle.Jigsaw().SetVideoSize(size);
    m_openPosition = positionMs;
}

void CDialogueEditWindow::ResetTextLoading() {
    m_frames->text.SetState(CDialogueTextFrame::State::Loading);
}

void CDialogueEditWindow::SetDialogueInfo(const std::shared_ptr<DialogueInfoData>& data) {
    m_frames->text.SetState(data ? CDialogueTextFrame::State::Loaded : CDialogueTextFrame::State::Failed);
    if (!data) return;
    m_data = data;
    ApplyFramePicture();
    m_frames->middle.SetLineList(data->items, data->subtitleRatio);
    m_frames->text.List().ResetDataInfo(data->items, data->currentIndex);
    // The user may have gone on with the video's picture alone meanwhile.
    m_frames->SetEditable(true);
    m_frames->share.Active().SetState(CDialogueShareBar::State::Generate);
}

void CDialogueEditWindow::SetPosterPhotoInfo(const DialoguePosterPhotoInfo& info) {
    m_frames->middle.Poster().SetPosterPhotoInfo(info);
}

void CDialogueEditWindow::SelectTab(Mode mode) {
    m_frames->head.SelectTab(mode);
}

// The bare background drags the window, and keys do nothing.
bool CDialogueEditWindow::PreMessage(IYWElement* source, const tagBaseArg& message) {
    return message.id == YWM_KEYDOWN || (message.id == YWM_HITTEST && GetElementName(source) == L"dialogueRootPanel");
}

bool CDialogueEditWindow::OnMessage(IYWElement*, const tagBaseArg& message) {
    const POINT point = GetMessagePoint(message);
    switch (message.id) {
        case YWM_LBUTTONDOWN:
            if (point.y < GetRect().top + kDragStrip) m_dragPoint = point;
            break;
        case YWM_MOUSEMOVE:
            if (!m_dragPoint) break;
            SetPosition(GetRect().left + point.x - m_dragPoint->x, GetRect().top + point.y - m_dragPoint->y);
            m_dragPoint = point;
            break;
        case YWM_LBUTTONUP: m_dragPoint.reset(); break;
        case YWM_COMMAND: OnCommand(FrameCommand{static_cast<UINT>(message.arg[0])}, message.arg[1]); break;
    }
    return false;
}

void CDialogueEditWindow::OnCommand(FrameCommand command, INT_PTR object) {
    if (command == FrameCommand::TakePicture) {
        TakeFramePicture(object ? reinterpret_cast<IQKBuffer*>(object)->GetContent() : std::string_view());
    } else if (command == FrameCommand::TakeRawPicture && object) {
        if (const std::string file = BitmapToBmpFile(*reinterpret_cast<IYWBitmap*>(object)); !file.empty())
            TakeFramePicture(file);
    } else if (command == FrameCommand::ShowGenerating) {
        m_frames->share.Active().SetState(CDialogueShareBar::State::Generating);
    }
}

void CDialogueEditWindow::TakeFramePicture(std::string_view picture) {
    if (!picture.empty()) m_framePicture->SetContent(picture.data(), picture.size());
    if (const auto backdrop = FindElement<IZVBlurImageStatic>(m_pWnd, L"ZVBlurImageStatic")) {
        const auto [width, height] = kEditorSize;  // the picture covers the window
        const bool isWider = m_aspect < static_cast<double>(height) / width;
        backdrop->SetBlurSize(isWider ? static_cast<LONG>(height / m_aspect) : width,
                              isWider ? height : static_cast<LONG>(m_aspect * width));
        backdrop->SetBlurSigma(30, 30);
        backdrop->SetMargins(0, 100, 0, 100);
        backdrop->SetImage(m_framePicture);
    }
    ApplyFramePicture();
}

// The picture and the lines arrive in either order.
void CDialogueEditWindow::ApplyFramePicture() {
    CDialogueMiddlePicFrame& middle = m_frames->middle;
    middle.Poster().SetLocalPicBuffer(m_framePicture);
    if (!m_data) {
        middle.Jigsaw().ShowSinglePicture(m_framePicture, m_openPosition);
        m_frames->share.Active().SetState(CDialogueShareBar::State::Generate);
    } else if (m_data->currentIndex < m_data->items->size()) {
        const Line& current = (*m_data->items)[m_data->currentIndex];
        if (current && current->pictureKind == PictureKind::InMemory) current->picture = m_framePicture;
        middle.Jigsaw().RefreshBufferItem();
    }
}

}  // namespace Dialogue
