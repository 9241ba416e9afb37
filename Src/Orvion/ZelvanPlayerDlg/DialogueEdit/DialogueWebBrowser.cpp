/*
 * Hosts a web page in a popup window over the player and carries out the commands that the page
 * sends. OpenUrl creates the window or reuses it, and the window appears only after OnPageReady
 * has started the timer and OnTimer finds the player on screen. Closing by the user or the page
 * goes through CloseAndResume, which tells the hub before the window is destroyed. Hub listeners
 * and the save dialog may end this object, so the code after them checks m_alive or uses only
 * locals.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueWebBrowser.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Dialogs/HintDlg.h"
#include "Src/Include/Downloads/UrlRequest.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/GenericFileStreamReader.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/ModalScope.h"
#include "Windows/Dialogs.h"
#include "Windows/Files.h"
#include "Windows/Graphics.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"

namespace {

constexpr SIZE kUsualSize{650, 513};
// Lies around the page on each side and is added to the size the page asks for in ChangeSize.
constexpr RECT kShadow{15, 13, 15, 20};
constexpr UINT kShowTimer = 1;
// The values count on from the first: 418, 419, 420. Their order matters, since they are what gets
// reported.
enum Action : DWORD { kCloseButtonAction = 418, kPageCloseAction, kPageMinimizeAction };

#define CLOSE_FACE(face) L"platformres:MainWindow\\SysBtn\\sub_wnd_outside_close_" face L".svg"
// clang-format off
constexpr ElementLayout kLayout{.kind = Kind::Window, .name = L"DialogueWebBrowserWnd", .size = kUsualSize,
                                .background = {.image = L"platformres:UpdateTip\\shadow_bg.gft"}, .transparent = true, .children = {
    {.margin = kShadow, .fillParent = true, .background = {.color = 0xFF303038}, .children = {
        {.name = L"frmBrowser", .fillParent = true},
        {.kind = Kind::Button, .name = L"btn_close", .anchor = Anchor::TopRight, .margin = {0, 10, 10, 0},
         .images = {CLOSE_FACE(L"normal"), CLOSE_FACE(L"hover"), CLOSE_FACE(L"down")}, .tooltip = L"关闭"},
    }},
}};
// clang-format on
#undef CLOSE_FACE

// The frame must bear the name that kLayout gives to the page's place.
constexpr WebBrowserOptions kPage{
    .frame = L"frmBrowser", .errorPageStyle = ErrorPageStyle::DarkFloating, .framework = {.embedType = 10}};

// Creates the key if it is missing and sets both values to 0. If the key can't be opened, nothing
// is written and nobody is told.
void EndFirstRun() {
    HKEY key{};
    if (RegCreateKeyExW(HKEY_CURRENT_USER, base::GetRegZelvanRootPath() + L"\\other", 0, nullptr, 0, KEY_READ | KEY_WRITE,
                        nullptr, &key, nullptr) != ERROR_SUCCESS)
        return;
    constexpr DWORD kNo = 0;
    for (const wchar_t* name : {L"firstrun", L"installfirstrun"})
        RegSetValueExW(key, name, 0, REG_DWORD, reinterpret_cast<const BYTE*>(&kNo), sizeof kNo);
    RegCloseKey(key);
}

// Empty when the user cancels.
CString AskWhereToSave(HWND owner) {
    CString folder = GetConfigString(L"DialogueDownload", L"RecentPath", L"");
    wchar_t pictures[MAX_PATH]{}, file[MAX_PATH + 4]{};  // with room for an ending
    // The pictures folder is only a fallback for when no recent folder is stored.
    if (folder.IsEmpty() && SHGetFolderPathW(nullptr, CSIDL_MYPICTURES | CSIDL_FLAG_CREATE, nullptr, 0, pictures) == S_OK)
        folder = pictures;
    SYSTEMTIME now;
    GetLocalTime(&now);
    // copy() writes no terminating null; the zeroed array supplies it, which is why at most
    // MAX_PATH - 1 characters are taken.
    FormatText(L"台词海报_%4d%02d%02d%02d%02d%02d", now.wYear, now.wMonth, now.wDay, now.wHour, now.wMinute, now.wSecond)
        .copy(file, MAX_PATH - 1);
    // The filters' order is tied to nFilterIndex below, which counts from 1: jpg, png, bmp.
    OPENFILENAMEW dialog{.hwndOwner = owner,
                         .lpstrFilter = L"图片(*.jpg)\0*.jpg*\0图片(*.png)\0*.png*\0图片(*.bmp)\0*.bmp*\0",
                         .lpstrFile = file,
                         .nMaxFile = MAX_PATH,
                         .lpstrInitialDir = folder,
                         .Flags = OFN_EXPLORER | OFN_OVERWRITEPROMPT | OFN_PATHMUSTEXIST};
    const CModalScope others(owner);
    while (GetSaveFileNameW(&dialog)) {
        std::wstring path = file;
        if (path.ends_with(L".jpg") || path.ends_with(L".png") || path.ends_with(L".bmp")) return path;
        // A name typed without an ending gets that of the chosen filter: "a" with the second
        // filter becomes "a.png".
        path += dialog.nFilterIndex == 2 ? L".png" : dialog.nFilterIndex == 3 ? L".bmp" : L".jpg";
        if (!base::CheckFileExist(path.c_str())) return path;
        // The dialog opens again with the full name, so its own question about overwriting now
        // covers the right file. The longest name of 259 characters, four more and the null just
        // fill the buffer.
        std::wcscpy(file, path.c_str());  // the dialog has only asked about the name without its ending
    }
    return {};
}

// A server may also send a page that tells of an error.
class PictureFileReader final : public Helpers::GenericFileStreamReader {
    using GenericFileStreamReader::GenericFileStreamReader;
    // The bytes decide, not the file's name: whatever ReadPictureSize can't read as a picture is
    // unwanted. The size itself isn't used.
    bool IsWanted(const CString& file) const override {
        const std::string bytes = ReadWholeFile(file);
        SIZE size;
        return ReadPictureSize(bytes.data(), bytes.size(), 1, &size);
    }
};

}  // namespace

CDialogueWebBrowser::CDialogueWebBrowser(IDialogueWebBrowserCallback& callback) : m_callback(callback) {
    m_hub.On(L"CloseDialogueWebWnd", [this] { DestroyWindow(); });
}

// A window that is already open is used again, so its size is set back in case the last page
// changed it. If the page can't be opened, the window goes too.
void CDialogueWebBrowser::OpenUrl(HWND owner, const CString& url) {
    if (!m_pWnd && !Create(owner)) return;
    SetSize(kUsualSize.cx, kUsualSize.cy);
    m_callback.CenterWebBrowser();
    // Lets OnTimer report the new page through OnPageShown.
    m_pageReady = false;
    if (!m_browser->OpenUrl(url)) DestroyWindow();
}

void CDialogueWebBrowser::SetPlayerOnScreen(bool onScreen) {
    if (std::exchange(m_playerOnScreen, onScreen) == onScreen) return;
    // A page that isn't ready stays hidden when the player returns; OnTimer will show it. The
    // window comes back without taking the activation.
    if (!onScreen || m_pageReady) ShowWindow(onScreen ? SW_SHOWNOACTIVATE : SW_HIDE);
}

bool CDialogueWebBrowser::Create(HWND owner) {
    if (!CreateFromLayout(owner, kLayout)) return false;
    // The layout's window becomes a window of its own that can be minimized.
    ModifyStyle(WS_CHILD, WS_MINIMIZEBOX);
    m_closeButton.Attach(m_pWnd, L"btn_close");
    m_closeButton.WhenClicked([this] { OnUserClose(); });
    m_browser = CreateWebBrowser(m_pWnd, kPage, false, MakeCommands(), this);
    m_browser->ShowWebkit(SW_SHOW);
    ListenWindowEvents();
    return true;
}

bool CDialogueWebBrowser::OnUserClose() {
    ReportActionId(kCloseButtonAction);
    CloseAndResume();
    return false;
}

void CDialogueWebBrowser::OnDestroy() {
    // Takes back the entry that BecomeTopWindow made.
    business::RemoveZelvanDlgPopupWindow(m_hWnd);
    m_pageReady = false;
    m_browser.reset();
    m_closeButton.Release();
}

// The names are those the page calls. Most handlers capture this object, so they are only good
// while it lives.
std::vector<HostMethod> CDialogueWebBrowser::MakeCommands() {
    // clang-format off
    return {
        {L"Hide"},
        {L"Close", [this](HostCall&) {
            ReportActionId(kPageCloseAction);
            CloseAndResume();
        }},
        {L"ChangeSize", [this](int width, int height) { ChangeSize(width, height); }},
        {L"ChangeTitle", [this](DecodedText title) { SetTitle(title); }, true},
        {L"ActivitySuccess", [](HostCall&) { EndFirstRun(); }},
        {L"HideCloseBtn", [this](HostCall&) { m_closeButton.SetHidden(true); }},
        {L"MiniSize", [](HostCall&) { ReportActionId(kPageMinimizeAction); }},
        {L"login", [](HostCall&) { OpenZelvan(L"zelvan://sso/login=1&parent=main"); }},
        {L"DownloadDialogue", [this](DecodedText url, HostCall&) { Download(url); }},
        {L"CompareCid", [this](DecodedText id, HostCall&) { return m_callback.CompareCid(id); }, false},
        {L"PlayVid", [this](DecodedText link, HostCall&) {
            // The link is a parameter held by value, so it can still be used after the window has
            // gone.
            DestroyWindow();
            OpenZelvan(link);
        }},
        {L"OpenDialogueDlg", [](HostCall& call) {
            NotifyHub(L"OnOpenDialogueDlg");
            call.PassOn();
        }},
    };
    // clang-format on
}

void CDialogueWebBrowser::OnPageReady() {
    // The window is shown from the timer, not from within the call that reports the page.
    SetTimeout(kShowTimer, 1);
}

void CDialogueWebBrowser::OnTimer(UINT) {
    // Marked ready even while the player is off screen, so that SetPlayerOnScreen can show the
    // window later. OnPageShown is called once for each opened page.
    if (!std::exchange(m_pageReady, true)) m_callback.OnPageShown();
    if (!m_playerOnScreen) return;
    ShowWindow(SW_SHOW);
    ::SetFocus(business::GetZelvanPlayerDlgHwnd());
}

bool CDialogueWebBrowser::OnMessage(IYWElement*, const tagBaseArg& message) {
    // Being activated only has this side effect; the message itself isn't claimed.
    if (message.id == YWM_ACTIVATED && message.arg[0]) BecomeTopWindow();
    return message.id == YWM_HITTEST && IsInDragBand(GetMessagePoint(message));
}

// The head of the page drags the window, but for the place of its own link.
bool CDialogueWebBrowser::IsInDragBand(POINT point) const {
    // The point comes in screen pixels and has to be in the window's unscaled units to compare
    // with GetSize(). At a width of 650 the band runs from x = 15 to 559: (200, 30) drags, (40,
    // 30) lies on the link.
    ScreenToClient(m_hWnd, &point);
    Util::YW::DPI::UnscalePOINT(point);
    const RECT band{15, 15, GetSize().cx - 90, 55}, link{33, 25, 115, 46};
    return PtInRect(&band, point) && !PtInRect(&link, point);
}

void CDialogueWebBrowser::BecomeTopWindow() {
    // Read before the window is made the top one. If it was that already, it isn't added or
    // announced again.
    const bool wasTop = business::GetZelvanTopWindow() == m_hWnd;
    business::SetZelvanTopWindow(m_hWnd);
    if (wasTop) return;
    business::AddZelvanDlgPopupWindow(m_hWnd);
    NotifyHub(L"OnMainProcessTopWindowChange", L"commonactivitypopdlg");
}

// A size that leaves no window closes it, and none is larger than the screen.
void CDialogueWebBrowser::ChangeSize(int pageWidth, int pageHeight) {
    RECT screen = base::GetFullScreenRect(m_hWnd);
    Util::YW::DPI::UnscaleRECT(screen);
    // A page of 620 by 480 gives 650 by 513, the usual size. Since the shadow is added first, a
    // width of 0 still leaves a window, while -30 closes it.
    const LONG width = std::min(pageWidth, Width(screen)) + kShadow.left + kShadow.right;
    const LONG height = std::min(pageHeight, Height(screen)) + kShadow.top + kShadow.bottom;
    if (width <= 0 || height <= 0) return CloseAndResume();
    SetSize(width, height);
    m_callback.CenterWebBrowser();
    // Shows the window, which may still be hidden, through the same timer as a page that has
    // loaded.
    OnPageReady();
}

void CDialogueWebBrowser::CloseAndResume() {
    // A listener of the notice may end this object, so no member is touched after it until the
    // watch has been asked.
    const auto life = m_alive.Watch();
    NotifyHub(L"OnCloseDialogueWebBrowser");
    ::SetFocus(business::GetZelvanPlayerDlgHwnd());
    if (!life.expired()) DestroyWindow();
}

void CDialogueWebBrowser::Download(const CString& url) {
    using namespace UtilLQ::Network;
    // The save dialog runs its own message loop, during which this object can be destroyed.
    const auto life = m_alive.Watch();
    const CString path = AskWhereToSave(m_hWnd);
    if (path.IsEmpty() || life.expired()) return;
    const auto onEnd =
        m_alive.Guard([this](const LQ::Response& response) { OnDownloadEnded(response.error == LQ::Error::None); });
    const LQ::Request request{.url = ToUtf8(url.Str()), .bodySink = std::make_shared<PictureFileReader>(path), .mode = 2};
    // A task id of 0 means that the request didn't start, so the failure is reported here.
    if (BeginRequest(request, CompletionThread::Main, onEnd).GetTaskId() == 0) OnDownloadEnded(false);
}

void CDialogueWebBrowser::OnDownloadEnded(bool saved) {
    const HWND owner = m_hWnd;  // a listener may end this object
    Json::Value report;
    report["result"] = saved ? 1 : 0;
    // Listeners hear of both outcomes, as 1 or 0. Only a failure also brings up a box, which the
    // local owner handle makes possible without touching this object.
    NotifyHub(L"onDialogueDownloadResult", CString(JsonToBSTR(report)));
    if (saved) return;
    LogInfo(L"download fail");
    CHintDlg box(owner, L"台词下载有误，烦请重试", L"Zelvan", CHintDlg::WarningIcon | CHintDlg::Ok);
    box.AdjustLayout(0);
    box.DoModal();
}
