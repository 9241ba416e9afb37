// The strip with the cameras of a live, above the bottom bar at the video's right edge. Opened by the user it is a popup of
// the bar and goes with the pointer. Opened by itself it follows the player, and goes by its close button or when the pointer
// leaves the bar's button for somewhere else.
#pragma once

#include "Client/YW/Animation.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Orvion/MultiCamera/MultiCameraTips.h"
#include "Src/Orvion/MultiCamera/MultiCameraWndItem.h"

#include <deque>
#include <set>

class CMultiCameraWnd final : public CQJYWWindow,
                              private BarPopup,
                              private BarCompanion,
                              private IViewFollower,
                              private IMultiCameraItemCallback {
public:
    explicit CMultiCameraWnd(IPlayerWindow& player);
    ~CMultiCameraWnd() override;

    void RefreshData(std::shared_ptr<const LiveCameraInfo> info, std::optional<int> playing);  // two cameras or more
    void Clear();

    void OpenByItself();
    void OpenForPointer(std::optional<RECT> pageButton = {});  // without one, at the button of the last time
    void CloseUnlessHovered();
    void Hide();
    void HideTips() { m_tips.Cancel(); }

private:
    enum class State { Hidden, OpenedByUser, OpenedByItself };

    bool Create();
    void Open(State state);
    bool IsHovered() const;
    void PrepareToShow();
    void Fill();
    void TurnPage(int direction, const wchar_t* report);
    int GetCount() const { return m_info ? static_cast<int>(m_info->cameras.size()) : 0; }
    int FindPageSize() const;
    RECT GetAnchorRect() const;
    RECT FindPlace();
    void UpdatePosition();

    void StartIntroduction();
    void Animate(const RECT& from, const RECT& to, bool appears, CYWAnimation::OnEnd onEnd);
    void StopIntroduction();

    void OnPopupWanted(const BarPopupAnchor& anchor) override;
    CQJYWWindow* PreparePopup(const BarPopupAnchor&) override;
    RECT PlacePopup(const RECT&, const RECT&) override { return FindPlace(); }
    void OnPopupClosed() override { Hide(); }
    bool KeepsBarShown(BarSide side) const override { return side == BarSide::Bottom && IsWindowVisible(); }
    void OnBarPopupsHidden(BarSide side) override;
    void FollowView() override;
    void OnItemSelected(LiveCameraRecord camera) override;
    void OnPicReady(int index) override;

    IPlayerWindow& m_player;
    std::shared_ptr<const LiveCameraInfo> m_info;
    std::optional<int> m_playing;
    int m_start = 0, m_pageSize = 0;
    State m_state = State::Hidden;

    CQJYWPlainButton m_barButton;
    std::optional<RECT> m_pageButton;
    CQJYWButton m_exit, m_left, m_right;
    CQJYWFrame m_data, m_shot, m_pointer;
    std::deque<CMultiCameraWndItem> m_items;
    CMultiCameraTips m_tips;

    // The introduction: a snapshot of the strip grows out of its button, stays a moment and shrinks back.
    bool m_awaitsPictures = false;
    std::set<int> m_readyPictures;
    std::optional<RECT> m_introducedOver;  // the video's area, while it runs
    CYWAnimation m_motion, m_fade;
    Helpers::Timer m_pause;
};
