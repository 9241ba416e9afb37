// What the player's main window publishes of itself and of its play. Features read it; only the window writes it.
#pragma once

#include "Src/Include/Services/OpenType.h"
#include "Windows/Text.h"

// Mini mode is the classic player's. The high-quality player is tiny while its size class is Small.
enum class WindowMode { Normal, Mini, Tiny, FullScreen };

// Layout units. A smaller video makes the high-quality player tiny, and has no room for a whole bar.
constexpr SIZE kLeastFullVideo{590, 328};

// Of the high-quality player, by the size of its video; the classic player has none.
enum class SizeClass { None = 0, Small = 2, Narrow, Medium, Wide, FullScreen };

// What lies over the whole video.
struct Covers {
    bool payMask = false, matchScore = false, hiddenVideos = false, endPage = false, advertisement = false;
    bool operator==(const Covers&) const = default;
};

struct PlayerView {
    bool highQuality = false;  // the same for the window's whole life
    WindowMode mode = WindowMode::Normal;
    SizeClass sizeClass = SizeClass::None;

    bool onScreen = false;   // not closed, hidden or minimised
    bool minimized = false;  // and not hidden as well
    bool hidden = false;     // the host or the title bar has asked for that
    bool maximized = false;  // fills the work area
    bool topmost = false;    // by the user's choice
    bool sizing = false;     // the user drags the border or the title
    bool panelDocked = false;
    bool shopMode = false;  // full screen less a strip for the right panel
    Covers covers{};

    // Screen pixels.
    RECT window{};
    RECT video{};  // without docked bars and panels
    RECT cover{};  // what a page hides that lies over the player: the video and the bottom bar

    LONG barOverVideo = 0;  // the bottom bar's height while it floats over the video; layout units
    // Of the right panel's popup while it shows, else 0; pixels. It lies over the video in full screen, beside it in mini mode.
    LONG panelPopupWidth = 0;

    bool IsVisible() const { return onScreen || minimized; }
    bool IsMini() const { return mode == WindowMode::Mini; }
    bool IsFullScreen() const { return mode == WindowMode::FullScreen; }
    // The bars come with the pointer in windows of their own, and the right panel is a popup.
    bool IsMiniOrFullScreen() const { return IsMini() || IsFullScreen(); }
    // By its place, its size or its visibility.
    bool IsLaidOutSince(const PlayerView& before) const {
        return window != before.window || video != before.video || onScreen != before.onScreen;
    }
    bool operator==(const PlayerView&) const = default;
};

// What plays, as the request named it and the video's information corrected it.
struct PlayProgram {
    OpenType kind = OpenType::None;
    CString programId{};  // a live's pid, else the vid
    CString cid{}, sid{};
    CString definition{}, topicId{}, localFile{};
    int format = 0;
    CString title{};       // the last one that was not empty
    bool changed = false;  // the last request named another programme than the one before
    int taskKey = 0;       // counts the requests for online videos; names the request for the detail page

    bool IsLive() const { return kind == OpenType::LiveProgram; }
    bool IsLocal() const { return kind == OpenType::LocalFile; }
};

enum class PlayPhase { None, Playing, Stopped, Paused };

struct PlayStatus {
    PlayPhase phase = PlayPhase::None;
    double position = 0, duration = 0;  // seconds
    bool played = false;                // from the start of a session to its stop
    bool held = false;                  // by the host
    bool userClosed = false;            // until the next request
    bool closing = false;               // the user's close runs right now
    bool fullVideoAd = false;           // an advertisement of type 8 plays; it leaves a tiny player no room for bars
};
