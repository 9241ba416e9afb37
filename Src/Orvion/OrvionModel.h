#pragma once

#include "Src/Orvion/IOrvionModel.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Events.h"

class COrvionModel final : public CComObjectRoot,
                           public IDispatchImpl<IOrvionModel>,
                           public EventSource,
                           private ZelvanPlayerCallback {
public:
    static constexpr CLSID ClassId = IOrvionModel::ClassId;

    COrvionModel() : EventSource(IOrvionModel::EventIid) {}
    ~COrvionModel() override { Destroy(); }
    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT SetHostObject(IUnknown* host) override;
    HRESULT Create(BOOL miniModeOnShow, const RECT* miniRect, BOOL delayShow) override;
    HRESULT InitCorePlayer() override;
    HRESULT Destroy() override;
    HRESULT Show(BOOL show) override;
    HRESULT SetMiniModeOnShow(BOOL on) override;
    HRESULT OnSwitchDisplay(BOOL show) override;
    HRESULT SetHostHidden(BOOL hidden) override;
    HRESULT SetPlayerHidden(BOOL hidden) override;
    HRESULT FocusToTop() override;
    HRESULT ExitFullWindow() override;
    HRESULT Close() override;
    HRESULT RequestUserClose() override;
    HRESULT SetClosedByButton(BOOL byButton) override;
    HRESULT PlayVideo(BSTR launchText) override;
    HRESULT HoldPlayback(BOOL hold) override;
    HRESULT PreTranslateMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    HRESULT IsCreated(BOOL* created) override;
    HRESULT GetHwnd(HWND* window) override;
    HRESULT IsPlayerHidden(BOOL* hidden) override;
    HRESULT IsFullScreen(BOOL* on) override;
    HRESULT GetControlBarType(LONG* type) override;
    HRESULT IsEndRecommendShown(BOOL* shown) override;
    HRESULT IsCorePlayerCreated(BOOL* created) override;
    HRESULT GetPlayState(LONG* state) override;
    HRESULT GetPlayCtrlValue(LONG* value) override;
    HRESULT HasPlayed(BOOL* played) override;

private:
    void NotifyShowHome(bool closed) override;
    void NotifyObject(IUnknown* object) override;

    std::unique_ptr<CZelvanPlayerDlg> m_player;  // from Create to Destroy
};
