// The bubble that says where the client's other half is, now that it has only one window.
#include "Client/Mercato/Mercato.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWZelvan/CtrlBar/Tips/TipPlacement.h"
#include "Src/YWZelvan/CtrlBar/Tips/TopBarAnchor.h"

namespace {

constexpr UINT kCloseTimer = 13, kShownMs = 3000;

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"SingleWndModeTipsForPlayer", .size = {296, 46},
    .background = {.image = L"platformres:mainwindow\\SingleWnd_Tips.svg"}, .transparent = true, .children = {
        {.kind = Kind::Static, .name = L"singleWndText", .anchor = Anchor::Center, .margin = {10, -4, 0, 0},
         .text = L"已切换单窗口模式 点击这里打开主界面", .textColor = 0xFFFFFFFF, .font = {9, L"Microsoft YaHei"}},
        {.kind = Kind::Button, .name = L"btn_close", .anchor = Anchor::RightCenter, .size = {9, 9}, .margin = {0, 0, 20, 4},
         .images = {L"platformres:mainwindow\\SingleWnd_close_normal.png", L"platformres:mainwindow\\SingleWnd_close_hover.png",
                    L"platformres:mainwindow\\SingleWnd_close_click.png"}, .cursor = L"hand"},
    }};
constexpr FaceImages kCloseOnMainWindow{L"platformres:mainwindow\\SingleWnd_close_normal.svg",
                                        L"platformres:mainwindow\\SingleWnd_close_hover.svg",
                                        L"platformres:mainwindow\\SingleWnd_close_click.svg"};
// clang-format on

class CSingleWndModeTips final : public COverlayWnd {
public:
    // The callback reads members that are constructed after the base, so it must not run before
    // this constructor has finished.
    explicit CSingleWndModeTips(IPlayerWindow& player)
        : COverlayWnd(player, kLayout, [this](const PlayerView& view, SIZE own) { return GetPlace(view, own); }) {}

    void Show() {
        SetWanted(true);
        // The bubble ends by itself: this timer does nothing but call End() after three seconds.
        SetTimeout(kCloseTimer, kShownMs);
    }

    // Goes further than hiding: the window is destroyed as well, and a new one gets its texts and
    // images from OnCreate again.
    void End() {
        SetWanted(false);
        DestroyWindow();
    }

    void SetAnchorRect(const RECT& homeButton) {
        // Kept as a copy beyond End(), so a later bubble uses the same place until the page names
        // another.
        m_pageAnchor = homeButton;
        FollowView();
    }

private:
    void OnCreate() override {
        m_close.Attach(m_pWnd, L"btn_close", [this] { End(); });
        m_onMainWindow = m_player.GetHwnd() == business::GetZelvanDlgHwnd();
        // The layout is written for a player in a window of its own. When the player sits in the
        // client's main window, the name, the text and the images of the close button are replaced
        // below.
        if (!m_onMainWindow) return;
        m_pWnd->SetName(L"SingleWndModeTips");
        CQJYWStatic(m_pWnd, L"singleWndText").SetText(L"已切换单窗口模式 点击这里打开播放器");
        m_close.SetImages(kCloseOnMainWindow);
    }

    void OnTimer(UINT) override { End(); }

    RECT GetPlace(const PlayerView& view, SIZE own) const {
        // A place named by the page counts only for a player in its own window and then goes
        // before the button of the title bar.
        if (m_pageAnchor && !m_onMainWindow) return PlaceSingleWndTipAtPage(*m_pageAnchor, own);
        const RECT button = GetTopBarButtonRect(m_player, L"Btn_Awaken");
        // On the main window an empty rectangle means that the button was not found; the place is
        // then reckoned from the width of the window instead.
        if (!m_onMainWindow || !IsRectEmpty(&button)) return PlaceSingleWndTipAtButton(button, own, m_onMainWindow);
        return PlaceSingleWndTipOnMainWindow(view.window, own, business::GetZelvanDlgWndSizeMax().cx,
                                             business::GetZelvanDlgWndSizeMid().cx);
    }

    bool m_onMainWindow = false;
    std::optional<RECT> m_pageAnchor;
    CQJYWButton m_close;
};

class SingleWndMode final : public PlayerFeature, public ISingleWndModeTips {
public:
    using PlayerFeature::PlayerFeature;

    void ShowSingleWndModeTips(bool show) override {
        const IPlayerBars* bars = m_player.Find<IPlayerBars>();
        // The bubble needs a player on the screen that has bars and is no page window. If one of
        // these is missing, a request to show ends a bubble that is still up, just as show ==
        // false does.
        const bool hasPlace = m_player.GetView().onScreen && bars && !bars->IsPageWindow();
        if (show && hasPlace) return m_window.Show();
        m_window.End();
    }
    bool IsShown() const override { return m_window.IsWindowVisible(); }
    void SetAnchorRect(const RECT& homeButton) override { m_window.SetAnchorRect(homeButton); }

private:
    void OnViewChanged(const PlayerView& view, const PlayerView&) override {
        // The bubble is ended and not merely hidden, so it does not come back when the player
        // leaves full screen.
        if (!view.IsVisible() || view.IsFullScreen()) m_window.End();
    }

    CSingleWndModeTips m_window{m_player};
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeSingleWndModeTips(IPlayerWindow& player) {
    return std::make_unique<SingleWndMode>(player);
}
