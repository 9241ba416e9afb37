// The pay wall over the player. The video pauses under it and plays on when it is closed.
#pragma once

#include "Src/Include/Events/HubTopics.h"
#include "Src/Orvion/paymask/CoverPageWnd.h"

class CPaymaskBrowserDlg final : public CCoverPageWnd {
public:
    explicit CPaymaskBrowserDlg(IPlayerWindow& player) : CCoverPageWnd(player, kIdentity) {}
    ~CPaymaskBrowserDlg() override { DestroyWindow(); }

    void Open(const CString& url, const CString& type);
    const CString& GetPaymaskType() const { return m_type; }  // empty without a window

private:
    static const Identity kIdentity;

    void CreatePage();
    void ListenToHub();
    bool TellsMediaCtrl() const { return m_type == L"skipad" || m_type == L"vod_pay_mask"; }
    void ShowDefaultEndPanel();

    void OnCovers(bool covers) override;
    void OnCloseButton() override { Close(); }
    bool OnUserClose() override;
    void OnDestroy() override;
    void OnWebkit3InitFailed(const CString& url, const CString& info, const CString& error) override;
    void OnWebkit3RefreshRequest() override { m_browser->Refresh(); }

    CString m_url, m_type;
    bool m_pausedVideo = false;
    HubTopics m_hub;
    AliveToken m_alive;
};
