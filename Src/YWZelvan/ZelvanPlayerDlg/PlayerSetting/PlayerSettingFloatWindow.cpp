// The settings popup above its button: a title bar over the main page or the danmu page.
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/ClientConstants.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/QJYWWindow.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingBrightSettingFrame.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingDanmuSettingFrame.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLanguageSettingFrame.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingLook.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingMainFrame.h"
#include "Src/YWZelvan/ZelvanPlayerDlg/PlayerSetting/PlayerSettingScaleSettingFrame.h"

namespace {

// clang-format off
constexpr BarPopupRow kRow{
    .command = CommandId::Settings, .button = L"Btn_PlayConfig", .gap = 30, .standsOnProgress = true, .watchMs = 50,
    .topics = {.open = L"MouseOverBtnSetting", .close = L"HideSettingWindow", .answer = L"UpdateSettingWindow"}};
// clang-format on

constexpr UINT kHoverMs = 100;
constexpr SIZE kClassicSize{340, 370}, kHighQualitySize{445, 380};
constexpr LONG kLeftOfButton = 88;  // from middle to middle

enum SettingPage : size_t { MAIN_PAGE, DANMU_PAGE };  // as their titles are counted

// Joins three roles: as a PlayerFeature it hears of plays and their state, as a BarPopup it
// answers the steps of opening and closing, and as a window it holds the pages. The window is made
// the first time PreparePopup needs it and is then used again.
class CPlayerSettingFloatWindow final : public PlayerFeature, private BarPopup, private CQJYWWindow {
public:
    explicit CPlayerSettingFloatWindow(IPlayerWindow& player)
        : PlayerFeature(player), BarPopup(player.Require<IBarPopups>(), kRow) {}

private:
    // A hover is reported at once, also one that is too short to open the popup. A page has waited by itself.
    void OnPopupWanted(const BarPopupAnchor& anchor) override {
        // A new wish replaces the one still waiting, so the delay counts from the last hover. A
        // wish without a button comes from a page and starts no delay.
        m_hoverDelay.Stop();
        if (!anchor.button) return;
        ReportSettingClick(L"点击设置", L"player");
        if (!IsPopupOpen()) m_hoverDelay.Start(kHoverMs, [this] { EndHoverDelay(); });
    }

    void EndHoverDelay() {
        OpenPopupIfStillWanted();
        // The pointer may have gone during the delay. Then no popup opened that could close later,
        // so the closed state is told here.
        if (!IsPopupOpen()) TellClosed();
    }

    void OnClosedAgain() override { TellClosed(); }
    void TellClosed() {
        if (ICtrl* media = m_player.GetMediaCtrl()) media->SetPopupState(kRow.state, FALSE);
    }

    CQJYWWindow* PreparePopup(const BarPopupAnchor& anchor) override {
        // Refusing while the delay runs keeps the popup from opening early by another way.
        if (m_hoverDelay.IsRunning() || (!m_pWnd && !Create())) return nullptr;
        m_atPageButton = !anchor.button;
        // The room from the top of the monitor down to the gap above the button, in layout units.
        // With the button's top 1000 pixels down at 200% scaling it is 500 - 30 = 470.
        m_roomAbove = Util::YW::DPI::UnscaleY(anchor.rect.top - GetNearestMonitorRect(anchor.rect).top) - kRow.gap;
        // Each opening starts on the main page, and its rows are brought up to date before
        // ResetSize measures them.
        ShowPage(MAIN_PAGE);
        m_scale.Refresh();
        m_brightness.Refresh();
        ResetSize();
        return this;
    }

    RECT PlacePopup(const RECT& place, const RECT&) override {
        LONG left = place.left - Util::YW::DPI::ScaleX(kLeftOfButton);
        if (m_atPageButton && m_player.GetView().IsFullScreen()) {
            const RECT& allowed = m_player.GetView().window;
            // On a window from 0 to 1920 a popup 340 wide that would start at 1700 is moved to
            // 1580. If the window is narrower than the popup, the right edge wins.
            left = std::min(std::max(left, allowed.left), allowed.right - Width(place));
        }
        return {left, place.top, left + Width(place), place.bottom};
    }

    void OnPopupOpened() override { m_language.UpdateIfVisible(); }

    void OnNewPlay(const PlayRequest&) override { m_main.SetOnlineVideoMode(!m_player.GetProgram().IsLocal()); }

    void OnZelvanPlayerStatus(LONG status) override {
        // The list belongs to the video that has ended and must not be offered for the next one.
        if (status == PLAYSTATE_STOPPED) CLanguageInfoHelper::ClearLanguageInfo();
    }

    // Comes with every new video, whose rows may be others.
    void OnGetKloopInfo() override {
        constexpr LONG kKindWithoutLanguages = 1;
        CComBSTR text;
        LONG kind = 0, position = 0;
        m_player.GetMediaCtrl()->GetKloopInfo(&text, &kind, &position);
        // Remembered as well as applied, because the window may not have been made yet; Create
        // then uses it to set up the row.
        m_offersLanguages = kind != kKindWithoutLanguages;
        m_languageRow.SetHidden(!m_offersLanguages);
        // A closed popup needs no more, since PreparePopup measures it anew when it opens.
        if (!IsPopupOpen()) return;
        m_language.UpdateIfVisible();
        // Showing or hiding the row can change the height, so the size is settled before the popup
        // is placed again.
        ResetSize();
        PlacePopupAgain();
    }

    bool Create() {
        const bool highQuality = PlayerSettingLook::Get().highQuality;
        // The look is read once for the window, so the size matches the layout that was built with
        // it.
        m_usualSize = highQuality ? kHighQualitySize : kClassicSize;
        // clang-format off
        if (!CreateFromLayout(business::GetZelvanPlayerDlgHwnd(),
            {.kind = Kind::Popup, .name = highQuality ? L"PlayerSettingHighQuality" : L"PlayerSetting", .size = m_usualSize,
             .background = {.image = L"platformres:ctrlbar_btn\\wndVolume.gft"}, .transparent = true, .children = {
                {.name = L"shadow", .anchor = Anchor::All, .margin = {10, 10, 10, highQuality ? 0 : 15}, .children = {
                    {.name = L"root", .anchor = Anchor::All, .margin = {20, 0, 20, 0}, .children = {
                        {.name = L"frmTitle", .anchor = Anchor::TopLeftToRight, .size = {0, 40}, .children = {
                            {.kind = Kind::Button, .name = L"btnReturn", .anchor = Anchor::LeftCenter, .size = {12, 12},
                             .images = {SETTING_PICTURE(L"left_arrow_normal.svg"), SETTING_PICTURE(L"left_arrow_hover.svg"),
                                        SETTING_PICTURE(L"left_arrow_click.svg")},
                             .cursor = L"hand"},
                            RowText(L"staticTitle", Anchor::Center, L"", kSettingTextColor, {.points = highQuality ? 14.0 : 11.0, .weight = 500}),
                            {.kind = Kind::Button, .name = L"btnReset", .anchor = Anchor::RightCenter, .size = {104, 16}, .text = L"恢复默认设置",
                             .textColors = {kSettingTextColor, kAccent, kAccent},
                             .icons = {SETTING_PICTURE(L"restore-icon-normal.svg"), SETTING_PICTURE(L"restore-icon-hover.svg"),
                                       SETTING_PICTURE(L"restore-icon-click.svg")},
                             .cursor = L"hand"},
                            {.anchor = Anchor::BottomLeftToRight, .size = {0, 2}, .background = {.color = 0xFF4B4B55}},
                        }},
                        {.name = L"frmSettingContainer", .anchor = Anchor::All, .margin = {0, 45, 0, 0}},
                    }},
                }},
            }})) return false;
        // clang-format on
        m_title.Attach(m_pWnd, L"staticTitle");
        m_return.Attach(m_pWnd, L"btnReturn", [this] { ShowPage(MAIN_PAGE); });
        m_reset.Attach(m_pWnd, L"btnReset", [this] { m_danmu.ResetDanmuSetting(); });
        m_container.Attach(m_pWnd, L"frmSettingContainer");

        // The elements looked up below are not part of the layout above. The main page has to
        // build them inside the container first, so Init must stay ahead of these lines.
        m_main.Init(m_container.Get(), [this] { ShowPage(DANMU_PAGE); });
        m_danmu.Create(m_container.Get());
        m_scale.Create(FindElement(m_pWnd, L"VideoScaleRadioGroup"));
        m_brightness.Create(FindElement(m_pWnd, L"VideoBrightSlider"));
        m_languageRow.Attach(m_pWnd, L"language");
        m_languageRow.SetHidden(!m_offersLanguages);
        m_language.Create(FindElement(m_pWnd, L"languageTypes"));
        return m_pWnd != nullptr;
    }

    void ShowPage(SettingPage page) {
        m_title.SetText(GetPlayerSettingPanelTitle(page));
        m_main.Show(page == MAIN_PAGE);
        // Showing the danmu page also reads its settings in again. Both pages share the container,
        // so one is hidden whenever the other is shown.
        m_danmu.Show(page == DANMU_PAGE);
        m_return.SetHidden(page == MAIN_PAGE);
        m_reset.SetHidden(page == MAIN_PAGE);
    }

    // It grows when the rows of the main page need more room, and gets lower rather than cover its own button.
    void ResetSize() {
        // What the title bar and margins take up. The container is anchored to all sides, so this
        // difference stays the same at any window height.
        const LONG aroundPages = GetSize().cy - m_container.GetSize().cy;
        const LONG needed = aroundPages + m_main.FitRows(m_roomAbove - aroundPages);
        // If the usual height is 370, the room 500, the surroundings take 80 and the rows need
        // 350, the result is 430. With room for only 300 and rows that were fitted into 200, it is
        // 300, as the 280 needed is less.
        SetSize(m_usualSize.cx, std::max(std::min(m_usualSize.cy, m_roomAbove), needed));
    }

    Helpers::Timer m_hoverDelay;
    // Has no value until Create sets it, so ResetSize must not run before that.
    SIZE m_usualSize;
    LONG m_roomAbove = 0;
    // The language row stays hidden until OnGetKloopInfo reports a kind that has languages.
    bool m_atPageButton = false, m_offersLanguages = false;

    CQJYWStatic m_title;
    CQJYWButton m_return, m_reset;
    CQJYWFrame m_container, m_languageRow;
    CPlayerSettingMainFrame m_main;
    CPlayerSettingDanmuSettingFrame m_danmu;
    CPlayerSettingScaleSettingFrame m_scale;
    CPlayerSettingBrightSettingFrame m_brightness;
    CPlayerSettingLanguageSettingFrame m_language;
};

}  // namespace

// The rest of the program sees the popup only as a PlayerFeature, so its class can stay private to
// this place. It keeps using the player it is given, which therefore has to outlive it.
std::unique_ptr<PlayerFeature> MakePlayerSettings(IPlayerWindow& player) {
    return std::make_unique<CPlayerSettingFloatWindow>(player);
}
