// What the player reports by itself: its size, the time watched, its page, how fast its detail page came and how it paints.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/Setupkit/Settings.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/PlayStat/VodPlayStat.h"
#include "Src/Include/PlayStat/WhitelistUploadLogMgr.h"
#include "Src/Include/Player/PlayRequest.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

namespace {

// Serves both as the least gap between two log lines and as the span that the logged average
// covers.
constexpr int kFpsSeconds = 30;

// Runs for each finished paint. The setting is read once, at the first frame, so a later change
// counts only after a restart; the statics are shared by all players of the process.
void CountPaintedFrame() {
    static const bool collects = business::GetRemoteConfigBoolean(L"pc_collect_zelvan_player_dlg_fps", false);
    if (!collects) return;
    business::CollectZelvanPlayerDlgDrawFrame();
    static std::optional<DWORD> lastOutput;
    // The unsigned difference stays right when the tick count wraps to zero after some 49.7 days.
    // With no earlier output the test is passed over, so the first frame reaches the exchange
    // below.
    if (lastOutput && GetTickCount() - *lastOutput <= kFpsSeconds * 1000) return;
    // The exchange hands back the old optional, which is empty at the first frame: that frame only
    // starts the clock, and the first line is logged at the first frame more than 30 seconds
    // later.
    if (std::exchange(lastOutput, GetTickCount()))
        LogInfo(L"【防劣化指标】主播放器窗口的平均帧数（%d秒）：%d，内存：%s", kFpsSeconds,
                static_cast<int>(business::GetZelvanPlayerDlgPreSecAverageFps(kFpsSeconds)),
                base::GetProcessWorkSetUsage() >> 20);
}

class PlayerReports final : public PlayerFeature {
public:
    // Without the settings service m_sizeSeconds keeps its default of 600. Both topics carry a
    // task key and go through ReportPageLoad; they differ only in the function that sends the
    // result.
    explicit PlayerReports(IPlayerWindow& player) : PlayerFeature(player) {
        if (ISettings* settings = GetSharedSibling<ISettings>())
            settings->GetConfigInt(L"statistic", L"ReportWndSizeTime", &m_sizeSeconds, ConfigStore::Delivered);
        m_hub.On(L"ReportPageDetailExposure",
                 [this](const CString& task) { ReportPageLoad(task, business::ReportPageDetailExposure); });
        m_hub.On(L"ReportNewPageDetailExposure",
                 [this](const CString& task) { ReportPageLoad(task, business::ReportNewPageDetailExposure); });
    }

private:
    // The size is reported once it has stayed for a while.
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        const bool comes = view.IsVisible() && !before.IsVisible();
        // The upload check runs only when the visibility changes, not at every move or resize, and
        // comes before the return for a minimised window, so hiding is noticed too.
        if (view.IsVisible() != before.IsVisible())
            WhitelistUploadLogMgr::GetInstance().CheckUploadLog(comes ? UploadLogEvent::PlayerShown
                                                                      : UploadLogEvent::PlayerHidden);
        // Leaving here keeps m_size at the last real size, as a minimised window's rectangle says
        // nothing about it.
        if (IsIconic(m_player.GetHwnd())) return;
        const SIZE size{Width(view.window), Height(view.window)};
        // The exchange stands first so that m_size is updated whatever the right side says. A
        // window restored from minimised counts as new even at its old size.
        const bool isNew = std::exchange(m_size, size) != size || before.minimized;
        // A maximised window has its size recorded but starts no report.
        if (isNew && !IsZoomed(m_player.GetHwnd())) StartSizeReport();
    }
    void OnShowRequested() override { StartSizeReport(); }

    void StartSizeReport() {
        // A setting of zero or less turns the size report off.
        if (m_sizeSeconds <= 0) return;
        // The cap keeps the product within an int: at most 2147483 seconds, or 2147483000 ms. The
        // default of 600 gives 600000 ms, ten minutes. The callback reads m_size when it fires,
        // not when the timer is started.
        m_sizeReport.Start(std::min(m_sizeSeconds, INT32_MAX / 1000) * 1000, [this] {
            constexpr DWORD kWindowSizeAction = 408;
            ReportActionId(kWindowSizeAction, FormatText(L"&int1=%d&int2=%d&str1=%d&str2=%d", GetSystemMetrics(SM_CXSCREEN),
                                                         GetSystemMetrics(SM_CYSCREEN), m_size.cx, m_size.cy));
        });
    }

    void OnNewPlay(const PlayRequest& request) override {
        // A local file or a request without an open type leaves the earlier time in place, so it
        // does not count as the start of a page load.
        if (request.param.openType != OpenType::None && !m_player.GetProgram().IsLocal()) m_requestTime = GetTickCount();
    }

    void ReportPageLoad(const CString& task, void (*report)(DWORD ms)) const {
        // The task must be that of the present program; a page that arrives late for an earlier
        // video would otherwise be measured against the wrong request.
        if (task == FormatText(L"%d", m_player.GetProgram().taskKey).c_str()) report(GetTickCount() - m_requestTime);
    }

    void OnZelvanPlayerGetVInfo() override {
        // A live play gets neither the page parameters nor the count of time watched.
        if (GetCurrentPlayType() == PLAYTYPE_LIVE) return;
        const PlayProgram& program = m_player.GetProgram();
        // Only the page parameters depend on the report service; the time watched is counted with
        // or without it.
        if (IDataReport* report = GetDataReport()) {
            IYWWnd* const page = m_player.GetFrameworkWindow();
            report->SetPageId(page, L"page_detail_left");
            report->SetOption33(page, 1);
            report->SetSecondIdentifier(page, L"page_detail_left");
            report->SetPageParameter(page, L"pg_cid", program.cid);
            report->SetPageParameter(page, L"pg_vid", program.programId);
        }
        m_playTime.StartPlayProcessStat(program.programId);
    }
    void OnZelvanPlayerStatus(LONG status) override {
        // Only the stopped state ends the count; other states, a pause among them, are not passed
        // on from here.
        if (status == PLAYSTATE_STOPPED) m_playTime.StopPlayProcessStat();
    }

    void OnWindowMessage(IYWElement*, const tagBaseArg& message) override {
        if (message.id == YWM_PAINTENDED) CountPaintedFrame();
    }

    HubTopics m_hub;
    CVodPlayStat m_playTime;
    Helpers::Timer m_sizeReport;
    int m_sizeSeconds = 600;
    SIZE m_size;  // pixels, when the window was last not minimised
    // Tick count of the last request that OnNewPlay let through; ReportPageLoad measures from it.
    DWORD m_requestTime = 0;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakePlayerReports(IPlayerWindow& player) {
    return std::make_unique<PlayerReports>(player);
}
