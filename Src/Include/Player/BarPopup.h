// What hangs on the control bars. A popup is a BarPopup with a row of its own; the bars open, place, watch and close it by that
// row, and at most one is open. Its owner is a feature that is made after the bars:
//
//   constexpr BarPopupRow kRow{.command = CommandId::Settings, .button = L"Btn_PlayConfig", .hoverMs = 100};
//   class Settings final : public PlayerFeature, private BarPopup {
//       explicit Settings(IPlayerWindow& player) : PlayerFeature(player), BarPopup(player.Require<IBarPopups>(), kRow) {}
//       CQJYWWindow* PreparePopup(const BarPopupAnchor&) override { return m_window.Ensure() ? &m_window : nullptr; }
#pragma once

#include "Windows/Types.h"

class CQJYWWindow;
class IBarPopups;
struct IYWElement;
enum class CommandId : ULONG;

enum class BarSide { Top, Bottom };

constexpr const wchar_t* kPopupState = L"PopWnd";

// Where a popup is asked to open.
struct BarPopupAnchor {
    IYWElement* button = nullptr;  // of the framework's bar; null for a page's rectangle
    RECT rect;                     // screen pixels
};

struct BarPopupRow {
    CommandId command;  // by which others name it

    BarSide side = BarSide::Bottom;   // it opens above the bottom bar and below the top bar
    const wchar_t* button = nullptr;  // of the framework's bar
    UINT hoverMs = 0;                 // how long the pointer has to rest on it
    LONG gap = 0;                     // to the anchor, layout units; the pointer may cross it
    bool standsOnProgress = false;    // at the high-quality player's page bar: on its seek slider, whatever the gap
    bool ofBothBars = false;          // a popup below the top bar that also counts as one of the bottom bar's

    UINT watchMs = 200;
    bool watchedByBar = false;  // also as the pointer leaves the button; each look tells the media control that it is open

    const wchar_t* state = kPopupState;  // under which the media control learns that it is open; may be null
    const wchar_t* report = nullptr;     // the element of a click report when it opens
    DWORD actionId = 0;

    // A page bar's names in the hub. Rectangles travel as "left,top,right,bottom".
    struct Topics {
        const wchar_t* open = nullptr;    // with its button's rectangle
        const wchar_t* leave = nullptr;   // closes the popup unless the pointer is in it
        const wchar_t* close = nullptr;   // a page that has this name watches the pointer itself
        const wchar_t* answer = nullptr;  // tells the page the popup's rectangle
    } topics{};
};

class BarPopup {
public:
    // The bars and the row outlive the popup.
    BarPopup(IBarPopups& bars, const BarPopupRow& row);
    BarPopup(const BarPopup&) = delete;
    BarPopup& operator=(const BarPopup&) = delete;

    // At every hover and every request of a page, also while the popup is open.
    virtual void OnPopupWanted(const BarPopupAnchor&) {}
    // Makes the window on first need and brings it up to date; the bars then place it and call its ShowWindow. Null keeps the
    // popup closed. The object that is answered lives as long as this one; its native window may end at any time.
    virtual CQJYWWindow* PreparePopup(const BarPopupAnchor& anchor) = 0;
    // May change the place that the row gives. The answer is still brought onto the screen. Pixels.
    virtual RECT PlacePopup(const RECT& place, const RECT& /*anchor*/) { return place; }
    virtual void OnPopupOpened() {}
    virtual void OnPopupClosed() {}  // the window is hidden by now, and may be destroyed here
    virtual void OnClosedAgain() {}  // a page closes it although it is closed
    // Stays open with the pointer elsewhere. A popup whose window has the mouse capture always does.
    virtual bool IsPopupHeld() const { return false; }

protected:
    ~BarPopup();  // ends without OnPopupClosed

    bool IsPopupOpen() const;
    void ClosePopup();
    void PlacePopupAgain();  // after its size has changed
    // For one that had to wait for an answer in PreparePopup: tries again if the pointer is still on its anchor.
    void OpenPopupIfStillWanted();

private:
    IBarPopups& m_bars;
};

// What stands at a bar by rules of its own: a tip, a bubble, a list of the danmu input.
class BarCompanion {
public:
    explicit BarCompanion(IBarPopups& bars);
    BarCompanion(const BarCompanion&) = delete;
    BarCompanion& operator=(const BarCompanion&) = delete;

    virtual bool KeepsBarShown(BarSide) const { return false; }
    virtual void OnBarPopupOpened() {}          // one of the bottom bar
    virtual void OnBarPopupsHidden(BarSide) {}  // the bar or the player has gone

    // What belongs to a text that is being written: emoji, styles, stars.
    virtual bool HasInputPopup(bool /*underCursor*/) const { return false; }
    virtual void CloseInputPopup() {}

protected:
    ~BarCompanion();

private:
    IBarPopups& m_bars;
};

// A popup goes by the command of its row; of two with one command the earlier feature's is meant.
class IBarPopups {
public:
    virtual void Open(CommandId popup) = 0;                        // at its button
    virtual void OpenAt(CommandId popup, const RECT& anchor) = 0;  // at a page's button, screen pixels
    virtual void Close(CommandId popup) = 0;
    virtual void CloseUnlessHovered(CommandId popup) = 0;
    virtual bool IsOpen(CommandId popup) const = 0;
    virtual bool HasInputPopup(bool underCursor) const = 0;
    virtual bool CloseInputPopup() = 0;  // false: none is open

protected:
    ~IBarPopups() = default;

private:
    friend class BarPopup;
    friend class BarCompanion;

    virtual void Add(BarPopup& popup, const BarPopupRow& row) = 0;
    virtual void Remove(BarPopup& popup) = 0;
    virtual void Add(BarCompanion& companion) = 0;
    virtual void Remove(BarCompanion& companion) = 0;
    virtual const BarPopup* GetOpenPopup() const = 0;
    virtual void CloseOpenPopup() = 0;
    virtual void PlaceOpenPopup() = 0;
    virtual void OpenIfHovered(BarPopup& popup) = 0;
};
