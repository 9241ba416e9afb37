/*
 * Times scrolling in the player's list of local files, with 5000 files in the folder against 50.
 * Each turn sends one notch of the wheel, handles the messages and composes the desktop. The goal
 * allows 1.5 times as long for the hundredfold list.
 */
#include "Benchmarks/Goals.h"
#include "Client/YW/Framework.h"
#include "Host/PlayerClient.h"
#include "Windows/Desktop.h"

#include <filesystem>
#include <fstream>

namespace {

// From a notch of the wheel to the new picture on the screen.
template <int Files>
void ScrollLocalList(benchmark::State& state) {
    constexpr int kStepsOneWay = 16;
    std::string folder = std::filesystem::temp_directory_path() / "orvion-XXXXXX";
    // mkdtemp writes the new name over the X's in place, so the string must be writable and is the
    // real path afterwards.
    if (!mkdtemp(folder.data())) return state.SkipWithError("there is no folder");
    const auto pathOf = [&](int number) { return FormatText(L"%s/%04d.mp4", FromUtf8(folder), number); };
    // The temporary stream creates an empty file and closes it at once.
    for (int number = 0; number < Files; ++number) std::ofstream(ToUtf8(pathOf(number)));

    Standin::FreezeClock();
    PlayerClient client;
    client.Play(L"zelvan://sso/localvideo=" + pathOf(Files - 1));
    Standin::AdvanceClock(300);
    HWND player{};
    client.model->GetHwnd(&player);
    CComPtr<IYWElement> element;
    Util::YW::WindowFromHandle(player)->FindChild(L"local_watch_history", &element);
    const auto list = QueryFor<IYWListView>(element);
    RECT rect;
    list->GetScreenRect(&rect);
    const POINT point{rect.left + 100, rect.top + 100};
    Standin::SendMouse(WM_MOUSEMOVE, point);

    int step = 0, before = 0, offset = 0;
    for (auto _ : state) {
        list->GetScrollOffset(&before);
        // Steps 0 to 15 turn the wheel up, 16 to 31 down, then up again, so the list keeps moving
        // and does not run into an end.
        Standin::SendMouse(WM_MOUSEWHEEL, point, step++ / kStepsOneWay % 2 ? -120 : 120);  // it shows its end, which plays
        Standin::PumpMessages();
        benchmark::DoNotOptimize(Standin::ComposeDesktop().pixels.data());
        list->GetScrollOffset(&offset);
        if (offset == before) state.SkipWithError("the list does not scroll");
    }
    std::filesystem::remove_all(folder);
}

const Goal kScroll("scroll-local-list", ScrollLocalList<5000>, ScrollLocalList<50>, 1.5);

}  // namespace
