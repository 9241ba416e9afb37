/*
 * Times resizing a live player with its overlays against one without them, at most twice as long.
 * Both prepare the desktop and play on a Stage, then share Resize, which changes the window's
 * size, pumps messages and composes the picture.
 */
#include "Benchmarks/Goals.h"
#include "Client/Viduvade/MediaControl.h"
#include "Host/Examples/Cameras.h"
#include "Host/Examples/Stage.h"
#include "Src/Include/Player/PlayerWindow.h"

namespace {

// From the window's new size to the new picture on the screen.
void Resize(benchmark::State& state) {
    // Needs a player window, so the caller must have started its Stage.
    const HWND player = FindPlayerWindow()->GetHwnd();
    LONG step = 0;
    for (auto _ : state) {
        // Widths run from 1203 to 1497 and heights from 701 to 848, then both fall back to 1200 by
        // 700.
        step = (step + 3) % 300;
        SetWindowPos(player, nullptr, 0, 0, 1200 + step, 700 + step / 2, SWP_NOZORDER | SWP_NOACTIVATE);
        Standin::PumpMessages();
        benchmark::DoNotOptimize(Standin::ComposeDesktop().pixels.data());
    }
}

void PrepareDesktop() {
    Standin::FreezeClock();
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1080}}});
}

void ResizeWithOverlays(benchmark::State& state) {
    PrepareDesktop();
    Stage stage(Stage::Answers{{L"NEWUSER/MultiCamera", L"1"}});
    stage.Play(kLiveWithCameras);
    stage.Advance(1000);
    stage.Notify(L"UpdateLiveRotationPeopleCnt", L"12345");
    stage.Notify(L"PlayerShowTips", L"已切换到主机位");
    Resize(state);
    // An overlay that went missing would make the resize cheaper and the goal meaningless.
    for (const wchar_t* name : {L"RightPanelWrapper", L"linkTips", L"frm_4", L"LiveRotationPeopleText"})
        if (stage.IsAbsent(name)) state.SkipWithError("an overlay is missing");
}

void ResizeBarePlayer(benchmark::State& state) {
    PrepareDesktop();
    Stage stage;
    stage.Play(kLive);
    stage.Advance(1000);
    // The right panel is among the overlays checked above, so the bare player must put it away.
    FindPlayerWindow()->ToggleRightPanel(false);
    stage.Advance(5000);
    Resize(state);
}

const Goal kResize("resize-with-overlays", ResizeWithOverlays, ResizeBarePlayer, 2);

}  // namespace
