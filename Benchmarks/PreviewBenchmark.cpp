#include "Benchmarks/Goals.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/Stage.h"

namespace {

// One step of the pointer along the seek slider, up to the new picture on the screen. All steps lie within one sheet.
template <bool WithPreview>
void HoverSlider(benchmark::State& state) {
    constexpr LONG kWay = 100;
    Standin::FreezeClock();
    Stage stage;
    Standin::VideoRecord video = Standin::FindVideos([](const auto& known) { return known.vid == GetEpisodes()[0].vid; }).front();
    video.duration = 240;
    if (!WithPreview) video.info.previewPicInfo.Empty();
    Standin::AddVideo(video);
    stage.Play(kFirstEpisode);
    const POINT middle = stage.CenterOf(L"NewPlayerProgressSliderBar");
    for (const LONG way : {1, 0}) stage.Hover(POINT{middle.x + way, middle.y});
    stage.Advance(500);

    LONG step = 0;
    for (auto _ : state) {
        step = (step + 7) % kWay;
        Standin::SendMouse(WM_MOUSEMOVE, {middle.x + step, middle.y});
        Standin::PumpMessages();
        benchmark::DoNotOptimize(Standin::ComposeDesktop().pixels.data());
    }
    if (!stage.IsShown(WithPreview ? L"img_preview" : L"static_seek_time")) state.SkipWithError("the tip does not show");
}

const Goal kHoverPreview("hover-preview", HoverSlider<true>, HoverSlider<false>, 3);

}  // namespace
