#include "Src/YWZelvan/CtrlBar/Tips/PlayerTipsWindow.h"

#include "Client/Corva/Corva.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Colors.h"
#include "Client/YW/Framework.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/ModuleState.h"

using namespace Util::YW;

namespace {

constexpr DWORD kTextColor = 0xFFEEEEEE, kLinkColor = 0xFFD6AB56, kButtonColor = kAccent;
constexpr int kWindowOpacity = 230;
constexpr LONG kWidestForSmallText = 500;
constexpr int kLongestRun = 1000;  // characters; no screen shows more
constexpr UINT kHintMs = 5000;
constexpr DWORD kActionLinkClicked = 326;
constexpr const wchar_t *kPayLabel = L"pay", *kHintSection = L"HotKeyPlaySpeed";

// clang-format off
constexpr ElementLayout ActionButton(const wchar_t* name) {
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::LeftCenter, .margin = {0, 5, 5, 3},
            .textColors = {kButtonColor, kButtonColor, kButtonColor}, .cursor = L"hand", .hidden = true};
}

constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"PlayerTipsWnd", .transparent = true, .children = {
        {.kind = Kind::StackPanel, .name = L"stackpanelElems", .orientation = Orientation::Horizontal,
         .background = {.color = 0xFF2A2A2A}, .opacity = 250, .children = {
            {.kind = Kind::RichStatic, .name = L"linkTips", .anchor = Anchor::LeftCenter, .margin = {14, 3, 14, 5}},
            {.name = L"frm_multispeed_playing", .anchor = Anchor::Center, .hidden = true, .children = {
                {.kind = Kind::Picture, .name = L"playspeed", .anchor = Anchor::LeftCenter, .size = {34, 13}, .margin = {0, 0, 8, 0},
                 .text = L"sysres:Common/playspeed.webp"},
                {.name = L"frm_firstusehotkey_playspeed", .anchor = Anchor::Center, .margin = {42, 0, 16, 0}, .children = {
                    {.name = L"imageborder", .anchor = Anchor::LeftCenter, .size = {1, 12}, .background = {.image = L"sysres:Common/gap.png"}},
                    {.kind = Kind::Static, .name = L"multispeedtip", .anchor = Anchor::LeftCenter, .size = {0, 22}, .margin = {8, 0, 0, 0},
                     .autoWidth = true, .text = L"可在设置中选择长按倍速", .textColor = 0xFFFFFFFF, .font = {10.5}},
                }},
            }},
            ActionButton(L"btn1"),
            ActionButton(L"btn2"),
            {.kind = Kind::Button, .name = L"btnClose", .anchor = Anchor::LeftCenter, .margin = {0, 6, 10, 4},
             .images = {L"platformres:player_wnd\\close_normal.svg", L"platformres:player_wnd\\close_hover.svg",
                        L"platformres:player_wnd\\close_click.svg"}, .cursor = L"hand"},
        }},
    }};
// clang-format on

struct NoticeLook {
    RECT textMargin;
    BackgroundLayout background;
    int opacity;
};

NoticeLook GetNoticeLook(TipPlace place) {
    switch (place) {
        case TipPlace::Center: return {{16, 16, 16, 16}, {.color = 0xFF000000, .corners = {12, 12}}, 230};
        case TipPlace::BottomCenter: return {{16, 12, 16, 12}, {.color = 0xFF000000, .corners = {23, 23}}, 230};
        default: return {{14, 3, 14, 5}, {.color = 0xFF111111}, 250};
    }
}

bool IsLower(TipPlace place) {
    return place == TipPlace::LowerLeft || place == TipPlace::LowerRight;
}

}  // namespace

CPlayerTipsWindow::CPlayerTipsWindow(IPlayerWindow& player, const CQJYWFrame& picture)
    : COverlayWnd(player, kLayout, [this](const PlayerView& view, SIZE) { return FitAndPlace(view); }), m_picture(picture) {}

void CPlayerTipsWindow::OnCreate() {
    SetOpacity(kWindowOpacity);
    m_panel.Attach(m_pWnd, L"stackpanelElems");
    m_speedFrame.Attach(m_pWnd, L"frm_multispeed_playing");
    m_hintFrame.Attach(m_pWnd, L"frm_firstusehotkey_playspeed");
    m_text.Attach(m_pWnd, L"linkTips");
    m_text.WhenLinkClicked([this](const CString& label) { OnLinkClick(label); });
    m_buttons[0].Attach(m_pWnd, L"btn1", [this] { OnButtonClick(0); });
    m_buttons[1].Attach(m_pWnd, L"btn2", [this] { OnButtonClick(1); });
    m_close.Attach(m_pWnd, L"btnClose", [this] { CloseTips(); });
    if (ICtrl* media = m_player.GetMediaCtrl()) media->StartUp();
}

void CPlayerTipsWindow::ShowTips(const TipKind& kind, const CString& text) {
    if (!m_player.GetView().IsVisible() || !EnsureWindow()) return LogInfo(L"m_hParent or player is not visible");
    kind.isNotice ? ShowAutoHideTips({kind, text}) : ShowSteadyTips({kind, text});
}

void CPlayerTipsWindow::ShowAutoHideTips(const Tip& notice) {
    if (notice.text.IsEmpty()) {
        m_notice.reset();
        return SetWanted(false);
    }
    const NoticeLook look = GetNoticeLook(notice.kind.place);
    m_text.SetMargin(look.textMargin);
    m_panel.SetBackground(look.background);
    m_panel.SetOpacity(look.opacity);
    if (notice.kind.type == PlayerTipsType::LongPress) ShowSpeedFrame();
    m_notice = notice;
    m_noticeTime.Repeat(notice.kind.ms, [this] { EndNotice(); });
    Fill();
}

void CPlayerTipsWindow::ShowSteadyTips(const Tip& tip) {
    if (tip.text.IsEmpty()) return;
    m_steady = tip;
    m_steadyTime.Stop();
    if (tip.kind.ms) m_steadyTime.Start(tip.kind.ms, [this] { CloseTips(); });
    EndNotice();
}

void CPlayerTipsWindow::EndNotice() {
    m_noticeTime.Stop();
    m_notice.reset();
    HideSpeedFrame();
    m_steady ? Fill() : SetWanted(false);
}

void CPlayerTipsWindow::CloseTips() {
    m_steady.reset();
    m_steadyTime.Stop();
    EndNotice();
}

void CPlayerTipsWindow::CloseTypeTips(PlayerTipsType type) {
    if (m_steady && m_steady->kind.type == type) CloseTips();
}

void CPlayerTipsWindow::CloseAutoHideTips() {
    if (m_notice && m_notice->kind.type == PlayerTipsType::Notice) CloseTips();
}

// Each user is told once where the speed is chosen.
void CPlayerTipsWindow::ShowSpeedFrame() {
    const CString user = GetUserGuid(), key = L"user" + user;
    const bool isFirstUse = GetConfigString(kHintSection, key, L"").IsEmpty();
    m_speedFrame.SetHidden(false);
    m_hintFrame.SetHidden(!isFirstUse);
    if (!isFirstUse || m_hintTime.IsRunning()) return;
    m_hintTime.Start(kHintMs, [this, user, key] {
        m_hintFrame.SetHidden(true);
        FollowView();
        WriteConfigString(kHintSection, key, user);
    });
}

void CPlayerTipsWindow::Fill() {
    const TipKind& kind = (m_notice ? m_notice : m_steady)->kind;
    for (size_t i = 0; i < std::size(m_buttons); ++i) {
        if (kind.buttons[i].text) m_buttons[i].SetText(kind.buttons[i].text);
        m_buttons[i].SetHidden(!kind.buttons[i].text);
    }
    if (kind.closeButton || kind.isNotice) m_close.SetHidden(!kind.closeButton);
    // A notice with nothing to click leaves the pointer to the video below it.
    ModifyStyleEx(WS_EX_TRANSPARENT, kind.isNotice && !kind.closeButton ? WS_EX_TRANSPARENT : 0);
    FillText();
    SetWanted(true);
}

void CPlayerTipsWindow::FillText() {
    const TipText text = m_notice ? TipText{m_notice->text} : SplitTipsLink(m_steady->text);
    const auto appendPlain = [this](const CString& run) {
        if (!run.IsEmpty()) m_text.AppendText(run.Left(kLongestRun), kTextColor, {m_small ? 9.0 : 12.0});
    };
    m_text.ClearRuns();
    appendPlain(text.before);
    if (!text.link.IsEmpty())
        m_text.AppendLink(text.link.Left(kLongestRun), kPayLabel, {kLinkColor, kLinkColor, kLinkColor},
                          {m_small ? 0.0 : 12.0, L"Microsoft YaHei"});
    appendPlain(text.after);
}

void CPlayerTipsWindow::OnButtonClick(size_t index) {
    if (m_steady && m_steady->kind.buttons[index].run) m_steady->kind.buttons[index].run(m_player, m_steady->text);
}

void CPlayerTipsWindow::OnLinkClick(const CString& label) {
    if (label == kPayLabel) m_player.Execute(CommandId::PayLink);
    ReportActionId(kActionLinkClicked);
}

// A notice stands where the tip below it does.
TipPlace CPlayerTipsWindow::GetPlace() const {
    return (m_steady ? m_steady : m_notice)->kind.place;
}

// The text gives way, so that the buttons stay in reach.
RECT CPlayerTipsWindow::FitAndPlace(const PlayerView& view) {
    const bool small = DPI::UnscaleX(Width(view.video)) <= kWidestForSmallText || GetRecommendOfEndShowStatus();
    if (std::exchange(m_small, small) != small) FillText();
    const LONG besideText = m_panel.GetSize().cx - m_text.GetSize().cx;
    m_text.SetSizeBound(std::max(DPI::UnscaleX(GetTipRoom(view)) - besideText, 1), 0);
    SIZE own = m_panel.GetSize();
    RECT place = PlaceTip(GetPlace(), view, m_picture.GetScreenRect(), DPI::ScaleSIZE(own));
    if (IsLower(GetPlace())) place.bottom -= DPI::ScaleX(1);
    return place;
}

void CPlayerTipsWindow::FollowView() {
    constexpr UINT kOnlyOrder = SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOOWNERZORDER;
    COverlayWnd::FollowView();
    if (!IsWindowVisible()) return;
    if (GetPlace() != TipPlace::LowerLeft || IsCoveredByPage(m_player.GetView())) SetWindowRect(GetWindowRect(), ZOrder::Top);
    if (const HWND topBar = ZV_GetPlayerSubWindow(PlayerSubWindow::TopBar)) SetWindowPos(topBar, m_hWnd, 0, 0, 0, 0, kOnlyOrder);
}
