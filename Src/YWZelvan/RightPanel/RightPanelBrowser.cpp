#include "Src/YWZelvan/RightPanel/RightPanelBrowser.h"

#include "Client/Corva/Corva.h"
#include "Client/Larder/DetailPage.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/LaunchText.h"
#include "Src/Include/Services/LiveDetail.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/YWZelvan/RightPanel/MusicClient.h"
#include "Windows/Desktop.h"

using namespace zv::detailpage;

namespace {

constexpr ARGB kPageColor = 0xFF191919;
constexpr WebBrowserOptions kOptions{
    .frame = L"RightPanelBrowserFrameBrowser",
    .errorPageStyle = ErrorPageStyle::Panel,
    .skipWhiteList = true,
    .framework = {.embedType = 42},
    .webView2 = {.embedType = 30001,
                 .loadingBackground = kPageColor,
                 .bkColor = kPageColor,
                 .autoFocus = WebBrowserOptions::AutoFocus::InForeground},
};

void OpenDialogueWebBrowser(HostCall& call) {
    call.PassOn();
    if (const auto url = call.At<DecodedText>(0)) NotifyHub(L"OnOpenDialogueWebBrowser", *url);
}

void SetNextVid(const CString& argument) {
    const Json::Value next = ParseJson(argument).value_or(Json::Value());
    SetDetailPageNextCidVid(GetPlayerKey(), business::ZV_GetIDFromIAllVideoInfo(L"cid"), JsonText(next, "vid"),
                            JsonText(next, "title"), JsonText(next, "imgUrl"), L"");
}

void SetPageStyle(const CString& argument) {
    constexpr int kPureStyle = 8255737;
    if (const auto style = ParseJson(argument))
        SetDetailPagePureVersion(GetPlayerKey(), JsonText(*style, "vid"), JsonInt(*style, "pageStyle") == kPureStyle);
}

CString SetCaptionKey(const CString& argument) {
    const CString key = JsonText(ParseJson(argument).value_or(Json::Value()), "captionKey");
    business::SetCommonInfo(L"CaptionKey", key);
    return key;
}

}  // namespace

void CRightPanelBrowser::Create(IYWElement* wrapper) {
    if (m_browser || !m_frame.CreateFromLayout(wrapper, kRightPanelBrowserFrame)) return;
    m_windowButtons.Create(FindElement(wrapper, L"RightPanelBrowserFrameControlbar"));
    m_browser = CreateWebBrowser(wrapper, kOptions, business::IsRightPanelBrowserUseWebView2(),
                                 {{L"WatchOnZelvan", std::function(OpenMusicClient)},
                                  {L"OpenDialogueWebBrowser", std::function(OpenDialogueWebBrowser)},
                                  {L"CallHandler", [this](HostCall& call) { CallHandler(call); }}},
                                 this);
    m_browser->ShowWebkit(SW_SHOW);
    SetHostWnd(m_frame.GetHostHwnd());
}

void CRightPanelBrowser::SetHostWnd(HWND window) {
    if (m_browser) m_browser->SetHostWindow(window);
}

bool CRightPanelBrowser::ReachesBeyondPanel() const {
    HWND window = nullptr;
    if (m_browser && m_browser->IsCreated()) m_browser->GetElement()->GetHwnd(&window);
    return window && (window != m_frame.GetHostHwnd() || m_browser->IsMenuOpen());
}

// The full screen would hide the new window.
bool CRightPanelBrowser::OnNewWindow(IQKData*) {
    if (m_browser->IsWebView2() && m_player.GetView().IsFullScreen()) m_player.Execute(CommandId::LeaveFullScreen);
    return false;
}

// Addresses.

void CRightPanelBrowser::OpenBriefPage() {
    const int type = VideoInfoHelper::GetCurrentVideoType();
    if (m_player.GetProgram().IsLive() || type == PLAYTYPE_LIVE || IsPlayingLiveProgram())
        OpenBriefPageLive();
    else if (type == PLAYTYPE_VOD)
        OpenBriefPageVOD(GetCurrentCid(), VideoInfoHelper::GetCurrentVid(), m_topicId);
}

void CRightPanelBrowser::OpenBriefPage(const CString& cid, const CString& vid, const CString& topicId) {
    IsPlayingLiveProgram() ? OpenBriefPageLive() : OpenBriefPageVOD(cid, vid, topicId);
}

void CRightPanelBrowser::OpenBriefPageLive() {
    CComBSTR pid;
    if (ICtrl* media = m_player.GetMediaCtrl()) media->GetPid(&pid);
    const auto live = QueryLiveDetail(pid);
    if (!live || live->pageUrl.IsEmpty()) return Clear();

    const std::wstring head = business::GetRemoteConfig(L"pc_old_live_right_panel_url_head", kWebPageHost).Str();
    const std::wstring shown = IsPageLoaded() ? m_browser->GetCurrentUrl().Str() : L"", wanted = live->pageUrl.Str();
    m_cid.Empty();
    if (!head.empty() && wanted.starts_with(head) && shown.starts_with(head) && shown != head)
        ChangeInPlace(live->pageUrl, {{"type", L"live"}, {"pid", pid}, {"sid", L""}, {"programid", pid}, {"streamid", L""}});
    else if (shown == wanted)
        Refresh();
    else
        OpenUrl(live->pageUrl);
}

void CRightPanelBrowser::OpenBriefPageVOD(const CString& cid, const CString& vid, const CString& topicId) {
    const bool inPlace = IsPageLoaded() && !cid.IsEmpty() && cid == m_cid;
    const CString pageVid = vid == cid ? CString() : vid;
    m_quickPlay = inPlace ? vid == cid : pageVid.IsEmpty();
    m_cid = cid;
    m_topicId = topicId;

    auto url = FillUrlTemplate(GetLiveServerUrl(L"URL_PLAYER_DETAIL_PAGE_VOD"), EncodeId(cid), EncodeId(pageVid));
    if (!url) return Clear();
    if (!topicId.IsEmpty()) *url += L"&topid=" + EncodeId(topicId);
    inPlace ? ChangeInPlace(*url, {{"type", L"vod"}, {"lid", L""}, {"cid", cid}, {"vid", pageVid}}) : OpenUrl(*url);
}

// The browser keeps the address of the video before, so the page's own one is needed to load it anew.
void CRightPanelBrowser::ChangeInPlace(const CString& url, std::initializer_list<std::pair<const char*, CString>> video) {
    m_urlBriefPage = url;
    m_changedInPlace = true;
    webinterface::ReplyData event;
    for (const auto& [name, value] : video) event[name] = ToJson(value);
    NotifyHub(L"onPlayerVideoWillLoad", JsonToBSTR(event));
}

void CRightPanelBrowser::OpenUrl(const CString& url) {
    LogInfo(L"m_urlBriefPage={}", url);
    m_reopen.Stop();
    m_urlBriefPage = url;
    m_changedInPlace = false;
    if (m_browser && !m_browser->OpenUrl(url)) Clear();
}

void CRightPanelBrowser::ReopenBriefPage(UINT delayMs) {
    if (!m_urlBriefPage.IsEmpty()) m_reopen.Start(delayMs, [this] { OpenUrl(m_urlBriefPage); });
}

void CRightPanelBrowser::Refresh() {
    if (m_changedInPlace) return OpenUrl(m_urlBriefPage);
    m_reopen.Stop();
    if (m_browser) m_browser->Refresh();
}

void CRightPanelBrowser::Clear() {
    m_reopen.Stop();
    m_cid = m_urlBriefPage = L"";
    m_changedInPlace = false;
    if (m_browser) m_browser->OpenBlankPage();
}

// The page's calls.

void CRightPanelBrowser::CallHandler(HostCall& call) {
    IPlayerPageDetailInfoMgr* const manager = GetSharedSibling<IPlayerPageDetailInfoMgr>();
    const auto name = call.At<CString>(0);
    if (!name || !call.WantsReply()) return call.PassOn();
    if (*name == L"getPrevid") {
        CComBSTR vid;
        if (manager) manager->GetPreviousVid(GetPlayerKey(), &vid);
        return call.Reply(CString(vid));
    }

    CString reply = JsonToBSTR(webinterface::ReplyData());
    const std::map<CString, std::function<void(const CString& argument)>> handlers{
        {L"setCurrentVid", [](const CString& video) { LogInfo(L"curvid=%s, %s", VideoInfoHelper::GetCurrentVid(), video); }},
        {L"changeVid", [this](const CString& video) { ChangeVid(video); }},
        {L"setNextVid", SetNextVid},
        {L"setPageStyle", SetPageStyle},
        {L"setCaptionKey", [&](const CString& key) { reply = SetCaptionKey(key); }},
        {L"setVideoDetail",
         [&](const CString& detail) {
             if (manager && m_quickPlay) manager->SetVideoDetail(detail);
         }},
        {L"setLoadingTimeCost",
         [&](const CString& argument) {
             const auto cost = ParseJson(argument);
             if (manager && cost) manager->SetLoadingTime(GetPlayerKey(), JsonInt(*cost, "time"));
         }},
    };
    const auto handler = handlers.find(*name);
    if (handler == handlers.end()) return call.PassOn();
    if (const auto argument = call.At<CString>(1)) {
        handler->second(*argument);
        call.Reply(reply);
    }
}

void CRightPanelBrowser::ChangeVid(const CString& argument) {
    const auto video = ParseJson(argument);
    if (!std::exchange(m_quickPlay, false) || !video) return;
    const CString vid =
        GetConfigInt(L"quick_play", L"test", 0) ? GetConfigString(L"quick_play", L"vid", L"") : JsonText(*video, "vid");
    ICtrl* const media = m_player.GetMediaCtrl();
    if (!media || vid.IsEmpty() || vid == VideoInfoHelper::GetCurrentVid()) return;
    CComBSTR launchText;
    media->GetLaunchText(&launchText);
    OpenZelvan(SetCommandValue(CString(launchText), {L"vid=", L"videoid="}, EncodeId(vid)));
}
