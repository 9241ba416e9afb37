// The detail page as a web page. For another video of the same programme the page changes in place.
#pragma once

#include "Src/Include/Browser/WebBrowser.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWZelvan/RightPanel/PanelWindowButtons.h"

constexpr const wchar_t* kWebPageHost = L"https://pages.zelvan.example";

// clang-format off
constexpr ElementLayout kRightPanelBrowserFrame{.kind = Kind::DockPanel, .name = L"RightPanelBrowserFrame", .fillParent = true, .children = {
    {.kind = Kind::DockPanel, .name = L"RightPanelBrowserFrameControlbar", .dock = Dock::Top, .size = {0, 46},
     .background = {.color = 0xFF191919}, .hidden = true},
    {.name = L"RightPanelBrowserFrameBrowser", .dock = Dock::Fill},
}};
// clang-format on

class CRightPanelBrowser final : private IWebkitCallBack {
public:
    explicit CRightPanelBrowser(IPlayerWindow& player) : m_player(player), m_windowButtons(player) {}

    void Create(IYWElement* wrapper);  // once; until then the other operations do nothing
    void SetHostWnd(HWND window);
    bool IsPageLoaded() const { return m_browser && m_browser->IsPageReady(); }
    bool ReachesBeyondPanel() const;  // the page fills the monitor, in a window of its own, or shows a menu

    void OpenBriefPage();                                                                // of what plays
    void OpenBriefPage(const CString& cid, const CString& vid, const CString& topicId);  // unless a live plays
    void ReopenBriefPage(UINT delayMs);
    void Refresh();
    void Clear();

private:
    bool OnNewWindow(IQKData* data) override;
    void OnWebkit3RefreshRequest() override { Refresh(); }

    void OpenBriefPageLive();
    void OpenBriefPageVOD(const CString& cid, const CString& vid, const CString& topicId);
    void ChangeInPlace(const CString& url, std::initializer_list<std::pair<const char*, CString>> video);
    void OpenUrl(const CString& url);
    void CallHandler(HostCall& call);
    void ChangeVid(const CString& argument);

    IPlayerWindow& m_player;
    CQJYWFrame m_frame;
    PanelWindowButtons m_windowButtons;
    std::unique_ptr<CWebBrowser> m_browser;
    Helpers::Timer m_reopen;

    CString m_urlBriefPage;
    bool m_changedInPlace = false;  // since it was loaded
    CString m_cid, m_topicId;       // of the last on-demand page
    bool m_quickPlay = false;       // the page shows a programme and has yet to name the video
};
