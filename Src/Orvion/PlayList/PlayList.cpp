// The episodes panel below the high-quality player's video: a script page that says itself how high it wants to be.
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/CubicBezier.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Windows/Messages.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr UINT kStepMs = 16;
constexpr LONG kHighest = 4096;

LONG BoundHeight(double height) {
    return static_cast<LONG>(std::clamp<double>(height, 0, kHighest));
}

class CPlayList final : public PXComponentBase {
public:
    explicit CPlayList(IPlayerWindow& player)
        : PXComponentBase({.package = L"video-episodes", .entry = "px://index", .saysWindowReady = true}), m_player(player) {
        LoadPage(FindElement<IYWFrame>(player.GetFrameworkWindow(), L"PlayListFrame"));
        CallWhenReady("show");
    }

    using PXComponentBase::EnsurePage;
    void SetWindowMaxSize(bool maximized) { m_maximized = maximized; }
    void NotifySizingStatus(bool sizing) { CallJsFunction("onSizingStatus", sizing); }

private:
    void registerJavascriptInterface2(JsBridge& bridge) override {
        bridge.Add({
            {"show", [this] { ShowPlace(true); }},
            {"hide", [this] { ShowPlace(false); }},
            {"updateWindowHeightAnimationParams", this, &CPlayList::SetAnimation},
            {"updateWindowHeight",
             [this](int height) {
                 LogInfo(L"Update window height {}.", height);
                 GoToHeight(BoundHeight(height));
             }},
            {"getWindowHeight", [this] { return m_height; }},
            {"onCloseWindow", [this] { SetWindowHeight(0); }},
            {"getWindowMode", [this] { return m_player.GetView().sizeClass; }},
            {"isWindowMaxSize", [this] { return m_maximized ? 1 : 0; }},
        });
    }

    void SetAnimation(int durationMs, double x1, double y1, double x2, double y2) {
        LogInfo(L"New animation params: duration = {}, p0x = {}, p0y = {}, p1x = {}, p1y = {}.", durationMs, x1, y1, x2, y2);
        m_durationMs = durationMs;
        m_curve = {x1, y1, x2, y2};
    }

    // A video in a native window of its own could not keep up with the steps.
    void GoToHeight(LONG height) {
        const bool animates = business::IsOrvionEnableWindowlessMode();
        LogInfo(L"{}", animates ? L"Windowless mode detected! Allow animation." : L"Window mode detected! Disallow animation.");
        animates ? StartAnimation(height) : SetWindowHeight(height);
    }

    void SetWindowHeight(LONG height) {
        if (height != m_height) ChangeHeight(m_target = height);
    }

    void StartAnimation(LONG target) {
        if (target == m_target || m_steps.IsRunning()) return;
        m_from = m_height;
        m_target = target;
        m_distance = target - m_height;
        m_startMs = static_cast<int64_t>(GetTickCount64());
        m_endMs = m_startMs + m_durationMs;
        m_steps.Repeat(kStepMs, [this] { OnTimer(); });
    }

    double GetAnimationProgress() const {
        const auto now = static_cast<int64_t>(GetTickCount64());
        if (m_endMs < now || m_durationMs <= 0) return 1;
        const double progress = m_curve.Solve(static_cast<double>(now - m_startMs) / m_durationMs);
        return std::isfinite(progress) ? std::min(progress, 1.0) : 1;
    }

    void OnTimer() {
        const double progress = GetAnimationProgress();
        const LONG height = BoundHeight(std::trunc(m_distance * progress) + m_from);
        if (height != m_height) ChangeHeight(height);
        if (progress >= 1) m_steps.Stop();
    }

    void ShowPlace(bool show) {
        if (std::exchange(m_shown, show) != show && !m_player.SetBottomPanelHeight(show ? m_height : 0))
            OnAnimationExcess(m_height);
    }

    void ChangeHeight(LONG height) {
        const LONG change = height - std::exchange(m_height, height);
        if (m_shown && !m_player.SetBottomPanelHeight(height)) OnAnimationExcess(change);
    }

    void OnAnimationExcess(LONG excess) {
        m_height -= excess;
        GoToHeight(0);
    }

    IPlayerWindow& m_player;
    bool m_shown = true, m_maximized = false;
    LONG m_height = 0, m_target = 0;

    int m_durationMs = 750;
    CubicBezier m_curve{0.19, 1, 0.22, 1};
    LONG m_from = 0, m_distance = 0;
    int64_t m_startMs = 0, m_endMs = 0;
    Helpers::Timer m_steps;
};

class EpisodesPanel final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (!view.highQuality) return;
        if (!m_list) m_list = std::make_unique<CPlayList>(m_player);
        if (!view.IsFullScreen()) m_list->SetWindowMaxSize(view.maximized);
        if (view.sizing != before.sizing) m_list->NotifySizingStatus(view.sizing);
    }
    void OnPlayRequested(const PlayRequest&) override {
        if (m_list) m_list->EnsurePage();
    }

    std::unique_ptr<CPlayList> m_list;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeEpisodesPanel(IPlayerWindow& player) {
    return std::make_unique<EpisodesPanel>(player);
}
