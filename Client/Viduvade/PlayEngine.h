// One engine behind the media control and the play control: it runs a play on the clock and tells both controls' listeners.
//
// PlayEngine.cpp runs the play, PlayCommands.cpp the commands, and PlayExtras.cpp what only some videos bring.
#pragma once

#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/Control.h"
#include "Windows/Events.h"

#include <map>
#include <set>

class PlayEngine {
public:
    enum class State { Stopped, Playing, Paused };

    static PlayEngine& Main();
    static PlayEngine& MovieTheater();
    static PlayEngine& OfKey(const wchar_t* playerKey);

    // The launch text plays later; false: there is nothing to play.
    bool Play(const std::wstring& launchText);
    bool PlayAgain(const std::wstring& launchText);  // from the video's beginning, wherever the text starts
    void Stop();
    void Stall(UINT ms);
    // A new window starts without a video, neither in full screen nor held.
    void ForgetWindow();

    void Seek(double seconds);
    void BeginDrag() { m_dragging = true; }
    void EndDrag();

    void SetRate(float newRate);
    float GetLongPressSpeed() const;  // as the user has chosen it; 0 when there is none for this play
    void SetVolume(LONG volume);
    void SetDefinition(const std::wstring& name, LONG enhancement);
    void SetScaleMode(LONG mode);
    void SetTitle(const std::wstring& title);  // empty: the video's own
    // Launch texts of what follows, from the detail page and from the local list, and the one for when they name nothing.
    struct Next {
        std::wstring video, file, otherwise;
    };
    void SetNext(std::wstring Next::* source, const std::wstring& launchText);
    void PlayCamera(const std::wstring& sid, const std::wstring& chid);
    void SelectStarGroup(unsigned index);

    LONG Execute(CommandId command);
    std::optional<CommandState> FindCommand(CommandId command) const;
    void Offer(CommandId command, bool on);  // shows and enables it for this video, or neither
    void SetChecked(CommandId command, bool checked);
    void ReportCommands();                        // the states of all of them
    void AnnounceDanmuSwitch(CommandId command);  // on the notification hub

    double GetPosition() const;  // seconds
    State GetState() const { return m_state; }
    bool IsLoading() const { return m_loading; }
    bool IsInAd() const { return m_inAd; }
    bool IsMuted() const { return m_commands.at(CommandId::Mute).checked; }
    // Of the play that loads, runs or ran last; null before the first.
    const Standin::VideoRecord* GetVideo() const { return m_playType == PLAYTYPE_NONE ? nullptr : &m_video; }
    PlayType GetPlayType() const { return m_playType; }
    const std::wstring& GetPreviousVid() const { return m_previousVid; }
    unsigned GetStarGroup() const { return m_starGroup; }

    void Fire(MediaEvent event, std::initializer_list<CComVariant> arguments = {}) {
        m_mediaEvents.FireEvent(static_cast<DISPID>(event), arguments);
    }
    void Fire(PlayerEvent event, std::initializer_list<CComVariant> arguments = {}) {
        m_playerEvents.FireEvent(static_cast<DISPID>(event), arguments);
    }
    void Fire(PlayerMessage message, const CComVariant& value = {}) { Fire(PlayerEvent::Message, {LONG{message}, value}); }
    ConnectionPoint& MediaEvents() { return m_mediaEvents; }
    ConnectionPoint& PlayerEvents() { return m_playerEvents; }

    const wchar_t* const playerKey;
    std::wstring launchText;  // as it was set
    LONG volume = 60, enhancement = 0, scaleMode = VIDEOSCALE_SOURCE;
    std::wstring definition = L"shd";
    bool fullScreen = false, singleLoop = false, pictureHidden = false;
    float rate = 1;

private:
    PlayEngine(REFIID mediaEventIid, const wchar_t* key);
    static void NotifyHub(const wchar_t* name, const std::wstring& value = {});

    // The steps of a start. A handler may stop the play or start another, so each looks whether it is still wanted.
    void Start(unsigned start);
    void Load();
    void Announce(unsigned start);
    void EndAd();
    void BeginPlaying(unsigned start);
    void Wait(UINT ms, std::function<void()> then);  // one at a time; a stop drops it

    void SetState(State state);
    void TogglePause();
    void Hold();
    void MoveTo(double seconds);
    void ReportProgress();
    void ReportPosition(double position);
    void OnTick();
    void EndNaturally();
    void Enhance(LONG wanted);
    void ReportDefinition();
    const std::wstring& GetNext() const { return m_playType == PLAYTYPE_LOCAL ? m_next.file : m_next.video; }
    bool HasNext() const { return !GetNext().empty() || !m_next.otherwise.empty(); }

    void InitCommands();
    void StartCommands();     // as the new video wants them
    void WithdrawCommands();  // there is no video
    void Report(MediaEvent event, CommandId command, const CComVariant& value) {
        Fire(event, {static_cast<ULONG>(command), value});
    }
    void ReportValue(CommandId command, LONG code, double value);
    bool Toggle(CommandId command);
    std::wstring GetMarkName(CommandId command) const;
    bool Run(CommandId command);
    void SetFullScreen(bool on);

    void FollowFanSupport(bool on);
    void AnnounceExtras();
    void OnSecond(int second);
    double FindStars(double position) const;
    void SkipToStars();

    ConnectionPoint& m_mediaEvents;
    ConnectionPoint& m_playerEvents;
    std::map<CommandId, CommandState> m_commands;
    std::set<CommandId> m_offered;
    std::set<std::wstring> m_marks;  // favourites and followed series

    std::wstring m_playText;  // of the play, which may differ from the text that was set
    bool m_startsOver = false;
    Standin::VideoRecord m_video;
    PlayType m_playType = PLAYTYPE_NONE;
    std::wstring m_title, m_previousVid;
    Next m_next;
    State m_state = State::Stopped;
    unsigned m_start = 0;  // counts the starts, so that an overtaken one ends silently
    bool m_loading = false, m_announced = false, m_inAd = false, m_heldPlaying = false;
    double m_position = 0;  // seconds, at m_since
    uint64_t m_since = 0;   // when it went on from there
    UINT_PTR m_waitTimer = 0, m_progressTimer = 0, m_frameTimer = 0;
    bool m_dragging = false;
    double m_dragPosition = -1;

    int m_lastSecond = -1;
    unsigned m_starGroup = IOnlySeeHimMgr::kNone;
    // What the player was last told, which the next video must take back.
    struct Extras {
        SIZE shape{16, 9};
        bool highlights = false, hiddenVideos = false, isHidden = false;
    } m_extras;
};

// To the player's framework window.
void SendFrameCommand(FrameCommand command, INT_PTR value = 0);
