// One engine behind the media control and the play control: it runs a play on the clock and tells both controls' listeners.
#pragma once

#include "Client/Viduvade/Control.h"
#include "Windows/Events.h"

#include <map>

class PlayEngine {
public:
    enum class State { Stopped, Playing, Paused };

    static PlayEngine& Main();
    static PlayEngine& MovieTheater();

    // The launch text plays later; false: there is nothing to play.
    bool Play(const std::wstring& launchText);
    void Stop();
    void TogglePause();
    LONG Execute(CommandId command);

    void Seek(double seconds);
    void BeginDrag() { m_dragging = true; }
    void EndDrag();

    void SetVolume(LONG volume);
    void SetDefinition(const std::wstring& name, LONG enhancement);
    void SetFullScreen(bool on);
    void RequestBars(LONG request) { FireMedia(7, {static_cast<ULONG>(request)}); }
    // Sends the states of all commands once more.
    void ReportCommands();
    CommandState* FindCommand(CommandId command);
    void Offer(CommandId command, bool on);  // shows and enables it, or neither
    void PlayCamera(const std::wstring& sid, const std::wstring& chid);
    void SelectStarGroup(unsigned index);
    bool HasEpisodes(const std::wstring& cid) const;
    bool IsMuted() const { return m_commands.at(CommandId::Mute).checked; }

    double GetPosition() const;  // seconds
    State GetState() const { return m_state; }
    bool IsLoading() const { return m_loading; }
    const Standin::VideoRecord* GetVideo() const { return m_hasVideo ? &m_video : nullptr; }
    PlayType GetPlayType() const { return m_hasVideo ? m_playType : PLAYTYPE_NONE; }

    void FireMedia(DISPID event, std::initializer_list<CComVariant> arguments = {}) { m_mediaEvents.FireEvent(event, arguments); }
    void FirePlayer(DISPID event, std::initializer_list<CComVariant> arguments = {}) {
        m_playerEvents.FireEvent(event, arguments);
    }
    ConnectionPoint& MediaEvents() { return m_mediaEvents; }
    ConnectionPoint& PlayerEvents() { return m_playerEvents; }

    std::wstring launchText;  // as it was set
    const wchar_t* const playerKey;
    std::wstring nextFile;
    LONG volume = 60, enhancement = 0, scaleMode = VIDEOSCALE_SOURCE;
    std::wstring definition = L"shd";
    bool fullScreen = false, singleLoop = false, pictureHidden = false;
    float rate = 1;

private:
    PlayEngine(REFIID mediaEventIid, const wchar_t* key);

    void Load(const std::wstring& text);
    void Start(unsigned start);
    void StartPlaying();
    void SetState(State state);
    void ReportProgress();
    void ReportPosition(double position);
    void ReportTime(double position);
    void OnTick();
    void EndNaturally();
    void SetChecked(CommandId command, bool checked);
    void SetRate(float newRate);
    LONG ExecuteWindowCommand(CommandId command);

    ConnectionPoint& m_mediaEvents;
    ConnectionPoint& m_playerEvents;
    std::map<CommandId, CommandState> m_commands;

    std::wstring m_playText;  // of the play, which may differ from the text that was set
    Standin::VideoRecord m_video;
    PlayType m_playType = PLAYTYPE_NONE;
    State m_state = State::Stopped;
    unsigned m_start = 0;  // counts the starts, so that an overtaken one ends silently
    bool m_hasVideo = false, m_loading = false, m_heldPlaying = false;
    double m_position = 0;  // seconds, at m_since
    uint64_t m_since = 0;   // when it went on from there
    UINT_PTR m_timer = 0;
    bool m_dragging = false;
    double m_dragPosition = -1;
};
