/*
 * Times the making of a player against the framework's bare work for the same elements.
 * CreatePlayer goes through the model, from Create to the first paint; BuildItsLayout builds the
 * player, top bar and bottom bar layouts itself, then sizes, shows and paints the window. Both
 * take the window down while the timer is paused, so only creation counts, and kCreate allows the
 * player 2.5 times the framework's time.
 */
#include "Benchmarks/Goals.h"
#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Src/Orvion/CtrlBar/BottomBarLayout.h"
#include "Src/Orvion/CtrlBar/TopBarLayout.h"
#include "Src/Orvion/IOrvionModel.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerLayout.h"
#include "Windows/Desktop.h"

#include "Windows/Standin.h"

namespace {

constexpr SIZE kPlayer{1360, 750};

void CreatePlayer(benchmark::State& state) {
    Standin::FreezeClock();
    const auto model = CreateSibling<IOrvionModel>();
    for (auto _ : state) {
        model->Create(0, FALSE, nullptr, FALSE);
        HWND window{};
        model->GetHwnd(&window);
        // UpdateWindow paints at once rather than in a later message loop, so the first paint
        // falls into the timed part.
        UpdateWindow(window);
        if (!IsWindowVisible(window)) state.SkipWithError("there is no player");
        state.PauseTiming();
        model->Destroy();
        Standin::PumpMessages();  // posted reports would pile up and slow every timer down
        state.ResumeTiming();
    }
}

// The framework alone builds and paints the same elements.
void BuildItsLayout(benchmark::State& state) {
    Standin::FreezeClock();
    for (auto _ : state) {
        zv_meta::yw::UIElement player(kPlayerLayout);
        player.Build(nullptr);
        const CComPtr<IYWElement> root = player.GetRoot();
        const auto find = [&](const wchar_t* name) {
            CComPtr<IYWElement> element;
            root->FindChild(name, &element);
            return element;
        };
        // The bars go into containers that the player's own layout holds, so that one must be
        // built first.
        zv_meta::yw::UIElement(TopBar::kLayout).Build(find(L"TopCtrlContainer"));
        zv_meta::yw::UIElement(BottomBar::kLayout).Build(find(L"BottomCtrlContainer"));
        HWND window{};
        root->GetHwnd(&window);
        MoveWindow(window, 0, 0, kPlayer.cx, kPlayer.cy, FALSE);
        root->Show(SW_SHOW);
        UpdateWindow(window);
        state.PauseTiming();
        DestroyWindow(window);
        state.ResumeTiming();
    }
}

const Goal kCreate("create-player", CreatePlayer, BuildItsLayout, 2.5);

}  // namespace
