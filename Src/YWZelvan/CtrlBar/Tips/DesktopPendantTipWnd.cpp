// The bubble under the mini-mode button, for a user who makes the window small by hand.
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Controls/Images/PictureCacheWindow.h"
#include "Src/Include/Player/DesktopPendant.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWZelvan/CtrlBar/Tips/TipPlacement.h"
#include "Src/YWZelvan/CtrlBar/Tips/TopBarAnchor.h"

namespace {

constexpr UINT kHideTimer = 10;

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"DesktopPendantTipWnd", .size = {296, 52}, .transparent = true, .children = {
        {.fillParent = true, .background = {.image = L"platformres:mainwindow\\desktop_pendant_tip_bg.svg"}, .children = {
            {.kind = Kind::Static, .name = L"title", .anchor = Anchor::TopLeft, .sizeBound = {200, 0}, .margin = {24, 19, 0, 0},
             .textColor = 0xFFFFFFFF, .font = {10}, .endEllipsis = true},
            {.kind = Kind::Static, .name = L"close", .anchor = Anchor::TopLeft, .margin = {230, 19, 0, 0},
             .textColor = 0xFF08C4C4, .font = {10}, .cursor = L"hand"},
        }},
    }};
// clang-format on

class DesktopPendantTipWnd final : public COverlayWnd {
public:
    DesktopPendantTipWnd(IPlayerWindow& player, Place place)
        : COverlayWnd(player, kLayout, std::move(place), PlayerSubWindow::DesktopPendantTip) {}
    ~DesktopPendantTipWnd() override { DestroyWindow(); }

    void Show() {
        if (IsWanted()) return;
        SetWanted(true);
        SetTimeout(kHideTimer, business::GetRemoteConfigInt32(L"pc_hide_desktop_pendant_tip_wnd_time", 60000));
        business::StoreDesktopPendantTipWndShowCount();
    }

    void Hide() {
        KillTimer(kHideTimer);
        SetWanted(false);
    }

private:
    void OnCreate() override {
        CQJYWStatic(m_pWnd, L"title")
            .SetText(business::GetRemoteConfig(L"pc_desktop_pendant_tip_wnd_title_text", L"开启迷你模式，马上极简追剧"));
        m_close.Attach(m_pWnd, L"close");
        m_close.SetText(business::GetRemoteConfig(L"pc_desktop_pendant_tip_wnd_close_text", L"知道了"));
        m_close.WhenClicked([this] { End(); });
        m_caches.Add(m_hWnd);
    }

    void OnDestroy() override {
        m_caches.Remove();
        COverlayWnd::OnDestroy();
    }

    void OnTimer(UINT) override { End(); }

    void End() {
        Hide();
        DestroyWindow();
    }

    CQJYWStatic m_close;
    PictureCacheWindow m_caches;
};

class DesktopPendantTip final : public PlayerFeature, public IDesktopPendantTip {
public:
    using PlayerFeature::PlayerFeature;

    void SetAnchorRect(const RECT& miniModeButton) override {
        m_pageAnchor = miniModeButton;
        m_window.FollowView();
    }

private:
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        SIZE size{Width(view.window), Height(view.window)};
        if (!view.onScreen || view.mode != WindowMode::Normal)
            m_window.Hide();
        else if (size != SIZE{Width(before.window), Height(before.window)} && MayOffer())
            CheckPendantTipBySize(Util::YW::DPI::UnscaleSIZE(size));
    }

    void OnNewPlay(const PlayRequest&) override { m_window.Hide(); }

    bool MayOffer() const { return CanPlayInDesktopPendant(m_player) && business::CheckDesktopPendantTipWndCanShow(); }

    void CheckPendantTipBySize(SIZE size) {
        const SIZE before = std::exchange(m_size, size);
        const bool isSmall =
            size.cx < business::GetRemoteConfigInt32(L"pc_min_player_width_to_show_desktop_pendant_tip_wnd", 946) &&
            size.cy < business::GetRemoteConfigInt32(L"pc_min_player_height_to_show_desktop_pendant_tip_wnd", 532);
        if (isSmall && (size.cx < before.cx || size.cy < before.cy)) m_window.Show();
    }

    std::optional<RECT> Place(SIZE own) const {
        const RECT anchor = m_pageAnchor ? *m_pageAnchor : GetTopBarButtonRect(m_player, L"Btn_MiniMode");
        return IsRectEmpty(&anchor) ? std::nullopt : std::optional(PlacePendantTip(anchor, own));
    }

    SIZE m_size;  // layout units
    std::optional<RECT> m_pageAnchor;
    DesktopPendantTipWnd m_window{m_player, [this](const PlayerView&, SIZE own) { return Place(own); }};
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeDesktopPendantTip(IPlayerWindow& player) {
    return std::make_unique<DesktopPendantTip>(player);
}
