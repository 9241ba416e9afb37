/*
 * Builds the player's top bar, arranges its buttons and title, and keeps a page that may draw the
 * bar in step with them. Command events go to the framework's buttons and title first and, where
 * the page needs them, on to m_page. The base class picks the window and the moment to show, and
 * calls back into OnModeChanged, Relayout and OnBarShown. The page is made when a page mode first
 * needs it, so its users check it for null. Presses on free places move the player, through the
 * drag handlers here or through the main module.
 */
#include "Src/Orvion/CtrlBar/CtrlWndTopController.h"

#include "Client/Keyway/Login.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/CtrlBar/TopBarLayout.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Windows/Messages.h"

namespace {

constexpr LONG kBarHeight = 40, kHighQualityHeight = 48, kMostExtension = 10'000;

// A page has no way to tell of this button; it is the first of the window's five.
RECT GuessMiniModeButton(const RECT& area) {
    // Offsets from the right and top edges in layout units, scaled before they meet the pixels of
    // the area. Without scaling, an area with right 1000 and top 0 gives 823, 4, 855, 36.
    RECT button{-177, 4, -145, 36};
    Util::YW::DPI::ScaleRECT(button);
    return {area.right + button.left, area.top + button.top, area.right + button.right, area.top + button.bottom};
}

class MouseCheck final : public IUnknownImpl<IMouseMessageCheckCallBack> {
public:
    explicit MouseCheck(std::function<bool(POINT)> movesWindow) : m_movesWindow(std::move(movesWindow)) {}
    HRESULT CheckMouseMessage(int x, int y, BOOL* drags) override {
        // Without a place for the answer the function is not asked at all.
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

CCtrlWndTopController::CCtrlWndTopController(IPlayerWindow& player, BarPopups& popups)
    : CCtrlWndController(kTwin, player, popups) {
    zv_meta::yw::UIElement builder(TopBar::kLayout);
    // If the layout cannot be built, the root stays null, and UpdateBarMode and Relayout then
    // return at once. Otherwise the root is set first, because the buttons, the title and the drag
    // listener all attach to it.
    if (!builder.Build(nullptr)) return;
    SetBarRoot(builder.GetRoot());
    m_buttons.Attach(m_root);
    m_title.Attach(m_root);
    ListenToDrag();
}

CCtrlWndTopController::~CCtrlWndTopController() {
    if (!m_mouseChecked) return;
    // The registered callback holds this controller's pointer and must not outlive it.
    if (IMainModuleService* service = GetSharedSibling<IMainModuleService>()) service->UnregisterMouseCheck(m_mouseChecked);
}

void CCtrlWndTopController::FollowView(const PlayerView& view, const PlayerView& before) {
    m_buttons[L"Btn_Max"].SetCheck(view.maximized);
    m_buttons[L"Btn_MiniMode"].SetCheck(IsCompact());
    if (view.topmost != before.topmost) m_buttons[L"Btn_Topmost"].SetCheck(view.topmost);
    CCtrlWndController::FollowView(view, before);
    // Comes after the base class, whose call may just have created the page.
    if (m_page && view.highQuality && view.IsLaidOutSince(before)) m_page->SetBtnCloseAndMinimizeHidden(view.panelDocked);
}

PageBar* CCtrlWndTopController::EnsurePageBar() {
    // The bar's own window is made first, even if the page is to stand in the high-quality window.
    // After the player has ended there is none, and the result is null.
    if (!m_page && EnsureBarWindow()) {
        // IPageBarOwner is a protected base, so the conversion has to be made here; make_unique
        // has no access to it.
        m_page = std::make_unique<CCtrlWndPXTopController>(m_player, m_popups, static_cast<IPageBarOwner&>(*this), m_buttons);
        m_page->Create();
        // The title may have arrived before there was a page, so the stored text is handed over
        // now.
        m_page->UpdateTitle(m_titleText);
    }
    return m_page.get();
}

// A page takes height back with a negative number.
void CCtrlWndTopController::OnSetExtendWndHeight(LONG height) {
    if (m_mode != CtrlBarMode::PageWindow) return;
    // The number is a change, not a new height: 200 makes a window of 240 units, and a later -200
    // brings back 40. The lower limit of -39 leaves the window one unit.
    m_extendHeight = std::clamp(m_extendHeight + height, 1 - kBarHeight, kMostExtension);
    Relayout();
}

void CCtrlWndTopController::CancelTopmost() {
    if (m_buttons.CancelTopmost() && m_page) m_page->UpdateButton(CommandId{});
}

void CCtrlWndTopController::OnUserClose() {
    m_title.Clear();
    if (m_page) m_page->PlayerClose();
}

bool CCtrlWndTopController::IsCompact() const {
    return m_player.GetView().IsMini() || m_player.GetView().mode == WindowMode::Tiny;
}

void CCtrlWndTopController::OnStartUp() {
    CZelvanAppLoginEvent::DispEventAdvise(CreateSibling<ILogin>(), L"CChannelMgrFrame::CZelvanAppLoginEvent");
}

void CCtrlWndTopController::OnBarWindowCreated(HWND window) {
    IMainModuleService* const service = GetSharedSibling<IMainModuleService>();
    // m_mouseChecked stays null without the service, so the destructor has nothing to take back.
    if (!service) return;
    m_mouseChecked = window;
    service->RegisterMouseCheck(window, m_player.GetHwnd(),
                                MakeCounted<MouseCheck>([this](POINT point) { return MovesWindowAt(point); }));
}

void CCtrlWndTopController::OnModeChanged() {
    // The control is tested before CanDownload, which uses it unchecked.
    if (!IsCompact() && m_mediaCtrl && CanDownload()) m_buttons.SetVisible(CommandId::Download, true);
    if (!m_page || m_player.GetView().highQuality) return;
    // The same number as CtrlBarMode::PageInDialog, yet the two cannot meet: that mode belongs to
    // the high-quality player, which has returned above. The page thus gets 0, 1 or 2 for the
    // modes and 3 for full screen.
    constexpr int kFullScreenMode = 3;
    if (!IsPageMode()) m_page->ChangeParent(nullptr);
    m_page->UpdatePlayerMode(m_fullScreen ? kFullScreenMode : static_cast<int>(m_mode));
}

// Danmu leave room for the classic player's floating bar.
void CCtrlWndTopController::OnBarShown() {
    PlaceMiniModeOffer();
    if (auto* neighbour = m_player.Find<IPageTopBarNeighbour>()) neighbour->OnPageTopBarShown(IsPageMode() && IsBarShown());
    if (!m_window || m_player.GetView().highQuality) return;
    // A visible bar 40 units high sends 40, a hidden one 0.
    business::SetCommonInfo(L"UpdateDanmuTop", FormatText(L"%d", m_window->IsWindowVisible() ? GetBarSize().cy : 0).c_str());
}

void CCtrlWndTopController::Relayout() {
    if (!m_root) return;
    const LONG height = IsBarInWindow() ? kBarHeight : kHighQualityHeight;
    // The extension counts in page mode alone but is kept through other modes. For a docked bar
    // the call does nothing, as there is no window to place.
    PlaceBarWindow(height + (IsPageMode() ? m_extendHeight : 0), height);
    // Taken after the window has its new width, because the shape is measured from the bar.
    const TopBarShape shape = GetShape();
    m_buttons.Arrange(shape);
    m_title.Arrange(shape);
    if (m_page) m_page->UpdatePlayerRect(CQJYWFrame(m_player.GetFrameworkWindow(), L"PlayerContainer").GetScreenRect());
    PlaceMiniModeOffer();
}

// The bubble under the mini-mode button of a page comes and goes with the bar.
void CCtrlWndTopController::PlaceMiniModeOffer() {
    if (auto* tip = m_player.GetView().highQuality ? m_player.Find<IDesktopPendantTip>() : nullptr)
        tip->SetAnchorRect(IsBarShown() ? GuessMiniModeButton(GetBarArea()) : RECT{});
}

TopBarShape CCtrlWndTopController::GetShape() const {
    TopBarShape shape{.width = GetBarSize().cx};
    // Full screen goes before compact. The panel's width matters just to a docked bar, which
    // shares the window with the panel.
    if (m_fullScreen)
        shape.look = TopBarLook::FullScreen;
    else if (IsCompact())
        shape.look = TopBarLook::Compact;
    else if (m_player.GetView().panelDocked && !IsFloating())
        shape.panelWidth = CQJYWFrame(m_player.GetFrameworkWindow(), L"RightPanelWrapper").GetSize().cx;
    return shape;
}

bool CCtrlWndTopController::CanDownload() const {
    // A type that is still PLAYTYPE_NONE counts as downloadable; live and local programmes do not.
    LONG playType = PLAYTYPE_NONE;
    m_mediaCtrl->GetPlayType(&playType);
    return playType != PLAYTYPE_LIVE && playType != PLAYTYPE_LOCAL;
}

void CCtrlWndTopController::OnCommandEnabledChanged(CommandId command, bool enabled) {
    m_buttons.SetEnabled(command, enabled);
    // The page gets the state the button ended up with, not the event's value.
    if (m_page && command == CommandId::Download) m_page->SetDownloadBtnEnable(m_buttons[L"Btn_Download"].IsEnabled());
}

void CCtrlWndTopController::OnCommandCheckChanged(CommandId command, bool checked) {
    m_buttons.SetChecked(command, checked);
    if (m_page) m_page->UpdateButton(command);
}

void CCtrlWndTopController::OnCommandVisibleChanged(CommandId command, bool visible) {
    if (command == CommandId::TitleText)
        m_title.Show(visible);
    else if (m_buttons.SetVisible(command, visible))
        Relayout();
    if (m_page && command == CommandId::Share) m_page->SetShareBtnEnable(visible);
}

void CCtrlWndTopController::OnTextChanged(CommandId command, const CString& text) {
    if (command == CommandId::TitleText) {
        m_title.SetText(m_titleText = text);
        if (m_page) m_page->UpdateTitle(text);
    }
    if (command == CommandId::Download) m_buttons[L"Btn_Download"].SetTooltip(text);
}

void CCtrlWndTopController::OnZelvanPlayerStatus(LONG status) {
    // Takes the way of an ordinary event, so that a button that appears or goes also leads to a
    // new layout.
    if (status == PLAYSTATE_PLAYING) OnCommandVisibleChanged(CommandId::Download, CanDownload());
}

// The bar's free places and the title move the player, but not in full screen.
void CCtrlWndTopController::ListenToDrag() {
    m_mouse.AddElement(m_root);
    m_mouse.AddMessage(m_root, YWM_LBUTTONDOWN, [this](IYWElement* source, const tagBaseArg&) {
        if (IsCompact()) BringWindowToTop(m_player.GetHwnd());
        // A press on a button is left to the button and starts no drag.
        if (!QueryFor<IYWButton>(source)) m_drag.Begin(GetCursorPoint());
        return false;
    });
    m_mouse.AddMessage(m_root, YWM_MOUSEMOVE, [this](IYWElement*, const tagBaseArg&) {
        // GetKeyState is negative while the button is down. The drag ends before Follow, so a
        // release this bar did not see does not leave the player hanging on the pointer.
        if (GetKeyState(VK_LBUTTON) >= 0) m_drag.End();
        m_drag.Follow(GetCursorPoint());
        return m_drag.IsOn();
    });
    m_mouse.AddMessage(m_root, YWM_LBUTTONUP, [this](IYWElement*, const tagBaseArg&) {
        m_drag.End();
        return false;
    });
    m_mouse.AddMessage(m_root, YWM_LBUTTONDBLCLK, [this](IYWElement* source, const tagBaseArg&) {
        if (m_fullScreen || QueryFor<IYWButton>(source)) return false;
        // The first press of the double click has begun a drag, which must end before the window
        // changes its size.
        m_drag.End();
        m_buttons.Click(L"Btn_Max");
        return true;
    });
}

// The main module moves the mini player for a press there. The title and the buttons' panel are the bar's own matter.
bool CCtrlWndTopController::MovesWindowAt(POINT point) const {
    if (m_mode != CtrlBarMode::FrameWindow) return false;
    CComPtr<IYWFrame> frame;
    // Attach takes over the returned reference without adding one, so the smart pointer releases
    // it once.
    frame.Attach(Util::YW::TopFrameFromPoint(point, m_window->GetWindow()));
    if (!frame || QueryFor<IYWButton>(frame) || QueryFor<IYWWnd>(frame)) return false;
    CComBSTR name;
    frame->GetName(&name);
    return CString(name) != L"RightPanel" && CString(name) != L"ctrl_program_name";
}
