/*
 * Moves a control bar of the player from one window to another as the view changes, and decides
 * when it shows. A change of mode runs from FollowView through UpdateBarMode, MakeHost and
 * PutBarInto, then to Relayout in the derived class; after that ShowBar settles visibility and the
 * hiding timer. The mode and the full-screen flag are the state everything else asks, so both are
 * set before a host is chosen. SetBarRoot has to come before the first view, because without a
 * root no host is made.
 */
#include "Src/Orvion/CtrlBar/CtrlWndController.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/CtrlBar/BarPopups.h"
#include "Src/YWWrapper/QJYWElement.h"

namespace {

constexpr UINT kCursorMs = 1000, kStartUpMs = 1000, kHideMs = 3000, kHighQualityHideMs = 5000;
constexpr DWORD kDockedColor = 0xFF2E2E36, kSolid = 0xFF000000, kClear = 0x00000000;

// High quality is tested first, so it wins even over mini mode. Full screen does not count here:
// UpdateBarMode keeps it apart in m_fullScreen, so that the bar can be in its own window and still
// be drawn by the page or the framework as the mode says.
CtrlBarMode FindBarMode(const PlayerView& view, const PlayProgram& program) {
    if (view.highQuality) return CtrlBarMode::PageInDialog;
    if (!view.IsMini()) return CtrlBarMode::FrameInDialog;
    const bool isLongVideo = business::UseMiniPlayerAsLongVideoPlayer() && !program.IsLive() && !program.IsLocal();
    return isLongVideo ? CtrlBarMode::PageWindow : CtrlBarMode::FrameWindow;
}

// A floating bar fades towards the video.
void SetBarBackground(IYWElement* bar, BarSide side, bool floating) {
    const auto color = Util::YW::Make<IYWColor>();
    if (!color) return;
    color->SetColor(kDockedColor);
    if (floating) color->SetGradient(TRUE, side == BarSide::Top ? kSolid : kClear, side == BarSide::Top ? kClear : kSolid);
    bar->SetBackground(color);
}

}  // namespace

CCtrlWndController::CCtrlWndController(const Twin& twin, IPlayerWindow& player, BarPopups& popups)
    : m_player(player), m_popups(popups), m_twin(twin) {
    // OnStartUp is virtual. Called from the timer it reaches the derived class, which a direct
    // call in this constructor could not do.
    m_startUp.Start(kStartUpMs, [this] {
        OnStartUp();
        CreateMediaCtrl();
    });
}

CCtrlWndController::~CCtrlWndController() = default;

void CCtrlWndController::SetBarRoot(IYWElement* root) {
    m_root = root;
    m_popups.SetBar(m_twin.side, root);
}

void CCtrlWndController::CreateMediaCtrl() {
    // A second call returns here, so the events are not advised twice. If no control exists yet
    // the member stays null and a later call tries again. Advising comes before StartUp so that
    // events raised by the start itself arrive.
    if (m_mediaCtrl || !m_root) return;
    m_mediaCtrl = ZV_GetMainMediaCtrl();
    if (!m_mediaCtrl) return;
    DispEventAdvise(m_mediaCtrl, m_twin.sinkName);
    m_mediaCtrl->StartUp();
}

void CCtrlWndController::FollowView(const PlayerView& view, const PlayerView& before) {
    // Without a host the view counts as a new mode, even if nothing in it differs. So the first
    // view places the bar, and so does the next one after MakeHost had no window to offer.
    const bool changesMode = !m_host || view.mode != before.mode || view.shopMode != before.shopMode;
    if (changesMode)
        UpdateBarMode();
    else if (view.window != before.window || view.video != before.video)
        Relayout();

    // With the framework's bars, full screen and mini mode begin with the picture alone, unless the user is writing. The text is
    // hidden on the way from one window to the other.
    const bool hasRoom = HasRoomForBar(view, m_twin.side);
    // IsPageMode already gives the new mode here, as UpdateBarMode has run. A docked bar has no
    // window of its own, so a false does not hide it.
    if (changesMode)
        ShowBar(IsPageMode() || m_player.IsWriting(/*alsoHidden=*/true) || (!view.IsFullScreen() && before.IsFullScreen()));
    else if (view.covers.payMask != before.covers.payMask || view.covers.matchScore != before.covers.matchScore)
        FollowCoverPage(view);
    else if (hasRoom != HasRoomForBar(before, m_twin.side))
        ShowBar(hasRoom);

    if (changesMode || view.sizeClass != before.sizeClass || view.IsLaidOutSince(before)) TellPageItsMode();
}

// Pages count the sizes from 1, the smallest; a classic player's is always that. There is no size class before the player shows.
void CCtrlWndController::TellPageItsMode() {
    const PlayerView& view = m_player.GetView();
    // On a narrow screen the docked panel leaves the bottom bar no more room than a tiny player does.
    const bool isSqueezed = m_twin.side == BarSide::Bottom && view.sizeClass == SizeClass::Narrow &&
                            Width(view.video) < Util::YW::DPI::ScaleX(kLeastFullVideo.cx);
    // A classic or squeezed player counts as Small. A high-quality one without a size class stays
    // None, and the page is then told nothing.
    const SizeClass size = view.highQuality && !isSqueezed ? view.sizeClass : SizeClass::Small;
    if (PageBar* page = GetPageBar(); page && size != SizeClass::None) page->SetMode(static_cast<int>(size) - 1);
}

// A page that comes has the player to itself. When it goes, the high-quality player shows its bars unasked.
void CCtrlWndController::FollowCoverPage(const PlayerView& view) {
    const bool isCovered = IsCoveredByPage(view);
    const bool adFillsPlayer = m_player.GetPlayStatus().fullVideoAd && view.sizeClass == SizeClass::Small;
    if (isCovered) m_popups.HideAll(m_twin.side);
    // When the page goes from a classic player neither condition holds, so the bar stays as it is
    // until something else brings it. The same goes for a small player filled by an advertisement.
    if (isCovered || (view.highQuality && !adFillsPlayer)) ShowBar(!isCovered);
}

void CCtrlWndController::UpdateBarMode() {
    if (!m_root) return;
    // Has to be read before m_mode changes. From FrameWindow to PageWindow the host is the same
    // window, and only this comparison shows that its content must be swapped.
    const bool wasPage = IsPageMode();
    m_mode = FindBarMode(m_player.GetView(), m_player.GetProgram());
    m_fullScreen = m_player.GetView().IsFullScreen();
    if (const CComPtr<IYWFrame> host = MakeHost(); host && (host != m_host || wasPage != IsPageMode())) PutBarInto(host);
    OnModeChanged();
    Relayout();
}

void CCtrlWndController::PutBarInto(IYWFrame* host) {
    m_host = host;
    m_popups.HideAll(m_twin.side);
    // If no page can be made, the framework's bar goes into the host instead, and GetShownBar
    // makes the same choice. With a page, the root leaves its old parent first, so that the two do
    // not stand there together.
    if (PageBar* page = IsPageMode() ? EnsurePageBar() : nullptr) {
        m_root->Remove();
        page->ChangeParent(host);
    } else {
        host->AddChild(m_root, 0);
        m_root->SetMargin(0, 0, 0, 0);
        SetBarBackground(m_root, m_twin.side, IsFloating());
    }
    if (PageBar* page = GetPageBar()) page->ShowPageFrame(IsPageMode());
    // Hides the window the bar has just left. The new one is not shown here; that is left to
    // SetShown.
    for (CCtrlBarWindow* window : {m_window.get(), m_highQualityWindow.get()})
        if (window && window != GetFloatingWindow()) window->ShowWindow(SW_HIDE);
}

// Creates the window once and keeps it through later modes. The hook runs after m_window is set,
// so a derived class can use the window in it.
bool CCtrlWndController::EnsureBarWindow() {
    if (m_window || !m_player.GetHwnd()) return m_window != nullptr;
    m_window = std::make_unique<CCtrlBarWindow>(m_twin.window, m_player, &m_twin.registration);
    OnBarWindowCreated(m_window->GetHwnd());
    return true;
}

// The element in which the bar stands in its present mode.
CComPtr<IYWFrame> CCtrlWndController::MakeHost() {
    if (!m_player.GetHwnd()) return nullptr;
    // Tested before IsFloating, which is true for these cases too. Past this line, floating means
    // PageInDialog outside full screen, the one case for the high-quality window.
    if (IsBarInWindow() && EnsureBarWindow()) return m_window->GetWindow();
    if (IsFloating() && !m_highQualityWindow)
        m_highQualityWindow = std::make_unique<CCtrlBarWindow>(m_twin.highQualityWindow, m_player);
    return FindElement<IYWFrame>(IsFloating() ? m_highQualityWindow->GetWindow() : m_player.GetFrameworkWindow(),
                                 m_twin.container);
}

CCtrlBarWindow* CCtrlWndController::GetFloatingWindow() const {
    return IsBarInWindow() ? m_window.get() : IsFloating() ? m_highQualityWindow.get() : nullptr;
}

HWND CCtrlWndController::GetBarWindowHwnd() const {
    const CCtrlBarWindow* window = GetFloatingWindow();
    return window ? window->GetHwnd() : nullptr;
}

SIZE CCtrlWndController::GetBarSize() const {
    SIZE size;
    if (IYWElement* bar = GetShownBar()) bar->GetSize(&size);
    return size;
}

RECT CCtrlWndController::GetBarArea() const {
    return IsFloating() && !IsBarInWindow() ? m_player.GetView().video : m_player.GetView().window;
}

void CCtrlWndController::PlaceBarWindow(LONG windowHeight, LONG barHeight) {
    const CCtrlBarWindow* window = GetFloatingWindow();
    if (!window) return;
    const RECT area = GetBarArea();
    const bool isTop = m_twin.side == BarSide::Top;
    // From layout units to pixels, at least 1 and at most the height of the area. With a
    // windowHeight of 60, a barHeight of 40 and no scaling, the window is 60 pixels high and 20
    // units are spare: below a top bar, above a bottom one.
    const LONG height = std::max(1, std::min<LONG>(Util::YW::DPI::ScaleY(windowHeight), Height(area)));
    const LONG spare = std::max(0, Util::YW::DPI::UnscaleY(height) - barHeight);
    m_root->SetMargin(0, isTop ? 0 : spare, 0, isTop ? spare : 0);
    SetWindowPos(window->GetHwnd(), nullptr, area.left, isTop ? area.top : area.bottom - height, Width(area), height,
                 SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
}

IYWElement* CCtrlWndController::GetShownBar() const {
    return IsPageMode() && GetPageBar() ? GetPageBar()->GetPageFrame() : m_root.Get();
}

bool CCtrlWndController::IsBarShown() const {
    BOOL shown = FALSE;
    if (IYWElement* bar = GetShownBar()) bar->IsShown(&shown);
    return shown;
}

bool CCtrlWndController::IsCursorInBarWindow() const {
    const CCtrlBarWindow* const window = GetFloatingWindow();
    if (!window) return false;
    // During a drag the pointer may leave the window while the window still holds the mouse; that
    // counts as being inside.
    const bool runsDrag = GetCapture() == window->GetHwnd();
    return runsDrag || IsCursorIn(window->GetWindowRect());
}

bool CCtrlWndController::IsCursorInBar() const {
    const auto* tips = m_twin.side == BarSide::Top ? m_player.Find<ISingleWndModeTips>() : nullptr;
    return IsCursorInBarWindow() || m_popups.KeepsBarShown(m_twin.side) || (tips && tips->IsShown());
}

bool CCtrlWndController::IsUserInOtherBar() const {
    const IPlayerBars* bars = m_player.Find<IPlayerBars>();
    return bars && bars->IsUserInBar(m_twin.side == BarSide::Top ? BarSide::Bottom : BarSide::Top);
}

void CCtrlWndController::ShowBar(bool show) {
    const bool wasShown = IsBarShown();
    SetShown(show);
    // SetShown may refuse for lack of room, so the result is asked again. Just a change from
    // hidden to shown starts the timer and tells the page; showing a visible bar does not prolong
    // its stay.
    if (wasShown || !IsBarShown()) return;
    RestartAutoHideTimer();
    if (PageBar* page = IsPageMode() ? GetPageBar() : nullptr) page->OnShow();
}

// Goes to SetShown and not to ShowBar, which would tell the page of its own news. Outside page
// mode a page may hide the bar's window but not bring it.
void CCtrlWndController::OnPageShown(bool shown) {
    if (IsPageMode() || !shown) SetShown(shown);
}

void CCtrlWndController::SetShown(bool show) {
    CCtrlBarWindow* const window = GetFloatingWindow();
    show &= HasRoomForBar(m_player.GetView(), m_twin.side);
    if (window && show != window->IsWindowVisible()) {
        window->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
        if (!show) m_popups.HideAll(m_twin.side);
    }
    // Runs even if nothing changed or the bar is docked, so overrides must bear repeated calls.
    OnBarShown();
}

// In the high-quality player's own window a page alone decides when its bar hides.
void CCtrlWndController::RestartAutoHideTimer() {
    m_autoHide.Start(m_player.GetView().highQuality ? kHighQualityHideMs : kHideMs, [this] {
        // Asked when the time is up, because the mode may have changed since the start. While the
        // user is in a bar the timer begins again, so the bar goes at the first expiry after the
        // pointer has left, not a full period later.
        if (!IsBarInWindow() || !IsBarShown()) return;
        if (IsCursorInBar() || IsUserInOtherBar())
            RestartAutoHideTimer();
        else
            ShowBar(false);
    });
}

void CCtrlWndController::OnControlBarState(ULONG request) {
    if (!IsFloating()) return;
    // Stopped first, so that an earlier countdown does not undo this request. BARS_SHOW on a
    // visible bar leaves it stopped, while BARS_SHOW_FOR_A_WHILE starts it anew. BARS_HIDE is put
    // off while the user is in the other bar.
    m_autoHide.Stop();
    const bool shows = request == BARS_SHOW || request == BARS_SHOW_FOR_A_WHILE;
    if (PageBar* page = IsPageMode() ? GetPageBar() : nullptr) {
        if (shows) page->OnShow();
        if (request == BARS_HIDE) page->OnHide();
        return;
    }
    if (shows) ShowBar(true);
    if (request == BARS_SHOW_FOR_A_WHILE || (request == BARS_HIDE && IsUserInOtherBar()))
        RestartAutoHideTimer();
    else if (request == BARS_HIDE)
        ShowBar(false);
}

// The bottom bar's popups tell the media control of themselves.
void CCtrlWndController::OnViewStateChanged(bool fullScreen) {
    if (!fullScreen) return m_cursorReport.Stop();
    m_cursorReport.Repeat(kCursorMs, [this] {
        m_mediaCtrl->SetPopupState(m_twin.area, m_twin.side == BarSide::Top ? IsCursorInBar() : IsCursorInBarWindow());
    });
}
