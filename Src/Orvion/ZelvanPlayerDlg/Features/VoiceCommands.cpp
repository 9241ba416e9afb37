// Carries out what the user says to the client's voice library, and tells that library what plays.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/Voxline/Voxline.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/IOrvionVoiceControl.h"
#include "Windows/Files.h"

namespace {

// The actions.

void Open(IPlayerWindow&, const std::string& address) {
    OpenZelvan(FromUtf8(address).c_str());
}

void Search(IPlayerWindow&, const std::string& keyword) {
    // An empty keyword opens no search page.
    if (!keyword.empty()) OpenZelvan(L"zelvan://openSearchPage/keyword=" + AsOneValue(FromUtf8(keyword)));
}

// PlayPause is a toggle, so it is sent only when the present state is not the wanted one: a resume
// while playing does nothing. The bool that comes with the event is ignored, as the template
// argument already gives the direction.
template <bool play>
void SetPlaying(IPlayerWindow& player, const bool&) {
    BOOL notPlaying = FALSE;
    player.GetMediaCtrl()->IsNotPlaying(&notPlaying);
    if (play == (notPlaying != FALSE)) player.Execute(CommandId::PlayPause);
}

void PlayNext(IPlayerWindow& player, const bool& wanted) {
    if (wanted) player.Execute(CommandId::Next);
}

// The setter is a template argument, so each instance is a plain function that fits into
// kCommands. Its result is dropped.
template <HRESULT (ICtrl::*set)(LONG)>
void HandOn(IPlayerWindow& player, const int& value) {
    (player.GetMediaCtrl()->*set)(value);
}

void SetFullScreen(IPlayerWindow& player, const bool& wanted) {
    // FullScreen is a toggle too, hence the comparison with the present view.
    if (wanted != player.GetView().IsFullScreen()) player.Execute(CommandId::FullScreen);
}

void ChangeVolume(IPlayerWindow& player, const VoiceVolume& change) {
    ICtrl* const media = player.GetMediaCtrl();
    // The sums are made in 64 bits so that a huge amount cannot overflow before the clamp. From
    // 95, louder by 10 gives 105 and is set as 100; from 5, softer by 10 gives -5 and is set as 0.
    const auto set = [media](int64_t volume) { media->SetVolume(static_cast<LONG>(std::clamp<int64_t>(volume, 0, 100))); };
    LONG volume = 0;
    BOOL muted = FALSE;
    media->GetVolume(&volume);
    media->GetMute(&muted);
    switch (change.kind) {
        case VoiceVolume::Mute:
            // An amount of 1 asks for silence and 0 for sound. It equals !muted just when the
            // sound is not yet in the wanted state, so asking twice changes nothing.
            if (change.amount == !muted) media->SetMute(!muted);
            break;
        case VoiceVolume::Louder: set(int64_t{volume} + change.amount); break;
        case VoiceVolume::Softer: set(int64_t{volume} - change.amount); break;
        case VoiceVolume::Set: set(change.amount); break;
    }
}

// What is not known stays as it is.
void FillVoicePlayInfo(IPlayerWindow& player, VoicePlayInfo& info) {
    CComPtr<IProgramInfo> program;
    if (IPlayerCtrl* control = player.GetPlayCtrl()) control->GetProgramInfo(&program);
    // Without a play control or a program the state, type and id all keep what the caller put
    // there.
    if (!program) return;
    constexpr const char* kStates[] = {"STOP", "PLAYING", "PAUSE"};
    // The play state is the index into the names: 0 is STOP, 1 PLAYING and 2 PAUSE. Any other
    // number leaves the state unchanged.
    if (const LONG state = player.GetPlayState(); state >= 0 && state < std::ssize(kStates)) info.state = kStates[state];
    CComBSTR id;
    switch (program->GetType()) {
        case PLAYTYPE_VOD:
            info.type = "VOD";
            program->GetVid(&id);
            // The cid stands in when there is no vid, as the pid does for a missing sid below. A
            // local file gets a type but no id.
            if (id.IsEmpty()) program->GetCid(&id);
            break;
        case PLAYTYPE_LIVE:
            info.type = "LIVE";
            program->GetSid(&id);
            if (id.IsEmpty()) program->GetPid(&id);
            break;
        case PLAYTYPE_LOCAL: info.type = "LOCAL"; break;
        default: break;
    }
    if (!id.IsEmpty()) info.id = ToUtf8(id.Text());
}

// The commands.

enum class Raises { Nothing, Player, MainWindow };

// One row of the command table: the event it answers, whether another active player rules it out,
// which window comes to the front first, and the function to run.
struct VoiceCommand {
    VoiceEvent event;
    bool controlsPlay;  // so it is only for the active player
    Raises raises;
    // Called even when canRun is false, because the function may own the value and then still has
    // to free it.
    void (*run)(IPlayerWindow& player, void* value, bool canRun);
};

// Takes the value over from the sender.
template <class Value, void (*action)(IPlayerWindow&, const Value&)>
void Take(IPlayerWindow& player, void* value, bool canRun) {
    // Ownership is taken before canRun is looked at, so the value is freed whether or not the
    // action runs.
    const std::unique_ptr<Value> owned(static_cast<Value*>(value));
    if (canRun) action(player, *owned);
}

void Answer(IPlayerWindow& player, void* info, bool) {
    // Here the value is the sender's own structure, filled in place and not freed. It needs no
    // media control, since FillVoicePlayInfo copes without a program.
    FillVoicePlayInfo(player, *static_cast<VoicePlayInfo*>(info));
}

// The type given to Take must be the one the sender allocated for that event: the void pointer
// carries no type, and a wrong row would read and delete the value as something else.
constexpr VoiceCommand kCommands[] = {
    {VOICE_OPEN, false, Raises::Nothing, Take<std::string, Open>},
    {VOICE_PAUSE, true, Raises::Player, Take<bool, SetPlaying<false>>},
    {VOICE_RESUME, true, Raises::Nothing, Take<bool, SetPlaying<true>>},
    {VOICE_NEXT, true, Raises::Player, Take<bool, PlayNext>},
    {VOICE_VALUE104, true, Raises::Player, Take<int, HandOn<&ICtrl::SetVoiceValue104>>},
    {VOICE_VALUE105, true, Raises::Player, Take<int, HandOn<&ICtrl::SetVoiceValue105>>},
    {VOICE_VALUE106, true, Raises::Player, Take<int, HandOn<&ICtrl::SetVoiceValue106>>},
    {VOICE_FULLSCREEN, true, Raises::Player, Take<bool, SetFullScreen>},
    {VOICE_SEARCH, false, Raises::MainWindow, Take<std::string, Search>},
    {VOICE_PLAYINFO, false, Raises::Nothing, Answer},
    {VOICE_VOLUME, true, Raises::Player, Take<VoiceVolume, ChangeVolume>},
};

// Another process may wait for the player.
void SignalLoaded() {
    // The value of EVENT_MODIFY_STATE, the right that SetEvent needs.
    constexpr DWORD kModifyState = 2;
    const HANDLE loaded = OpenEventW(kModifyState, FALSE, L"EVENT_ZelvanPlayerLoaded");
    // OpenEventW does not create the event; when no process has made it, nobody is waiting and
    // there is nothing to signal.
    if (!loaded) return;
    LogInfo(L"setevent");
    SetEvent(loaded);
    CloseHandle(loaded);
}

class VoiceCommands final : public PlayerFeature, public COrvionVoiceControlEvent {
public:
    explicit VoiceCommands(IPlayerWindow& player) : PlayerFeature(player) {
        COrvionVoiceControlEvent::DispEventAdvise(m_control, L"CZelvanPlayerDlg::COrvionVoiceControlEvent");
        // Signalled only after the subscription above, so a process that waited for the player can
        // send commands at once.
        SignalLoaded();
    }

private:
    void OnVoiceControlEvent(int event, void* value) override {
        LogInfo(L"eventid = %d", event);
        const auto command = std::ranges::find(kCommands, event, &VoiceCommand::event);
        if (command == std::end(kCommands) || !m_player.GetHwnd()) return;  // an ended player leaves the value to the next
        // A command that steers the play is left alone, value included, when another kind of
        // player is the active one.
        if (command->controlsPlay && business::GetActivePlayerType() != business::kOrvionActivePlayer) return;
        if (command->raises != Raises::Nothing)
            base::FocusToTop(command->raises == Raises::Player ? m_player.GetHwnd() : business::GetZelvanDlgHwnd());
        // The actions that steer the play use the media control without a check, so they may run
        // only when there is one. Without it the row's function is still called, so that Take
        // frees the value.
        if (value) command->run(m_player, value, !command->controlsPlay || m_player.GetMediaCtrl());
    }

    void OnCommandCheckChanged(CommandId command, bool) override {
        // The checked state of these two commands changes with the play, which makes it the sign
        // to tell the voice library.
        if (command == CommandId::PlayPause || command == CommandId::Stop) NotifyVoicePlayState();
    }

    void NotifyVoicePlayState() {
        LONG wanted = 0;
        // Without the main module wanted stays 0, and the library is told nothing.
        if (IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>()) mainModule->IsVoiceStateWanted(&wanted);
        if (!wanted) return;
        // The export is looked up at the first need and then kept; a failed search is repeated at
        // the next change.
        if (!m_notify)
            m_notify = FindExport<VoxlineNotifyPlayState>(base::GetExeFolder() + L"Voxline.dll", "Voxline_NotifyPlayState");
        if (!m_notify) return;
        VoicePlayInfo info;
        FillVoicePlayInfo(m_player, info);
        // The three pointers lead into a local structure and are good only until this function
        // returns.
        m_notify(info.state.c_str(), info.type.c_str(), info.id.c_str());
    }

    // Created by its initialiser, so it is there when the constructor's body subscribes to it.
    const CComPtr<IOrvionVoiceControl> m_control = CreateSibling<IOrvionVoiceControl>();
    VoxlineNotifyPlayState* m_notify = nullptr;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeVoiceCommands(IPlayerWindow& player) {
    return std::make_unique<VoiceCommands>(player);
}
