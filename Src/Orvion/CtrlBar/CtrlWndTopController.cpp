#include "Src/Orvion/CtrlBar/CtrlWndTopController.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/PlayStat/ElementReports.h"
#include "Src/Orvion/CtrlBar/TopBarLayout.h"
#include "Windows/Messages.h"

namespace {

constexpr LONG kBarHeight = 40, kLeastTitle = 68, kWidestTitle = 820, kGap = 12;
constexpr UINT kClockTimer = 104, kClockMs = 60'000;
constexpr DWORD kCloseAction = 391, kHomeAction = 383;

}  // namespace

struct CCtrlWndTopController::ButtonRow {
    const wchar_t* name;
    int priority;  // the highest goes first when the bar gets narrow; 0 stays
    // By the button's state at the click.
    struct Click {
        CommandId command{};
        DWORD actionId = 0;
        const wchar_t* report = nullptr;
    } click{}, clickChecked{};
    CommandId state{};               // whose state the button shows
    const wchar_t* title = nullptr;  // for the data report
};

// clang-format off
const CCtrlWndTopController::ButtonRow CCtrlWndTopController::kButtons[] = {
    {L"Btn_Min", 0, {CommandId::Minimize, 323, L"最小化"}},
    {L"Btn_Max", 0, {CommandId::Maximize, 392, L"最大化"}, {CommandId::Restore, 392, L"最大化"}},
    {L"Btn_Topmost", 0, {CommandId::SetTopmost, 133, L"置顶"}, {CommandId::CancelTopmost, 135, L"取消置顶"}, {}, L"top"},
    {L"Btn_MiniMode", 0, {CommandId::EnterMiniMode, 384, L"精简模式"}, {CommandId::LeaveMiniMode, 385, L"普通模式"}, {}, L"change_mode"},
    {L"Btn_Share", 0, {}, {}, CommandId::Share, L"share"},
    {L"Btn_More", 0, {}, {}, CommandId::More},
    {L"Btn_Download", 10, {CommandId::Download, 324, L"下载"}, {}, CommandId::Download, L"download"},
    {L"Btn_Favorite", 22, {CommandId::Favourite, 322, L"收藏"}, {CommandId::Favourite, 322, L"取消收藏"}, CommandId::Favourite, L"collect"},
    {L"Btn_Chasing", 23, {CommandId::Chasing}, {CommandId::Chasing}, CommandId::Chasing},
    {L"Btn_PhoneWatch", 24, {}, {}, CommandId::PhoneWatch},
    {L"Btn_GiveCoupon", 30, {}, {}, CommandId::Coupon},
    {L"btnRefresh", 40, {CommandId::Refresh}, {}, CommandId::Refresh},
};

const CCtrlWndController::Twin CCtrlWndTopController::kTwin{
    .window = {.layout = {.kind = Kind::Popup, .name = L"CtrlWndTopWindow", .size = {1000, kBarHeight}, .transparent = true},
               .subWindow = PlayerSubWindow::TopBar},
    .container = L"TopCtrlContainer",
    .area = L"Top",
    .sinkName = L"CCtrlWndTopController::CCtrlEvent"};
// clang-format on

CCtrlWndTopController::~CCtrlWndTopController() {
    Destroy();
}

void CCtrlWndTopController::Create(IYWWnd* playerWindow) {
    if (m_root) return;
    zv_meta::yw::UIElement builder(TopBar::kLayout);
    if (!builder.Build(nullptr)) return;
    m_root = builder.GetRoot();
    m_leftPanel.Attach(m_root, L"LeftPanel");
    m_rightPanel.Attach(m_root, L"RightPanel");
    m_rotationLogo.Attach(m_root, L"frm_live_rotation_logo");
    m_title.Attach(m_root, L"ctrl_program_name");
    m_clock.Attach(m_root, L"system_time");
    m_tailLogo.Attach(m_root, L"live_tail_logo");

    for (const ButtonRow& row : kButtons) {
        CQJYWButton& button = Button(row.name);
        button.Attach(m_root, row.name, [this, &row] { OnClick(row); });
        // What belongs to a video shows when there is one.
        if (row.state != CommandId{}) button.SetHidden(true);
        m_widthManager.AddManagedObject(button.Get(), row.priority);
        if (row.title) SetElementReportParams(button.Get(), row.title, L"", ReportPolicy::Exposure);
    }
    Button(L"Btn_Close").Attach(m_root, L"Btn_Close", [this] { ClosePlayer(); });
    Button(L"Btn_Awaken").Attach(m_root, L"Btn_Awaken", [this] {
        ReportActionId(kHomeAction);
        m_report.Report(L"片库按钮", kClickEvent, L"player");
        if (IPlayerWindow* player = FindPlayerWindow()) player->GoHome();
    });
    for (IYWElement* element : {static_cast<IYWElement*>(Button(L"Btn_Close").Get()),
                                static_cast<IYWElement*>(Button(L"Btn_Awaken").Get()), static_cast<IYWElement*>(m_clock.Get())})
        m_widthManager.AddManagedObject(element, 0);
    ListenToDrag();
    Start(playerWindow, m_root);
}

void CCtrlWndTopController::Destroy() {
    m_mouse.RemoveAllListeners();
    m_clockTimer.Erase(0);
    m_buttons.clear();
    m_root.Release();
    End();
}

void CCtrlWndTopController::OnClick(const ButtonRow& row) {
    CreateMediaCtrl();
    const ButtonRow::Click& click =
        Button(row.name).GetCheck() && row.clickChecked.command != CommandId{} ? row.clickChecked : row.click;
    if (!m_mediaCtrl || click.command == CommandId{} || m_mediaCtrl->ExecuteCommand(click.command) != 0) return;
    if (click.actionId) ReportActionId(click.actionId);
    if (click.report) m_report.Report(click.report, kClickEvent, L"player");
}

void CCtrlWndTopController::ClosePlayer() {
    CreateMediaCtrl();
    IPlayerWindow* player = FindPlayerWindow();
    if (!m_mediaCtrl || !player) return;
    player->SetClosedByButton(true);
    PostMessageW(player->GetHwnd(), WM_CLOSE, 0, 0);
    ReportActionId(kCloseAction);
    m_report.Report(L"关闭", kClickEvent, L"player");
}

// The bar's free places and the title move the player, but not in full screen.
void CCtrlWndTopController::ListenToDrag() {
    m_mouse.AddElement(m_root);
    m_mouse.AddMessage(m_root, YWM_LBUTTONDOWN, [this](IYWElement*, const tagBaseArg&) {
        IPlayerWindow* player = FindPlayerWindow();
        if (!player || player->IsFullScreen() || player->IsNearlyMaximizedState()) return false;
        Drag drag;
        GetCursorPos(&drag.cursor);
        const RECT window = GetHostRect();
        drag.window = {window.left, window.top};
        m_drag = drag;
        return false;
    });
    m_mouse.AddMessage(m_root, YWM_MOUSEMOVE, [this](IYWElement*, const tagBaseArg&) {
        if (!m_drag || GetKeyState(VK_LBUTTON) >= 0) return false;
        POINT cursor;
        GetCursorPos(&cursor);
        HWND window{};
        m_playerWindow->GetHwnd(&window);
        SetWindowPos(window, nullptr, m_drag->window.x + cursor.x - m_drag->cursor.x,
                     m_drag->window.y + cursor.y - m_drag->cursor.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        return true;
    });
    m_mouse.AddMessage(m_root, YWM_LBUTTONUP, [this](IYWElement*, const tagBaseArg&) {
        m_drag.reset();
        return false;
    });
    m_mouse.AddMessage(m_root, YWM_LBUTTONDBLCLK, [this](IYWElement*, const tagBaseArg&) {
        const IPlayerWindow* player = FindPlayerWindow();
        CreateMediaCtrl();
        if (!player || !m_mediaCtrl || player->IsFullScreen()) return false;
        m_mediaCtrl->ExecuteCommand(player->IsNearlyMaximizedState() ? CommandId::Restore : CommandId::Maximize);
        return true;
    });
}

void CCtrlWndTopController::OnCommandEnabledChanged(CommandId command, bool enabled) {
    for (const ButtonRow& row : kButtons)
        if (row.state == command) Button(row.name).Enable(enabled || row.click.command == CommandId{});
}

void CCtrlWndTopController::OnCommandCheckChanged(CommandId command, bool checked) {
    for (const ButtonRow& row : kButtons)
        if (row.state == command) Button(row.name).SetCheck(checked);
}

void CCtrlWndTopController::OnCommandVisibleChanged(CommandId command, bool visible) {
    if (command == CommandId::TitleText) m_hasTitle = visible;
    for (const ButtonRow& row : kButtons)
        if (row.state == command) m_widthManager.SetObjectHidden(Button(row.name).Get(), !visible);
    Relayout();
}

void CCtrlWndTopController::OnTextChanged(CommandId command, const CString& text) {
    if (command != CommandId::TitleText) return;
    m_title.SetText(text);
    m_title.SetTooltip(text);
    m_hasTitle = !text.IsEmpty();
    Relayout();
}

void CCtrlWndTopController::Relayout() {
    if (!m_root) return;
    const RECT host = GetHostRect();
    if (IsBarInWindow()) PlaceBarWindow({host.left, host.top, host.right, host.top + Util::YW::DPI::ScaleY(kBarHeight)});
    m_root->BeginUpdate();
    m_widthManager.AdjustFrame(Util::YW::DPI::UnscaleX(Width(host)) - kLeastTitle - 2 * kGap);
    m_root->EndUpdate();
    LayoutTitle();
}

// In the middle of the bar where there is room, else as near to it as the neighbours allow; cut before it meets them, and
// gone when they leave it no room for a word.
void CCtrlWndTopController::LayoutTitle() {
    if (!m_title.Get()) return;
    const bool hasRotationLogo = !m_rotationLogo.IsHidden(), hasTailLogo = !m_tailLogo.IsHidden();
    const LONG bar = GetBarSize().cx, logo = hasRotationLogo ? m_rotationLogo.GetSize().cx : 0,
               tail = hasTailLogo ? m_tailLogo.GetSize().cx + kGap / 2 : 0;
    const LONG left = m_leftPanel.GetSize().cx + kGap + logo, right = bar - m_rightPanel.GetSize().cx - kGap - tail;
    m_root->BeginUpdate();
    m_title.SetWidth(kWidestTitle);
    m_root->EndUpdate();
    const LONG room = std::clamp<LONG>(right - left, 0, kWidestTitle), width = std::min(m_title.GetSize().cx, room);
    const LONG x = std::clamp((bar - width) / 2, left, std::max(left, right - width));
    m_root->BeginUpdate();
    m_title.SetHidden(!m_hasTitle || room < kLeastTitle);
    m_title.SetWidth(std::max<LONG>(width, 1));
    m_title.SetMargin({x, 0, 0, 0});
    if (hasRotationLogo) m_rotationLogo.SetMargin({x - logo, 0, 0, 0});
    if (hasTailLogo) m_tailLogo.SetMargin({x + width + kGap / 2, 0, 0, 0});
    m_root->EndUpdate();
}

void CCtrlWndTopController::SetTitleLogoState(int state) {
    m_rotationLogo.SetHidden(state == 0);
    if (state == 0) m_tailLogo.SetHidden(true);
    LayoutTitle();
}

void CCtrlWndTopController::SetTailLogo(const CString& pictureUrl, float ratio) {
    const SIZE size = m_tailLogo.GetSize();
    if (ratio > 0) m_tailLogo.SetSize(static_cast<LONG>(static_cast<float>(size.cy) * ratio), size.cy);
    m_logoDownload.Download(pictureUrl);
}

void CCtrlWndTopController::OnPicDownloadFinished(CPicDownloadMgr* manager) {
    if (manager->GetDownloadState() != PicDownloadState::Done || !m_tailLogo.Get()) return;
    m_tailLogo.Get()->SetText(manager->GetLocalPicPath());
    m_tailLogo.SetHidden(false);
    LayoutTitle();
}

void CCtrlWndTopController::OnFullScreenChanged(bool fullScreen) {
    for (const wchar_t* name : {L"Btn_Max", L"Btn_Topmost", L"Btn_Awaken", L"Btn_MiniMode"})
        m_widthManager.SetObjectHidden(Button(name).Get(), fullScreen);
    m_widthManager.SetObjectHidden(m_clock.Get(), !fullScreen);
    if (fullScreen) {
        UpdateClock();
        m_clockTimer.SetInterval(kClockTimer, kClockMs);
    } else {
        m_clockTimer.Erase(kClockTimer);
    }
    Relayout();
}

void CCtrlWndTopController::UpdateClock() {
    SYSTEMTIME now;
    GetLocalTime(&now);
    m_clock.SetText(FormatText(L"%02d:%02d", now.wHour, now.wMinute).c_str());
}

void CCtrlWndTopController::OnBarShown(bool shown) {
    business::SetCommonInfo(L"UpdateDanmuTop", FormatText(L"%d", shown ? GetBarSize().cy : 0).c_str());
}
