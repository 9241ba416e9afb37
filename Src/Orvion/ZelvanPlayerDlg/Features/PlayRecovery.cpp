// Has the client ask for a play anew: when the network is back, and when the detail library knows a better vid.
#include "Client/Corva/Corva.h"
#include "Client/Dossier/Dossier.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/LaunchText.h"
#include "Src/Include/Services/UrlText.h"
#include "Windows/Desktop.h"

namespace {

// OnPlayVideo puts this at the end of the address it opens and gives up when a request's text
// already holds it, so one correction cannot set off the next.
constexpr const wchar_t* kCorrecting = L"&videoDetailTask=correcting";

class PlayRecovery final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    void OnNetworkChanged(bool connected) override {
        // The exchange comes before every test, so the state is recorded even when the rest is
        // skipped. Only a change from lost to connected goes on: a first "connected" finds
        // m_networkLost false and does nothing.
        const bool wasLost = std::exchange(m_networkLost, !connected);
        if (!connected || !wasLost || m_player.GetProgram().IsLocal() || m_player.GetPlayStatus().phase != PlayPhase::Playing ||
            !business::GetRemoteConfigBoolean(L"pc_net_connect_replay", false))
            return;
        CComBSTR launchText;
        LONG ms = 0;
        // Text and time are read before the Stop below, while the play they belong to is still
        // running.
        if (ICtrl* media = m_player.GetMediaCtrl()) {
            media->GetLaunchText(&launchText);
            media->GetCurrentPlayTime(&ms);
        }
        if (launchText.IsEmpty()) return;
        const LONG second = ms / 1000;
        // At 754321 ms, second is 754 and goes into the text as the start position. At 900 ms it
        // is 0 and the text is used unchanged, as it is for a live play, which has no position to
        // return to.
        const CString goesOn = m_player.GetProgram().IsLive() || second == 0
                                   ? CString(launchText)
                                   : SetCommandValue(CString(launchText), {L"startpos=", L"start="}, FormatText(L"%d", second));
        m_player.Execute(CommandId::Stop);
        OpenZelvan(goesOn);
    }

    void OnPlayVideo(const dossier::DetailRequest& request) override {
        const CString& playing = m_player.GetProgram().programId;
        if (!dossier::UseNewVideoDetail() || request.vid.IsEmpty() || request.vid == playing) return;
        if (request.text.Find(kCorrecting) >= 0) return;  // it has corrected this play already
        LogInfo(L"播放器 vid 重定向，从 %s 到 %s", playing, request.vid);
        if (const CComPtr<IPlayerCtrl> control = m_player.GetPlayCtrl()) control->Stop();
        InvalidateRect(m_player.GetHwnd(), nullptr, TRUE);
        // Both ids come from the request, not from the present program, whose vid is the one being
        // replaced.
        OpenZelvan(L"zelvan://sso/cid=" + EncodeId(request.cid) + L"&vid=" + EncodeId(request.vid) + kCorrecting);
    }

    bool m_networkLost = false;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakePlayRecovery(IPlayerWindow& player) {
    return std::make_unique<PlayRecovery>(player);
}
