// What the player's parts and the module's other windows ask of its main window.
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/ZelvanPlayerDlg/MediaEvents.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayState.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerClosing.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

namespace {

constexpr const wchar_t* kPlayerWindowProperty = L"ZELVANPLAYER_DLG_OBJECT";

}  // namespace

// GetPropW hands back the bare pointer that PublishWindow stored, so the cast here has to name the
// same type as the cast there. The result is null before publishing and after withdrawal, and
// callers have to allow for that.
IPlayerWindow* FindPlayerWindow() {
    return static_cast<IPlayerWindow*>(GetPropW(business::GetZelvanPlayerDlgHwnd(), kPlayerWindowProperty));
}

// Other modules find the framework's objects at the window too.
void CZelvanPlayerDlg::PublishWindow(bool on) {
    // The window properties hold bare addresses and no references, so they have to be withdrawn
    // while both the window and these objects still exist. The player is cast to IPlayerWindow
    // before it becomes a void pointer, because the address of a base can differ from that of the
    // whole object.
    const std::pair<const wchar_t*, void*> properties[] = {
        {kPlayerWindowProperty, static_cast<IPlayerWindow*>(this)},
        {L"ZELVANPLAYER_DLG_IYWWIN", m_pWnd.Get()},
        {L"ZELVANPLAYER_CONTAINER", m_frames.playerContainer.Get()},
        {L"ZELVANPLAYER_MainContainerWrapper", m_frames.playerMainContainer.Get()},
    };
    for (const auto& [name, value] : properties) {
        if (on)
            SetPropW(m_hWnd, name, value);
        else
            RemovePropW(m_hWnd, name);
    }
    // The handle is stored only after the properties are set, so whoever finds the window through
    // it also finds the objects.
    business::SetZelvanPlayerDlgHwnd(on ? m_hWnd : nullptr);
}

const CComPtr<ICtrl>& CZelvanPlayerDlg::GetMediaCtrl() {
    return m_media->GetMediaCtrl();
}
const CComPtr<IPlayerCtrl>& CZelvanPlayerDlg::GetPlayCtrl() const {
    return m_road->GetPlayCtrl();
}

// Without a notification hub the message is dropped silently; nothing keeps it for later.
void CZelvanPlayerDlg::Notify(const wchar_t* name, const wchar_t* value) {
    if (INotificationHub* hub = GetSharedSibling<INotificationHub>()) hub->NotifyObservers(name, value);
}

void CZelvanPlayerDlg::StopPlay() {
    if (const auto& media = GetMediaCtrl()) media->ExecuteCommand(CommandId::Stop);
}

// RDW_UPDATENOW has the window paint before this returns, instead of waiting for the next paint
// message.
void CZelvanPlayerDlg::RedrawPlayer() {
    RedrawWindow(m_hWnd, nullptr, nullptr, RDW_INVALIDATE | RDW_INTERNALPAINT | RDW_ERASE | RDW_UPDATENOW);
}

// Holds the playback or lets it go on. The resume token doubles as the state: it exists exactly
// while a hold is in force, so a second hold, or a release without a hold, ends at the first
// check.
void CZelvanPlayerDlg::HoldPlayback(bool hold) {
    const CComPtr<ICtrl> media = GetMediaCtrl();
    const CComPtr<IPlayerCtrl> player = GetPlayCtrl();
    if (!media || !player || hold == m_resumeToken.has_value()) return;
    const PlayPhase phase = m_state->GetPhase();
    if (hold) {
        // In other phases no token is made, so the later release finds none and leaves the
        // playback alone.
        if (phase != PlayPhase::Playing && phase != PlayPhase::Paused) return;
        player->SaveResumeToken(&m_resumeToken.emplace());
    } else {
        // The exchange empties the member before the player gets the token back, so a call that
        // comes in meanwhile already sees the hold as ended.
        player->RestoreResumeToken(*std::exchange(m_resumeToken, std::nullopt));
    }
    // One command serves both directions; the token has been saved or restored by then.
    media->ExecuteCommand(CommandId::HoldPlayback);
}

// Offers a message of the window to the media control. True means that the control answered 0 and
// has dealt with it; false leaves it to the caller.
bool CZelvanPlayerDlg::TakeMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    const CComPtr<ICtrl> media = GetMediaCtrl();
    if (!media || !IsWindowEnabled(m_hWnd) || !HasKeyboard()) return false;
    CComPtr<IYWElement> focused;
    if (const auto window = Util::YW::WindowFromHandle(GetFocus())) window->GetFocusedElement(&focused);
    // Typing in an edit field, or pointing at a bar control in mini mode or full screen, keeps the
    // input from the media control. Escape goes through all the same.
    const bool busy = QueryFor<IYWRichEdit>(focused) || ((IsMiniMode() || IsFullScreen()) && m_bottomBar.IsMouseOnBarControl());
    if (busy && wParam != VK_ESCAPE) return false;
    return media->ForwardMessage(message, wParam, lParam) == 0;
}

bool CZelvanPlayerDlg::HasKeyboard() const {
    HWND input{};
    if (GetPlayCtrl()) GetPlayCtrl()->GetInputHwnd(&input);
    // The null entry counts on purpose: GetFocus returns null when no window of this thread has
    // the focus, and that is taken as the player having the keyboard. The handles of a missing
    // play control are null too and add nothing new.
    const HWND focus = GetFocus(),
               own[] = {nullptr, m_hWnd, m_topBar.GetBarWindowHwnd(), m_bottomBar.GetBarWindowHwnd(), GetPlayCtrlHwnd(), input};
    if (std::ranges::find(own, focus) != std::end(own)) return true;
    BOOL pluginActive = FALSE;
    // The plug-in's windows are not in the list above, so it is asked itself whether it is active.
    if (ILiveMedia* liveMedia = GetSharedSibling<ILiveMedia>()) liveMedia->GetActiveFlag(&pluginActive);
    return pluginActive;
}

// On false the caller's rectangle is left untouched.
bool CZelvanPlayerDlg::GetPlayerMainContainerRect(RECT* rect) const {
    if (!m_frames.playerMainContainer.Get()) return false;
    *rect = m_frames.playerMainContainer.GetRect();
    return true;
}

HWND CZelvanPlayerDlg::GetPlayCtrlHwnd() const {
    HWND window{};
    if (GetPlayCtrl()) GetPlayCtrl()->GetHwnd(&window);
    return window;
}

// This asks the play control, while WindowModes keeps a mode of its own that follows in
// OnPlayerFullScreen. During a change the two can differ for a moment.
bool CZelvanPlayerDlg::IsFullScreen() const {
    VARIANT_BOOL on = VARIANT_FALSE;
    if (GetPlayCtrl()) GetPlayCtrl()->IsFullScreen(&on);
    return on != VARIANT_FALSE;
}

bool CZelvanPlayerDlg::IsMiniMode() const {
    return m_modes->IsMiniMode();
}
bool CZelvanPlayerDlg::IsNearlyMaximizedState() const {
    return m_geometry->IsNearlyMaximizedState();
}

bool CZelvanPlayerDlg::IsCursorOverControlBars(bool bottomOnly) const {
    if (m_bottomBar.IsMouseOnBarControl()) return true;
    return bottomOnly ? m_bottomBar.IsCursorInBarWindow() || m_bottomBar.IsAnyPopupVisible() : m_topBar.IsCursorInBarWindow();
}

void CZelvanPlayerDlg::SetClosedByButton(bool byButton) {
    m_closing->SetClosedByButton(byButton);
}
void CZelvanPlayerDlg::GoHome() {
    m_closing->GoHome();
}

void CZelvanPlayerDlg::UpdateTipsPosition(bool aboveBar) {
    m_geometry->UpdateTipsPosition(aboveBar);
}
