// A small tip with the chosen stars that flies along the seek slider when the play skips to their next scene.
#pragma once

#include "Client/YW/Animation.h"
#include "Src/Orvion/OnlySeeHim/StarPortraitFrame.h"
#include "Src/YWWrapper/QJYWWindow.h"

class COnlySeeHimRocket final : public CQJYWWindow {
public:
    void UpdateStars(const std::optional<OnlySeeHimStarGroup>& group);  // none hides it
    // Between two fractions of the slider's width, within the sides of the video. Both rectangles are screen pixels.
    void Fly(HWND owner, RECT slider, RECT video, double start, double end);
    void Hide();

private:
    void OnTimer(UINT) override { Hide(); }
    bool Create(HWND owner);

    std::optional<OnlySeeHimStarGroup> m_group;
    StarPortraits m_portraits;
    CYWAnimation m_flight;
};
