#include "Src/YWZelvan/CtrlBar/FormatSelect/PlayerLoginPlayVideoFormatTipsWnd.h"

#include "Client/YW/Framework.h"
#include "Src/Include/Player/Bubble.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWZelvan/CtrlBar/FormatSelect/FloatExposure.h"

namespace {

constexpr UINT kLifeMs = 5000, kFollowMs = 100;
constexpr LONG kGap = 4;
constexpr const char* kReportTitle = "浮层—登录即享1080p";

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"PlayerLoginPlayVideoFormatTipsWnd", .size = {108, 39}, .transparent = true, .children = {
        {.name = L"frmBackground", .anchor = Anchor::TopCenter, .size = {108, 32}, .background = {.color = 0xFFFF6022, .corners = {15, 15}}, .children = {
            {.kind = Kind::Static, .anchor = Anchor::Center, .autoWidth = true, .autoHeight = true, .text = L"登录即享1080P",
             .textColor = 0xFFFFFFFF, .font = {9}},
        }},
        {.name = L"frmArrowDown", .anchor = Anchor::TopLeft, .size = {10, 5}, .margin = {49, 32, 0, 0},
         .background = {.image = L"platformres:ctrlbar_btn\\arrow_down.svg"}},
    }};
// clang-format on

}  // namespace

PlayerLoginPlayVideoFormatTipsWnd::PlayerLoginPlayVideoFormatTipsWnd(IPlayerWindow& player)
    : COverlayWnd(player, kLayout, [this](const PlayerView&, SIZE own) { return PlaceOverButton(own); }) {}

std::optional<RECT> PlayerLoginPlayVideoFormatTipsWnd::GetButtonRect() const {
    const IPlayerBars* const bars = m_player.Find<IPlayerBars>();
    CComPtr<IYWElement> found;
    if (IYWElement* bar = bars ? bars->GetShownBottomBar() : nullptr) bar->FindChild(L"Btn_Video_Format", &found);
    const CQJYWElement<IYWElement> button(found);
    return button.IsShown() ? std::optional(button.GetScreenRect()) : std::nullopt;
}

std::optional<RECT> PlayerLoginPlayVideoFormatTipsWnd::PlaceOverButton(SIZE own) const {
    const std::optional<RECT> button = GetButtonRect();
    if (!button) return std::nullopt;
    const LONG left = button->left + Width(*button) / 2 - own.cx / 2, bottom = button->top - Util::YW::DPI::ScaleY(kGap);
    return PlaceBubble({left, bottom - own.cy, left + own.cx, bottom}, *button, {GetWnd(), L"frmArrowDown"});
}

bool PlayerLoginPlayVideoFormatTipsWnd::Show() {
    if (IsVisible() || !m_player.GetView().onScreen || !GetButtonRect()) return false;
    SetWanted(true);
    m_life.Start(kLifeMs, [this] { Destroy(); });
    m_follow.Repeat(kFollowMs, [this] { UpdatePosition(); });  // a bar tells nobody when it makes room for other buttons
    ReportFloatExposure(kReportTitle, Exposure::Begins);
    if (GetActiveWindow()) SetForegroundWindow(m_hWnd);
    return true;
}

void PlayerLoginPlayVideoFormatTipsWnd::UpdatePosition() {
    FollowView();
    if (!IsWindowVisible()) Destroy();
}

void PlayerLoginPlayVideoFormatTipsWnd::Hide() {
    if (!IsVisible()) return;
    Destroy();
    ReportFloatExposure(kReportTitle, Exposure::Ends);
}

void PlayerLoginPlayVideoFormatTipsWnd::Destroy() {
    m_life.Stop();
    m_follow.Stop();
    SetWanted(false);
    DestroyWindow();
}
