// Watching only the scenes of one star or of a group: the list to choose from, and the rocket that shows each skip.
#include "Src/Controls/QJYWSliderBar.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/SeekSlider.h"
#include "Src/Orvion/OnlySeeHim/OnlySeeHimRocket.h"
#include "Src/Orvion/OnlySeeHim/OnlySeeHimWnd.h"

namespace {

// Passes the player's events to the list and the rocket, which don't know each other.
class OnlySeeHim final : public PlayerFeature, private BarCompanion {
public:
    explicit OnlySeeHim(IPlayerWindow& player) : PlayerFeature(player), BarCompanion(player.Require<IBarPopups>()) {}

private:
    void OnOnlySeeHimListChanged() override { m_list.MarkListDirty(); }
    // The list treats a repeated index as a release of the mark. The rocket gets no group for an
    // index outside the list, and that hides it.
    void OnOnlySeeHimSelected(ULONG index) override {
        m_list.UpdateSelectState(index);
        m_rocket.UpdateStars(FindStarGroup(index));
    }

    void OnOnlySeeHimRocket(bool show, double start, double end) override {
        ISeekSlider& slider = m_player.Require<IPlayerBars>().GetSeekSlider();
        const PlayerView& view = m_player.GetView();
        // The slider's rectangle is the base of the path, so without a host window there is
        // nothing to fly along.
        if (show && view.onScreen && slider.GetControl().GetHostHwnd())
            m_rocket.Fly(m_player.GetHwnd(), slider.GetControl().GetScreenRect(), view.video, start, end);
        else
            m_rocket.Hide();
        slider.OnBarShowStateChanged(show);
    }

    // The bottom bar stays while the tip is visible, because the tip flies above that bar's
    // slider.
    bool KeepsBarShown(BarSide side) const override { return side == BarSide::Bottom && m_rocket.IsWindowVisible(); }
    void OnBarPopupsHidden(BarSide side) override {
        if (side == BarSide::Bottom) m_rocket.Hide();
    }
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // The path was reckoned from the old video rectangle and would no longer fit.
        if (view.video != before.video) m_rocket.Hide();
    }
    void OnVideoLeft() override {
        m_list.ClosePopup();
        // kNone clears the mark whatever index was told before.
        m_list.UpdateSelectState(IOnlySeeHimMgr::kNone);
        m_list.MarkListDirty();
        m_rocket.Hide();
    }

    COnlySeeHimWnd m_list{m_player};
    COnlySeeHimRocket m_rocket;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeOnlySeeHim(IPlayerWindow& player) {
    return std::make_unique<OnlySeeHim>(player);
}
