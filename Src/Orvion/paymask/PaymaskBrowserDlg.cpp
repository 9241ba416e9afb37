#include "Src/Orvion/paymask/PaymaskBrowserDlg.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Player/PauseAndResume.h"
#include "Src/Include/Player/PlayerEndPage.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/Tasks.h"

namespace {

CString AddSandbox(const CString& url) {
    if (!GetConfigInt(L"minipay", L"test", 0)) return url;
    return url + (url.Find(L'?') < 0 ? L"?sandbox=1" : L"&sandbox=1");
}

bool NeedsDefaultEndPanel() {
    const auto video = business::GetCurrentVideo();
    return !video || (video->endPageState1 == 0 && video->endPageState2 != 0);
}

}  // namespace

const CCoverPageWnd::Identity CPaymaskBrowserDlg::kIdentity{
    {.kind = Kind::Popup, .name = L"VipPaymask", .size = {1, 1}}, L"VipPaymaskFrame", PlayerSubWindow::PayMask, &Covers::payMask};

void CPaymaskBrowserDlg::Open(const CString& url, const CString& type) {
    const bool pausedByFormerMask = m_pWnd && m_pausedVideo;
    if (!Recreate()) return;
    m_url = AddSandbox(url);
    m_type = type;
    const bool hasOwnButton = type == L"live" || type == L"v8pass" || m_player.GetView().IsFullScreen();
    m_closeButton.SetHidden(!hasOwnButton);
    m_background.SetHidden(!hasOwnButton);
    ListenToHub();
    CreatePage();
    SetZelvanVipPayHwnd(m_hWnd);
    m_pausedVideo = PauseIfPlaying(m_player) || pausedByFormerMask;
    if (ICtrl* media = m_player.GetMediaCtrl(); media && TellsMediaCtrl()) media->NotifyPayMaskCreated();
    ShowWithPlayer();
}

void CPaymaskBrowserDlg::CreatePage() {
    const auto close = [this](HostCall&) { Close(); };
    CreateBrowser(business::IsPlayerPayBriefUseWebView2(),
                  {{L"Hide", close},
                   {L"Close", close},
                   {L"HideCloseBtn", [this](HostCall&) { m_closeButton.SetHidden(true); }},
                   {L"CallHandler", [this](HostCall& call) {
                        call.PassOn();
                        if (call.At<CString>(0) == L"onWebRequestRefresh") m_hub.Notify(L"payMaskDidReceivedCoupon");
                    }}});
    m_browser->OpenUrl(m_url);
}

void CPaymaskBrowserDlg::ListenToHub() {
    m_hub.On(L"HidePayMaskDlg", [this] { Show(false); });
    m_hub.On(L"videoDetailDidReceivedCoupon",
             [this] { m_browser->CallJSFunction(L"onNativeRequestRefresh", {L"{\"type\": \"coupon\"}"}); });
}

// The client switches WebView2 off when it cannot be started at all.
void CPaymaskBrowserDlg::OnWebkit3InitFailed(const CString&, const CString&, const CString&) {
    LogInfo(L"Preparing to return to the old webkit");
    zv_async::PostTask(m_alive.Guard([this] {
        if (business::IsPlayerPayBriefUseWebView2()) return;
        LogInfo(L"Starting back to the old webkit");
        m_alive.Renew();
        CreatePage();
    }));
}

void CPaymaskBrowserDlg::OnCovers(bool covers) {
    TellMediaCtrl(covers);
    business::SetCommonInfo(L"PaymaskBrowserShow", covers ? L"1" : L"0");
}

// Closing.

bool CPaymaskBrowserDlg::OnUserClose() {
    const bool isPass = m_type == L"v8pass";
    if (isPass) m_player.Execute(CommandId::PlayPause);
    Show(false);
    if (NeedsDefaultEndPanel())
        ShowDefaultEndPanel();
    else if (m_pausedVideo)
        isPass ? m_player.Execute(CommandId::PlayPause) : ResumeIfPaused(m_player);
    return true;
}

void CPaymaskBrowserDlg::ShowDefaultEndPanel() {
    LogInfo(L"[info]Need show Default end page");
    if (IPlayerEndPage* endPage = m_player.Find<IPlayerEndPage>()) endPage->SuppressEndPage();
    m_player.Execute(CommandId::Stop);
}

void CPaymaskBrowserDlg::OnDestroy() {
    m_hub.Clear();
    m_alive.Renew();
    CCoverPageWnd::OnDestroy();
    if (TellsMediaCtrl() && m_player.GetPlayState() != PLAYSTATE_STOPPED && m_player.GetMediaCtrl())
        m_player.GetMediaCtrl()->NotifyPayMaskDestroyed();
    m_type.Empty();
}
