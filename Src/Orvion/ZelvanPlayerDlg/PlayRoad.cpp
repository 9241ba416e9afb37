/*
 * Carries a launch text from the host to a running video and looks after the play control and the
 * media control on the way. PlayVideo rewrites and checks the text, readies the window and hands
 * over to Play, which stops a different program, records the new one and starts it. The hold
 * methods share m_status.held and m_starting, so a hold wished for during a start waits for the
 * session. Controls and event sources are taken when first needed and given back in End. m_ended
 * is tested again after calls that leave this class, because such a call can lead to End, after
 * which nothing may be taken anew.
 */
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"

#include "Client/Corva/Corva.h"
#include "Client/Keyway/Login.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/Tipbox/SmallTips.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Controls/LiveMediaContainer.h"
#include "Src/Include/Dialogs/HintDlg.h"
#include "Src/Include/Player/PlayRequest.h"
#include "Src/Include/Services/LaunchText.h"
#include "Src/Include/Services/PathUtils.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Dialogs.h"
#include "Windows/Messages.h"

namespace {

constexpr UINT kSmallTipsMs = 4000;
// The equals sign belongs to the key, so the same text serves for finding, reading and replacing
// the value.
constexpr const wchar_t* kStatistic = L"playstatisic=";

// A wish to play a file becomes the client's own launch text for it.
CString MakeLocalCommand(const CString& command) {
    if (command.Find(L"zelvan://playlocal") < 0) return command;
    CString file = GetCommandValue(command, L"file=");
    // The path is decoded only when the command says it is encoded; decoding a plain path would
    // damage a name that contains a percent sign.
    if (GetCommandValue(command, L"pathencoded=") == L"1") file = base::UrlDecode(file);
    CComBSTR launchText;
    // Without a main module the launch text stays null and the result starts out empty.
    if (IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>())
        mainModule->GetLocalFileLaunchText(file, &launchText);
    CString result = launchText;
    // For a .url file the launch text also carries the path of the shortcut itself, unless it
    // already has one. The path is encoded because it becomes a value in a text of key and value
    // pairs.
    if (GetLowerExtension(file) == L".url" && result.Find(L"&locallnk=") < 0) result += L"&locallnk=" + base::UrlEncode(file);
    const CString start = GetCommandValue(command, L"startpos=");
    // The start position is only added to a launch text that exists; alone it would name nothing
    // to play.
    if (!start.IsEmpty() && !result.IsEmpty()) result += L"&startpos=" + start;
    return result;
}

bool NamesVideo(const PlayRequest& request) {
    // A text that mentions "localfile" counts as naming a video even if parsing found no open
    // type.
    return request.param.openType != OpenType::None || request.text.Find(L"localfile") >= 0;
}

// What the user is told instead of losing the running play; empty for a request that asks for something.
CString FindProblem(const PlayRequest& request) {
    const SSOParam& param = request.param;
    // A local file must exist, except when the text carries is_encode_video=1.
    if (param.openType == OpenType::LocalFile && !base::CheckFileExist(param.localFile) &&
        GetCommandValue(request.text, L"is_encode_video=") != L"1")
        return L"无法播放：找不到文件 " + param.localFile;
    // A request without a video is still valid if it carries a command or says something about the
    // window: a mini mode rectangle, where it comes from, or whether to activate it.
    const bool movesWindow = !param.miniModeRect.IsEmpty() || !param.fromWhere.IsEmpty() || param.active != SSOParam::kNotSaid;
    return NamesVideo(request) || param.command != 0 || movesWindow ? CString() : CString(L"无法播放：链接里没有可播放的视频。");
}

// The play's origin goes on from video to video while the user picks them on one page.
CString RewritePlayStatistic(const CString& command) {
    // Returns the origin to send with the play, encoded, or an empty text if the command has none.
    // XJ_SetSourceInfo stores an origin, and a later play picked on the page gets the stored one
    // back instead of its own.
    if (command.Find(kStatistic) < 0) return {};
    CString origin = base::UrlDecode(GetCommandValue(command, kStatistic));
    const CString scene = GetCommandValue(origin, L"scene=");
    if (scene == L"searchpage") {
        origin.Replace(L"&cmd=3", L"&");
        origin.Replace(L"&isfromselection=1", L"&");
        XJ_SetSourceInfo(origin);
    } else if (GetCommandValue(origin, L"isfromselection=") == L"1" || GetCommandValue(origin, L"columnname=") == L"花絮" ||
               scene == L"VideoBrief") {
        // A pick on the page is marked by isfromselection=1, one column name or the scene
        // VideoBrief. It takes over the stored origin and sets the number to 1.
        Set_curPageContinusPlayNum(1);
        origin = XJ_GetSourceInfo();
    } else {
        // A play from elsewhere starts a new chain: the number goes back to 0 and its own origin
        // is stored for the picks that follow.
        Set_curPageContinusPlayNum(0);
        XJ_SetSourceInfo(origin);
    }
    // The origin has key and value pairs of its own, so it must be encoded again before it can be
    // one value inside the launch text.
    base::FormUrlEncode(origin);
    return origin;
}

CString WithStatistic(CString command, const CString& statistic) {
    // Replaces the key together with its old value. In a command without the key nothing matches,
    // and it comes back unchanged.
    command.Replace(kStatistic + GetCommandValue(command, kStatistic), kStatistic + statistic);
    return command;
}

void TellSmallTips(IPlayerCtrl* playCtrl) {
    if (const auto tips = CreateSibling<ISmallTips>()) tips->SetPlayCtrl(playCtrl);
}

}  // namespace

PlayRoad::PlayRoad(CZelvanPlayerDlg& player, WindowModes& modes) : m_player(player), m_modes(modes) {
    // The lambda reads m_playCtrl when the timer fires, so it passes the control of that moment.
    // End stops the timer before it releases the control.
    m_smallTips.Start(kSmallTipsMs, [this] { TellSmallTips(m_playCtrl); });
    dossier::AddEvent(this);
}

PlayRoad::~PlayRoad() = default;

void PlayRoad::PlayVideo(const CString& launchText) {
    const int active = business::GetActivePlayerType();
    // While a player of another kind is active the request is dropped with no more than a log
    // entry; nothing of this player has been touched yet.
    if (active != business::kNoActivePlayer && active != business::kOrvionActivePlayer) {
        LogInfo(L"其他种类的播放器已打开，忽略此请求");
        return;
    }
    LogInfo(L"%s", launchText);
    const CString text = MakeLocalCommand(launchText);
    PlayRequest request{text, SSOParam::Parse(text)};
    // Done before FindProblem looks for the file and before StopIfOtherProgram compares it with
    // the present one. Otherwise the same path written with the other slash would count as a
    // different file and stop the play.
    request.param.localFile.Replace(L"/", L"\\");  // the host may write either
    if (const CString problem = FindProblem(request); !problem.IsEmpty()) {
        CHintDlg box(m_player.GetHwnd(), problem, L"Zelvan", CHintDlg::WarningIcon | CHintDlg::Ok);
        box.AdjustLayout(0);
        box.DoModal();
        return;
    }

    m_status.userClosed = false;
    NotifyHub(L"RequireUniquePlayer", L"Orvion");
    // The hub may answer by closing this window. Then the active player type must not be claimed
    // any more.
    if (m_ended) return;
    business::SetActivePlayerType(business::kOrvionActivePlayer);
    business::SetIsVodType(request.param.openType == OpenType::Video || request.param.openType == OpenType::Cover);
    m_player.Tell(&PlayerFeature::OnPlayRequested, request);
    NotifyHub(L"HideBoostlyBtn");
    NotifyHub(L"HideBoostlyEffectBtn");
    if (m_ended) return;
    // Comes before Play, which asks the view whether the window is mini and decides on the right
    // panel by it.
    m_modes.TakeRequest(request.param);
    if (m_reopenedAfterClose) m_showHomeOnClose = request.param.activeHome;
    AdviseClientEvents();
    if (ICtrl* media = GetMediaCtrl()) media->BeforePlay(TRUE);
    // With active 0 the window keeps its place and the focus stays where it is. A topmost window
    // needs no second call to bring it up.
    if (request.param.active != 0) {
        base::FocusToTop(m_player.GetHwnd());
        if (!m_player.GetView().topmost) base::BringWndToTop(m_player.GetHwnd());
    }
    // Receives the host's text as well as the request, because RewritePlayStatistic reads the
    // origin from the former. A request that only moves the window or carries a command skips
    // this.
    if (NamesVideo(request)) Play(request, launchText);

    if (request.param.command == 0) return;
    LogInfo(L"播放完之后执行客户端命令 %d", request.param.command);
    // Comes after Play, so the command meets the new video rather than the one before.
    m_player.Execute(static_cast<CommandId>(request.param.command));
}

void PlayRoad::Play(const PlayRequest& request, const CString& launchText) {
    // Must be worked out here, since TakeProgram overwrites the ids it is compared with.
    const bool otherVideo = request.param.cid != m_program.cid || request.param.vid != m_program.programId;
    if (const HWND editor = ZV_GetPlayerSubWindow(PlayerSubWindow::QuoteEditor); editor && otherVideo)
        PostMessageW(editor, WM_CLOSE, 0, 0);
    if (!m_playCtrl) InitCorePlayer();
    // Also compares with the old m_program, so it has to run before TakeProgram.
    if (m_player.GetPlayState() != PLAYSTATE_STOPPED) StopIfOtherProgram(request.param);
    if (otherVideo) m_player.Tell(&PlayerFeature::OnVideoLeft);
    if (m_ended) return;

    // A reference of its own keeps the control alive through the calls below, even if one of them
    // leads to End and m_playCtrl is released.
    const CComPtr<IPlayerCtrl> playCtrl = m_playCtrl;
    if (request.param.openType != OpenType::None) {
        TakeProgram(request.param);
        if (playCtrl) playCtrl->SetSingleLoop(FALSE);
    }
    const bool opensAnother = m_program.changed && !m_player.GetView().IsMini();
    if ((opensAnother && !m_player.GetView().highQuality) || m_reopenedAfterClose) m_player.ShowRightPanel();
    // The exchange is evaluated only if another program opens outside mini mode, so the first such
    // play resets the speed and later ones leave it alone.
    if (opensAnother && !std::exchange(m_firstSpeedSent, true)) m_player.Execute(CommandId::Speed100);
    if (m_ended) return;

    if (ICtrl* media = GetMediaCtrl()) media->SetLaunchText(request.text);
    const CString statistic = RewritePlayStatistic(launchText);  // only now: the old video has stopped under its own origin
    if (playCtrl) playCtrl->Play(WithStatistic(request.text, statistic));
    // Has to come before BeginStart: once m_starting is set, EndHold clears the flag without
    // sending the command that takes the hold back.
    EndHold();  // that of the video before
    BeginStart();
    ShowVideo();  // it also shows that the video loads
    m_player.Tell(&PlayerFeature::OnNewPlay, request);
    RedrawWindow(m_player.GetHwnd(), nullptr, nullptr, RDW_INVALIDATE | RDW_INTERNALPAINT | RDW_ERASE | RDW_UPDATENOW);
}

// Compares the request with the running program, kind by kind, and stops the control if they
// differ or the request forces it. Without an open type it returns at once, even when a refresh is
// forced.
void PlayRoad::StopIfOtherProgram(const SSOParam& request) {
    const bool sameDefinition = request.defn == m_program.definition;
    bool other = request.forceRefresh != 0;
    switch (request.openType) {
        case OpenType::LiveProgram:
            // An empty sid in a live request means it doesn't name one, and that is no difference.
            other |= request.stopLast || request.pid != m_program.programId || !sameDefinition ||
                     (!request.sid.IsEmpty() && request.sid != m_program.sid);
            break;
        case OpenType::Video: {
            const bool sameVideo = request.cid == m_program.cid && request.vid == m_program.programId;
            if (!request.stopLast && sameVideo) XJ_SetBulletIgnoreStopMsg(true);
            // A vformat of 0 names no format and doesn't count. With format 5 playing, a request
            // for the same video with 0 plays on, while one with 7 stops it.
            other |= request.stopLast || !sameVideo || !sameDefinition ||
                     (request.vformat != 0 && request.vformat != m_program.format);
            break;
        }
        case OpenType::Cover: other |= request.cid != m_program.cid; break;
        case OpenType::LocalFile: other |= request.localFile != m_program.localFile; break;
        case OpenType::None: return;
    }
    if (!other) return;
    // The temporary pointer holds the control for the length of the call, in case events raised by
    // Stop release the member.
    CComPtr<IPlayerCtrl>(m_playCtrl)->Stop();
    XJ_SetBulletIgnoreStopMsg(false);
    m_program.format = 0;
}

void PlayRoad::TakeProgram(const SSOParam& request) {
    // Fields not set here start out at their defaults. The title is kept until OnTextChanged
    // brings the new one. The task key counts up: after 7, a video, cover or live program gets 8,
    // while a local file below gets 7 again.
    PlayProgram next{
        .kind = request.openType, .topicId = request.topId, .title = m_program.title, .taskKey = m_program.taskKey + 1};
    // Compared while m_program still holds the program before; the assignment comes last for this
    // reason.
    next.changed = request.cid != m_program.cid;
    switch (request.openType) {
        case OpenType::LiveProgram:
            next.programId = request.pid;
            next.sid = m_program.sid;
            next.definition = request.defn;
            next.changed |= request.cid.IsEmpty() && request.pid != request.vid;
            break;
        case OpenType::Video:
            next.programId = request.vid;
            next.cid = request.cid;
            next.sid = m_program.sid;
            next.definition = m_program.definition;
            next.format = request.vformat;
            break;
        case OpenType::Cover: next.cid = request.cid; break;
        // In practice this is the local file, as Play doesn't call the method without an open
        // type.
        default:
            next.localFile = request.localFile;
            next.topicId.Empty();
            next.taskKey = m_program.taskKey;
            next.changed |= request.cid.IsEmpty() && request.vid != m_program.programId;
            break;
    }
    m_program = next;
}

// The two controls and the client's events.

ICtrl* PlayRoad::GetMediaCtrl() {
    // Null as long as no main media control exists, so callers ask again at each use and must
    // check the result. After End nothing is taken any more.
    if (m_mediaCtrl || m_ended) return m_mediaCtrl;
    // The member is set before anything is advised. An event that arrives meanwhile and asks for
    // the control then gets it at once instead of advising a second time.
    m_mediaCtrl = ZV_GetMainMediaCtrl();
    if (!m_mediaCtrl) return nullptr;
    CCtrlEvent::DispEventAdvise(m_mediaCtrl, L"CZelvanPlayerDlg::CCtrlEvent");
    AdviseFeatures();
    m_mediaCtrl->SubscribeCommand(CommandId::Connected, TRUE);
    m_mediaCtrl->SubscribeCommand(CommandId::PlayPause, TRUE);
    return m_mediaCtrl;
}

void PlayRoad::AdviseFeatures() {
    if (!m_mediaCtrl) return;
    // The features are connected before StartUp, so they are listening by the time the media
    // control begins.
    for (const auto& feature : m_player.GetFeatures()) feature->DispEventAdvise(m_mediaCtrl);
    m_mediaCtrl->StartUp();
}

void PlayRoad::AdviseClientEvents() {
    // PlayVideo calls this for each request; m_command marks that it has been done.
    if (m_command || m_ended) return;
    CZelvanAppLoginEvent::DispEventAdvise(GetSharedSibling<ILogin>(), L"CZelvanPlayerDlg::CZelvanAppLoginEvent");
    m_command = GetCommuInst();
    if (!m_command) return;
    m_command->Init(0);
    CZelvanCommandEvent::Advise(m_command, L"CZelvanPlayerDlg::CZelvanCommandEvent");
}

// Tried once: a broken installation is told once.
HRESULT PlayRoad::CreateZelvanPlayCtrl() {
    // Later calls return S_OK even if the first one failed, so callers have to test m_playCtrl as
    // well as the result.
    if (m_ended || std::exchange(m_triedPlayCtrl, true)) return S_OK;
    m_container = new CQKZVPYWContainer;
    m_container->SetHostInElementTree(business::IsOrvionEnableMxpPlayer() && business::IsOrvionEnableWindowlessMode());
    m_container->Create(FindElement(m_player.GetFrameworkWindow(), L"PlayerContainer"), nullptr);
    m_container->SetName(L"PlayCtrlContainer");
    m_container->SetFillParent(TRUE);
    if (const HRESULT made = m_container->QueryPlayControl(IPlayerCtrl::Iid, m_playCtrl.Out()); FAILED(made)) {
        LogError(L"%s", GetErrorText(made));
        return made;
    }
    m_playCtrl->SetOption65(TRUE);
    CPlayerEvent::DispEventAdvise(m_playCtrl, L"CZelvanPlayerDlg::CPlayerEvent");
    TellSmallTips(m_playCtrl);
    TakeFullScreen();  // somebody may have asked for it before there was a video
    return S_OK;
}

void PlayRoad::TakeFullScreen() {
    VARIANT_BOOL on = VARIANT_FALSE;
    // Without a play control this reports that full screen is off.
    if (m_playCtrl) m_playCtrl->IsFullScreen(&on);
    m_modes.OnPlayerFullScreen(on != VARIANT_FALSE);
}

void PlayRoad::InitCorePlayer() {
    // Can fail at the first try only, so the message appears once. m_playCtrl is then null, and
    // the connection below is skipped.
    if (FAILED(CreateZelvanPlayCtrl())) {
        LogError(L"create player failed!");
        MessageBoxW(nullptr, L"启动Zelvan失败，可能您的安装程序已经损坏，请重新安装Zelvan软件。", L"Zelvan");
        m_player.Close();
    }
    if (m_playCtrl && GetMediaCtrl()) m_mediaCtrl->ConnectPlayCtrl(m_playCtrl);
}

// Takes or gives up a hold on the play. A hold needs a play that is starting, playing or paused,
// and a second one changes nothing. During a start it is only noted;
// OnZelvanPlayerStartPlaySession carries it out.
void PlayRoad::HoldPlayback(bool hold) {
    if (!GetMediaCtrl() || !m_playCtrl) return;
    if (!hold) {
        ReleaseHold();
        m_player.Tell(&PlayerFeature::OnHoldReleased);
    } else if (!m_status.held && (m_starting || m_status.phase == PlayPhase::Playing || m_status.phase == PlayPhase::Paused)) {
        m_status.held = true;
        if (!m_starting) BeginHold();
    }
}

void PlayRoad::BeginHold() {
    // The token is saved before the command changes the state of the play. The same command both
    // begins and ends a hold, so it has to be sent in pairs; m_status.held sees to that.
    m_playCtrl->SaveResumeToken(&m_resumeToken);
    m_player.Execute(CommandId::HoldPlayback);
}

void PlayRoad::ReleaseHold() {
    // Restores what BeginHold saved and then ends the hold. During a start nothing has been saved
    // yet, so nothing is restored.
    if (m_status.held && !m_starting && m_playCtrl) m_playCtrl->RestoreResumeToken(m_resumeToken);
    EndHold();
}

void PlayRoad::EndHold() {
    // Ends a hold without restoring the token, for a video that has stopped or is being replaced.
    // A hold that was only noted is forgotten without a command.
    if (std::exchange(m_status.held, false) && !m_starting) m_player.Execute(CommandId::HoldPlayback);
}

// A player that is shown plays on.
void PlayRoad::OnWindowShown() {
    // Must come before ReleaseHold, which clears the held flag tested here. A player that was
    // paused without a hold stays paused.
    if (m_status.held && m_player.GetPlayState() == PLAYSTATE_PAUSED) m_player.Execute(CommandId::PlayPause);
    ReleaseHold();
    if (m_player.GetPlayState() != PLAYSTATE_STOPPED) m_playCtrl->ShowPlayerWindow(SW_SHOWNOACTIVATE);
}

void PlayRoad::StopForUserClose() {
    m_reopenedAfterClose = true;
    m_player.Execute(CommandId::Stop);
    if (m_mediaCtrl) m_mediaCtrl->NotifyUserCloseStopped();
    // With no kind left, the program no longer passes for a running one after the user has closed
    // it.
    m_program.kind = OpenType::None;
}

// The controls outlive the window, and the next one must find them neither held nor in full screen.
void PlayRoad::End() {
    // Set first, so that whatever the steps below set off can't take or create the controls again.
    m_ended = true;
    m_smallTips.Stop();
    if (const CComPtr<IPlayerCtrl> playCtrl = m_playCtrl) playCtrl->Stop();
    // Comes after Stop, because OnStopped may just have started this timer and its lambda uses the
    // container released below.
    m_hideVideo.Stop();
    for (const auto& feature : m_player.GetFeatures()) feature->DispEventUnadvise();
    CPlayerEvent::DispEventUnadvise();
    CCtrlEvent::DispEventUnadvise();
    CZelvanCommandEvent::Unadvise();
    CZelvanAppLoginEvent::DispEventUnadvise();
    if (m_command) m_command->Uninit();
    // Needs m_playCtrl and must therefore come before the releases. The events are already
    // disconnected, so nothing it causes comes back here.
    ReleaseHold();
    if (m_mediaCtrl) m_mediaCtrl->ExecuteCommand(CommandId::LeaveFullScreen);
    if (m_playCtrl) m_playCtrl->DestroyPlayerWindow();
    if (m_container) m_container->Destroy();
    m_container.Release();
    m_playCtrl.Release();
    m_mediaCtrl.Release();
    m_command.Release();
}
