// The example film whose seek slider carries highlights, hidden videos and scenes of stars.
#pragma once

#include "Client/Mercato/Mercato.h"
#include "Host/Examples/SliderMarks.h"
#include "Host/Examples/World.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

using testing::HasSubstr;
using testing::Not;

class SliderMarksTest : public BarTest {
protected:
    SliderMarksTest() { BuildExampleWorld(); }

    void PlayFilm(int second = 0) { Play((kMarkedFilm + FormatText(L"&start=%d", second)).c_str()); }
    // Changes the film for its next play.
    void ChangeFilm(const std::function<void(Standin::VideoRecord&)>& change) {
        Standin::VideoRecord film = Standin::FindVideos([](const auto& video) { return video.vid == L"summit_full"; }).front();
        change(film);
        Standin::AddVideo(film);
    }
    LONG SliderHeight() { return Height(RectOf(L"Frame_NormalProgressSliderBar")); }
    POINT PointOf(int second) { return PointOnSlider(*this, second); }
};
