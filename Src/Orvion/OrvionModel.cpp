#include "Src/Orvion/OrvionModel.h"

#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayState.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerClosing.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"

namespace {

// Answers what the player says, 0 without one.
template <class T, class Question>
HRESULT Answer(T* out, CZelvanPlayerDlg* player, const Question& question) {
    if (!out) return E_INVALIDARG;
    *out = player ? static_cast<T>(question(*player)) : T{};
    return S_OK;
}

}  // namespace

HRESULT COrvionModel::QueryInterface(REFIID iid, void** out) {
    if (iid == IConnectionPointContainer::Iid) return FindInterface<IConnectionPointContainer>(&m_events, iid, out);
    return FindInterface<IOrvionModel, IDispatch>(this, iid, out);
}

HRESULT COrvionModel::SetHostObject(IUnknown* host) {
    SetModelHostObject(host);
    return S_OK;
}

HRESULT COrvionModel::Create(LONG, BOOL miniModeOnShow, const RECT* miniRect, BOOL delayShow) {
    if (m_player) return S_OK;
    m_player = std::make_unique<CZelvanPlayerDlg>();
    m_player->SetCallback(this);
    m_player->Create({.miniModeOnShow = miniModeOnShow != FALSE, .miniRect = miniRect, .delayShow = delayShow != FALSE});
    return S_OK;
}

HRESULT COrvionModel::Destroy() {
    const auto player = std::move(m_player);  // whoever asks meanwhile finds none
    SetModelHostObject(nullptr);
    return S_OK;
}

HRESULT COrvionModel::InitCorePlayer() {
    if (m_player) m_player->Road().InitCorePlayer();
    return S_OK;
}
HRESULT COrvionModel::Show(BOOL show) {
    if (m_player) m_player->Show(show);
    return S_OK;
}
HRESULT COrvionModel::SetMiniModeOnShow(BOOL on) {
    if (m_player) m_player->SetMiniModeOnShow(on);
    return S_OK;
}
HRESULT COrvionModel::OnSwitchDisplayOfZelvanPlayerDlg(BOOL show) {
    if (m_player) m_player->Closing().OnSwitchDisplay(show);
    return S_OK;
}
HRESULT COrvionModel::SetHostHidden(BOOL hidden) {
    if (m_player) m_player->Modes().SetHostHidden(hidden);
    return S_OK;
}
HRESULT COrvionModel::SetPlayerHidden(BOOL hidden) {
    if (m_player) m_player->Modes().SetPlayerHidden(hidden);
    return S_OK;
}
HRESULT COrvionModel::FocusToTop() {
    if (m_player) base::FocusToTop(m_player->GetHwnd());
    return S_OK;
}
HRESULT COrvionModel::ExitFullWindow() {
    if (m_player) m_player->Modes().ExitFullWindow();
    return S_OK;
}
HRESULT COrvionModel::Close() {
    if (m_player) m_player->Close();
    return S_OK;
}
HRESULT COrvionModel::RequestUserClose() {
    if (m_player) m_player->Closing().RequestUserClose();
    return S_OK;
}
HRESULT COrvionModel::SetClosedByButton(BOOL byButton) {
    if (m_player) m_player->SetClosedByButton(byButton);
    return S_OK;
}

HRESULT COrvionModel::PlayVideo(BSTR launchText) {
    if (m_player) m_player->Road().PlayVideo(launchText);
    return S_OK;
}
HRESULT COrvionModel::HoldPlayback(BOOL hold) {
    if (m_player) m_player->HoldPlayback(hold);
    return S_OK;
}
HRESULT COrvionModel::PreTranslateMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    return m_player && m_player->TakeMessage(message, wParam, lParam) ? S_OK : E_FAIL;
}

HRESULT COrvionModel::ShowSingleWndModeTips(BOOL) {
    return S_OK;
}
HRESULT COrvionModel::OpenSSO(BSTR) {
    return S_OK;
}
HRESULT COrvionModel::PreLogout(LONG, LONG) {
    return S_OK;
}

HRESULT COrvionModel::IsPaymaskShown(BOOL* shown) {
    return Answer(shown, m_player.get(), [](auto&) { return false; });
}
HRESULT COrvionModel::GetPaymaskHwnd(HWND* window) {
    return Answer(window, m_player.get(), [](auto&) { return HWND{}; });
}
HRESULT COrvionModel::IsSmallSizeMode(BOOL* on) {
    return Answer(on, m_player.get(), [](auto&) { return false; });
}
HRESULT COrvionModel::GetProgressTop(LONG*) {
    return S_FALSE;
}
HRESULT COrvionModel::IsWindow(BOOL* exists) {
    return Answer(exists, m_player.get(), [](auto& player) { return ::IsWindow(player.GetHwnd()); });
}
HRESULT COrvionModel::IsCreated(BOOL* created) {
    return Answer(created, m_player.get(), [](auto& player) { return player.GetFrameworkWindow() != nullptr; });
}
HRESULT COrvionModel::GetHwnd(HWND* window) {
    return Answer(window, m_player.get(), [](auto& player) { return player.GetHwnd(); });
}
HRESULT COrvionModel::IsPlayerHidden(BOOL* hidden) {
    return Answer(hidden, m_player.get(), [](auto& player) { return player.Modes().IsPlayerHidden(); });
}
HRESULT COrvionModel::IsFullScreen(BOOL* on) {
    return Answer(on, m_player.get(), [](auto& player) { return player.IsFullScreen(); });
}
HRESULT COrvionModel::GetControlBarType(LONG* type) {
    return Answer(type, m_player.get(), [](auto& player) { return player.BottomBar().GetControlBarType(); });
}
HRESULT COrvionModel::IsEndRecommendShown(BOOL* shown) {
    if (!shown) return E_INVALIDARG;
    *shown = GetRecommendOfEndShowStatus() != 0;
    return S_OK;
}
HRESULT COrvionModel::IsCorePlayerCreated(BOOL* created) {
    return Answer(created, m_player.get(), [](auto& player) { return player.GetPlayCtrl() != nullptr; });
}
HRESULT COrvionModel::GetPlayState(LONG* state) {
    return Answer(state, m_player.get(), [](auto& player) { return player.State().GetPlayState(); });
}
HRESULT COrvionModel::GetPlayCtrlValue(LONG* value) {
    return Answer(value, m_player.get(), [](auto& player) {
        LONG result = 0;
        if (player.GetPlayCtrl()) player.GetPlayCtrl()->GetPlayCtrlValue(&result);
        return result;
    });
}
HRESULT COrvionModel::HasPlayed(BOOL* played) {
    return Answer(played, m_player.get(), [](auto& player) { return player.State().HasPlayed(); });
}

void COrvionModel::NotifyShowHome(bool closed) {
    CComVariant value(closed);
    value.boolVal = closed;  // hosts expect 1 for true
    m_events.FireEvent(ORVION_SHOWHOME, {value});
}

void COrvionModel::NotifyObject(IUnknown* object) {
    m_events.FireEvent(ORVION_NOTIFYOBJECT, {object});
}
