// The bubble under the share button. It comes a while after the play has gone on to the next episode, three times in all.
#include "Client/YW/Framework.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/Bubble.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace {

constexpr UINT kWaitMs = 5000, kStayMs = 5000;
// Also the value that the exit button writes to the counter, which ends the showings for good.
constexpr int kMostShowings = 3;
constexpr LONG kLeftOfCenter = 112;
constexpr const wchar_t* kExit = L"sysres:Common\\btn_share_dlg_tips_exit.svg";

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"ShareDlgTips", .size = {252, 36}, .transparent = true, .children = {
        {.kind = Kind::ImageStatic, .name = L"ShareDlgTipsCorner", .anchor = Anchor::TopLeft, .margin = {234, 4, 0, 0}, .autoWidth = true, .autoHeight = true,
         .text = L"sysres:Common\\share_dlg_tips_corner.svg"},
        {.position = {0, 8}, .size = {252, 28}, .background = {.image = L"sysres:Common\\share_dlg_tips.svg"}, .children = {
            {.kind = Kind::Static, .anchor = Anchor::LeftCenter, .margin = {20, 0, 0, 0}, .autoWidth = true, .autoHeight = true,
             .text = L"右上角添加到桌面一键追剧更方便哦", .textColor = 0xFFFFFFFF, .font = {9, L"Microsoft YaHei"}},
            {.kind = Kind::Button, .name = L"btnShareDlgTipsExit", .position = {232, 9}, .size = {10, 10}, .images = {kExit, kExit, kExit}, .cursor = L"hand"},
        }},
    }};
// clang-format on

class CShareDlgTips final : public PlayerFeature {
public:
    explicit CShareDlgTips(IPlayerWindow& player) : PlayerFeature(player) {
        // Another episode within the wait doesn't start it again, so the bubble comes five seconds
        // after the first one. Without a visible button there is no wait at all. Show checks the
        // mode and the count when the time is up, as both may have changed by then.
        m_hub.On(L"AutoNext", [this] {
            if (GetButtonRect() && !m_showTimer.IsRunning()) m_showTimer.Start(kWaitMs, [this] { Show(); });
        });
    }

private:
    // Only the bar inside the classic window has the bubble.
    bool IsAllowed() const { return !m_player.GetView().highQuality && m_player.GetView().mode == WindowMode::Normal; }

    // Looks the button up at each call, so the answer follows the bar as it is now. Nothing means
    // that there is no visible button: then no wait begins and the bubble gets no place.
    std::optional<RECT> GetButtonRect() const {
        const IPlayerBars* bars = m_player.Find<IPlayerBars>();
        const CQJYWPlainButton button(bars ? bars->GetBarRoot(BarSide::Top) : nullptr, L"Btn_Share");
        return button.IsShown() ? std::optional(button.GetScreenRect()) : std::nullopt;
    }

    std::optional<RECT> Place(SIZE own) {
        const std::optional<RECT> button = GetButtonRect();
        if (!button) return std::nullopt;
        // Puts the corner under the middle of the button. At 100%, a button from 1000 to 1040 and
        // a bubble 252 wide give 894 when centred and 782 after the shift. The button's middle,
        // 1020, is then 238 into the bubble, and the corner begins at 234.
        const LONG left = (button->left + button->right - own.cx) / 2 - Util::YW::DPI::ScaleX(kLeftOfCenter);
        return PlaceBubble({left, button->bottom, left + own.cx, button->bottom + own.cy}, *button,
                           {m_window.GetWnd(), L"ShareDlgTipsCorner"});
    }

    void Show() {
        // The count is kept in the configuration, so it goes on across runs. It is raised before
        // the window is asked for; an attempt that the mode forbids returns earlier and uses up
        // none.
        const int showings = GetConfigInt(L"Share", L"TipsCnt", 0);
        if (showings >= kMostShowings || !IsAllowed()) return;
        WriteConfigInt(L"Share", L"TipsCnt", showings + 1);
        m_exit.Attach(m_window.EnsureWindow(), L"btnShareDlgTipsExit");
        m_exit.WhenClicked([this] {
            Hide();
            WriteConfigInt(L"Share", L"TipsCnt", kMostShowings);
        });
        m_window.SetWanted(true);
        m_hideTimer.Start(kStayMs, [this] { m_window.SetWanted(false); });
    }

    // Also ends a wait that is still running; otherwise the bubble could come up after the play
    // has stopped.
    void Hide() {
        m_showTimer.Stop();
        m_window.SetWanted(false);
    }

    void OnStopped() override { Hide(); }
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (view.mode != before.mode && !IsAllowed()) Hide();
    }

    COverlayWnd m_window{m_player, kLayout, [this](const PlayerView&, SIZE own) { return Place(own); }};
    CQJYWPlainButton m_exit;
    Helpers::Timer m_showTimer, m_hideTimer;
    // Declared last and so destroyed first, while the timer and the window that its handler
    // reaches still exist.
    HubTopics m_hub;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeShareTips(IPlayerWindow& player) {
    return std::make_unique<CShareDlgTips>(player);
}
