// Brings the danmu of the video to their renderer, a process of its own, and keeps that in step with the play.
#include "Client/Mercato/Danmu.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/DanmuDataMgr/DanmuDataMgr.h"
#include "Src/Include/DanmuDataMgr/DanmukuController.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/Orvion/Danmu/DanmuDisplayArea.h"
#include "Src/Orvion/Danmu/DanmuEffects.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"
#include "Windows/Desktop.h"

#include <climits>

namespace {

// Advertisements that stop the danmu for their time.
bool StopsDanmu(LONG adType) {
    // With the optimization off, no advertisement stops the danmu.
    return business::IsDanmuAdOptimizeEnable() && (adType == ADTYPE_BEFORE_VIDEO || adType == ADTYPE_16 || adType == ADTYPE_32);
}

// 12.5 becomes 12500; zero, negative values and NaN become 0. The limit is applied before the
// cast, because converting a double beyond int's range is undefined.
int ToMilliseconds(double seconds) {
    return seconds > 0 ? static_cast<int>(std::min<double>(seconds * 1000, INT_MAX)) : 0;
}

std::string WriteOneMember(const char* name, const Json::Value& value) {
    Json::Value object;
    object[name] = value;
    return WriteIndentedJson(object);
}

void SendFps(int fps) {
    business::SendCocosFpsEvent(WriteOneMember("fps", fps));
}

// Three kinds of events meet here: hub topics, the player's own callbacks and answers from the
// danmu request. The index, the renderer's start and the user's switch can come in differing
// order, so the handlers call the same "once" methods, and the flags see to it that each message
// goes out a single time.
class DanmuFeature final : public PlayerFeature, private IDanmuDataRequestCallback {
public:
    explicit DanmuFeature(IPlayerWindow& player) : PlayerFeature(player), m_area(player.GetView().highQuality) {
        m_hub.On(L"NewDanmuSwithOpen", [this](const CString& on) { OnSwitch(on == L"1"); });
        m_hub.On(L"NotifyCocosEngineReady", [this] { OnEngineReady(); });
        // Only kept here; OnEngineReady passes it on.
        m_hub.On(L"NotifyPageDanmuRichData", [this](const CString& data) { m_richData = ToUtf8(data.Str()); });
        m_hub.On(L"SetInfo_CocosFps", [](const CString& fps) { SendFps(TextToInt(fps)); });
        m_hub.On(L"NotifyChangeMaxLineCount",
                 [](const CString& count) { business::SetCommonInfo(L"OnDanmuMaxLineSupport", count); });
        // A renderer that has ended is started again only while the player can be seen. Otherwise
        // the next OnVideoReady launches it.
        m_hub.On(L"CocosSubProcessStatusChange", [this](const CString& running) {
            if (running != L"1" && IsWindowVisible(m_player.GetHwnd())) business::LaunchCocosSubProcess();
        });
    }

private:
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // A video that merely moves changes nothing for the renderer.
        if (Width(view.video) == Width(before.video) && Height(view.video) == Height(before.video)) return;
        // The size with which the player comes on the screen goes out with the first play.
        if (!before.onScreen && m_player.GetProgram().kind == OpenType::None) return;
        DanmuSettingHelper::ApplyRendererSettings();
        SendSize();
    }

    // Playing comments hold still while the window changes.
    void OnFullScreenSwitch(bool begins) override {
        IDanmukuController* const renderer = GetDanmukuController();
        if (!renderer) return;
        // Remembered at the start, so that comments which were not playing before the switch are
        // not set going at its end.
        if (begins) m_heldForFullScreen = renderer->GetRenderState() == DanmuRenderState::Playing;
        if (m_heldForFullScreen) renderer->SetRenderState(begins ? DanmuRenderState::Paused : DanmuRenderState::Playing);
    }

    void OnNewPlay(const PlayRequest&) override {
        if (!m_player.GetProgram().IsLocal()) DanmuSettingHelper::Init();
    }
    void OnVideoReady() override {
        // Cleared before the request, whose answer sets m_hasIndex; clearing later could wipe out
        // an answer that has already come.
        m_hasIndex = m_leadSent = m_toldOfPlay = false;
        m_request.Request(m_player.GetProgram().programId);
        business::SendPlayerVidChangeEvent(GetPosition());
        business::LaunchCocosSubProcess();
    }
    void OnPlays(bool resumed) override {
        // Size, settings and login went out when the play began, so a resume sends its position
        // alone.
        if (resumed) return business::SendPlayerResumeEvent(GetPosition());
        // With the switch optimization on, the play is announced by SendPlayOnce instead.
        if (!business::IsDanmuSwitchOptimizeEnable()) SendPlay();
        DanmuSettingHelper::NotifyDanmuPageDisplay();
        SendSize();
        business::NotifyCocosUpdateLoginInfo();
    }
    void OnPaused() override { business::SendPlayerPauseEvent(GetPosition()); }
    void OnStopped() override {
        DanmuSettingHelper::WriteConfig();
        business::SendResetSharedHandleEvent("");
        business::SendPlayerStopEvent(GetPosition());
    }
    void OnProgress(int second, int secondBefore) override {
        constexpr int kLongestStep = 3;  // more is a seek
        if (second == secondBefore) return;
        business::SendPlayerTimeChangeEvent(GetPosition());
        // From second 10, a move to 13 is still normal play, while 14 or 9 counts as a seek.
        // Before the index is there, no segment is asked for.
        if (m_hasIndex) RequestSegment(second < secondBefore || second - kLongestStep > secondBefore);
    }
    void OnPlayRate(float rate) override { DanmuSettingHelper::SetLifeTimeFactor(rate); }
    void OnNetworkChanged(bool connected) override {
        const PlayStatus& status = m_player.GetPlayStatus();
        // After a lost connection the segment is asked for as if by a seek, provided that a
        // position and a duration are known.
        if (connected && status.position > 0 && status.duration > 0 && business::IsDanmuNetOptimizeEnable()) RequestSegment(true);
    }
    void OnAdBegin(LONG adType) override {
        if (StopsDanmu(adType)) business::SendPlayerStopEvent(GetPosition());
    }
    void OnAdEnd(LONG adType) override {
        // The same test as in OnAdBegin, so only an advertisement that stopped the danmu starts
        // them again.
        if (StopsDanmu(adType)) business::SendPlayerPlayEvent(GetPosition());
    }

    void OnSwitch(bool on) {
        business::ReportNativeDanmuOpenEnable(on);
        if (on) {
            // If the renderer isn't ready yet, OnEngineReady announces the play later, as the
            // switch is then open.
            if (business::GetIsCocosEngineReady()) SendPlayOnce(L"switch open and check engine ready");
            RequestSegment(true);
            SendLeadOnce();
            m_effects.Request();
        } else if (business::IsDanmuSwitchOptimizeEnable()) {
            business::SendPlayerStopEvent(GetPosition());
            // Lets SendPlayOnce speak again when the switch is turned back on during the same
            // video.
            m_toldOfPlay = false;
        }
    }

    // The renderer has just started and knows nothing.
    void OnEngineReady() {
        business::SetIsCocosEngineReady(true);
        business::SendAllMsgInMsgQueue();
        RequestSegment(true);
        DanmuSettingHelper::ApplyRendererSettings();
        SendSize();
        business::NotifyCocosUpdateLoginInfo();
        business::SendDanmuRichData(m_richData);
        m_area.Send();
        SendFps(business::GetCocosFps());
        m_effects.Request();
        business::SendDanmuReportTabInfoConfig(business::GetTabInfoJsonString());
        SendLeadOnce();
        if (business::GetIsDanmuSwitchOpen()) SendPlayOnce(L"engine ready and check switch open");
    }

    void OnRequestIndexFinish() override {
        m_hasIndex = true;
        // Earlier calls from OnSwitch or OnEngineReady did nothing for want of the index; this one
        // makes up for them.
        if (business::GetIsDanmuSwitchOpen()) SendLeadOnce();
    }
    void OnRequestSegmentContentFinish(bool success, const std::string& document) override {
        if (success)
            business::SendDanmuData(document);
        else
            LogError(L"request fail");
    }

    void RequestSegment(bool isSeek) {
        const PlayStatus& status = m_player.GetPlayStatus();
        m_request.RequestSegment(ToMilliseconds(status.duration), ToMilliseconds(status.position), isSeek);
    }

    void SendLeadOnce() {
        // The index is tested first, so a call that comes too early doesn't use up m_leadSent.
        if (m_hasIndex && !std::exchange(m_leadSent, true)) m_request.SendLeadBarrage();
    }

    void SendPlay() const {
        business::SendPlayerPlayEvent(GetPosition());
        business::SendDanmuFillUpConfig(WriteOneMember("dm_cc_fill_up_config", business::GetDanmuFillUpConfigString()));
    }

    // For a client that lets the renderer rest until it is up and the user's switch is on.
    void SendPlayOnce(const wchar_t* cause) {
        // With the optimization off, the flag isn't even touched, since OnPlays then sends the
        // play itself.
        if (!business::IsDanmuSwitchOptimizeEnable() || std::exchange(m_toldOfPlay, true)) return;
        LogInfo(L"barrage_cutoff_by_, {}", cause);
        SendPlay();
    }

    // The player counts in seconds and the renderer is told milliseconds: position 12 goes out as
    // 12000.
    std::string GetPosition() const {
        Json::Value position;
        position["cur_pos"] = m_player.GetPlayStatus().position * 1000;
        position["total_len"] = m_player.GetPlayStatus().duration * 1000;
        return WriteIndentedJson(position);
    }

    void SendSize() {
        constexpr UINT kRepeatMs = 100;
        constexpr LONG kLeastHeight = 246;
        const RECT& video = m_player.GetView().video;
        Json::Value size;
        size["width"] = Width(video);
        // A video of 400 x 200 is reported as 400 x 246; the width has no lower limit.
        size["height"] = std::max(Height(video), kLeastHeight);
        const std::string text = WriteIndentedJson(size);
        business::SendPlayerSizeChangeEvent(text);
        // The text is captured by value, because the timer fires after this method has returned.
        m_repeatSize.Start(kRepeatMs, [text] { business::SendPlayerSizeChangeEvent(text); });
    }

    CDanmuDataRequest m_request{*this};
    DanmuDisplayArea m_area;
    DanmuEffects m_effects;
    std::string m_richData;
    bool m_hasIndex = false, m_leadSent = false, m_toldOfPlay = false;  // of this video
    bool m_heldForFullScreen = false;
    // Declared after the members its handlers use, so it is destroyed before them and no topic
    // arrives for a half-destroyed feature.
    HubTopics m_hub;
    Helpers::Timer m_repeatSize;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeDanmu(IPlayerWindow& player) {
    return std::make_unique<DanmuFeature>(player);
}
