// Has the client ask for a play anew: when the network is back, and when the detail library knows a better vid.
#include "Client/Corva/Corva.h"
#include "Client/Dossier/Dossier.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/InternalInclude/Helpers/ClientEntry.h"
#include "Windows/Desktop.h"

namespace {

class PlayRecovery final : public PlayerFeature, private dossier::IEvent {
public:
    explicit PlayRecovery(IPlayerWindow& player) : PlayerFeature(player) { dossier::AddEvent(this); }

private:
    void OnNetworkChanged(bool connected) override {
        const bool wasLost = std::exchange(m_networkLost, !connected);
        if (!connected || !wasLost || m_player.GetPlayStatus().phase != PlayPhase::Playing ||
            !business::GetRemoteConfigBoolean(L"pc_net_connect_replay", false))
            return;
        CComBSTR launchText;
        if (ICtrl* media = m_player.GetMediaCtrl()) media->GetLaunchText(&launchText);
        if (launchText.IsEmpty()) return;
        m_player.Execute(CommandId::Stop);
        OpenZelvan(launchText);
    }

    void OnPlayVideo(const dossier::DetailRequest& request) override {
        const CString& playing = m_player.GetProgram().programId;
        if (!dossier::UseNewVideoDetail() || request.vid.IsEmpty() || request.vid == playing) return;
        LogInfo(L"播放器 vid 重定向，从 %s 到 %s", playing, request.vid);
        if (const CComPtr<IPlayerCtrl> control = m_player.GetPlayCtrl()) control->Stop();
        InvalidateRect(m_player.GetHwnd(), nullptr, TRUE);
        OpenZelvan(
            FormatText(L"zelvan://sso/cid=%s&vid=%s&videoDetailTask=correcting", EncodeId(request.cid), EncodeId(request.vid))
                .c_str());
    }

    const ClientEntry m_listener{[this] { dossier::RemoveEvent(this); }};
    bool m_networkLost = false;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakePlayRecovery(IPlayerWindow& player) {
    return std::make_unique<PlayRecovery>(player);
}
