#include "Src/YWZelvan/RightPanel/LocalRightPanelBrowser.h"

#include "Client/Nexa/NotificationHub.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/YWZelvan/RightPanel/RightPanelBrowser.h"
#include "Windows/Desktop.h"

namespace {

constexpr const wchar_t* kPagePath = L"/activities/localplay.html";
constexpr WebBrowserOptions kOptions{
    .frame = L"RightPanelBrowserFrame", .errorPageStyle = ErrorPageStyle::Panel, .framework = {.embedType = 9}};

}  // namespace

void CLocalRightPanelBrowser::SetCurLocalProgramName(const CString& path) {
    m_fileName = base::GetFileNameByPath(path);
}

void CLocalRightPanelBrowser::NotifyVideoChange() {
    auto* const sender = reinterpret_cast<IObserver*>(this);  // the hub only compares it
    if (INotificationHub* hub = GetSharedSibling<INotificationHub>())
        hub->NotifyObservers(L"VideoChange", CString(m_fileName), sender, sender);
}

void CLocalRightPanelBrowser::Select(IYWElement* panel) {
    CQJYWFrame(panel, L"PlayList").SetHidden(true);
    CQJYWFrame page(panel, L"MoreList");
    if (!m_browser) {
        if (!m_frame.CreateFromLayout(page.Get(), kRightPanelBrowserFrame)) return;
        m_browser = CreateWebBrowser(page.Get(), kOptions, false,
                                     {{L"CallHandler", [this](HostCall& call) { CallHandler(call); }}}, this);
        m_browser->ShowWebkit(SW_SHOW);
        SetHostWnd(page.GetHostHwnd());
    }
    m_browser->OpenUrl(CString(kWebPageHost) + kPagePath);
    page.SetHidden(false);
    ReportClickExposure(L"player", L"player_right_panel", L"", L"片库", kExposureEvent, L"player_right_panel");
}

void CLocalRightPanelBrowser::SetHostWnd(HWND window) {
    if (m_browser) m_browser->SetHostWindow(window);
}

void CLocalRightPanelBrowser::Refresh() {
    m_refreshWaits = !m_loaded;
    if (m_loaded) m_browser->Refresh();
}

void CLocalRightPanelBrowser::OnNavigateComplete(IQKData* data) {
    m_loaded |= GetEventInt(data, L"bMain") != 0;
    if (m_refreshWaits) Refresh();
}

void CLocalRightPanelBrowser::CallHandler(HostCall& call) const {
    if (call.At<CString>(0) != CString(L"getCurLocalVideo") || !call.WantsReply()) return call.PassOn();
    if (call.At<CString>(1)) call.Reply(m_fileName);
}
