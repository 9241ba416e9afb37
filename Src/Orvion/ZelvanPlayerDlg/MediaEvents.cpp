/*
 * Carries what the media control reports over to the player's windows, the current program, the
 * play statistics and the danmu. GetMediaCtrl fetches the control on demand and subscribes to its
 * events, and OnWindowDestroyed undoes both. The login part works across several events: video
 * type, Kloop info and the ready signal each set a flag in m_login and then try the tip or the
 * definition policy again, so their order of arrival does not matter. OnNewPlay clears these flags
 * for the next play.
 */
#include "Src/Orvion/ZelvanPlayerDlg/MediaEvents.h"

#include "Client/Keyway/Login.h"
#include "Client/Larder/LiveDetail.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayState.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowMessages.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

namespace {

constexpr const wchar_t* kBestFreeAfterLogin = L"fhd";
constexpr LONG kTypeFreeAfterLogin = 2;

// Advertisements that stop the danmu for their time.
bool StopsDanmu(LONG adType) {
    // The begin and the end of an advertisement share this test, so the types that send the stop
    // are the same that send the play again.
    return business::IsDanmuAdOptimizeEnable() && (adType == 1 || adType == 16 || adType == 32);
}

}  // namespace

const CComPtr<ICtrl>& MediaEvents::GetMediaCtrl() {
    // If the control cannot be had yet, the pointer stays null and the next call tries again. The
    // events are advised only on the call that fills it, so repeated calls do not subscribe twice.
    if (!m_mediaCtrl) {
        m_mediaCtrl = ZV_GetMainMediaCtrl();
        if (m_mediaCtrl) {
            DispEventAdvise(m_mediaCtrl);
            CheckAdvise(L"CZelvanPlayerDlg::CCtrlEvent");
        }
    }
    return m_mediaCtrl;
}

void MediaEvents::OnWindowDestroyed() {
    if (!m_mediaCtrl) return;
    m_playStat.StopPlayProcessStat();
    // Unadvising needs the control, so it comes before the release. The release also empties the
    // pointer, which makes a second call return at once.
    DispEventUnadvise();
    CheckUnadvise(L"CZelvanPlayerDlg::CCtrlEvent");
    m_mediaCtrl.Release();
}

void MediaEvents::OnTextChanged(CommandId command, const CString& text) {
    if (command != CommandId::TitleText) return;
    // An empty title leaves m_title at the last real one, while the window falls back to the plain
    // name and the main module gets the empty text.
    if (!text.IsEmpty()) m_title = text;
    m_player.SetTitle(text.IsEmpty() ? L"Zelvan" : text.GetString());
    LogInfo(L"更新标题：%s", text);
    if (IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>()) mainModule->SetTitle(text);
}

void MediaEvents::OnCommandExecuted(CommandId command, LONG value) {
    if (command == CommandId::PlayPause && value != 0 && !base::GetOnLine()) business::RefreshOnlineStatus();
}

void MediaEvents::OnControlBarState(ULONG request) {
    constexpr ULONG kShow = 1, kHide = 2, kShowForAWhile = 3;
    const bool shown = request == kShow || request == kShowForAWhile;
    // The control is told how much of its height the bars cover. A request other than the three
    // named ones leaves the heights alone, yet places the tips as for a shown bar.
    if (shown) m_mediaCtrl->SetBarHeights(m_player.TopBar().GetBarSize().cy, m_player.BottomBar().GetBarSize().cy);
    if (request == kHide) m_mediaCtrl->SetBarHeights(0, 0);
    m_player.UpdateTipsPosition(request != kHide);
}

void MediaEvents::OnViewStateChanged(bool fullScreen) {
    // IsFullScreenView answers from this field, so it is set before the windows are brought up to
    // date.
    m_fullScreenView = fullScreen;
    m_player.Messages().UpdateBarBackgrounds();
    m_player.UpdateTipsPosition(m_player.BottomBar().IsBarShown());
}

void MediaEvents::OnZelvanPlayerStartPlaySession(const CString& playGuid) {
    m_player.State().OnStartPlaySession(playGuid);
}

void MediaEvents::ShowLiveCorner(const CString& pid) {
    const auto detail = QueryLiveDetail(pid);
    if (detail && !detail->cornerPicture.IsEmpty()) m_player.TopBar().SetTailLogo(detail->cornerPicture, detail->cornerRatio);
}

void MediaEvents::OnZelvanPlayerGetVInfo() {
    const auto video = business::GetCurrentVideo();
    PlayProgram& program = m_player.Road().Program();
    // A live is known by its sid alone; other videos fill in vid, cid and the format of the
    // definition marked as current. Without a video, or without a current definition, the former
    // values stay.
    if (video && GetCurrentPlayType() == PLAYTYPE_LIVE) {
        program.sid = video->sid;
    } else if (video) {
        program.programId = video->vid;
        program.cid = video->cid;
        for (const VideoDefinition& definition : video->definitions)
            if (definition.current) program.format = definition.id;
    }
    m_playStat.StartPlayProcessStat(VideoInfoHelper::GetCurrentVid());
    // Sent last, so that whoever reacts to it finds the program already filled in.
    m_player.Notify(L"OnOrvionFormatChange");
}

void MediaEvents::OnZelvanPlayerStatus(LONG status) {
    if (status == 0) m_playStat.StopPlayProcessStat();
}

void MediaEvents::OnAdBegin(LONG adType) {
    LogInfo(L"adType=%d", adType);
    if (StopsDanmu(adType)) business::SendPlayerStopEvent(m_player.State().GetPositionJson());
}

void MediaEvents::OnAdEnd(LONG adType) {
    if (StopsDanmu(adType)) business::SendPlayerPlayEvent(m_player.State().GetPositionJson());
}

void MediaEvents::OnDownloadSpeed(const CString& kiloBytesPerSecond) {
    m_player.Frames().loadingText.SetText(FormatText(L"%dKB/s", TextToInt(kiloBytesPerSecond)).c_str());
}

void MediaEvents::OnGetKloopInfo() {
    // Both calls below test this flag, so it must be set first.
    m_login.hasKloop = true;
    CheckLoginFormatTip(0);
    ApplyLoginFormatPolicy(0);
    m_player.TopBar().UpdateMiniModeBtnTip(IsMiniModeJumpToPendant());
}

void MediaEvents::OnVideoTypeResult(const CString&, const CString&, LONG type) {
    m_login.hasType = true;
    // Type 2 gives mode 1, any other type mode 0. The tip is tried only for mode 1, the policy for
    // both. hasType is already set by then, so the policy does not query the type once more.
    const int mode = type == kTypeFreeAfterLogin;
    if (mode) CheckLoginFormatTip(mode);
    ApplyLoginFormatPolicy(mode);
}

void MediaEvents::SetLoginTipReady(bool ready) {
    m_login.isReady = ready;
    if (ready) CheckLoginFormatTip(0);
}

bool MediaEvents::MayLoginUnlock(int mode) const {
    // Without a control the kind stays 0, and the decision rests on that and the mode.
    LONG kind = 0;
    if (m_mediaCtrl) m_mediaCtrl->GetKloopInfo(nullptr, &kind, nullptr);
    return business::CheckAllowLoginPlayVideoFormat() && business::IsLoginPlayFormatVideoType(kind, mode);
}

void MediaEvents::CheckLoginFormatTip(int mode) {
    // Each of the events that complete m_login calls here, and only the last to arrive gets past
    // this line. isShown then blocks further tips until OnNewPlay.
    if (!m_mediaCtrl || IsUserLoggedIn() || m_login.isShown || !m_login.hasType || !m_login.hasKloop || !m_login.isReady) return;
    CComBSTR current;
    m_mediaCtrl->GetDefinition(nullptr, &current);
    const auto formats = VideoInfoHelper::GetFormatInfo();
    const bool hasBest =
        std::any_of(formats.begin(), formats.end(), [](const auto& format) { return format.name == kBestFreeAfterLogin; });
    // The tip is pointless when the best definition is already playing or the video does not offer
    // it.
    if (!MayLoginUnlock(mode) || current == CComBSTR(kBestFreeAfterLogin) || !hasBest || !business::CanShowLoginTip()) return;
    m_player.BottomBar().ShowFormatTips();
    m_login.isShown = true;
}

// A user who may not see the present definition gets his favourite one, or the best that is free.
void MediaEvents::ApplyLoginFormatPolicy(int mode) {
    if (!m_mediaCtrl) return;
    // MayLoginUnlock is also false when the login feature is switched off, so the switch is asked
    // again: only a video that login does not unlock goes on, not a disabled feature.
    if (MayLoginUnlock(mode) || !business::CheckAllowLoginPlayVideoFormat() ||
        VideoInfoHelper::GetCurrentVideoType() != PLAYTYPE_VOD || IsUserVip())
        return;
    // The policy cannot decide before the type is known. It asks and leaves; OnVideoTypeResult
    // sets hasType and calls it again.
    if (!m_login.hasType) {
        CComBSTR cid, vid;
        m_mediaCtrl->GetCid(&cid);
        m_mediaCtrl->GetVid(&vid);
        m_mediaCtrl->QueryVideoType(cid, vid);
        return;
    }
    CComBSTR current;
    m_mediaCtrl->GetDefinition(nullptr, &current);
    // Only a play in fhd is changed; other definitions are left as they are.
    if (!m_login.hasKloop || current != CComBSTR(kBestFreeAfterLogin)) return;
    const CString favourite = business::GetFavouriteFormat();
    if (favourite != L"auto") {
        m_mediaCtrl->SetDefinition(favourite, FALSE, FALSE);
        return;
    }
    // The list's order decides: if the first entry is for VIPs, the second is fhd and the third is
    // free, the third is set. If none qualifies, the definition stays.
    for (const VideoDefinition& format : VideoInfoHelper::GetFormatInfo()) {
        if (format.vip || format.name == kBestFreeAfterLogin) continue;
        m_mediaCtrl->SetDefinition(format.name, FALSE, FALSE);
        break;
    }
}

bool MediaEvents::IsMiniModeJumpToPendant() {
    LONG webOnly = 0;
    if (m_mediaCtrl) m_mediaCtrl->GetForceWebFlag(&webOnly);
    const auto video = business::GetCurrentVideo();
    // The video is tested before its ids are read, as there may be none. Being offline or playing
    // anything but VOD also gives false.
    return !webOnly && video && (!video->cid.IsEmpty() || !video->vid.IsEmpty()) &&
           VideoInfoHelper::GetCurrentVideoType() == PLAYTYPE_VOD && base::GetOnLine() &&
           business::IsZelvanPlayerMiniModeJumpDesktopPendant();
}
