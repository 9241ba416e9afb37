#include "Src/YWZelvan/RightPanel/RightPanelPX.h"

#include "Client/Corva/Corva.h"
#include "Client/Keyway/Login.h"
#include "Client/Larder/Follow.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Setupkit/Settings.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Pages/PageApplication.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

using namespace zv::detailpage;

namespace {

PXPageInfo ChoosePackage() {
    if (business::UseHighQualityPlayer()) return {.package = L"video-detail", .bridgeName = "videoDetailNew"};
    if (dossier::UseNewVideoDetail()) return {.package = L"video-detail-legacy", .bridgeName = "videoDetail"};
    return {.package = L"500", .bridgeName = "rightPanel"};
}

void TellEndLoad(bool succeeded) {
    NotifyHub(L"OnRightPanelPXPageEndLoad", succeeded ? L"1" : L"0");
}

Json::Value BuildVideoInfoObject() {
    Json::Value video;
    video["playType"] = GetCurrentPlayType();
    video["vid"] = ToJson(VideoInfoHelper::GetCurrentVid());
    video["cid"] = ToJson(GetCurrentCid());
    video["pid"] = ToJson(GetCurrentPid());
    video["sid"] = ToJson(GetCurrentSid());
    video["title"] = ToJson(GetCurrentTitle());
    video["type"] = GetVideoTypeCode();
    if (HasAdJson()) video["adJson"] = ToJson(GetAdJson());
    video["isHls"] = IsHls();
    video["isZvv"] = IsZvv();
    video["needPreview"] = NeedPreview();
    video["needPay"] = NeedPay();
    video["previewDuration"] = GetPreviewDuration();
    video["previewReason"] = GetPreviewReason();
    video["duration"] = GetVideoDuration();
    video["headDuration"] = GetHeadDuration();
    video["tailDuration"] = GetTailDuration();
    video["isUserPay"] = IsUserPay();
    video["vInfoJson"] = ToJson(GetVInfoJson());
    return video;
}

Json::Value BuildBriefPageObject() {
    Json::Value page;
    page["videoInfo"] = BuildVideoInfoObject();
    page["kloopType"] = VideoInfoHelper::GetCurrentVideoKind();
    page["kloopPayStatus"] = GetKloopPayStatus();
    page["bulletStatus"] = GetBulletStatus() != 0;
    page["isPlaying"] = GetPlayingState() != 0;
    page["liveDataKey"] = ToJson(GetLiveDataKey());
    page["columnId"] = ToJson(GetCurrentColumnId());
    page["detailTitle"] = ToJson(GetDetailTitle());
    return page;
}

// Natives that need nothing of the window.

void SetNextCidVid(const CString& cid, const CString& vid, const CString& title, const CString& url,
                   const std::optional<CString>& task) {
    SetDetailPageNextCidVid(GetPlayerKey(), cid, vid, title, url, task.value_or(L""));
}

Json::Value GetDurations() {
    Json::Value seconds;
    for (const int each : {GetVideoDuration(), GetPreviewReason() ? GetPreviewDuration() : 0, GetTailDuration()})
        seconds.append(each);
    return seconds;
}

std::optional<bool> SupportsContinuePlay() {
    ISettings* const settings = GetSharedSibling<ISettings>();
    if (!settings) return std::nullopt;
    int autoNext = 1;
    settings->GetConfigInt(L"Setup", L"AutoNext", &autoNext, ConfigStore::Delivered);
    return autoNext != 0;
}

void TellCreator(const std::string& vcuid, const std::string& nick, int followers, const std::string& headUrl) {
    Json::Value creator;
    creator.append(vcuid);
    creator.append(nick);
    creator.append(followers);
    creator.append(headUrl);
    NotifyHub(L"SetShortVideoUserInfo", FromUtf8(creator.toStyledString()).c_str());
}

void ReportPlayEvent(const JsValue& pairs, void (*log)(const std::map<std::string, std::string>&), const char* event) {
    if (!pairs.IsArray()) return;
    std::map<std::string, std::string> values;
    for (const JsValue& pair : pairs.Items()) {
        const auto key = pair.At(0).As<std::string>(), value = pair.At(1).As<std::string>();
        if (pair.Items().size() == 2 && key && value) values[*key] = *value;
    }
    log(values);
    business::VideoReportEventSafety(event, values);
}

int GetPlayerStatus(ICtrl* media) {
    LONG status = PLAYSTATE_STOPPED;
    if (media) media->GetPlayStatus(&status);
    return status == PLAYSTATE_PLAYING || status == PLAYSTATE_PAUSED ? status : PLAYSTATE_STOPPED;
}

const char* GetWindowModeName(const PlayerView& view) {
    return view.IsMini() ? "simple" : view.IsFullScreen() ? "fullScreen" : "regular";
}

}  // namespace

CRightPanelPX::CRightPanelPX(IPlayerWindow& player, IYWElement* wrapper)
    : PXComponentBase(ChoosePackage(), player.Require<PageApplication>().GetAppComponent()),
      m_player(player),
      m_downloads(L"CRightPanelPX",
                  [this](const CString&, const char* status) { CallJsFunction("updateDownloadStatus", status, false); }) {
    m_frame.CreateFromLayout(wrapper, {.name = L"RightPanelPXFrame", .fillParent = true});
    CSetupkitEvent::DispEventAdvise(GetSharedSibling<ISettings>(), L"CRightPanelPX::CSetupkitEvent");
    dossier::SetFlowDelegate(this);
    LoadPage(m_frame.Get());
}

CRightPanelPX::~CRightPanelPX() {
    ClosePage();
    CSetupkitEvent::DispEventUnadvise();
}

void CRightPanelPX::OpenDetails(const DetailPageRequest& request) {
    if (dossier::UseNewVideoDetail())
        CallWhenReady("openVideoDetail", request.text, request.detail, request.taskKey, request.topicId);
    else
        CallWhenReady("openBriefPageWithCidVid", request.cid, request.vid, request.pageNumber1, request.taskKey, request.topicId);
    BeginOpening();
}

void CRightPanelPX::OpenBriefPage() {
    WhenReady("openBriefPage", [this] { CallJsFunction("openBriefPage", BuildBriefPageObject()); });
    BeginOpening();
}

void CRightPanelPX::ReopenLastBriefPage() {
    CallWhenReady("reopenLastBriefPage");
    BeginOpening();
}

void CRightPanelPX::BeginOpening() {
    EnsurePage();
    NotifyHub(L"OnRightPanelPXPageStartLoad");
}

void CRightPanelPX::ResetHost(HWND window) {
    CallWhenReady("resetHost", reinterpret_cast<INT_PTR>(window));
}

int CRightPanelPX::GetHostWnd() const {
    return static_cast<int>(reinterpret_cast<INT_PTR>(m_frame.GetHostHwnd()));
}

void CRightPanelPX::Clear() {
    m_videoListCache.clear();
    m_videoTypeRequests.clear();
    CallWhenReady("clear");  // after an opening that waits for the page
}

void CRightPanelPX::OnPXPageLoaded(int errorCode) {
    if (errorCode != 0) TellEndLoad(false);
}

void CRightPanelPX::OnLoginApp(ULONG status) {
    if (status == ILogin::kLoggedOut || status == ILogin::kLoggedIn) CallJsFunction("onLoginApp");
}

void CRightPanelPX::registerJavascriptInterface2(JsBridge& bridge) {
    // clang-format off
    bridge.Add({
        // The video.
        {"getCurrentVid", [] { return business::ZV_GetIDFromIAllVideoInfo(L"cid"); }},
        {"getDuration", [] { return GetDurations(); }},
        {"getVideoType", this, &CRightPanelPX::AskVideoType},
        {"setPureVersion", [](CString vid, bool pure) { SetDetailPagePureVersion(GetPlayerKey(), vid, pure); }},
        {"setNextCidVid", std::function(SetNextCidVid)},
        {"setPlayerTitle", [](CString title) { dossier::UseNewVideoDetail() ? SetVideoDetailTitle(title) : SetPlayerTitle(title); }},
        {"useBackupPlayerTitle", [] { UseBackupPlayerTitle(); }},
        {"setVideoListCache", [this](CString vid) { m_videoListCache.insert(vid); }},
        {"clearVideoListCache", [this] { m_videoListCache.clear(); }},
        {"supportContinuePlay", [] { return SupportsContinuePlay(); }},
        {"videoDetailReady", this, &CRightPanelPX::DeliverFlowData},
        {"videoDetailDidReceivedCoupon", [] { NotifyHub(L"videoDetailDidReceivedCoupon"); }},

        // Its creator.
        {"setShortVideoCreatorInfo", std::function(TellCreator)},
        {"checkSubscribe", this, &CRightPanelPX::CheckSubscribe},
        {"subscribe", [this](CString vcuid) { if (auto* manager = GetSubscriptionMgr()) manager->Subscribe(vcuid); }},
        {"unsubscribe", [this](CString vcuid) { if (auto* manager = GetSubscriptionMgr()) manager->Unsubscribe(vcuid); }},

        // The play.
        {"getPlayerStatus", [this] { return GetPlayerStatus(m_player.GetMediaCtrl()); }},
        {"setPlayerStatusPause", [this] { if (ICtrl* media = m_player.GetMediaCtrl()) media->Pause(); }},
        {"setPlayerStatusPlay", [this] { if (ICtrl* media = m_player.GetMediaCtrl()) media->Play(); }},

        // The panel and the window.
        {"openRightPanel", [] { NotifyHub(L"ShowRightPanel", L"1"); }},
        {"hideRightPanel", [] { NotifyHub(L"ShowRightPanel", L"0"); }},
        {"enterFullScreenShopMode", [](CString text) { NotifyHub(L"EnterFullScreenShopMode", text); }},
        {"exitFullScreenShopMode", [] { NotifyHub(L"ExitFullScreenShopMode"); }},
        {"isFullScreenShopMode", [this] { return int{m_player.GetView().IsFullScreen()}; }},
        {"getPlayerWindowMode", [this] { return GetWindowModeName(m_player.GetView()); }},
        {"getWindowButtonHidden", [this] { return !m_player.GetView().highQuality || !m_player.GetView().panelDocked; }},
        {"getHostWnd", [this] { return GetHostWnd(); }},
        {"lockUpdate", [this] { CQJYWFrame(GetPageView()).BeginUpdate(); }},
        {"unlockUpdate", [this] { CQJYWFrame(GetPageView()).EndUpdate(); }},
        {"isEnableWebView2CommentPage", [] { return business::IsRightPanelCommentUseWebView2(); }},
        {"IsEnableWebView2RightPanelComponents", [] { return business::IsRightPanelComponentsUseWebView2(); }},

        // Reports.
        {"loadCompleted", [] { TellEndLoad(true); }},
        {"reportFullLoadTime", [](CString taskKey) { NotifyHub(L"ReportPageDetailExposure", taskKey); }},
        {"reportNewFullLoadTime", [](CString taskKey) { NotifyHub(L"ReportNewPageDetailExposure", taskKey); }},
        {"reportVideoStartEvent", [](JsValue pairs) { ReportPlayEvent(pairs, business::LogPlayStartEvent, "dt_video_start"); }},
        {"reportVideoEndEvent", [](JsValue pairs) { ReportPlayEvent(pairs, business::LogPlayEndEvent, "dt_video_end"); }},
    });
    // clang-format on
}

// Questions that are answered later. A callback may ask again or end the player, so those that wait leave the table first.

void CRightPanelPX::AskVideoType(const CString& firstId, const CString& secondId, const JsValue& callback) {
    ICtrl* const media = m_player.GetMediaCtrl();
    if (!media || !callback.IsFunction()) return;
    m_videoTypeRequests[{firstId.Str(), secondId.Str()}].push_back(callback);
    media->QueryVideoType(firstId, secondId);
}

void CRightPanelPX::OnVideoTypeResult(const CString& firstId, const CString& secondId, LONG type) {
    const auto waiting = m_videoTypeRequests.extract({firstId.Str(), secondId.Str()});
    if (!waiting) return;
    const auto life = m_life.Watch();
    for (const JsValue& callback : waiting.mapped())
        if (!life.expired()) CallJsFunction(callback, type);
}

void CRightPanelPX::CheckSubscribe(const CString& vcuid, const JsValue& onResult, const JsValue& onError) {
    if (!GetSubscriptionMgr() || !onResult.IsFunction() || !onError.IsFunction()) return;
    m_followChecks[vcuid].push_back({onResult, onError});
    GetSubscriptionMgr()->CheckVcuid(vcuid);
}

void CRightPanelPX::OnCheckVcuid(LONG request, const CString& vcuid, LONG error, LONG followed) {
    const auto waiting = m_followChecks.extract(vcuid);
    const auto life = m_life.Watch();
    PXComponentBase::OnCheckVcuid(request, vcuid, error, followed);
    if (!waiting) return;
    for (const FollowCheck& check : waiting.mapped())
        if (!life.expired()) error ? CallJsFunction(check.onError, error) : CallJsFunction(check.onResult, followed != 0);
}

void CRightPanelPX::DeliverFlowData(const CString& text1, const CString& text2, int kind, const CString& text3, bool flag) {
    constexpr int kLastKind = 4;
    const dossier::FlyFlowData data{text1, text2, kind >= 1 && kind <= kLastKind ? kind : 0, text3, flag};
    for (dossier::IFlyFlowListener* listener : std::vector(m_flowListeners)) listener->OnFlowData(data);
}
