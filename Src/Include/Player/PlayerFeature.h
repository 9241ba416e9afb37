// A feature follows the player: it hears its view and the moments of its play, and owns its windows, timers and hub names.
//
// Features are made when the player's layout stands, before it shows, in the order of Src/Orvion/Features.cpp; they are told
// in that order and ended in reverse. A feature makes its windows on first need. It gets the media control's events (the
// handlers of CCtrlEvent) after the player itself, so GetProgram() is up to date in them.
#pragma once

#include "Src/Include/Events/PlayerEvents.h"
#include "Src/Include/Player/PlayerWindow.h"

#include <memory>

struct PlayRequest;
namespace dossier {
struct DetailRequest;
}

// The handlers name their arguments for those who override them.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"

class PlayerFeature : public CCtrlEvent {
public:
    explicit PlayerFeature(IPlayerWindow& player) : m_player(player) {}
    virtual ~PlayerFeature() = default;

    // Only when it differs; the first time `before` is an empty view.
    virtual void OnViewChanged(const PlayerView& view, const PlayerView& before) {}

    // A request, in this order. One that names nothing to play gets only the first.
    virtual void OnPlayRequested(const PlayRequest& request) {}  // the old video still plays
    virtual void OnVideoLeft() {}                                // the request names another cid or vid
    virtual void OnNewPlay(const PlayRequest& request) {}        // the play control has it; its events come later

    // The play control.
    virtual void OnLoading(bool on) {}
    virtual void OnLoadingAd(bool on) {}  // the advertisement before the video begins, or is over or missing
    virtual void OnVideoReady() {}
    virtual void OnPlays(bool resumed) {}
    virtual void OnPaused() {}
    virtual void OnStopped() {}
    virtual void OnProgress(int second, int secondBefore) {}  // the two may be equal
    virtual void OnPlayRate(float rate) {}
    virtual void OnNetworkChanged(bool connected) {}

    // The detail library, for the present play: the new detail page is to open, and then whatever page the video has.
    virtual void OnOpenDetail(const dossier::DetailRequest& request) {}
    virtual void OnPlayVideo(const dossier::DetailRequest& request) {}

    // The pointer over the video.
    virtual void OnVideoMouseMove() {}
    virtual void OnVideoMouseLeave() {}
    virtual void OnVideoClicked() {}

    // The window.
    virtual void OnWindowMessage(IYWElement* source, const tagBaseArg& message) {}  // also those of its elements
    virtual void OnWindowMouse(const tagBaseArg& message) {}                        // before any element takes it
    virtual void OnFrameCommand(FrameCommand command, WPARAM wParam, LPARAM lParam) {}
    virtual bool OnLaunchCommand(const CString& text) { return false; }  // true: taken
    virtual void OnShowRequested() {}                                    // the host has shown the player
    virtual void OnFullScreenSwitch(bool begins) {}                      // before and after each change, to or from it
    virtual void OnHoldReleased() {}
    virtual void OnUserChanged() {}  // somebody has logged in or out
    virtual void OnGoHome() {}
    virtual void OnHostClose() {}  // the user's close follows
    virtual void OnUserClose() {}  // the window is hidden and the play has stopped
    virtual void OnClosed() {}     // the last step of that close

protected:
    IPlayerWindow& m_player;
};

#pragma GCC diagnostic pop

using FeatureMaker = std::unique_ptr<PlayerFeature>(IPlayerWindow& player);

template <class Interface>
Interface* IPlayerWindow::Find() const {
    for (const auto& feature : GetFeatures())
        if (auto* found = dynamic_cast<Interface*>(feature.get())) return found;
    return nullptr;
}

template <class Interface>
Interface& IPlayerWindow::Require(const std::source_location& place) const {
    if (auto* found = Find<Interface>()) return *found;
    EndForMissingFeature(place);
}
