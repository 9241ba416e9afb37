// The built-in page of the title bar.
#include "Host/Examples/BarPage.h"
#include "Host/Examples/DetailWebPage.h"
#include "Host/Examples/PageColors.h"
#include "Windows/Desktop.h"

namespace {

constexpr UINT kShareHoverMs = 500;
// The widths are lower limits. A bar that gets narrower loses its video buttons below 430 and the
// home button below 330. The limit for the title is compared with the width of TitlePlace, not of
// the whole bar.
constexpr LONG kButtonsHeight = 40, kLeastForVideoButtons = 430, kLeastForHome = 330, kLeastForTitle = 68;
constexpr int kLocalFile = 3;
constexpr const wchar_t* kTitle = L"ctrl_program_name";

// clang-format off
constexpr ElementLayout VideoButton(const wchar_t* name, const FaceImages& images, const wchar_t* tooltip = nullptr) {
    // Starts hidden, because only Refresh knows whether the player allows the button and whether
    // there is room for it.
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::RightCenter, .margin = {0, 0, 14, 0}, .autoWidth = true, .autoHeight = true,
            .images = images, .tooltip = tooltip, .cursor = L"hand", .hidden = true};
}
// The checked pictures and tooltip serve buttons that toggle, such as Btn_Topmost; the others
// leave them empty.
constexpr ElementLayout WindowButton(const wchar_t* name, const FaceImages& icons, const wchar_t* tooltip,
                                     const FaceImages& checkedIcons = {}, const wchar_t* checkedTooltip = nullptr) {
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::RightCenter,
            .margin = {1, 0, 1, 0}, .padding = {8, 8, 8, 8}, .autoWidth = true, .autoHeight = true,
            .images = icons, .checkedImages = checkedIcons, .tooltip = tooltip, .checkedTooltip = checkedTooltip, .cursor = L"hand"};
}
// Joins adjacent literals, so the name must itself be a literal: L"more" gives more_normal.svg,
// more_hover.svg and more_click.svg. Btn_Min spells its pictures out because its third one ends in
// _down.
#define FACES(name) {BAR_PICTURE(name L"_normal.svg"), BAR_PICTURE(name L"_hover.svg"), BAR_PICTURE(name L"_click.svg")}

constexpr ElementLayout kLayout{
    .name = L"TopBarPage", .fillParent = true, .takesMouse = true, .children = {
        {.anchor = Anchor::TopLeftToRight, .size = {0, 30}, .background = {.color = 0xF2000000, .gradientTo = 0xBF000000}},
        {.anchor = Anchor::All, .margin = {0, 30, 0, 0}, .background = {.color = 0xBF000000, .gradientTo = 0x01000000}},
        {.kind = Kind::DockPanel, .anchor = Anchor::TopLeftToRight, .size = {0, kButtonsHeight}, .margin = {14, 0, 8, 0}, .children = {
            {.name = L"HomePlace", .dock = Dock::Left, .size = {108, 0}, .children = {
                {.kind = Kind::Button, .name = L"Btn_Awaken", .anchor = Anchor::LeftCenter, .size = {96, 23}, .text = L"打开主界面",
                 .textColors = {kText, kAccent, kAccent}, .font = {9}, .images = FACES(L"bg_backhome"), .icons = FACES(L"btn_home_simple"),
                 .tooltip = L"打开主界面", .cursor = L"hand"},
            }},
            {.kind = Kind::StackPanel, .dock = Dock::Right, .margin = {12, 0, 0, 0}, .autoWidth = true, .orientation = Orientation::Horizontal, .children = {
                VideoButton(L"Btn_Download", FACES(L"download"), L"下载"),
                VideoButton(L"Btn_Share", FACES(L"share")),  // a popup opens there and at the next one
                VideoButton(L"Btn_More", FACES(L"more")),
                WindowButton(L"Btn_MiniMode", FACES(L"into_mini"), L"精简模式", FACES(L"out_mini"), L"标准模式"),
                WindowButton(L"Btn_Topmost", FACES(L"topmost"), L"置顶", FACES(L"topmost2"), L"取消置顶"),
                WindowButton(L"Btn_Min", {BAR_PICTURE(L"min_normal.svg"), BAR_PICTURE(L"min_hover.svg"), BAR_PICTURE(L"min_down.svg")}, L"最小化"),
                WindowButton(L"Btn_Max", FACES(L"max"), L"最大化", FACES(L"max2"), L"还原"),
                WindowButton(L"Btn_Close", FACES(L"close"), L"关闭"),
            }},
            {.name = L"TitlePlace", .dock = Dock::Fill, .fillParent = true, .children = {
                {.kind = Kind::Static, .name = kTitle, .anchor = Anchor::LeftCenterToRight, .autoHeight = true,
                 .textColor = kText, .font = {11, L"Tahoma"}, .endEllipsis = true, .mouseTransparent = true},
            }},
        }},
    }};
#undef FACES

// Btn_Share and Btn_More are left out, as they react to hovering and not to a press.
constexpr std::pair<const wchar_t*, const char*> kClicks[] = {
    {L"Btn_Awaken", "clickHome"}, {L"Btn_Download", "clickDownloadBtn"}, {L"Btn_MiniMode", "clickMiniMode"},
    {L"Btn_Topmost", "clickTopMost"}, {L"Btn_Min", "clickMinimum"}, {L"Btn_Max", "clickMaximum"}, {L"Btn_Close", "close"}};
// clang-format on

class TopBarPage final : public BarPage {
public:
    TopBarPage() : BarPage(kLayout) {}

private:
    // Connects the page in three directions: functions that the player calls, notifications from
    // other pages, and input from the user. Nearly all of them end in Refresh, which works out the
    // whole bar anew, so no handler has to know which buttons its change affects.
    void OnOpen() override {
        BarPage::OnOpen();
        Define("updateTitle", [this](const ScriptValue& arguments) { SetText(kTitle, arguments[0].Text()); });
        // Despite its name, this hides nothing by itself. It only records that the bar lies beside
        // the panel; HasPanelWindowButtons decides whether the panel really has buttons of its
        // own.
        Define("setBtnCloseAndMinimizeHidden", [this](const ScriptValue& arguments) {
            m_besidePanel = arguments[0].Bool();
            Refresh();
        });
        Define("playerClose", [this] {
            SetText(kTitle, L"");
            ForgetClearing();
        });
        Define("updatePlayerRect", [this](const ScriptValue& arguments) {
            // Bottom minus top: a rectangle from 40 to 490 gives 450. The height is needed for the
            // danmu offset, which Refresh brings up to date.
            m_videoHeight = arguments[3].Int() - arguments[1].Int();
            Refresh();
        });
        for (const char* change : {"updateButton", "update-share-btn-enable", "update-download-btn-enable"})
            Define(change, [this] { Refresh(); });
        FollowPanel();
        Observe(kAskTitleBar, [this](const CString& native) {
            // Only these two names are passed on to the player. Any other text just asks for the
            // state, which the Refresh below sends out.
            if (native == L"clickMute" || native == L"clickFullscreen") Native(ToUtf8(native.Str()));
            Refresh();
        });

        for (const auto& [button, native] : kClicks) OnPress(button, [this, native = native] { Native(native); });
        OpenOnHover(L"Btn_More", "MouseOverBtnMore", "UpdateMoreWindow", "MouseOutBtnMore");
        ListenToShare();
        ListenToDrag();
        OnMessage(L"TitlePlace", YWM_SIZECHANGED,
                  [this](const tagBaseArg& size) { SetHidden(kTitle, size.arg[0] < kLeastForTitle); });
        // Put off until this message has been dealt with, so that IsBarShown is asked afterwards
        // and not in the midst of the change.
        OnMessage(kLayout.name, YWM_HIDDENCHANGED, [this](const tagBaseArg&) { After(0, [this] { KeepDanmuBelow(); }); });
        SetText(kTitle, Native("getTitle").Text());
    }

    // A drag keeps the bar in use even when the base class would no longer count it so.
    bool IsInUse() override { return m_drags || BarPage::IsInUse(); }

    // Derives every button from the current state and keeps no record of what was hidden before,
    // so it may be called at any time and repeatedly.
    void Refresh() override {
        // Full screen wins over the small mode, so a full-screen player in TINY mode keeps its
        // video buttons.
        const bool fullScreen = IsFullScreen(), small = m_mode == TINY && !fullScreen;
        // At a width of 400 the video buttons go, while the home button, which needs 330, stays.
        const bool hidesVideoButtons = small || GetWidth() < kLeastForVideoButtons;
        SetHidden(L"HomePlace", fullScreen || GetWidth() < kLeastForHome);
        SetHidden(L"Btn_Download", hidesVideoButtons || !Ask("isDownloadBtnEnable"));
        SetHidden(L"Btn_Share", hidesVideoButtons || !Ask("isShareBtnEnable"));
        SetHidden(L"Btn_More", hidesVideoButtons || !Ask("isShareBtnEnable"));
        SetHidden(L"Btn_Topmost", fullScreen);
        // In full screen the panel's buttons do not count, so Btn_Min and Btn_Close stay on the
        // bar there.
        const bool onPanel = !fullScreen && HasPanelWindowButtons();
        SetHidden(L"Btn_Min", onPanel);
        SetHidden(L"Btn_Max", onPanel || fullScreen);
        SetHidden(L"Btn_Close", onPanel);
        SetChecked(L"Btn_MiniMode", small);
        SetChecked(L"Btn_Topmost", Ask("isTopMost"));
        SetChecked(L"Btn_Max", Ask("isMaximum"));
        // The tip at the home button is placed by this rectangle, so it is sent again at each
        // refresh, as the button may have moved.
        if (const RECT home = RectOf(L"Btn_Awaken"); !m_classic)
            Native("setSingleWndModeTipsOwner", home.left, home.top, home.right, home.bottom);
        // The text is "mute ", "fullScreen", both joined as "mute fullScreen", or empty. A
        // receiver has to look for the words in it.
        Notify(kTitleBarState, std::string(Ask("isMute") ? "mute " : "") + (fullScreen ? "fullScreen" : ""));
        KeepDanmuBelow();
    }

    // The classic player sees to this itself. The offset becomes a share of the video's height, so a new height needs it again.
    void KeepDanmuBelow() {
        const LONG height = IsBarShown() ? m_videoHeight : 0;
        // Sends only on a change. A video height of 450 sends 40 once and is then silent; a height
        // of 600 sends 40 again, and a hidden bar sends 0. For the classic player the exchange is
        // not even reached.
        if (!m_classic && std::exchange(m_danmuHeight, height) != height)
            Notify("SetInfo_UpdateDanmuTop", std::to_string(height ? kButtonsHeight : 0));
    }

    // Of a web page that fails nothing is heard but that the script page was cleared for it.
    void FollowPanel() {
        Observe(kDetailWebPageShown, [this](const CString&) { Set(m_besideWebPage, true); });
        Observe("OnRightPanelPXPageClear", [this](const CString&) { Set(m_scriptPageCleared, true); });
        Observe("RefreshRightPanelCommentTabTopId", [this](const CString&) { ForgetClearing(); });
        Observe("OnRightPanelPXPageStartLoad", [this](const CString&) {
            // A script page that loads replaces whatever the panel showed, so both reasons for
            // window buttons on the panel lapse. They are set together, for a single Refresh.
            m_besideWebPage = m_scriptPageCleared = false;
            Refresh();
        });
    }

    // For what clears the script page, just before or after this call, and leaves it in the panel.
    void ForgetClearing() {
        // The delay covers both orders: a clearing reported before this call and one that follows
        // within the same turn are both undone.
        After(0, [this] { Set(m_scriptPageCleared, false); });
    }

    // Takes the member by reference, and refreshes even when the value is the same.
    void Set(bool& state, bool value) {
        state = value;
        Refresh();
    }

    // The player puts them over a web page, such as a live's, and over the list of files; the script page has no natives for
    // them.
    bool HasPanelWindowButtons() {
        const bool hasFiles = Native("getPlayType").Int() == kLocalFile;
        // Otherwise the flag would outlast the list of files and hide the bar's buttons beside the
        // next script page.
        if (hasFiles) m_scriptPageCleared = false;  // it was cleared for the list
        return m_besidePanel && (hasFiles || m_besideWebPage || m_scriptPageCleared);
    }

    // A full screen that is small in layout units comes with the mode of a window.
    bool IsFullScreen() {
        const ScriptValue player = Native("getPlayerRect");
        const RECT rect{player["left"].Int(), player["top"].Int(), player["right"].Int(), player["bottom"].Int()};
        MONITORINFO monitor;
        GetMonitorInfoW(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), &monitor);
        return rect.top == monitor.rcMonitor.top && rect.bottom == monitor.rcMonitor.bottom &&
               rect.left == monitor.rcMonitor.left && !Ask("isMaximum");
    }

    // The player closes the panel when the pointer has left it.
    void ListenToShare() {
        // Leaving raises the count, which cancels a waiting panel. Entering makes it 1, leaving
        // makes it 2, and the delayed call, which holds 1, does nothing. Entering anew starts a
        // wait of its own with 3.
        OnEvent(L"Btn_Share", YWE_MOUSELEAVE, [this] { ++m_shareTurn; });
        OnEvent(L"Btn_Share", YWE_MOUSEENTER, [this] {
            After(kShareHoverMs, [this, turn = ++m_shareTurn] {
                // Measured when the wait is over, since the bar may have changed its layout in
                // those 500 ms.
                const RECT button = RectOf(L"Btn_Share");
                if (turn == m_shareTurn) Native("showSharePanel", button.left, button.top, Width(button), Height(button));
            });
        });
    }

    void ListenToDrag() {
        OnMessage(kLayout.name, YWM_LBUTTONDOWN, [this](const tagBaseArg&) {
            // A press on a button must not move the window, so it starts no drag and the moves
            // that follow are ignored.
            m_drags = !IsPointerOnButton();
            if (m_drags) Native("dragBegin");
        });
        OnMessage(kLayout.name, YWM_MOUSEMOVE, [this](const tagBaseArg&) {
            // The release may never arrive here if the capture was lost. The drag is then ended
            // first, so this move is no longer passed on.
            if (Ask("getCaptureIsNull")) EndDrag();
            if (m_drags) Native("dragMove");
        });
        OnMessage(kLayout.name, YWM_LBUTTONUP, [this](const tagBaseArg&) { EndDrag(); });
        OnMessage(kLayout.name, YWM_LBUTTONDBLCLK, [this](const tagBaseArg&) {
            // The first press of the double click may have begun a drag, which has to end before
            // the window changes its size.
            EndDrag();
            if (!IsPointerOnButton() && !IsFullScreen()) Native("clickMaximum");
        });
    }

    void EndDrag() {
        // The exchange makes dragEnd follow a dragBegin at most once, so the handlers may call
        // this without checking.
        if (std::exchange(m_drags, false)) Native("dragEnd");
    }

    // Asks the window for the element under the pointer and tests its interface, so new buttons
    // need no entry in a list here.
    bool IsPointerOnButton() const {
        CComPtr<IYWFrame> top;
        if (GetRoot()) GetRoot()->GetTopFrame(&top);
        CComPtr<IYWElement> element;
        if (const auto window = QueryFor<IYWWnd>(top)) window->GetMouseElement(&element);
        return QueryFor<IYWButton>(element) != nullptr;
    }

    // The last two describe what the panel shows and matter only while m_besidePanel is set.
    bool m_drags = false, m_besidePanel = false, m_besideWebPage = false, m_scriptPageCleared = false;
    int m_shareTurn = 0;
    LONG m_videoHeight = 0, m_danmuHeight = 0;  // the latter: for which danmu last made room, 0 while they need not
};

const bool registered = Standin::RegisterBarPage<TopBarPage>(1);

}  // namespace
