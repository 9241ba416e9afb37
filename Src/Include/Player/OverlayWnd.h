// A tool window over the video. It shows while it is wanted, the player is on the screen and the view has a place for it;
// it is made when it first shows, and never takes the focus by showing.
#pragma once

#include "Client/Corva/Corva.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <functional>
#include <optional>

// For a window that hides the video and the bottom bar, in mini mode and full screen the whole player.
std::optional<RECT> PlaceOverPlayer(const PlayerView& view, SIZE);
// A web page lies there, through which nothing that belongs to the video may come.
bool IsCoveredByPage(const PlayerView& view);

class COverlayWnd : public CQJYWWindow, private IViewFollower {
public:
    // Where a window of its own size stands, both in screen pixels; nothing: it has no place in this view.
    using Place = std::function<std::optional<RECT>(const PlayerView& view, SIZE own)>;

    // Other modules find the window under `kind`.
    COverlayWnd(IPlayerWindow& player, const ElementLayout& layout, Place place, std::optional<PlayerSubWindow> kind = {});
    ~COverlayWnd() override;

    void SetWanted(bool wanted);
    bool IsWanted() const { return m_wanted; }
    void FollowView() override;  // runs by itself for each new view; call it when the content's size has changed
    IYWWnd* EnsureWindow();      // for filling it before it shows; null when it cannot be made

protected:
    virtual void OnCreate() {}  // binds the elements
    virtual void OnShown(bool /*shown*/) {}
    void OnDestroy() override;

    IPlayerWindow& m_player;

private:
    const ElementLayout& m_layout;
    const Place m_place;
    const std::optional<PlayerSubWindow> m_kind;
    bool m_wanted = false, m_shown = false;
};
