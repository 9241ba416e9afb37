#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/Setupkit/Settings.h"
#include "Client/Tipbox/SmallTips.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Dialogs/HintDlg.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/ZelvanPlayerDlg/MediaEvents.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayState.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerClosing.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerTimers.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Dialogs.h"
#include "Windows/Files.h"
#include "Windows/Messages.h"

namespace {

CString GetValue(const CString& text, const wchar_t* key) {
    CString value;
    base::GetKeyValue(text, key, value, L'&');
    return value;
}

void ShowProblem(HWND owner, const CString& text) {
    CHintDlg box(owner, text, L"Zelvan", CHintDlg::WarningIcon | CHintDlg::Ok);
    box.AdjustLayout(0);
    box.DoModal();
}

CString GetExtension(const CString& path) {
    const int dot = path.ReverseFind(L'.');
    return path.Mid(dot < 0 ? 0 : dot).MakeLower();
}

}  // namespace

void PlayRoad::PlayVideo(const wchar_t* text) {
    const int active = business::GetActivePlayerType();
    if (active != business::kNoActivePlayer && active != business::kOrvionActivePlayer) {
        LogInfo(L"其他种类的播放器已打开，忽略此请求");
        return;
    }
    LogInfo(L"%s", text);
    const CString command = MakeLocalCommand(text);
    const SSOParam request = SSOParam::Parse(command);
    if (request.openType == OpenType::None && request.command == 0) {
        ShowProblem(m_player.GetHwnd(), L"无法播放：链接里没有可播放的视频。");
        return;
    }
    if (request.openType == OpenType::LocalFile && !base::CheckFileExist(request.localFile)) {
        ShowProblem(m_player.GetHwnd(), L"无法播放：找不到文件 " + request.localFile);
        return;
    }

    m_player.Notify(L"RequireUniquePlayer", L"Orvion");
    business::SetActivePlayerType(business::kOrvionActivePlayer);
    business::SetIsVodType(request.openType == OpenType::Video || request.openType == OpenType::Cover);
    m_player.TopBar().CreateMediaCtrl();
    m_player.BottomBar().CreateMediaCtrl();
    const bool isInMiniMode = EnterRequestedMiniMode(request) || m_player.IsMiniMode();
    if (isInMiniMode || m_player.IsFullScreen()) m_player.Geometry().ShowControlBars(true);
    if (m_reopenedAfterClose) m_showHomeOnClose = request.activeHome;
    m_player.Closing().OnNewPlay(m_showHomeOnClose);
    PrepareNewPlay();
    if (GetValue(command, L"active=") != L"0") {
        base::FocusToTop(m_player.GetHwnd());
        base::BringWndToTop(m_player.GetHwnd());
    }

    if (request.openType != OpenType::None) {
        if (!m_playCtrl) InitCorePlayer();
        if (!m_playCtrl) return;
        LONG state = 0;
        m_playCtrl->GetPlayState(&state);
        if (state != 0) StopIfOtherProgram(request);
        TakeProgram(request);
        m_playCtrl->SetSingleLoop(FALSE);
        if (m_programChanged && !isInMiniMode && !std::exchange(m_firstSpeedSent, true))
            m_player.GetMediaCtrl()->ExecuteCommand(CommandId::Speed100);
        if (m_programChanged || m_reopenedAfterClose || isInMiniMode) m_player.Geometry().UpdateRightPanelFrame(!isInMiniMode);

        m_player.GetMediaCtrl()->SetLaunchText(command);
        m_player.TopBar().Relayout();
        m_player.TopBar().SetTitleLogoState(0);
        m_player.TopBar().UpdateMiniModeBtnTip(false);
        m_player.BottomBar().HideFormatTips();
        m_player.Media().OnNewPlay();

        CString statisticText = command;
        if (const CString statistic = GetValue(command, L"playstatisic="); !statistic.IsEmpty())
            statisticText.Replace(L"playstatisic=" + statistic, L"playstatisic=" + RewritePlayStatistic(statistic));
        m_playCtrl->Play(statisticText);
        m_player.Frames().playerBackground.SetHidden(true);
        m_player.RedrawPlayer();
    }

    if (request.command != 0) {
        LogInfo(L"播放完之后执行客户端命令 %d", request.command);
        if (m_player.GetMediaCtrl()) m_player.GetMediaCtrl()->ExecuteCommand(static_cast<CommandId>(request.command));
    }
}

// A wish to play a file becomes the client's own launch text for it.
CString PlayRoad::MakeLocalCommand(const CString& command) const {
    if (command.Find(L"zelvan://playlocal") < 0) return command;
    CString file = GetValue(command, L"file=");
    if (GetValue(command, L"pathencoded=") == L"1") file = base::UrlDecode(file);
    CComBSTR launchText;
    if (IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>())
        mainModule->GetLocalFileLaunchText(file, &launchText);
    CString result = launchText;
    if (GetExtension(file) == L".url" && result.Find(L"&locallnk=") < 0) result += L"&locallnk=" + base::UrlEncode(file);
    const CString start = GetValue(command, L"startpos=");
    if (!start.IsEmpty() && !result.IsEmpty()) result += L"&startpos=" + start;
    return result;
}

bool PlayRoad::EnterRequestedMiniMode(const SSOParam& request) {
    RECT rect = request.GetMiniModeRect();
    if (IsRectEmpty(&rect)) return false;
    Util::YW::DPI::UnscaleRECT(rect);
    if (m_player.IsMiniMode())
        m_player.SetRect(rect);
    else
        m_player.Modes().SetMiniMode(&rect);
    return true;
}

void PlayRoad::PrepareNewPlay() {
    m_player.Frames().playerBackground.SetHidden(true);
    m_player.SetInterval(TIMER_COVERED_CHECK, kCoveredCheckMs);
    m_player.State().AdviseCommandEvent();
    m_player.GetMediaCtrl();
}

void PlayRoad::StopIfOtherProgram(const SSOParam& request) {
    const bool sameDefinition = request.defn == m_program.definition;
    bool other = request.forceRefresh != 0;
    switch (request.openType) {
        case OpenType::LiveProgram:
            other |= request.stopLast || request.pid != m_program.programId || !sameDefinition ||
                     (!request.sid.IsEmpty() && request.sid != m_program.sid);
            break;
        case OpenType::Video: {
            const bool sameVideo = request.cid == m_program.cid && request.vid == m_program.programId;
            if (!request.stopLast && sameVideo) XJ_SetBulletIgnoreStopMsg(true);
            other |= request.stopLast || !sameVideo || !sameDefinition ||
                     (request.vformat != 0 && request.vformat != m_program.format);
            break;
        }
        case OpenType::Cover: other |= request.cid != m_program.cid; break;
        case OpenType::LocalFile: other |= request.localFile != m_program.localFile; break;
        case OpenType::None: return;
    }
    if (!other) return;
    m_playCtrl->Stop();
    XJ_SetBulletIgnoreStopMsg(false);
    m_program.format = 0;
}

void PlayRoad::TakeProgram(const SSOParam& request) {
    const bool isLocal = request.openType == OpenType::LocalFile, isLive = request.openType == OpenType::LiveProgram;
    m_programChanged =
        request.cid != m_program.cid || (request.cid.IsEmpty() && request.vid != m_program.programId) || isLocal || isLive;
    const CString sid = request.openType == OpenType::Video ? m_program.sid : CString();
    m_program = {.kind = request.openType,
                 .programId = isLive                                ? request.pid
                              : request.openType == OpenType::Video ? request.vid
                                                                    : CString(),
                 .cid = isLocal || isLive ? CString() : request.cid,
                 .sid = sid,
                 .definition = isLive                                ? request.defn
                               : request.openType == OpenType::Video ? m_program.definition
                                                                     : CString(),
                 .topicId = isLocal ? CString() : request.topId,
                 .localFile = isLocal ? request.localFile : CString(),
                 .format = request.openType == OpenType::Video ? request.vformat : 0};
    if (!isLocal) {
        ++m_requestCount;
        m_requestTime = GetTickCount();
    }
    m_player.BottomBar().SetOnlineVideoMode(!isLocal);
    UpdateBarModesForKind();
}

std::optional<DWORD> PlayRoad::GetTimeSinceRequest(const CString& request) const {
    if (request != FormatText(L"%d", m_requestCount).c_str()) return std::nullopt;
    return GetTickCount() - m_requestTime;
}

void PlayRoad::UpdateBarModesForKind() {
    const bool onFrame = m_program.kind == OpenType::LiveProgram || m_program.kind == OpenType::LocalFile;
    for (CCtrlWndController* bar :
         {static_cast<CCtrlWndController*>(&m_player.TopBar()), static_cast<CCtrlWndController*>(&m_player.BottomBar())}) {
        if (bar->IsPageBarInWindow() && onFrame)
            bar->SetBarMode(CtrlBarMode::FrameWindow);
        else if (bar->IsFrameInWindow() && !onFrame && business::UseMiniPlayerAsLongVideoPlayer())
            bar->SetBarMode(CtrlBarMode::PageWindow);
    }
}

// The play's origin goes on from video to video while the user picks them on one page.
CString PlayRoad::RewritePlayStatistic(const CString& statistic) const {
    CString origin = base::UrlDecode(statistic);
    const CString scene = GetValue(origin, L"scene=");
    if (scene == L"searchpage") {
        origin.Replace(L"&cmd=3", L"&");
        origin.Replace(L"&isfromselection=1", L"&");
        XJ_SetSourceInfo(origin);
    } else if (GetValue(origin, L"isfromselection=") == L"1" || GetValue(origin, L"columnname=") == L"花絮" ||
               scene == L"VideoBrief") {
        origin = XJ_GetSourceInfo();
    } else {
        XJ_SetSourceInfo(origin);
    }
    return base::UrlEncode(origin);
}

HRESULT PlayRoad::CreatePlayCtrl() {
    if (m_playCtrl) return S_OK;
    if (!m_container) {
        m_container = new CQKZVPYWContainer;
        m_container->SetHostInElementTree(business::IsOrvionEnableMxpPlayer() && business::IsOrvionEnableWindowlessMode());
        m_container->Create(m_player.Frames().playerContainer.Get(), nullptr);
        m_container->SetName(L"PlayCtrlContainer");
        m_container->SetFillParent(TRUE);
    }
    CComPtr<IPlayerCtrl> playCtrl;
    const HRESULT made = m_container->QueryPlayControl(IPlayerCtrl::Iid, playCtrl.Out());
    if (FAILED(made)) {
        LogError(L"%s", GetErrorText(made));
        m_container->Destroy();
        m_container.Release();
        return made;
    }
    m_playCtrl = playCtrl;
    m_player.State().CPlayerEvent::DispEventAdvise(playCtrl);
    CheckAdvise(L"CZelvanPlayerDlg::CPlayerEvent");
    if (const auto tips = CreateSibling<ISmallTips>()) tips->SetPlayCtrl(playCtrl);
    return S_OK;
}

void PlayRoad::InitCorePlayer() {
    if (FAILED(CreatePlayCtrl())) {
        LogError(L"create player failed!");
        MessageBoxW(nullptr, L"启动Zelvan失败，可能您的安装程序已经损坏，请重新安装Zelvan软件。", L"Zelvan");
        m_player.Close();
        return;
    }
    if (const auto& media = m_player.GetMediaCtrl()) media->ConnectPlayCtrl(m_playCtrl);
}

bool PlayRoad::PlayFile(const wchar_t* path, const wchar_t* extra) {
    IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>();
    if (!mainModule || !base::CheckFileExist(path)) return false;
    CComBSTR launchText;
    if (FAILED(mainModule->GetLocalFileLaunchText(path, &launchText))) return false;
    PlayVideo((CString(launchText) + extra).GetString());
    return true;
}

void PlayRoad::OpenLocalFile() {
    constexpr DWORD kPathLength = 260;
    CComBSTR folder;
    if (ISettings* settings = GetSharedSibling<ISettings>()) settings->GetConfigString(L"Setup", L"InportPath", &folder);
    wchar_t desktop[kPathLength]{};
    if (folder.IsEmpty()) SHGetFolderPathW(nullptr, CSIDL_DESKTOPDIRECTORY | CSIDL_FLAG_CREATE, nullptr, 0, desktop);

    wchar_t path[kPathLength]{};
    OPENFILENAMEW dialog{.hwndOwner = m_player.Modes().IsTopMost() ? m_player.GetHwnd() : nullptr,
                         .lpstrFilter = GetVideoFilterStr(),
                         .lpstrFile = path,
                         .nMaxFile = kPathLength,
                         .lpstrInitialDir = folder.IsEmpty() ? desktop : folder.Text(),
                         .Flags = OFN_FILEMUSTEXIST};
    m_player.Notify(L"NewModalWindow", L"GetOpenFileName");
    const BOOL chosen = GetOpenFileNameW(&dialog);
    m_player.Notify(L"CloseModalWindow", L"GetOpenFileName");
    if (!chosen) return;

    const CString extension = GetExtension(path);
    const wchar_t* format =
        extension == L".zvv" || extension == L".url"
            ? L"zelvan://playlocal/file=%s&pathencoded=1"
            : L"zelvan://sso/localvideo=%s&Openlocalfrm=openrighttop&stag=player.play.localvideo&pathencoded=1";
    if (!OpenZelvan(FormatText(format, base::UrlEncode(path)).c_str())) LogError(L"nobody opens %s", path);
}

void PlayRoad::OnUserClose() {
    m_reopenedAfterClose = true;
    m_program.kind = OpenType::None;
}

void PlayRoad::OnWindowDestroyed() {
    if (m_playCtrl) {
        m_playCtrl->Stop();
        m_player.State().CPlayerEvent::DispEventUnadvise();
        CheckUnadvise(L"CZelvanPlayerDlg::CPlayerEvent");
        m_playCtrl->DestroyPlayerWindow();
        m_playCtrl.Release();
    }
    if (m_container) {
        m_container->Destroy();
        m_container.Release();
    }
}
