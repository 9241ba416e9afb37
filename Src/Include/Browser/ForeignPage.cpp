// What a browser leaves to a page of a site that the client does not know.
#include "Client/Mercato/Mercato.h"
#include "Src/Include/Browser/WebBrowser.h"
#include "Src/Include/Services/LaunchText.h"
#include "Src/Include/Services/UrlText.h"

namespace {

// They tell about the client and its video, not about the user, and act on nothing but the page.
// clang-format off
constexpr std::wstring_view kCallsForEveryPage[] = {
    L"GetVersion", L"GetVersionDescription", L"GetProtocalVersion", L"GetAppVr", L"IsAppStoreVersion", L"GetChannelInfo",
    L"GetChannelId", L"GetContainer", L"GetReelboxTab", L"GetDownloadCount", L"GetCtime", L"GetDevBrand", L"GetDevModel",
    L"IsAutoRun", L"IsBarPri", L"OnReady", L"OnClose", L"EnableKeyMessage", L"ShowMenu", L"HintDlg",
    L"triggerExposureInCurrentPage", L"triggerClickInCurrentPage", L"triggerEventInCurrentPage",
    // Handlers.
    L"getViewVisibility", L"getNetworkInfo", L"getPlayingVideoInfo", L"getCurrentCid", L"getCurrentVid", L"getMyVideoNum",
    L"getChannelInfo", L"getReklSdkVersion", L"isCzMiniGameEnable",
};
// clang-format on

// "res" is the element's own failure page.
constexpr const wchar_t* kSchemesOfPages[] = {L"http", L"https", L"about", L"data", L"blob", L"res"};

// With its port, and with a user's name before it: whatever differs there makes another host. Empty unless it is a web address.
std::wstring HostOf(const CString& url) {
    if (!business::IsHttpProtocol(url)) return {};
    const std::wstring text = CString(url).MakeLower().Str();
    const size_t start = text.find(L"//") + 2;
    return text.substr(start, text.find_first_of(L"/\\?#", start) - start);
}

}  // namespace

// Until there is a page, the address that is on its way.
CString CWebBrowser::GetShownUrl() const {
    CComBSTR url;
    if (m_element) m_element->GetLocationUrl(&url);
    return url.IsEmpty() ? m_lastUrl : CString(url);
}

bool CWebBrowser::IsListed(const CString& url) const {
    return business::CheckURLIsInWhiteList(url) || AllowsEveryUrl();
}

bool CWebBrowser::IsForeign() const {
    const CString url = GetShownUrl();
    if (m_pageBefore && m_pageBefore->url == url) return m_pageBefore->isForeign;
    const std::wstring host = HostOf(url);
    return !IsListed(url) && !(m_options.skipWhiteList && !host.empty() && host == HostOf(m_ownerUrl));
}

bool CWebBrowser::MayCall(const HostCall& call) const {
    if (!IsForeign()) return true;
    const CString name = call.Name() == L"CallHandler" ? call.At<CString>(0).value_or(L"") : call.Name();
    return m_options.skipWhiteList && std::ranges::count(kCallsForEveryPage, name.Str()) > 0;
}

bool CWebBrowser::MayFollow(const CString& link) const {
    const auto isOfLink = [&](const wchar_t* scheme) { return HasScheme(link, scheme); };
    return !IsForeign() || std::ranges::any_of(kSchemesOfPages, isOfLink) || OnlyPlaysById(link);
}
