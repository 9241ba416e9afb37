// Keeps the danmu renderer, a process of its own, in step with the play.
#include "Client/Mercato/Mercato.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Windows/Desktop.h"

namespace {

constexpr UINT kRepeatSizeMs = 100;
constexpr LONG kLeastHeight = 246;

// Advertisements that stop the danmu for their time.
bool StopsDanmu(LONG adType) {
    // With the optimisation off the answer is false for every type, and OnAdBegin and OnAdEnd both
    // send nothing.
    return business::IsDanmuAdOptimizeEnable() && (adType == 1 || adType == 16 || adType == 32);
}

class RendererEvents final : public PlayerFeature {
public:
    explicit RendererEvents(IPlayerWindow& player) : PlayerFeature(player) {
        m_hub.On(L"CocosSubProcessStatusChange", [this](const CString& running) {
            // Any value but "1" starts the renderer again, though only for a visible player. A
            // hidden one does without until OnVideoReady launches it for the next video.
            if (running != L"1" && IsWindowVisible(m_player.GetHwnd())) business::LaunchCocosSubProcess();
        });
        m_hub.On(L"NotifyChangeMaxLineCount",
                 [](const CString& count) { business::SetCommonInfo(L"OnDanmuMaxLineSupport", count); });
    }

private:
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // Only a change in the video's size matters to the renderer; a mere move sends nothing.
        if (Width(view.video) != Width(before.video) || Height(view.video) != Height(before.video)) SendSize();
    }

    void OnVideoReady() override {
        business::SendPlayerVidChangeEvent(GetPosition());
        business::LaunchCocosSubProcess();
    }
    void OnPlays(bool resumed) override {
        // A resumed play needs the resume event alone. A new one also sends the size and the login
        // information, and its play event is left out when the switch optimisation is on.
        if (resumed) return business::SendPlayerResumeEvent(GetPosition());
        if (!business::IsDanmuSwitchOptimizeEnable()) business::SendPlayerPlayEvent(GetPosition());
        SendSize();
        business::NotifyCocosUpdateLoginInfo();
    }
    void OnPaused() override { business::SendPlayerPauseEvent(GetPosition()); }
    void OnStopped() override {
        business::SendResetSharedHandleEvent();
        business::SendPlayerStopEvent(GetPosition());
    }
    void OnProgress(int second, int secondBefore) override {
        // Progress calls within the same second are dropped, so the renderer gets at most one time
        // event for each change of second.
        if (second != secondBefore) business::SendPlayerTimeChangeEvent(GetPosition());
    }
    void OnAdBegin(LONG adType) override {
        // To the renderer an advertisement looks like a stop and a later play. OnAdEnd uses the
        // same test, so the two events come in pairs.
        if (StopsDanmu(adType)) business::SendPlayerStopEvent(GetPosition());
    }
    void OnAdEnd(LONG adType) override {
        if (StopsDanmu(adType)) business::SendPlayerPlayEvent(GetPosition());
    }

    std::string GetPosition() const {
        Json::Value position;
        // Both times are multiplied by 1000 for the renderer: a position of 12 goes out as 12000.
        position["cur_pos"] = m_player.GetPlayStatus().position * 1000;
        position["total_len"] = m_player.GetPlayStatus().duration * 1000;
        return business::GetStringFromJsonNode(position);
    }

    void SendSize() {
        const RECT& video = m_player.GetView().video;
        Json::Value size;
        size["width"] = Width(video);
        // The height has a floor while the width goes out as it is: a video of 400 by 200 is sent
        // as 400 by 246.
        size["height"] = std::max(Height(video), kLeastHeight);
        const std::string text = business::GetStringFromJsonNode(size);
        business::SendPlayerSizeChangeEvent(text);
        // The size is sent twice, now and 100 ms later. The text is captured by value, so the
        // repeat carries the size measured here and does not touch the player again.
        m_repeatSize.Start(kRepeatSizeMs, [text] { business::SendPlayerSizeChangeEvent(text); });
    }

    HubTopics m_hub;
    Helpers::Timer m_repeatSize;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeRendererEvents(IPlayerWindow& player) {
    return std::make_unique<RendererEvents>(player);
}
