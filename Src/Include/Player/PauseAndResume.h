// For windows under which the video rests. The media control has only one command for both ways.
#pragma once

#include "Src/Include/Player/PlayerWindow.h"

// False: it was not playing.
inline bool PauseIfPlaying(IPlayerWindow& player) {
    constexpr LONG kPlaying = 1;
    const bool plays = player.GetPlayState() == kPlaying;
    if (plays) player.Execute(CommandId::PlayPause);
    return plays;
}

inline void ResumeIfPaused(IPlayerWindow& player) {
    constexpr LONG kPaused = 2;
    if (player.GetPlayState() == kPaused) player.Execute(CommandId::PlayPause);
}
