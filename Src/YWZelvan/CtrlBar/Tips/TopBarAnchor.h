#pragma once

#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/YWWrapper/QJYWElement.h"

// A button of the framework's title bar, in screen pixels; empty when there is none.
inline RECT GetTopBarButtonRect(const IPlayerWindow& player, const wchar_t* name) {
    const IPlayerBars* bars = player.Find<IPlayerBars>();
    return bars ? CQJYWElement<IYWElement>(bars->GetBarRoot(BarSide::Top), name).GetScreenRect() : RECT{};
}
