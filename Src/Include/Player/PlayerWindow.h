// What features and their windows may ask of the player's main window. They never include its class.
#pragma once

#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Interfaces.h"
#include "Src/Include/Player/PlayerView.h"

#include <memory>
#include <source_location>
#include <span>

class PlayerFeature;

// A window that places itself. It hears of a new view after the features.
class IViewFollower {
public:
    virtual void FollowView() = 0;

protected:
    ~IViewFollower() = default;
};

class IPlayerWindow {
public:
    // Null once the host has ended the player. Frames of the layout are found below the framework window by their names.
    virtual HWND GetHwnd() const = 0;
    virtual IYWWnd* GetFrameworkWindow() const = 0;

    // Features meet through small interfaces. Find answers null when none offers this one; Require is for what a feature cannot
    // be made without. Defined in PlayerFeature.h.
    template <class Interface>
    Interface* Find() const;
    template <class Interface>
    Interface& Require(const std::source_location& place = std::source_location::current()) const;

    // The view.
    virtual const PlayerView& GetView() const = 0;
    virtual void AddFollower(IViewFollower* follower) = 0;
    virtual void RemoveFollower(IViewFollower* follower) = 0;
    virtual void SetCover(bool Covers::* cover, bool on) = 0;
    virtual void SetBarOverVideo(LONG height) = 0;
    virtual void SetPanelPopupWidth(LONG pixels) = 0;

    // The play. Either control may be null.
    virtual const PlayProgram& GetProgram() const = 0;
    virtual const PlayStatus& GetPlayStatus() const = 0;
    virtual ICtrl* GetMediaCtrl() = 0;
    virtual IPlayerCtrl* GetPlayCtrl() const = 0;
    virtual void PlayVideo(const CString& launchText) = 0;
    virtual bool IsWriting(bool alsoHidden = false) const = 0;  // a danmu, or another text
    virtual void EndWriting() = 0;                              // it was sent: the keys are the play's again
    void Execute(CommandId command);
    LONG GetPlayState() const;  // a PlayStateCode, as the play control says it
    HWND GetPlayCtrlHwnd() const;

    // Modes. Mini mode is the tiny mode of a high-quality player.
    virtual void EnterMiniMode() = 0;
    virtual void LeaveMiniMode() = 0;
    virtual void ExitFullWindow() = 0;
    virtual void SetShopMode(bool on) = 0;
    virtual void ToggleTopMost() = 0;
    virtual void SetPlayerHidden(bool hidden) = 0;

    // Panels.
    virtual void ShowRightPanel() = 0;               // docks it, unless the mode has no room for that
    virtual void ToggleRightPanel(bool byUser) = 0;  // the docked panel, or its popup in mini mode and full screen
    // Of "BottomPanelWrapper". The window grows and shrinks with it where it can; false: the screen has no room, nothing changes.
    virtual bool SetBottomPanelHeight(LONG height) = 0;

    // Leaving.
    virtual void SetClosedByButton(bool byButton) = 0;  // the next close is the close button's
    virtual void Close() = 0;
    virtual void CloseByUser() = 0;
    virtual void GoHome() = 0;

protected:
    ~IPlayerWindow() = default;
    virtual std::span<const std::unique_ptr<PlayerFeature>> GetFeatures() const = 0;
    [[noreturn]] static void EndForMissingFeature(const std::source_location& needed);
};

constexpr const wchar_t* kPlayerWindowProperty = L"ZELVANPLAYER_DLG_OBJECT";

// Null while there is no player window.
IPlayerWindow* FindPlayerWindow();
