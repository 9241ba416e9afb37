/*
 * Offers the player window to a COM host. Commands pass through Do and most questions through
 * Answer, and both cope with a player that doesn't exist. Create and Destroy bound the player's
 * life, which the other methods see through m_player alone. The Notify methods go the other way
 * and fire events to connected listeners.
 */
#include "Src/Orvion/OrvionModel.h"

#include "Client/Corva/Corva.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/Include/Services/ModuleState.h"
#include "Src/InternalInclude/Helpers/StackCheck.h"

namespace {

using Player = CZelvanPlayerDlg;

// Answers what the player says, 0 without one.
template <class T, class Question>
HRESULT Answer(T* out, const std::shared_ptr<Player>& player, const Question& question) {
    // Only a null out pointer is an error. Without a player the caller gets S_OK and a zero value,
    // so the result code can't tell a missing player from a true zero.
    if (!out) return E_INVALIDARG;
    *out = player ? static_cast<T>(question(*player)) : T{};
    return S_OK;
}

// The handle is checked because a window may be gone while its handle is still remembered; such a
// handle counts as no mask.
HWND GetPayMask() {
    const HWND window = ZV_GetPlayerSubWindow(PlayerSubWindow::PayMask);
    return IsWindow(window) ? window : nullptr;
}

}  // namespace

// S_OK doesn't mean that the action ran: without a player it is skipped. No extra reference is
// held meanwhile, so an action that leads to Destroy empties m_player while it is still running.
template <class Action>
HRESULT COrvionModel::Do(const Action& action) {
    if (m_player) action(*m_player);
    return S_OK;
}

HRESULT COrvionModel::QueryInterface(REFIID iid, void** out) {
    // The connection points belong to m_events, a separate object, so its address is handed out
    // instead of this one's.
    if (iid == IConnectionPointContainer::Iid) return FindInterface<IConnectionPointContainer>(&m_events, iid, out);
    return FindInterface<IOrvionModel, IDispatch>(this, iid, out);
}

HRESULT COrvionModel::SetHostObject(IUnknown* host) {
    SetModelHostObject(static_cast<IOrvionHost*>(host));
    return S_OK;
}

HRESULT COrvionModel::Create(LONG, BOOL miniModeOnShow, const RECT* miniRect, BOOL delayShow) {
    // A second Create changes nothing and still succeeds. The same holds for one that arrives
    // while Destroy is closing the window.
    if (m_player || m_isEnding) return S_OK;
    // Stored before the window is created, so calls that come back during creation already find
    // the player.
    m_player = std::make_shared<Player>(static_cast<ZelvanPlayerCallback*>(this));
    return Do([&](Player& player) {
        player.Create({.miniModeOnShow = miniModeOnShow != FALSE, .miniRect = miniRect, .delayShow = delayShow != FALSE});
    });
}

HRESULT COrvionModel::Destroy() {
    if (auto player = std::move(m_player)) {  // whoever asks meanwhile finds none
        // m_player is already empty here, so this flag alone keeps a Create made during
        // DestroyWindow from starting a second player.
        m_isEnding = true;
        player->DestroyWindow();
        m_isEnding = false;
        ReleaseOffStack(std::move(player));
    }
    // The host is let go even when there was no player to destroy.
    SetModelHostObject(nullptr);
    return S_OK;
}

// clang-format off
HRESULT COrvionModel::InitCorePlayer() { return Do([](Player& player) { player.InitCorePlayer(); }); }
HRESULT COrvionModel::SetMiniModeOnShow(BOOL on) { return Do([=](Player& player) { player.SetMiniModeOnShow(on); }); }
HRESULT COrvionModel::Show(BOOL show) { return Do([=](Player& player) { player.Show(show); }); }
HRESULT COrvionModel::SetHostHidden(BOOL hidden) { return Do([=](Player& player) { player.SetHostHidden(hidden); }); }
HRESULT COrvionModel::SetPlayerHidden(BOOL hidden) { return Do([=](Player& player) { player.SetPlayerHidden(hidden); }); }
HRESULT COrvionModel::HoldPlayback(BOOL hold) { return Do([=](Player& player) { player.HoldPlayback(hold); }); }
// The capture copies the pointer, not the text. That is enough, because the action runs before Do
// returns and the caller's string is still there.
HRESULT COrvionModel::OpenSSO(BSTR command) { return Do([=](Player& player) { player.OpenSSO(command); }); }
HRESULT COrvionModel::PlayVideo(BSTR launchText) { return Do([=](Player& player) { player.PlayVideo(launchText); }); }
HRESULT COrvionModel::Close() { return Do([](Player& player) { player.Close(); }); }
HRESULT COrvionModel::RequestUserClose() { return Do([](Player& player) { player.RequestUserClose(); }); }
HRESULT COrvionModel::SetClosedByButton(BOOL on) { return Do([=](Player& player) { player.SetClosedByButton(on); }); }
HRESULT COrvionModel::ExitFullWindow() { return Do([](Player& player) { player.ExitFullWindow(); }); }
HRESULT COrvionModel::FocusToTop() { return Do([](Player& player) { base::FocusToTop(player.GetHwnd()); }); }
// clang-format on

HRESULT COrvionModel::OnSwitchDisplayOfZelvanPlayerDlg(BOOL show) {
    return Do([=](Player& player) { player.OnSwitchDisplayOfZelvanPlayerDlg(show); });
}

// S_OK means that the player took the message. E_FAIL covers both a refusal and a missing player,
// and leaves the message to the caller.
HRESULT COrvionModel::PreTranslateMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    bool taken = false;
    Do([&](Player& player) { taken = player.TakeMessage(message, wParam, lParam); });
    return taken ? S_OK : E_FAIL;
}

HRESULT COrvionModel::ShowSingleWndModeTips(BOOL show) {
    return Do([=](Player& player) {
        // In full screen the request is dropped, for hiding as well as for showing, and isn't made
        // up for later.
        if (auto* tips = player.Find<ISingleWndModeTips>(); tips && !player.GetView().IsFullScreen())
            tips->ShowSingleWndModeTips(show);
    });
}

HRESULT COrvionModel::PreLogout(LONG first, LONG second) {
    return Do([=](Player& player) {
        if (ICtrl* media = player.GetMediaCtrl()) media->PreLogout(first, second);
    });
}

// Answers with a yes or no in the place of a result.
HRESULT COrvionModel::GetProgressTop(LONG* top) {
    // The answer is 0 only when a bar exists and says no. A null pointer, no player or no bar all
    // give 1, and then nothing is written to top.
    IPageBottomBar* const bar = top && m_player ? m_player->Find<IPageBottomBar>() : nullptr;
    return !bar || bar->GetProgressTop(top) ? 1 : 0;
}

HRESULT COrvionModel::IsCreated(BOOL* created) {
    // Asks for the framework window, so a player object without one still counts as not created.
    return Answer(created, m_player, [](Player& player) { return player.GetFrameworkWindow() != nullptr; });
}
HRESULT COrvionModel::IsWindow(BOOL* exists) {
    // The global scope is needed: the plain name would find this class's own method instead of the
    // Windows function.
    return Answer(exists, m_player, [](Player& player) { return ::IsWindow(player.GetHwnd()); });
}
HRESULT COrvionModel::GetHwnd(HWND* window) {
    return Answer(window, m_player, [](Player& player) { return player.GetHwnd(); });
}
HRESULT COrvionModel::IsPlayerHidden(BOOL* hidden) {
    return Answer(hidden, m_player, [](Player& player) { return player.IsPlayerHidden(); });
}
HRESULT COrvionModel::IsFullScreen(BOOL* on) {
    return Answer(on, m_player, [](Player& player) { return player.GetView().IsFullScreen(); });
}
HRESULT COrvionModel::IsSmallSizeMode(BOOL* on) {
    return Answer(on, m_player, [](Player& player) { return player.GetView().sizeClass == SizeClass::Small; });
}
HRESULT COrvionModel::IsPaymaskShown(BOOL* shown) {
    // The mask is looked up outside the player, yet without a player the answer is 0 even if such
    // a window exists.
    return Answer(shown, m_player, [](Player&) { return GetPayMask() != nullptr; });
}
HRESULT COrvionModel::GetPaymaskHwnd(HWND* window) {
    return Answer(window, m_player, [](Player&) { return GetPayMask(); });
}
HRESULT COrvionModel::GetControlBarType(LONG* type) {
    return Answer(type, m_player, [](Player& player) {
        const IPlayerBars* bars = player.Find<IPlayerBars>();
        // BARS_NONE stands for a player without bars; with no player at all, Answer writes 0
        // instead.
        return bars ? bars->GetControlBarType() : BARS_NONE;
    });
}
// Needs no player, since the status comes from a free function. It therefore doesn't go through
// Answer, which would give 0 without one.
HRESULT COrvionModel::IsEndRecommendShown(BOOL* shown) {
    if (!shown) return E_INVALIDARG;
    *shown = GetRecommendOfEndShowStatus() != 0;
    return S_OK;
}
HRESULT COrvionModel::IsCorePlayerCreated(BOOL* created) {
    return Answer(created, m_player, [](Player& player) { return player.GetPlayCtrl() != nullptr; });
}
HRESULT COrvionModel::GetPlayState(LONG* state) {
    return Answer(state, m_player, [](Player& player) { return player.GetPlayState(); });
}
HRESULT COrvionModel::GetPlayCtrlValue(LONG* value) {
    return Answer(value, m_player, [](Player& player) {
        // Starts at 0, which remains the answer when there is no play control yet.
        LONG result = 0;
        if (player.GetPlayCtrl()) player.GetPlayCtrl()->GetPlayCtrlValue(&result);
        return result;
    });
}
HRESULT COrvionModel::HasPlayed(BOOL* played) {
    return Answer(played, m_player, [](Player& player) { return player.GetPlayStatus().played; });
}

void COrvionModel::NotifyShowHome(bool closed) {
    CComVariant value(closed);
    // The variant's constructor stores true as -1, the usual VARIANT_TRUE, so the field is
    // overwritten while the type stays VT_BOOL.
    value.boolVal = closed;  // hosts expect 1 for true
    m_events.FireEvent(ORVION_SHOWHOME, {value});
}

void COrvionModel::NotifyObject(IUnknown* object) {
    m_events.FireEvent(ORVION_NOTIFYOBJECT, {object});
}
