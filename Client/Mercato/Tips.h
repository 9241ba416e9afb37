// The business library's switches for the player's tips.
#pragma once

#include "Client/Answers.h"

namespace business {

// The times of tips and countdowns run on a thread of their own.
inline bool IsWorkThreadTimerEnable() {
    return Standin::GetAnswer(L"IsWorkThreadTimerEnable", false);
}

// Only for the feedback page.
inline bool IsNewDanmuForFeedback() {
    return Standin::GetAnswer(L"IsNewDanmuForFeedback", false);
}

}  // namespace business
