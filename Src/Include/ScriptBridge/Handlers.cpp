#include "Src/Include/ScriptBridge/Handlers.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Pharos/Pharos.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/SSOParam.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

#include <unordered_map>

namespace webinterface {
namespace {

CComBSTR Done() {
    return JsonToBSTR(ReplyData());
}

CComBSTR ReplyWith(const char* name, int value) {
    ReplyData reply;
    reply[name] = value;
    return JsonToBSTR(reply);
}

CComBSTR NotImplemented(const wchar_t*) {
    return JsonToBSTR(ReplyData(-1, L"not implement"));
}

CString ReadId(const Json::Value& parameter, const char* name) {
    return EncodeId(ReadText(parameter, name));
}

CComBSTR GetSystemInfo(const wchar_t*) {
    static const CComBSTR text = [] {
        ReplyData reply;
        reply["clientVersion"] = XJ_GetProtocolVersionNumber();
        reply["clientBuildVersion"] = ToJson(XJ_GetVersionDescription());
        reply["osVersion"] = ToJson(base::GetOsVersionNumber());
        reply["deviceUuid"] = ToJson(GetDeviceGuidStr());
        return JsonToBSTR(reply);
    }();
    return text;
}

CComBSTR GetNetworkInfo(const wchar_t*) {
    ReplyData reply;
    reply["status"] = base::GetOnLine() ? 1 : 0;
    reply["type"] = "LAN";
    return JsonToBSTR(reply);
}

CComBSTR ChangeLogin(const wchar_t* url, const wchar_t* text) {
    OpenZelvan(url + ReadId(ReadParameter(text), "parent"));
    return Done();
}

CComBSTR SwitchAccount(const wchar_t* text) {
    const Json::Value parameter = ReadParameter(text);
    const auto number = [&](const char* name) { return parameter[name].isInt() ? parameter[name].asInt() : 0; };
    const CString parent = parameter["parent"].isString() ? ReadId(parameter, "parent") : CString();
    OpenZelvan(FormatText(L"zelvan://sso/changeaccount=1&parent=%s&silentlogout=%d&hidephone=%d", parent, number("silent"),
                          number("hidephone"))
                   .c_str());
    return Done();
}

CComBSTR PurchaseVip(const wchar_t*) {
    const bool newPage = business::GetRemoteConfigBoolean(L"pc_enable_minipay_url_new", true);
    CString url = GetLiveServerUrl(newPage ? L"URL_MINIPAY_PAGE_NEW" : L"URL_MINIPAY_PAGE");
    base::FormUrlEncode(url);
    OpenZelvan(L"zelvan://sso/minipayurl=" + url);
    return Done();
}

CComBSTR Search(const wchar_t* text) {
    if (const auto parameter = ParseJson(text)) {
        CString query = ReadText(*parameter, "qs");
        base::FormUrlEncode(query);
        OpenZelvan(L"zelvan://openSearchPage/keyword=" + AsOneValue(ReadText(*parameter, "keyword")) + L"&qs=" + query);
    }
    return Done();
}

// Empty when the parameter names nothing to play. "expansion" is a list of launch keys that the page chooses freely.
CString MakePlayUrl(const Json::Value& parameter) {
    const CString expansion = ReadText(parameter, "expansion");
    const CString lid = ReadId(parameter, "lid"), cid = ReadId(parameter, "cid"), vid = ReadId(parameter, "vid");
    const auto start = static_cast<uint32_t>(parameter["startTime"].asInt());
    if (!cid.IsEmpty() || !vid.IsEmpty()) {
        CString url = FormatText(L"zelvan://sso/%s&start=%u", expansion, start);
        if (!lid.IsEmpty()) url += L"&lid=" + lid;
        if (!cid.IsEmpty()) url += L"&cid=" + cid;
        if (!vid.IsEmpty()) url += L"&vid=" + vid;
        return url;
    }
    const CString pid = ReadId(parameter, "pid"), mid = ReadId(parameter, "mid");
    const CString stream = ReadId(parameter, "streamid"), definition = ReadId(parameter, "defn");
    if (!stream.IsEmpty())
        return FormatText(L"zelvan://sso/%s&pid=%s&mid=%s&sid=%s&defn=%s", expansion, pid, mid, stream, definition);
    const CString source = ReadText(parameter, "sourceUrl");
    return source.IsEmpty() ? L"" : FormatText(L"zelvanex://openportal/%s&portalurl=%s", expansion, source);
}

// By its keys, since the player and the media control do not read a launch text alike.
bool NamesLocalFile(const CString& launchKeys) {
    return std::ranges::any_of(std::array{L"file=", L"localfile=", L"localvideo=", L"locallnk=", L"openlocal="},
                               [&](const wchar_t* key) {
                                   CString value;
                                   return base::GetKeyValue(launchKeys, key, value, L'&');
                               });
}

CComBSTR Play(const wchar_t* text) {
    const Json::Value parameter = ReadParameter(text);
    const CString url = MakePlayUrl(parameter);
    if (url.IsEmpty()) return Done();
    if (NamesLocalFile(ReadText(parameter, "expansion"))) {
        LogWarning(L"a page may not open local files");
        return JsonToBSTR(ReplyData(-1, L"param error"));
    }
    OpenZelvan(url);
    return Done();
}

CComBSTR GetPlayingVideoInfo(const wchar_t*) {
    ReplyData reply;
    const auto id = business::ZV_GetIDFromIAllVideoInfo;
    const int type = GetCurrentPlayType();
    if (type == PLAYTYPE_VOD) {
        reply["cid"] = ToJson(id(L"cid"));
        reply["vid"] = id(L"vid") == id(L"cid") ? "" : ToJson(id(L"vid"));
        reply["long"] = zv::detailpage::GetVideoDuration();
        reply["def"] = "";
        if (const auto video = business::GetCurrentVideo()) {
            for (const VideoDefinition& definition : video->definitions)
                if (definition.current) reply["def"] = ToJson(definition.name);
        }
        CComBSTR pid;
        if (IsPlayingLiveProgram() && GetSharedSibling<ICtrl>()->GetPid(&pid) == S_OK) reply["pid"] = ToJson(pid);
    } else if (type == PLAYTYPE_LIVE) {
        reply["pid"] = ToJson(id(L"pid"));
        reply["sid"] = ToJson(id(L"sid"));
    }
    return JsonToBSTR(reply);
}

CComBSTR GetTraceInfo(const wchar_t*) {
    CComBSTR launchText;
    if (ICtrl* control = GetSharedSibling<ICtrl>()) control->GetLaunchText(&launchText);
    if (launchText.IsEmpty()) return Done();
    const SSOParam launch = SSOParam::Parse(launchText);
    ReplyData reply;
    reply["trace_id"] = ToJson(launch.traceId);
    reply["scene_id"] = ToJson(launch.sceneId);
    return JsonToBSTR(reply);
}

constexpr const wchar_t *kAdSection = L"NoLoginPersonalAd", *kAdKey = L"PersonalAdLocalSwitch";

CComBSTR GetAdRecommendationSwitch(const wchar_t*) {
    Json::Value reply;
    reply["device"] = GetConfigInt(kAdSection, kAdKey, 1) == 1;
    return JsonToBSTR(reply);
}

CComBSTR SetAdRecommendationSwitch(const wchar_t* text) {
    const auto parameter = ParseJson(text);
    if (!parameter || !parameter->isObject() || !(*parameter)["device"].isConvertibleTo(Json::booleanValue))
        return JsonToBSTR(ReplyData(-2, L"other error"));
    WriteConfigInt(kAdSection, kAdKey, (*parameter)["device"].asBool());
    NotifyHub(L"UpdateNoLoginPersonalAdCookie");
    return Done();
}

CComBSTR Replay(const wchar_t*) {
    NotifyHub(L"OrvionReplay");
    return L"";
}

// The reply is the bare text of a function.
template <auto Function>
CComBSTR Bare(const wchar_t*) {
    return FormatText(L"{}", Function());
}

}  // namespace

Handler FindHandler(std::wstring_view name) {
    static const std::unordered_map<std::wstring_view, Handler> handlers = {
        {L"getSystemInfo", GetSystemInfo},
        {L"getNetworkInfo", GetNetworkInfo},
        {L"getLoginStatus", [](const wchar_t*) { return ReplyWith("status", IsUserLoggedIn() ? 1 : -1); }},
        {L"login", [](const wchar_t* text) { return ChangeLogin(L"zelvan://sso/login=1&parent=", text); }},
        {L"logout", [](const wchar_t* text) { return ChangeLogin(L"zelvan://sso/logout=1&parent=", text); }},
        {L"switchAccount", SwitchAccount},
        {L"vipPurchase", PurchaseVip},
        {L"play", Play},
        {L"search", Search},
        {L"getUserType", [](const wchar_t*) { return ReplyWith("vip", IsUserVip()); }},
        {L"getPlayingVideoInfo", GetPlayingVideoInfo},
        {L"getMyVideoNum", [](const wchar_t*) { return Done(); }},
        {L"gameOper", OperateGame},
        {L"getCurrentCid", Bare<zv::detailpage::GetCurrentCid>},
        {L"getCurrentVid", Bare<VideoInfoHelper::GetCurrentVid>},
        {L"getCurrentTitle", Bare<zv::detailpage::GetCurrentTitle>},
        {L"getTraceInfo", GetTraceInfo},
        {L"getAdRecommendationSwitch", GetAdRecommendationSwitch},
        {L"setAdRecommendationSwitch", SetAdRecommendationSwitch},
        {L"isCzMiniGameEnable", [](const wchar_t*) { return CComBSTR(business::IsCzMiniGameEnable() ? L"1" : L"0"); }},
        {L"OrvionReplay", Replay},
        {L"getIdora32", Bare<PharosClient::GetA3>},
        {L"getIdora", Bare<business::GetIdora36>},
        {L"getChannelInfo", Bare<business::GetChannelInfo>},
        {L"getMacList", Bare<GetAllMac>},
        {L"getSession", Bare<ZV_GetNetBarSession>},
        {L"getReklSdkVersion", Bare<business::GetAdSdkVersion>},

        {L"getUserInfo", NotImplemented},
        {L"getCookies", NotImplemented},
        {L"setContentSize", NotImplemented},
        {L"setViewVisibility", NotImplemented},
        {L"getViewVisibility", NotImplemented},
        {L"close", NotImplemented},
        {L"load", NotImplemented},
        {L"message", NotImplemented},
        {L"changeVid", NotImplemented},
        {L"onPurchaseSuccessed", NotImplemented},
        {L"onProfileForZelvanDidUpdated", NotImplemented},
    };
    const auto found = handlers.find(name);
    return found == handlers.end() ? nullptr : found->second;
}

}  // namespace webinterface
