// What hangs on the control bars. A popup is a class derived from BarPopup and a row in Src/Orvion/CtrlBar/BarPopupTable.cpp;
// the bars open, place, watch and close it by that row, and at most one is open.
#pragma once

#include "Windows/Types.h"

class CQJYWWindow;
struct IYWElement;
enum class CommandId : ULONG;

enum class BarSide { Top, Bottom };

// Where a popup is asked to open.
struct BarPopupAnchor {
    IYWElement* button = nullptr;  // of the framework's bar; null for a page's rectangle
    RECT rect;                     // screen pixels
};

// Made with the bars, so that it can listen to the media control from the start; its window waits for PreparePopup.
class BarPopup {
public:
    virtual ~BarPopup() = default;

    // At every hover and every request of a page, also while the popup is open.
    virtual void OnPopupWanted(const BarPopupAnchor&) {}
    // Makes the window on first need and brings it up to date; the bars then place it and call its ShowWindow. Null keeps the
    // popup closed. The object that is answered lives as long as this one; its native window may end at any time.
    virtual CQJYWWindow* PreparePopup(const BarPopupAnchor& anchor) = 0;
    // May change the place that the row gives. The answer is still brought onto the screen. Pixels.
    virtual RECT PlacePopup(const RECT& place, const RECT& /*anchor*/) { return place; }
    virtual void OnPopupOpened() {}
    virtual void OnPopupClosed() {}  // the window is hidden by now, and may be destroyed here
    // Stays open with the pointer elsewhere. A popup whose window has the mouse capture always does.
    virtual bool IsPopupHeld() const { return false; }
    virtual void SetPopupSkin(bool /*fanCommunity*/) {}

protected:
    void ClosePopup();
    void PlacePopupAgain();  // after its size has changed
    // For one that had to wait for an answer in PreparePopup: tries again if the pointer is still on its anchor.
    void OpenPopupIfStillWanted();

private:
    friend class BarPopups;
    class BarPopups* m_popups = nullptr;
};

// What stands at a bar by rules of its own: a tip, a bubble, a list of the danmu input.
class BarCompanion {
public:
    virtual bool KeepsBarShown(BarSide) const { return false; }
    virtual void OnBarPopupOpened() {}
    virtual void OnBarPopupsHidden(BarSide) {}  // the bar or the player has gone

protected:
    ~BarCompanion() = default;
};

// A popup goes by the command of its row; of two rows with one command the first is meant.
class IBarPopups {
public:
    virtual void Open(CommandId popup) = 0;                        // at its button
    virtual void OpenAt(CommandId popup, const RECT& anchor) = 0;  // at a page's button, screen pixels
    virtual void Close(CommandId popup) = 0;
    virtual void CloseUnlessHovered(CommandId popup) = 0;
    virtual bool IsOpen(CommandId popup) const = 0;

    // The popup that has this class or interface; null when there is none.
    template <class Popup>
    Popup* Find() const {
        return dynamic_cast<Popup*>(FindIf([](BarPopup* popup) { return dynamic_cast<Popup*>(popup) != nullptr; }));
    }

    virtual void AddCompanion(BarCompanion& companion) = 0;
    virtual void RemoveCompanion(BarCompanion& companion) = 0;  // before its end

protected:
    ~IBarPopups() = default;
    virtual BarPopup* FindIf(bool (*matches)(BarPopup*)) const = 0;
};
