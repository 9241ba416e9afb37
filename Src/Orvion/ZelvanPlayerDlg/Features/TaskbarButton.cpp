// The player's button in the taskbar; it flashes when other windows have covered the player for long.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Sevenfeat/Taskbar.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Windows/Files.h"

namespace {

constexpr UINT kCheckSeconds = 5, kSettledMs = 100'000;
constexpr int kFirstWindowsWithFeatures = 7;

class TaskbarButton final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    void OnPlayRequested(const PlayRequest&) override {
        // Read anew at each play request, so an edited zelvan.ini takes effect with the next play.
        // The default of 600 seconds is ten minutes.
        m_threshold = GetPrivateProfileIntW(L"PlayerCover", L"ThresholdTime", 600, base::GetModuleFolder() + L"zelvan.ini");
        m_coveredCheck.Repeat(kCheckSeconds * 1000, [this] { CheckCovered(); });
        // The taskbar object is made once and then kept; if that fails, the next play request
        // tries again. The 100-second timer for SetOption9 starts only along with a new object.
        if (!m_taskbar && base::GetOsVersion() >= kFirstWindowsWithFeatures) {
            m_taskbar = CreateSibling<ITaskbar>();
            if (m_taskbar && business::GetCurrentVideo()) m_settled.Start(kSettledMs, [this] { m_taskbar->SetOption9(); });
        }
        if (m_taskbar) m_taskbar->AttachWindow(m_player.GetHwnd());
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (m_taskbar && view.IsVisible() && !before.IsVisible() && m_player.GetPlayStatus().phase == PlayPhase::Playing)
            m_taskbar->SetOption12(m_player.GetHwnd());
    }

    void CheckCovered() {
        // One check that finds the player uncovered sets the count back to zero, so only unbroken
        // covering adds up. With a threshold of 600, it takes 120 checks in a row, 5 seconds
        // apart.
        m_coveredSeconds = XJ_IsCoverByOtherWindow(m_player.GetHwnd()) ? m_coveredSeconds + kCheckSeconds : 0;
        if (m_coveredSeconds < m_threshold) return;
        if (m_taskbar) m_taskbar->FlashButton();
        // Counting starts over after a flash, so a player that stays covered flashes again only
        // after another full threshold.
        m_coveredSeconds = 0;
    }

    CComPtr<ITaskbar> m_taskbar;
    Helpers::Timer m_coveredCheck, m_settled;
    // Both in seconds.
    UINT m_threshold = 0, m_coveredSeconds = 0;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeTaskbarButton(IPlayerWindow& player) {
    return std::make_unique<TaskbarButton>(player);
}
