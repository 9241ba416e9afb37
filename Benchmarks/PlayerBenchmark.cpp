#include "Benchmarks/Goals.h"
#include "Client/Viduvade/Control.h"
#include "Client/YW/Framework.h"
#include "Host/PlayerClient.h"
#include "Src/Controls/QJYWSliderBar.h"
#include "Src/Controls/SliderBar.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/SeekSlider.h"
#include "Windows/Desktop.h"

#include <cstdlib>
#include <ctime>

namespace {

constexpr LONG kWidth = 1920, kHeight = 1080;

// The reference for a goal in time: it takes as long as the measured work may.
template <int64_t Microseconds>
void TakeAllowedTime(benchmark::State& state) {
    const auto now = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return int64_t{time.tv_sec} * 1'000'000'000 + time.tv_nsec;
    };
    for (auto _ : state)
        for (const int64_t end = now() + Microseconds * 1000; now() < end;) continue;
}

// A player that fills the screen and plays.
class FilledScreen {
public:
    FilledScreen() {
        m_client.Play(L"zelvan://sso/vid=a0012");
        Standin::AdvanceClock(300);
        HWND player{};
        m_client.model->GetHwnd(&player);
        MoveWindow(player, 0, 0, kWidth, kHeight, TRUE);
        Standin::PumpMessages();
    }

    // Of the slider on the screen.
    int GetProgress() const {
        const CComPtr<IYWWnd> window = Util::YW::WindowFromHandle(ZV_GetPlayerSubWindow(PlayerSubWindow::ThinProgress));
        CComPtr<IYWElement> slider;
        window->FindChild(L"NewPlayerProgressSliderBar", &slider);
        int progress = -1;
        QueryFor<IQKSliderBar>(slider)->GetProgress(&progress);
        return progress;
    }

    std::wstring GetTimeOnPage() const {
        for (const HWND handle : Standin::GetWindowOrder()) {
            CComPtr<IYWElement> label;
            if (const auto window = Util::YW::WindowFromHandle(handle)) window->FindChild(L"static_time", &label);
            if (CComBSTR text; label && QueryFor<IYWStatic>(label)->GetText(&text) == S_OK) return text.Text();
        }
        return {};
    }

private:
    const bool m_ready = [] {
        Standin::FreezeClock();
        Standin::SetMonitors({{.area = {0, 0, kWidth, kHeight}, .work = {0, 0, kWidth, kHeight}}});
        return true;
    }();
    PlayerClient m_client;
};

void FireSliderValue(LONG code, double value) {
    Standin::FireCtrlEvent(MediaEvent::CommandValue, {static_cast<ULONG>(CommandId::ProgressSlider), code, value});
}

// What the media control tells while a video plays, besides the painting that follows.
void ReportProgress(benchmark::State& state) {
    FilledScreen screen;
    int second = 0;
    for (auto _ : state) {
        second = (second + 1) % 60;
        FireSliderValue(SLIDER_POSITION, second * 0.5);
        state.PauseTiming();
        Standin::PumpMessages();
        state.ResumeTiming();
    }
    if (screen.GetProgress() != second * 50) state.SkipWithError("the slider does not follow");
}

// From the mouse's move to the new picture on the screen.
void DragSlider(benchmark::State& state) {
    constexpr LONG kSliderY = kHeight - 60;
    FilledScreen screen;
    Standin::SendMouse(WM_MOUSEMOVE, {100, kSliderY});
    Standin::SendMouse(WM_LBUTTONDOWN, {100, kSliderY});
    const LONG width = Width(FindPlayerWindow()->GetView().video);
    LONG x = 100;
    for (auto _ : state) {
        x = x < width - 100 ? x + 7 : 100;
        Standin::SendMouse(WM_MOUSEMOVE, {x, kSliderY});
        Standin::PumpMessages();
        benchmark::DoNotOptimize(Standin::ComposeDesktop().pixels.data());
    }
    if (std::abs(screen.GetProgress() - x * 10'000 / width) > 20) state.SkipWithError("the slider is not dragged");
    Standin::SendMouse(WM_LBUTTONUP, {x, kSliderY});
}

// Without any painting.
void TellPageBar(benchmark::State& state) {
    Standin::SetAnswer(L"UseHighQualityPlayer", true);
    FilledScreen screen;
    int second = 0;
    for (auto _ : state) {
        second = (second + 1) % 60;
        FireSliderValue(SLIDER_POSITION, second * 0.5);
    }
    double duration = 0;
    ZV_GetMainMediaCtrl()->GetDuration(&duration);
    const int shown = static_cast<int>(duration) * second / 200;
    if (!screen.GetTimeOnPage().starts_with(FormatText(L"00:%02d:%02d", shown / 60, shown % 60)))
        state.SkipWithError("the page does not follow");
    Standin::SetAnswer(L"UseHighQualityPlayer", false);
}

// The classic player gives a position to its hidden page too, which must not count here. So a value without a meaning goes
// through all sinks, and the slider is then set as its bar would do.
void TellFrameworkBar(benchmark::State& state) {
    constexpr LONG kNoMeaning = 0;
    FilledScreen screen;
    CQJYWSliderBar& slider = FindPlayerWindow()->Find<IPlayerBars>()->GetSeekSlider().GetControl();
    int second = 0;
    for (auto _ : state) {
        second = (second + 1) % 60;
        FireSliderValue(kNoMeaning, second * 0.5);
        slider.SetProgress(second * 50);
    }
    if (screen.GetProgress() != second * 50) state.SkipWithError("the slider does not follow");
}

const Goal kPageProgress("page-progress-event", TellPageBar, TellFrameworkBar, 5);
const Goal kReportProgress("progress-event", ReportProgress, TakeAllowedTime<50>, 1);
const Goal kDragSlider("drag-seek-slider", DragSlider, TakeAllowedTime<4000>, 1);

}  // namespace
