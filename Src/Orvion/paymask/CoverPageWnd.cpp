#include "Src/Orvion/paymask/CoverPageWnd.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerSlideButton.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Windows/Cursor.h"

namespace {

constexpr LONG kInCorner = 10, kBelowTitleBar = 52;
constexpr const wchar_t* kCloseImage = L"platformres:minipay\\close.png";

// clang-format off
constexpr ElementLayout kContent{.fillParent = true, .children = {
    {.name = L"defaultBG", .anchor = Anchor::All, .background = {.color = 0xFF000000}, .hidden = true},
    {.name = L"frmBrowser", .anchor = Anchor::All},
    {.kind = Kind::Button, .name = L"close", .anchor = Anchor::TopRight, .size = {25, 25},
     .images = {kCloseImage, kCloseImage, kCloseImage}, .cursor = L"hand", .hidden = true},
}};
// clang-format on

constexpr WebBrowserOptions kBrowser{
    .frame = L"frmBrowser", .framework = {.embedType = 35}, .webView2 = {.embedType = 30023, .loadingBackground = 0}};

}  // namespace

CCoverPageWnd::CCoverPageWnd(IPlayerWindow& player, const Identity& identity)
    : COverlayWnd(player, identity.window, PlaceOverPlayer, identity.subWindow), m_identity(identity) {}

bool CCoverPageWnd::Recreate() {
    DestroyWindow();
    return EnsureWindow();
}

void CCoverPageWnd::OnCreate() {
    ModifyStyle(0, WS_CLIPSIBLINGS | WS_CLIPCHILDREN | WS_SYSMENU | WS_THICKFRAME | WS_MINIMIZEBOX | WS_MAXIMIZEBOX);
    if (const auto root = BuildLayout(m_pWnd, kContent)) root->SetName(m_identity.rootFrame);
    m_background.Attach(m_pWnd, L"defaultBG");
    m_closeButton.Attach(m_pWnd, L"close");
    m_closeButton.WhenClicked([this] { OnCloseButton(); });
}

void CCoverPageWnd::OnDestroy() {
    m_pageMessages.RemoveAllListeners();
    m_browser.reset();
    Show(false);
    COverlayWnd::OnDestroy();
}

// WebView2 has a native window, which a see-through owner would not show.
void CCoverPageWnd::CreateBrowser(bool useWebView2, std::vector<HostMethod> methods) {
    m_pageMessages.RemoveAllListeners();
    m_browser.reset();
    SetTransparent(!useWebView2);
    m_browser = CreateWebBrowser(m_pWnd, kBrowser, useWebView2, std::move(methods), this);
    m_browser->ShowWebkit(SW_SHOWNOACTIVATE);
    if (useWebView2 || !m_browser->IsCreated()) return;
    m_pageMessages.AddElement(m_browser->GetElement());
    m_pageMessages.AddMessage(m_browser->GetElement(), YWM_MOUSEENTER, [](IYWElement*, const tagBaseArg&) {
        SetCursor(LoadCursorW(nullptr, IDC_ARROW));
        return false;
    });
}

void CCoverPageWnd::Show(bool show) {
    if (!m_pWnd || show == IsWanted()) return;
    LogInfo(L"[info]bShow=%d", show);
    m_drag.End();
    SetWanted(show);
    OnCovers(show);
    m_player.SetCover(m_identity.cover, IsWanted());
}

void CCoverPageWnd::ShowWithPlayer() {
    if (IYWWnd* player = m_player.GetFrameworkWindow()) player->Show(SW_SHOW);
    business::BringZelvanDlgPopupWindowNotTopMost(m_player.GetHwnd());
    if (m_player.GetView().IsMiniOrFullScreen()) ShowCursor(TRUE);  // the video hides a pointer that rests
    Show(true);
}

// The title bar has the button that closes the player in the same corner.
void CCoverPageWnd::FollowView() {
    m_closeButton.SetMargin({0, HasTitleBarAbove() ? kBelowTitleBar : kInCorner, kInCorner, 0});
    COverlayWnd::FollowView();
}

// The player lets go of the media control before its windows end.
void CCoverPageWnd::TellMediaCtrl(bool pageShown) {
    if (const CComPtr<ICtrl> media = ZV_GetMainMediaCtrl()) media->SetOverlayPageShown(pageShown);
}

// The pointer.

bool CCoverPageWnd::OnMessage(IYWElement*, const tagBaseArg& message) {
    if (message.id == YWM_MOUSEMOVE) FollowPointer();
    return false;
}

void CCoverPageWnd::OnPageMouse(YWMessage message, POINT) {
    if (message == YWM_MOUSEMOVE) FollowPointer();
    m_drag.TakePageMouse(message);
}

// Where the title bar floats over the video, it has to come through the page.
bool CCoverPageWnd::HasTitleBarAbove() const {
    const PlayerView& view = m_player.GetView();
    return (view.highQuality || view.IsMiniOrFullScreen()) && !HidesTitleBar();
}

void CCoverPageWnd::FollowPointer() {
    POINT pointer = GetCursorPoint();
    Util::YW::DPI::UnscalePOINT(pointer);
    if (!HasMovedFar(pointer, m_lastPointer)) return;
    if (!HasTitleBarAbove() || !m_player.GetView().onScreen || !GetActiveWindow()) return;
    if (IPlayerBars* bars = m_player.Find<IPlayerBars>()) bars->RaiseTopBar();
    if (ICtrl* media = m_player.GetMediaCtrl()) media->NotifyMouseActivity();
    if (IRightSlideButton* button = m_player.Find<IRightSlideButton>()) button->RaiseSlideButton();
}
