#include "Src/Include/Browser/PageFullScreen.h"

#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Windows/Neighbours.h"

namespace {

constexpr ElementLayout kLayout{.kind = Kind::Window,
                                .name = L"WebkitFullscreenDlg",
                                .size = {1024, 768},
                                .minSize = {300, 160},
                                .background = {.color = 0xFF000000}};
constexpr UINT kSettleTimer = 263;

HWND WindowOf(IYWElement* element) {
    HWND window = nullptr;
    element->GetHwnd(&window);
    return window;
}

}  // namespace

CPageFullScreen::CPageFullScreen(IYWFrame* home, IYWWebkit* page) : m_home(home), m_page(page) {
    if (CreateFromLayout(nullptr, kLayout)) ModifyStyle(WS_CAPTION | WS_THICKFRAME, WS_POPUP);
    // A question, the client's agreement and the quote page open over the player, where this window would hide them.
    m_hub.On(L"SetInfo_OnShowModalWindow", [this](const CString& shows) {
        if (shows == L"1") Leave();
    });
    for (const wchar_t* window : {L"LegalAgreementConfirmDlgWillAppear", L"OnOpenDialogueWebBrowser"})
        m_hub.On(window, [this] { Leave(); });
}

// Once more when the window has settled: the taskbar does not always give way at the first try.
void CPageFullScreen::Enter() {
    SetTimeout(kSettleTimer, 400);
    FollowHomeWindow();
    FillMonitor();
}

// This window has no owner and lies over everything, so nothing else would take it away with the page's own window.
void CPageFullScreen::FollowHomeWindow() {
    const auto home = Util::YW::WindowFromHandle(WindowOf(m_home));
    m_homeMessages.RemoveAllListeners();
    if (!home) return;
    m_homeMessages.AddElement(home);
    for (const YWMessage id : {YWM_WINDOWSHOWN, YWM_SIZED})
        m_homeMessages.AddMessage(home, id, [this](IYWElement*, const tagBaseArg& message) {
            if (message.arg[0] == (message.id == YWM_SIZED ? SIZE_MINIMIZED : FALSE)) Leave();
            return false;
        });
}

void CPageFullScreen::FillMonitor() {
    WINDOWPLACEMENT home;
    if (!m_pWnd || !GetWindowPlacement(WindowOf(m_home), &home)) return;
    const RECT area = GetNearestMonitorRect(home.rcNormalPosition);
    ShowWindow(SW_SHOW);
    SwitchToThisWindow(m_hWnd, TRUE);
    SetFocus(m_hWnd);
    // A change of size is what makes the page lay itself out anew.
    for (const int less : {1, 0}) {
        SetWindowPos(m_hWnd, HWND_TOPMOST, area.left, area.top, Width(area) - less, Height(area) - less, SWP_SHOWWINDOW);
        UpdateWindow(m_hWnd);
    }
    MovePageTo(m_pWnd);
}

void CPageFullScreen::Leave() {
    KillTimer(kSettleTimer);
    ShowWindow(SW_HIDE);
    if (m_hWnd && WindowOf(m_page) == m_hWnd) MovePageTo(m_home);
}

void CPageFullScreen::MovePageTo(IYWFrame* parent) {
    if (WindowOf(m_page) != WindowOf(parent)) parent->AddChild(m_page, -1);
    m_page->AfterMove();
    parent->UpdateLayout();
}
