// What the pages of both browsers may call.
#include "Client/Corva/Corva.h"
#include "Client/Larder/Bucket.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/AppInfo.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Pharos/Pharos.h"
#include "Client/Plexa/Storage.h"
#include "Client/Scribo/Log.h"
#include "Client/Userbox/UserData.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Browser/SystemStart.h"
#include "Src/Include/Browser/WebBrowser.h"
#include "Src/Include/Dialogs/HintDlg.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/ScriptBridge/WebInterface.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/LoginType.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Windows/Messages.h"
#include "Windows/Neighbours.h"

namespace {

// Methods that hand on what somebody else knows or does. They have no reply while a sibling's object is missing.

template <class Function>
auto Give(Function* get) {
    return [get] { return get(); };
}

template <class Interface, class Value>
CComVariant Ask(HRESULT (Interface::*get)(Value*)) {
    Interface* const object = GetSharedSibling<Interface>();
    if (!object) return {};
    std::conditional_t<std::is_same_v<Value, BSTR>, CComBSTR, Value> value{};
    (object->*get)(&value);
    if constexpr (std::is_same_v<Value, BSTR>)
        return value.Text();
    else
        return value;
}

template <class Interface, class Value>
auto Give(HRESULT (Interface::*get)(Value*)) {
    return [get] { return Ask(get); };
}

auto Give(ReportText text) {
    return [text] { return GetDataReport() ? GetDataReport()->GetText(text) : CString(); };
}

template <class Interface>
auto Do(HRESULT (Interface::*operation)()) {
    return [operation] {
        if (Interface* const object = GetSharedSibling<Interface>()) (object->*operation)();
    };
}

template <class Interface>
auto Do(HRESULT (Interface::*operation)(const wchar_t*)) {
    return [operation](FilledText text) {
        if (Interface* const object = GetSharedSibling<Interface>()) (object->*operation)(text);
    };
}

// The client.

constexpr int kNotOpened = 2;

template <class... Values>
int OpenInClient(const wchar_t* format, const Values&... values) {
    int result = kNotOpened;
    if (IAppInfo* const client = GetSharedSibling<IAppInfo>()) client->OpenUrl(FormatText(format, values...).c_str(), &result);
    return result;
}

CComVariant OpenApplicationLink(HostCall& call, bool reportsGames) {
    if (!GetSharedSibling<IAppInfo>()) return {};
    const std::optional<CString> url = call.At<CString>(0);
    if (!url || call.Count() != 1) return kNotOpened;
    if (reportsGames && url->Str().starts_with(L"zelvan://opengame/portalurl="))
        business::SetCommonInfo(L"reklLinkReportClick", std::to_wstring(GetUnixTimeMs()).c_str());
    return OpenInClient(L"%s", *url);
}

constexpr auto kOpenPortal = [](FilledText url, HostCall& call) {
    OpenInClient(L"zelvanex://openportal/silent=%d&portalurl=%s", call.Count() == 2 && call.At<bool>(1) == true, url);
};

constexpr auto kAddOutsideSourcePlay = [](FilledText name, FilledText id, CString picture, CString portal, int holder, int type) {
    OpenInClient(L"zelvanex://openportal/name=%s&id=%s&picurl=%s&portalurl=%s&copyrightowner=%d&type=%d", name, id, picture,
                 portal, holder, type);
};

constexpr auto kHintBrowseDlg = [](FilledText url, int width, int height, CString title, int modal, HostCall& call) {
    if (width == -1 || height == -1) return;
    OpenInClient(L"zelvanex://openhintbrowsedlg/width=%u&height=%u&title=%s&domodal=%d&noborder=%d&hintbrowseurl=%s", width,
                 height, title, modal != 0, call.At<int>(5) != 0, url);
};

// Another program gets the text, so it must not read as a path or a switch.
bool OpenInUsersBrowser(CString url) {
    if (!business::IsHttpProtocol(url)) {
        const std::wstring& text = url.Str();
        const size_t hostEnd = text.find_first_of(L":/?#");
        const bool hasPort = hostEnd != text.npos && text[hostEnd] == L':' && hostEnd > 1 &&
                             base::IsNumber(text.substr(hostEnd + 1, text.find_first_of(L"/?#", hostEnd) - hostEnd - 1).c_str());
        if (text.find_first_of(L"/\\-. \t\"") == 0 || text.find(L'\\') < hostEnd) return false;
        if (hostEnd != text.npos && text[hostEnd] == L':' && !hasPort) return false;
        url = L"http://" + url;
    }
    return SUCCEEDED(base::OpenURLUsingIEW(AsOneArgument(url)));
}

void PlayCurrentVideoAgain() {
    if (GetCurrentPlayType() != PLAYTYPE_VOD) return;
    const CString cid = EncodeId(zv::detailpage::GetCurrentCid()), vid = EncodeId(VideoInfoHelper::GetCurrentVid());
    if (vid.IsEmpty()) return;
    OpenZelvan((cid.IsEmpty() ? FormatText(L"zelvan://sso/videoid=%s&stoplast=1", vid)
                              : FormatText(L"zelvan://sso/kloopid=%s&videoid=%s&defsrc=0&stoplast=1", cid, vid))
                   .c_str());
}

// The message box.

UINT FindBoxFlag(std::initializer_list<std::pair<const wchar_t*, UINT>> names, const CString& name, UINT unknown) {
    for (const auto& [known, flag] : names)
        if (name == known) return flag;
    return name.IsEmpty() ? 0 : unknown;
}

constexpr auto kHintDlg = [](CString, CString, CString icon, CString buttons, HostCall& call) -> CComVariant {
    static constexpr const wchar_t* kResults[] = {L"ok", L"cancel", L"retry", L"yes", L"no", L"abort", L"ignore", L"continue"};
    if (call.Count() != 4) return {};
    const UINT iconFlag = FindBoxFlag(
        {{L"warning", CHintDlg::WarningIcon}, {L"question", CHintDlg::QuestionIcon}, {L"error", CHintDlg::InformationIcon}}, icon,
        CHintDlg::SuccessIcon);  // "information" too
    const UINT buttonFlag = FindBoxFlag({{L"OkCancel", CHintDlg::OkCancel},
                                         {L"RetryCancel", CHintDlg::RetryCancel},
                                         {L"YesNo", CHintDlg::YesNo},
                                         {L"YesNoCancel", CHintDlg::YesNoCancel},
                                         {L"AbortRetryIgnore", CHintDlg::AbortRetryIgnore},
                                         {L"CancelRetryContinue", CHintDlg::CancelRetryContinue}},
                                        buttons, CHintDlg::Ok);
    CHintDlg box(business::GetZelvanDlgHwnd(), call.At<DecodedText>(1).value_or(DecodedText{}),
                 call.At<DecodedText>(0).value_or(DecodedText{}), iconFlag | buttonFlag);
    box.AdjustLayout(0);
    const size_t result = box.DoModal() - CHintDlg::OK;
    return result < std::size(kResults) ? kResults[result] : CComVariant();
};

// The user and the launch.

auto GiveOpenId(const wchar_t* loginType) {
    return [loginType] { return GetUserLoginType() == loginType ? Ask(&IUserData::GetOpenId) : CComVariant(L""); };
}

CString GetLaunchText() {
    const std::vector<std::wstring> items = GetCommandLineItems();
    CString text;
    for (size_t index = 1; index < items.size(); ++index) text += (index > 1 ? L" " : L"") + CString(items[index]);
    return text;
}

CString GetCallFrom() {
    const CString text = GetLaunchText();
    const int tag = text.Find(L"atag=");
    if (tag < 0) return L"desktop";
    const std::wstring rest = text.Mid(tag + 5).Str();
    return rest.substr(0, rest.find(L'&'));
}

const wchar_t* GetCallType() {
    const CString text = GetLaunchText();
    if (text.IsEmpty()) return L"0";
    return text.Find(L"zelvan://openMiniHomePage") >= 0 || text.Find(L"zelvan://openminitips") >= 0 ? L"1" : L"2";
}

// Reports and storage.

constexpr auto kStatReport = [](CString page, CString subPage, CString module, CString element, int type, CString extra) {
    ReportClickExposure(page, subPage, module, element, type == 0 ? kClickEvent : type == 1 ? kExposureEvent : L"", extra);
};

CComBSTR Done() {
    return JsonToBSTR(webinterface::ReplyData());
}

// Later, since those who hear of it may call into the page; also when the page has closed by then.
constexpr auto kSetInfo = [](FilledText key, CString value) { zv_async::PostTask([=] { business::SetCommonInfo(key, value); }); };

constexpr auto kSaveToStorage = [](CString key, CString value) {
    if (const CComPtr<IPXStorage> storage = business::GetStorage())
        storage->SetValue(ToUtf8(key.Str()).c_str(), ToUtf8(value.Str()).c_str());
};

constexpr auto kReadFromStorage = [](HostCall& call) -> CComVariant {
    const CComPtr<IPXStorage> storage = business::GetStorage();
    if (!storage) return {};
    const std::optional<CString> key = call.At<CString>(0);
    char* value = nullptr;
    if (key && call.Count() == 1) storage->GetValue(ToUtf8(key->Str()).c_str(), &value);
    const std::wstring text = FromUtf8(value ? value : "");
    PXFreeUtf8String(value);
    return text.c_str();
};

}  // namespace

std::span<const HostMethod> CWebBrowser::GetHostMethods() {
    const auto callHandler = [](CWebBrowser& browser, CString name, HostCall& call) -> CComBSTR {
        if (!call.WantsReply()) return {};
        if (name == L"OnReady") return browser.OnReady(), Done();
        if (name != L"getViewVisibility") return webinterface::callHandler(name, call.At<CString>(1).value_or(L""));
        webinterface::ReplyData reply;
        reply["visible"] = browser.IsPageVisible() ? "true" : "false";
        return JsonToBSTR(reply);
    };
    const auto getMyData = [](CWebBrowser& browser) {
        const CString url = browser.GetShownUrl();
        const bool trusted = business::CheckURLIsInWhiteList(url);
        if (!trusted) LogInfo(L"CheckURLIsInWhiteList url[{}]", url);
        return trusted ? Ask(&IUserData::GetMyData) : CComVariant();
    };
    const auto notifyObservers = [](CWebBrowser& browser, CString name, CString value, HostCall& call) {
        INotificationHub* const hub = GetSharedSibling<INotificationHub>();
        const std::optional<bool> twice = call.Count() == 2 ? false : call.At<bool>(2);
        if (!hub || !twice || call.Count() > 3) return HostFlag(false);
        IObserver* const sender = browser.GetObserver();
        return HostFlag(SUCCEEDED(hub->NotifyObservers(name, value, sender, *twice ? sender : nullptr)));
    };
    const auto setAutoRun = [](CWebBrowser& browser, bool enable) {
        if (IsPortingAppPack()) return;
        browser.m_wantedAutoStart = enable;
        browser.m_timers.SetTimeout(kAutoStartTimer, 500);
        if (enable) CZelvanSystemStart::RequestSystemStart();
    };

    // clang-format off
    static const HostMethod kMethods[] = {
        {L"GetObject"},
        {L"GetObjectEx"},
        {L"CallHandler", callHandler},
        {L"RegisterHandler"},
        {L"GetVersion", Give(&IAppInfo::GetVersion)},
        {L"GetVersionDescription", Give(&IAppInfo::GetVersionDescription)},
        {L"GetProtocalVersion", Give(&IAppInfo::GetProtocolVersion)},
        {L"OpenZelvan", [](CWebBrowser& browser, HostCall& call) { return OpenApplicationLink(call, !browser.IsWebView2()); }},
        {L"GetXJFacePath", Give(&IAppInfo::GetFacePath)},
        {L"GetZelvanWebTemplPath", Give(&IAppInfo::GetWebTemplatePath)},
        {L"GetMyData", getMyData},
        {L"GetRecentItems"},
        {L"LoginZelvan", Do(&IAppInfo::LogIn)},
        {L"LogoutZelvan", Do(&IAppInfo::LogOut)},
        {L"GetDownloadCount", Give(&IAppInfo::GetDownloadCount)},
        {L"OpenURLUsingIE", [](DecodedText url) { return HostFlag(OpenInUsersBrowser(url)); }, HostFlag(false)},
        {L"AddObserver", [](CWebBrowser& browser, CString name) { return HostFlag(browser.Subscribe(name, true)); }, HostFlag(false)},
        {L"RemoveObserver", [](CWebBrowser& browser, CString name) { return HostFlag(browser.Subscribe(name, false)); }, HostFlag(false)},
        {L"NotifyObservers", notifyObservers, HostFlag(false)},
        {L"HintBrowseDlg", kHintBrowseDlg},
        {L"HintBrowseDlgEx", kHintBrowseDlg},
        {L"HintDlg", kHintDlg},
        {L"ShowMenu", [](CWebBrowser& browser, bool show) { browser.m_element->SetContextMenu(show); }, HostFlag(true)},
        {L"OnClose", [] {}, HostFlag(true)},
        {L"CallFlashFC"},
        {L"LoginZelvanWithPay", Do(&IAppInfo::LogInWithPay)},
        {L"LoginWithChirpaPay", Do(&IAppInfo::LogInWithChirpaPay)},
        {L"OpenMiniPay", [](FilledText url) { OpenInClient(L"zelvanex://sso/minipayurl=%s", url); }, HostFlag(true)},
        {L"OpenPortal", kOpenPortal, HostFlag(true)},
        {L"AddOutsideSourcePlay", kAddOutsideSourcePlay, HostFlag(true)},
        {L"GetGUID", Give(GetUserGuid)},
        {L"SetAutoRun", setAutoRun},
        {L"IsAutoRun", [] { return IsPortingAppPack() ? CComVariant() : int{CZelvanSystemStart::IsSystemStart()}; }},
        {L"IsBarPri", [] { return int{ZV_GetIsPrivilegeOfNetBar()}; }},
        {L"CompleteUnlock", [](HostCall&) { PlayCurrentVideoAgain(); }},
        {L"GetReelboxTab", Give(XJ_GetReelboxTab)},
        {L"openVipPaymask", [](FilledText url) { OpenZelvan(L"zelvanex://openVipPaymask/vippaymaskurl=" + url); }},
        {L"GetServerGuid", Give(XJ_GetServerGuid)},
        {L"GetStatisicBasicInfo", [] { return base::UrlEncode(XJ_GetStaisicBasicInfo()); }},
        {L"GetContainer", [](CWebBrowser& browser) { return browser.GetHostWindowKind(); }},
        {L"EnableKeyMessage", [] {}, HostFlag(true)},
        {L"GetBucketId", Give(&IBucketInfo::GetBucketId), 0},
        {L"GetChannelInfo", Give(business::GetChannelInfo)},
        {L"SetInfo", kSetInfo, HostFlag(true)},
        {L"GetInfo", [](CString key) { return business::GetCommonInfo(key); }, L""},
        {L"OnReady", [](CWebBrowser& browser, HostCall&) { browser.OnReady(); }},
        {L"StatReport", kStatReport, HostFlag(true)},
        {L"IsAppStoreVersion", [] { return int{IsPortingAppPack()}; }},
        {L"triggerExposureInCurrentPage", [](CString, HostCall&) { return Done(); }},
        {L"triggerClickInCurrentPage", [](CString, HostCall&) { return Done(); }},
        {L"triggerEventInCurrentPage", [](CString, CString, HostCall&) { return Done(); }},
        {L"GetKzUsid", Give(ReportText::UserSession)},
        {L"GetKzAppStarttime", Give(ReportText::AppStartTime)},
        {L"GetCtime", Give(ReportText::CurrentTime)},
        {L"GetA3", [] { return CString(FromUtf8(PharosClient::GetA3())); }},
        {L"GetKzMainlogin", [] { return GetUserLoginType().IsEmpty() ? CString(L"none") : GetUserLoginType(); }},
        {L"GetKzCzOpenid", GiveOpenId(L"cz")},
        {L"GetKzXJOpenid", GiveOpenId(L"xj")},
        {L"GetAppVr", Give(base::GetZelvanFriendlyVersion)},
        {L"GetCallType", Give(GetCallType)},
        {L"GetCallFrom", Give(GetCallFrom)},
        {L"GetCallExtra", Give(GetLaunchText)},
        {L"GetChannelId", Give(business::GetChannelInfo)},
        {L"GetOqtaExperimentId", Give(ReportText::OqtaExperimentId)},
        {L"GetDevBrand", Give(base::GetDevBrand)},
        {L"GetDevModel", Give(base::GetDevModel)},
        {L"GetWifiMac", Give(ReportText::WifiMac)},
        {L"GetWifiSSid", Give(ReportText::WifiSsid)},
        {L"openHintBrowser", Do(&IMainModuleService::OpenHintBrowser)},
        {L"saveJsonValueToPXStorage", kSaveToStorage},
        {L"getJsonValueToPXStorage", kReadFromStorage},
    };
    // clang-format on
    return kMethods;
}
