#include "Src/Orvion/CtrlBar/CtrlWndTopController.h"

#include "Client/Keyway/Login.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Orvion/CtrlBar/TopBarLayout.h"
#include "Windows/Messages.h"

namespace {

constexpr LONG kBarHeight = 40, kHighQualityHeight = 48;
constexpr const wchar_t* kLoginSink = L"CChannelMgrFrame::CZelvanAppLoginEvent";

class MouseCheck final : public IUnknownImpl<IMouseMessageCheckCallBack> {
public:
    explicit MouseCheck(std::function<bool(POINT)> movesWindow) : m_movesWindow(std::move(movesWindow)) {}
    HRESULT CheckMouseMessage(int x, int y, BOOL* drags) override {
        if (drags) *drags = m_movesWindow({x, y});
        return S_OK;
    }

private:
    const std::function<bool(POINT)> m_movesWindow;
};

}  // namespace

// clang-format off
const CCtrlWndController::Twin CCtrlWndTopController::kTwin{
    .side = BarSide::Top,
    .window = {.kind = Kind::Popup, .name = L"CtrlWndTopWindow", .size = {1000, kBarHeight}, .transparent = true},
    .highQualityWindow = {.kind = Kind::Popup, .name = L"ZelvanHighQualityTopWindow", .size = {300, kHighQualityHeight},
                          .transparent = true, .children = {{.name = L"TopCtrlContainer", .fillParent = true}}},
    .registration = {PlayerSubWindow::TopBar, {5, 5, 5, 0}, {5, 5, 5, 5, 0, 0, 0, 0}},
    .container = L"TopCtrlContainer",
    .area = L"Top",
    .sinkName = L"CCtrlWndTopController::CCtrlEvent"};
// clang-format on

CCtrlWndTopController::~CCtrlWndTopController() {
    Destroy();
}

void CCtrlWndTopController::Create(IYWWnd* playerWindow) {
    if (m_root) return;
    zv_meta::yw::UIElement builder(TopBar::kLayout);
    if (!builder.Build(nullptr)) return;
    m_buttons.Attach(builder.GetRoot());
    m_title.Attach(builder.GetRoot());
    Start(playerWindow, builder.GetRoot());
    ListenToDrag();
    CloseOnF4(playerWindow);
}

void CCtrlWndTopController::Destroy() {
    if (CZelvanAppLoginEvent::DispEventUnadvise() == S_OK) CheckUnadvise(kLoginSink);
    if (const HWND window = std::exchange(m_mouseChecked, nullptr)) {
        if (const auto service = CreateSibling<IMainModuleService>()) service->UnregisterMouseCheck(window);
    }
    m_mouse.RemoveAllListeners();
    m_buttons.Release();
    m_title.Release();
    End();
}

void CCtrlWndTopController::OnStartUp() {
    if (CZelvanAppLoginEvent::DispEventAdvise(CreateSibling<ILogin>()) == S_OK) CheckAdvise(kLoginSink);
}

void CCtrlWndTopController::OnBarWindowCreated(HWND window) {
    const auto service = CreateSibling<IMainModuleService>();
    if (!service) return;
    m_mouseChecked = window;
    service->RegisterMouseCheck(window, MakeCounted<MouseCheck>([this](POINT point) { return MovesWindowAt(point); }));
}

void CCtrlWndTopController::OnModeChanged() {
    m_buttons.SetLook(IsFullScreen() ? TopBarLook::FullScreen : IsCompact() ? TopBarLook::Compact : TopBarLook::Normal);
    m_title.SetCompact(IsCompact());
    if (!IsCompact() && m_mediaCtrl && CanDownload()) m_buttons.SetVisible(CommandId::Download, true);
}

void CCtrlWndTopController::OnBarShown(bool shown) {
    if (business::UseHighQualityPlayer()) return;
    business::SetCommonInfo(L"UpdateDanmuTop", FormatText(L"%d", shown ? GetBarSize().cy : 0).c_str());
}

void CCtrlWndTopController::Relayout() {
    if (!m_root) return;
    const LONG height = IsBarInWindow() ? kBarHeight : kHighQualityHeight;
    PlaceBarWindow(height, height);
    const LONG width = Util::YW::DPI::UnscaleX(Width(IsFloating() && !IsBarInWindow() ? GetVideoArea() : GetHostRect()));
    m_root->BeginUpdate();
    m_buttons.Arrange(width, TopBarTitle::kLeastRoom);
    m_root->EndUpdate();
    m_title.Layout();
}

bool CCtrlWndTopController::CanDownload() const {
    LONG playType = PLAYTYPE_NONE;
    m_mediaCtrl->GetPlayType(&playType);
    return playType != PLAYTYPE_LIVE && playType != PLAYTYPE_LOCAL;
}

void CCtrlWndTopController::OnCommandEnabledChanged(CommandId command, bool enabled) {
    m_buttons.SetEnabled(command, enabled);
}

void CCtrlWndTopController::OnCommandCheckChanged(CommandId command, bool checked) {
    m_buttons.SetChecked(command, checked);
}

void CCtrlWndTopController::OnCommandVisibleChanged(CommandId command, bool visible) {
    if (command == CommandId::TitleText)
        m_title.Show(visible);
    else if (m_buttons.SetVisible(command, visible))
        Relayout();
}

void CCtrlWndTopController::OnTextChanged(CommandId command, const CString& text) {
    if (command == CommandId::TitleText) m_title.SetText(text);
    if (command == CommandId::Download) m_buttons[L"Btn_Download"].SetTooltip(text);
}

void CCtrlWndTopController::OnZelvanPlayerStatus(LONG status) {
    constexpr LONG kPlaying = 1;
    if (status == kPlaying) OnCommandVisibleChanged(CommandId::Download, CanDownload());
}

// The bar's free places and the title move the player, but not in full screen.
void CCtrlWndTopController::ListenToDrag() {
    m_mouse.AddElement(m_root);
    m_mouse.AddMessage(m_root, YWM_LBUTTONDOWN, [this](IYWElement* source, const tagBaseArg&) {
        if (IsCompact()) BringWindowToTop(GetPlayerHwnd());
        const IPlayerWindow* player = FindPlayerWindow();
        if (!player || IsFullScreen() || player->GetView().maximized || QueryFor<IYWButton>(source)) return false;
        const RECT window = GetHostRect();
        m_drag = Drag{.cursor = {}, .window = {window.left, window.top}};
        GetCursorPos(&m_drag->cursor);
        return false;
    });
    m_mouse.AddMessage(m_root, YWM_MOUSEMOVE, [this](IYWElement*, const tagBaseArg&) {
        if (GetKeyState(VK_LBUTTON) >= 0) m_drag.reset();
        if (!m_drag) return false;
        POINT cursor;
        GetCursorPos(&cursor);
        SetWindowPos(GetPlayerHwnd(), nullptr, m_drag->window.x + cursor.x - m_drag->cursor.x,
                     m_drag->window.y + cursor.y - m_drag->cursor.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        return true;
    });
    m_mouse.AddMessage(m_root, YWM_LBUTTONUP, [this](IYWElement*, const tagBaseArg&) {
        m_drag.reset();
        return false;
    });
    m_mouse.AddMessage(m_root, YWM_LBUTTONDBLCLK, [this](IYWElement* source, const tagBaseArg&) {
        if (IsFullScreen() || QueryFor<IYWButton>(source)) return false;
        m_drag.reset();
        m_buttons.Click(L"Btn_Max");
        return true;
    });
}

// The main module moves the mini player for a press there. The title and the buttons' panel are the bar's own matter.
bool CCtrlWndTopController::MovesWindowAt(POINT point) const {
    if (!IsCompact()) return false;
    CComPtr<IYWFrame> frame;
    frame.Attach(Util::YW::TopFrameFromPoint(point, m_window->GetWindow()));
    if (!frame || QueryFor<IYWButton>(frame) || QueryFor<IYWWnd>(frame)) return false;
    CComBSTR name;
    frame->GetName(&name);
    return CString(name) != L"RightPanel" && CString(name) != L"ctrl_program_name";
}
