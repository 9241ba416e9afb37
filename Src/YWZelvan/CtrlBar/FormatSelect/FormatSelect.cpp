// What hangs on the definition button: the popup whose page lists the definitions, and the invitation to log in.
#include "Client/Larder/LoginTip.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Pages/PagePopupWnd.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/YWZelvan/CtrlBar/FormatSelect/FloatExposure.h"
#include "Src/YWZelvan/CtrlBar/FormatSelect/FormatInfo.h"
#include "Src/YWZelvan/CtrlBar/FormatSelect/PlayerLoginPlayVideoFormatTipsWnd.h"

namespace {

// clang-format off
constexpr BarPopupRow kRow{
    .command = CommandId::Definition, .button = L"Btn_Video_Format", .gap = 26, .standsOnProgress = true, .watchedByBar = true,
    .report = L"hover清晰度", .actionId = 177, .topics = {.open = L"MouseOverBtnFormat", .leave = L"MouseOutBtnFormat"}};
// clang-format on

constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"Video_Format_Select_Evo_Wnd", .size = {215, 226}, .transparent = true};

class CFormatSelectEvoWnd final : public CPagePopupWnd {
public:
    struct Owner {
        std::function<void()> hide, placeAgain;
    };

    explicit CFormatSelectEvoWnd(Owner owner)
        : CPagePopupWnd({.package = L"player-subwindow", .type = 1}, kLayout), m_owner(std::move(owner)) {
        ObserveTopic(L"PlayerProgressReady", [] {});  // for the page; the bars place the window
    }

    void Update() { CallJsFunction("update"); }
    void SwitchCurrentTheme(bool fanCommunity) {
        if (std::exchange(m_fanCommunity, fanCommunity) != fanCommunity) CallJsFunction("switchCurrentTheme", fanCommunity);
    }
    void SetVideoFormat1080pFreeAfterLogin(bool free) {
        CallJsFunction("setVideoFormat1080pFreeAfterLogin", m_freeAfterLogin = free);
    }

private:
    void registerJavascriptInterface2(JsBridge& bridge) override {
        bridge.Add({
            {"visible", [this] { return IsWindowVisible(); }},
            {"hide", [this] { m_owner.hide(); }},
            {"resize",
             [this](int width, int height) {
                 SetSizeForPage(width, height);
                 m_owner.placeAgain();
             }},
            {"getFormatInfos", [] { return GetCurrentFormatInfo(); }},
            {"getFormat",
             [] {
                 CComBSTR name;
                 if (const auto media = ZV_GetMainMediaCtrl()) media->GetDefinition(nullptr, &name);
                 return name;
             }},
            {"setFormat",
             [](const CString& name, int value) {
                 if (const auto media = ZV_GetMainMediaCtrl()) media->SetDefinition(name, value, TRUE);
             }},
        });
    }

    // The page loads while the video starts, and would never learn what was said before.
    void OnPXPageLoaded(int errorCode) override {
        if (errorCode != 0) return;
        if (m_fanCommunity) CallJsFunction("switchCurrentTheme", true);
        if (m_freeAfterLogin) SetVideoFormat1080pFreeAfterLogin(true);
        CPagePopupWnd::OnPXPageLoaded(errorCode);
    }

    const Owner m_owner;
    bool m_fanCommunity = false, m_freeAfterLogin = false;
};

class FormatSelect final : public PlayerFeature, public IFormatTips, private BarPopup, private BarCompanion {
public:
    explicit FormatSelect(IPlayerWindow& player)
        : PlayerFeature(player),
          BarPopup(player.Require<IBarPopups>(), kRow),
          BarCompanion(player.Require<IBarPopups>()),
          m_tip(player) {}

    void ShowFormatTips() override {
        m_tipPending = true;
        ShowPendingTip();
    }
    void SetFormatLoginFlag(bool freeAfterLogin) override { Window().SetVideoFormat1080pFreeAfterLogin(freeAfterLogin); }

private:
    CFormatSelectEvoWnd& Window() {
        if (!m_window) m_window.emplace(CFormatSelectEvoWnd::Owner{[this] { ClosePopup(); }, [this] { PlacePopupAgain(); }});
        return *m_window;
    }

    // The popup.

    void OnPopupWanted(const BarPopupAnchor& anchor) override {
        m_atPageButton = !anchor.button;
        if (!m_tip.IsVisible()) return;
        m_tip.Hide();
        if (ILoginTip* const tip = GetSharedSibling<ILoginTip>()) tip->NoteLoginTipClosed();
    }

    CQJYWWindow* PreparePopup(const BarPopupAnchor&) override {
        return base::GetOnLine() && Window().Create(m_player.GetHwnd()) ? &Window() : nullptr;
    }

    void OnPopupOpened() override {
        if (m_atPageButton) ReportFloatExposure("浮层—清晰度选项", Exposure::Begins);
        Window().TellPageShown(true);
    }
    void OnPopupClosed() override { Window().TellPageShown(false); }

    void OnZelvanPlayerGetVInfo() override {
        if (Window().Create(m_player.GetHwnd())) Window().Update();
    }

    void OnCommandEnabledChanged(CommandId command, bool enabled) override {
        if (command == CommandId::FanDanmuSwitch && (enabled || m_window)) Window().SwitchCurrentTheme(enabled);
    }

    void OnControlBarState(ULONG request) override { request == BARS_HIDE ? ClosePopup() : ShowPendingTip(); }

    // The tip waits for a bar that is away.

    void ShowPendingTip() {
        if (!m_tipPending || IsPopupOpen()) return;
        m_tipPending = false;  // first: showing may change the view
        if (!m_tip.Show()) m_tipPending = !m_tip.IsVisible();
    }

    void ResetFormatTips() {
        m_tipPending = false;
        m_tip.Hide();
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (view.barOverVideo > before.barOverVideo) ShowPendingTip();
    }
    void OnNewPlay(const PlayRequest&) override { ResetFormatTips(); }
    void OnVideoReady() override { ResetFormatTips(); }
    void OnUserChanged() override { ResetFormatTips(); }
    void OnGoHome() override { m_tip.Hide(); }
    void OnBarPopupsHidden(BarSide side) override {
        if (side != BarSide::Bottom) return;
        m_tip.Hide();
        if (m_window && !IsPopupOpen()) m_window->TellPageShown(false);  // an open one hears it when it closes
    }

    std::optional<CFormatSelectEvoWnd> m_window;
    PlayerLoginPlayVideoFormatTipsWnd m_tip;
    bool m_atPageButton = false, m_tipPending = false;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeFormatSelect(IPlayerWindow& player) {
    return std::make_unique<FormatSelect>(player);
}
