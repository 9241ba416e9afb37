// Keeps the list of a live's cameras up to date, offers their strip, and opens the live anew when its camera is gone.
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Player/PlayerCameras.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/Orvion/MultiCamera/MultiCameraWnd.h"

namespace {

constexpr int kLeastRefreshSeconds = 10, kMostRefreshSeconds = INT32_MAX / 1000, kMostReopenings = 5;
constexpr UINT kRetryMs = 60'000;

std::optional<int> FindPlayingCamera(const LiveCameraInfo& info) {
    if (VideoInfoHelper::GetCurrentVideoType() != PLAYTYPE_LIVE) return std::nullopt;
    for (const auto& [index, camera] : info.cameras)
        if (business::ZV_CheckChid(camera.chid)) return index;
    return std::nullopt;
}

class CMultiCameraMgr final : public PlayerFeature, public IPlayerCameras {
public:
    explicit CMultiCameraMgr(IPlayerWindow& player) : PlayerFeature(player), m_strip(player) {}

    // The media control learns of the button with the next list.
    void ClearMultiCamera() override {
        m_requests.Renew();
        m_refresh.Stop();
        m_reopenings = 0;
        m_offersButton = m_hasOpenedStrip = false;
        m_strip.Clear();
    }

    void ShowMultiCameraPanel(bool show, const RECT& button) override {
        show ? m_strip.OpenForPointer(button) : m_strip.CloseUnlessHovered();
    }
    bool IsMultiCameraWndVisible() const override { return m_strip.IsWindowVisible(); }

private:
    void OnFrameCommand(FrameCommand command, WPARAM show, LPARAM) override {
        if (command == FrameCommand::ShowCameras) show ? m_strip.OpenForPointer() : m_strip.CloseUnlessHovered();
    }
    void OnCommandVisibleChanged(CommandId command, bool visible) override {
        if (command != CommandId::MultiCamera) return;
        if (std::exchange(m_offersButton, visible) && !visible) m_strip.Hide();
        if (!visible) m_strip.HideTips();
    }
    void OnZelvanPlayerGetVInfo() override { GetCurrentPlayType() == PLAYTYPE_LIVE ? UpdateProgramInfo() : ClearMultiCamera(); }
    void OnNewPlay(const PlayRequest&) override {
        if (m_player.GetProgram().programId != m_pid) ClearMultiCamera();
    }
    void OnStopped() override {
        m_requests.Renew();
        m_refresh.Stop();
    }
    void OnUserClose() override { ClearMultiCamera(); }
    void OnGoHome() override { m_strip.HideTips(); }

    void UpdateProgramInfo() {
        const CString pid = business::ZV_GetIDFromIAllVideoInfo(L"pid"), dataKey = ZV_GetLiveDatekey();
        ILiveCameraInfoMgr* const service = GetLiveCamaraInfoMgr();
        if (pid.IsEmpty() || dataKey.IsEmpty() || !service) return;
        if (std::exchange(m_pid, pid) != pid) ClearMultiCamera();
        m_requestId = service->RequestCameras(
            m_requests.Guard(std::bind_front(&CMultiCameraMgr::OnMultiCameraDetailCallback, this)), dataKey, /*useCache=*/false);
    }

    void OnMultiCameraDetailCallback(int requestId, int error, const std::shared_ptr<LiveCameraInfo>& info) {
        if (requestId != 0 && requestId != m_requestId)
            return LogError(L"wrong requestid=[%d],it should be [%d]", requestId, m_requestId);
        if (!info) LogError(L"LiveCameraInfo is null,errorCode=[%d]", error);
        m_offersButton = info && info->cameras.size() > 1;
        if (ICtrl* media = m_player.GetMediaCtrl()) media->ShowCameraButton(m_offersButton);
        if (!info) return m_refresh.Start(kRetryMs, [this] { UpdateProgramInfo(); });

        const std::optional<int> playing = FindPlayingCamera(*info);
        if (m_offersButton) {
            if (int& seconds = info->refreshInterval; seconds > 0) {
                seconds = std::clamp(seconds, kLeastRefreshSeconds, kMostRefreshSeconds);
                m_refresh.Repeat(seconds * 1000, [this] { UpdateProgramInfo(); });
            }
            m_strip.RefreshData(info, playing);
            if (zv::detailpage::GetPlayingState() && !std::exchange(m_hasOpenedStrip, true) && !m_player.GetView().highQuality)
                m_strip.OpenByItself();
        }
        if (playing)
            m_reopenings = 0;
        else if (!info->cameras.empty() && m_reopenings < kMostReopenings && m_player.GetPlayState() != PLAYSTATE_PAUSED)
            Reopen();
    }

    void Reopen() {
        const auto video = business::GetCurrentVideo();
        if (!video || video->chid.IsEmpty()) return;
        LogInfo(L"the camera %s is gone", video->chid);
        ++m_reopenings;
        m_player.Execute(CommandId::Stop);
        OpenZelvan(L"zelvan://sso/pid=" + EncodeId(m_pid) + L"&active=0");  // the user may be writing
    }

    CMultiCameraWnd m_strip;
    CString m_pid;  // of the last request
    int m_requestId = 0;
    int m_reopenings = 0;  // since a list has named the playing camera
    bool m_offersButton = false;
    bool m_hasOpenedStrip = false;  // for this programme
    Helpers::Timer m_refresh;
    AliveToken m_requests;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeMultiCamera(IPlayerWindow& player) {
    return std::make_unique<CMultiCameraMgr>(player);
}
