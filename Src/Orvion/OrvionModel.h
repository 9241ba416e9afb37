#pragma once

#include "Src/Orvion/IOrvionModel.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Events.h"

class COrvionModel final : public IUnknownImpl<IDispatchImpl<IOrvionModel>>, private ZelvanPlayerCallback {
public:
    ~COrvionModel() override { Destroy(); }
    HRESULT QueryInterface(REFIID iid, void** out) override;

    HRESULT Create(LONG unused, BOOL miniModeOnShow, const RECT* miniRect, BOOL delayShow) override;
    HRESULT InitCorePlayer() override;
    HRESULT SetHostObject(IUnknown* host) override;
    HRESULT Destroy() override;
    HRESULT SetMiniModeOnShow(BOOL on) override;
    HRESULT Show(BOOL show) override;
    HRESULT SetHostHidden(BOOL hidden) override;
    HRESULT SetPlayerHidden(BOOL hidden) override;
    HRESULT HoldPlayback(BOOL hold) override;
    HRESULT PreTranslateMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    HRESULT ShowSingleWndModeTips(BOOL show) override;
    HRESULT OpenSSO(BSTR command) override;
    HRESULT PlayVideo(BSTR launchText) override;
    HRESULT OnSwitchDisplayOfZelvanPlayerDlg(BOOL show) override;
    HRESULT IsCreated(BOOL* created) override;
    HRESULT IsWindow(BOOL* exists) override;
    HRESULT IsPlayerHidden(BOOL* hidden) override;
    HRESULT PreLogout(LONG first, LONG second) override;
    HRESULT Close() override;
    HRESULT IsFullScreen(BOOL* on) override;
    HRESULT GetPlayState(LONG* state) override;
    HRESULT ExitFullWindow() override;
    HRESULT SetClosedByButton(BOOL byButton) override;
    HRESULT HasPlayed(BOOL* played) override;
    HRESULT IsPaymaskShown(BOOL* shown) override;
    HRESULT FocusToTop() override;
    HRESULT IsEndRecommendShown(BOOL* shown) override;
    HRESULT GetPaymaskHwnd(HWND* window) override;
    HRESULT GetHwnd(HWND* window) override;
    HRESULT GetPlayCtrlValue(LONG* value) override;
    HRESULT IsCorePlayerCreated(BOOL* created) override;
    HRESULT RequestUserClose() override;
    HRESULT GetControlBarType(LONG* type) override;
    HRESULT IsSmallSizeMode(BOOL* on) override;
    HRESULT GetProgressTop(LONG* top) override;

private:
    void NotifyShowHome(bool closed) override;
    void NotifyObject(IUnknown* object) override;

    template <class Action>
    HRESULT Do(const Action& action);

    HostEventSource m_events{*this, EventIid};
    std::shared_ptr<CZelvanPlayerDlg> m_player;  // from Create to Destroy
    bool m_isEnding = false;                     // Destroy has not returned
};
