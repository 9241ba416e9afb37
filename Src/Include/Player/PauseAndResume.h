// The media control has only one command for both ways.
#pragma once

#include "Src/Include/Player/PlayerWindow.h"

// False: it was not playing.
inline bool PauseIfPlaying(IPlayerWindow& player) {
    const bool plays = player.GetPlayState() == PLAYSTATE_PLAYING;
    if (plays) player.Execute(CommandId::PlayPause);
    return plays;
}

inline void ResumeIfPaused(IPlayerWindow& player) {
    if (player.GetPlayState() == PLAYSTATE_PAUSED) player.Execute(CommandId::PlayPause);
}
