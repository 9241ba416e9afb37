// How the client's voice library commands the player: it fires an event at the one voice control, and the player hears it.
#pragma once

#include "Windows/Com.h"

#include <string>

// Each names the type of its value. The sender makes that with new; a player that accepts the command deletes it.
enum VoiceEvent : int {
    VOICE_OPEN = 100,        // std::string, an application address
    VOICE_PAUSE = 101,       // bool
    VOICE_RESUME = 102,      // bool
    VOICE_NEXT = 103,        // bool: only true counts
    VOICE_VALUE104 = 104,    // int, for the media control
    VOICE_VALUE105 = 105,    // int, likewise
    VOICE_VALUE106 = 106,    // int, likewise
    VOICE_FULLSCREEN = 107,  // bool: whether it is wanted
    VOICE_SEARCH = 108,      // std::string, the keyword
    VOICE_PLAYINFO = 109,    // VoicePlayInfo; this one stays the sender's, and the player fills it
    VOICE_VOLUME = 110,      // VoiceVolume
};

struct VoiceVolume {
    enum Kind : int { Mute, Louder, Softer, Set } kind;
    int amount;  // for Mute: 1 mutes, 0 unmutes
};

struct VoicePlayInfo {
    std::string state, type, id;
    bool operator==(const VoicePlayInfo&) const = default;
};

struct IOrvionVoiceControl : IDispatch {
    static constexpr const wchar_t* Library = L"Orvion.dll";
    static constexpr IID Iid = "{E528224E-AE19-469C-9048-1C809557C7C5}"_guid;
    static constexpr CLSID ClassId = "{31B3CE89-9E91-4934-BD8F-D6522CC1688D}"_guid;

    virtual HRESULT Fire(int event, void* value) = 0;  // on the user-interface thread
};
