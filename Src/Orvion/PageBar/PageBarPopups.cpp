#include "Src/Orvion/PageBar/PageBarPopups.h"

#include "Client/Mercato/Danmu.h"
#include "Client/YW/Framework.h"
#include "Src/Include/DanmuDataMgr/DanmuSender.h"
#include "Src/Include/Pages/PagePopupWnd.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Include/Services/PlaySpeeds.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/PageBar/DanmuSettingNatives.h"
#include "Src/Orvion/PageBar/PageBar.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"

#include <json/value.h>

#include <algorithm>

using namespace Util::YW;

namespace {

constexpr ElementLayout Popup(const wchar_t* name) {
    return {.kind = Kind::Popup, .name = name, .size = {364, 364}, .transparent = true};
}

// In the order of their types. The media control knows each by its window's name.
constexpr ElementLayout kLayouts[] = {Popup(L"DanmuSettingWindow"), Popup(L"SpeedWindow"), Popup(L"DanmuEmojiWindow"),
                                      Popup(L"DanmuEffectWindow")};

// A page gives the size too, so what is larger than the monitor is cut; layout units.
RECT FitOnScreen(const RECT& wanted) {
    const RECT place = RectAt({wanted.left, wanted.top}, {std::max(Width(wanted), 1), std::max(Height(wanted), 1)});
    RECT pixels = place;
    RECT screen = GetNearestMonitorRect(DPI::ScaleRECT(pixels));
    return FitInto(place, DPI::UnscaleRECT(screen));
}

Json::Value Describe(const SpeedItem& item) {
    Json::Value object;
    object["name"] = item.name;
    object["value"] = item.value;
    return object;
}

void AddSpeedNatives(JsBridge& bridge, IPlayerWindow& player) {
    bridge.Add({
        {"getSpeedItems",
         [] {
             Json::Value items;
             for (const SpeedItem& item : kSpeedItems) items.append(Describe(item));
             return items;
         }},
        {"getCurrentSpeedItem",
         [&player] {
             float rate = 1;
             if (ICtrl* media = player.GetMediaCtrl()) media->GetPlayRate(&rate);
             const auto item = std::ranges::find(kSpeedItems, SpeedPercentOf(rate), &SpeedItem::value);
             return item == std::end(kSpeedItems) ? JsArgument() : JsArgument(Describe(*item));
         }},
        {"setSpeedValue",
         [&player](int percent) {
             if (const auto command = PlaySpeedCommandId(percent)) player.Execute(*command);
         }},
    });
}

}  // namespace

class PageBarPopups::Window final : public CPagePopupWnd {
public:
    Window(IPlayerWindow& player, const PageBar& bar, Type type)
        : CPagePopupWnd({.package = L"player-subwindow", .type = type, .saysWindowReady = true}, kLayouts[type - DANMU_SETTING]),
          m_player(player),
          m_bar(bar),
          m_type(type) {}

    // What follows the show command is between the two pages; only some get the value.
    void Show(int command, int a, int b, const JsValue& value = {}) {
        if (command != SW_HIDE && !m_player.GetView().onScreen) return;
        m_wanted = command != SW_HIDE;
        m_value = value;
        EnsurePage();
        WhenReady("show", [=, this] {
            ApplyShow(command, a, b, value);
            if (m_type == DANMU_SETTING && m_pWnd) NotifyClickDanmuSetting(L"open_setting_panel");
        });
    }
    // By the player itself, which is not reported.
    void Hide() {
        if (std::exchange(m_wanted, false)) WhenReady("show", [this, value = m_value] { ApplyShow(SW_HIDE, 0, 0, value); });
    }
    // The emoji and styles of a danmu, or the settings while a word is written there that is to be blocked.
    bool IsOfInput() const {
        return m_type == DANMU_EMOJI || m_type == DANMU_EFFECT ||
               (GetFocus() == m_hWnd && QueryFor<IYWEdit>(GetFocusedElement()));
    }
    void TellSpeed(float rate) { CallJsFunction("speedchanged", FormatSpeedText(SpeedPercentOf(rate))); }

private:
    void ApplyShow(int command, int a, int b, const JsValue& value) {
        const bool takesValue = m_type == DANMU_EMOJI || m_type == DANMU_EFFECT;
        takesValue ? CallJsFunction("show", command, a, b, value) : CallJsFunction("show", command, a, b);
        if (!m_pWnd) return;
        if (command != SW_HIDE) FollowBar();
        ShowWindow(command);
        if (ICtrl* media = m_player.GetMediaCtrl())
            media->SetPopupState(kLayouts[m_type - DANMU_SETTING].name, command != SW_HIDE);
    }

    // The bar moves between windows. Its owned window stays above it, also when the bar gets the focus.
    void FollowBar() {
        HWND bar = nullptr;
        if (IYWElement* frame = m_bar.GetPageFrame()) frame->GetHwnd(&bar);
        if (bar) SetOwner(bar);
    }

    void registerJavascriptInterface2(JsBridge& bridge) override {
        bridge.Add({
            {"move", [this](int left, int top, int right,
                            int bottom) { SetRect(FitOnScreen(PageBar::MakeRect(left, top, right, bottom))); }},
            {"visible", [this] { return IsWindowVisible(); }},
        });
        switch (m_type) {
            case DANMU_SETTING: return AddDanmuSettingNatives(bridge);
            case SPEED: bridge.Add({{"hide", [this] { Show(SW_HIDE, 0, 0); }}}); return AddSpeedNatives(bridge, m_player);
            case DANMU_EFFECT: bridge.Add({{"isNewDanmuEnable", [] { return business::IsNewDanmuEnable(); }}}); [[fallthrough]];
            case DANMU_EMOJI: bridge.Add({{"select", [] {}}});  // a choice goes through the value that came with "show"
        }
    }

    void OnPXPageLoaded(int) override {}  // these pages get no "show" but the bar's

    IPlayerWindow& m_player;
    const PageBar& m_bar;
    const Type m_type;
    JsValue m_value;        // of the last showing
    bool m_wanted = false;  // shown, or to be shown when its page is ready
};

PageBarPopups::PageBarPopups(IPlayerWindow& player, IBarPopups& bars, const PageBar& bar)
    : BarCompanion(bars), m_player(player), m_bar(bar) {}

PageBarPopups::~PageBarPopups() = default;

void PageBarPopups::AddNatives(JsBridge& barBridge) {
    const auto shows = [this](Type type) {
        return [this, type](int command, int a, int b, const JsValue& value) { Ensure(type).Show(command, a, b, value); };
    };
    const auto isVisible = [this](Type type) { return [this, type] { return IsVisible(type); }; };
    barBridge.Add({
        {"showDanmuSettingWindow", shows(DANMU_SETTING)},
        {"showDanmuEmojiWindow", shows(DANMU_EMOJI)},
        {"showDanmuEffectWindow", shows(DANMU_EFFECT)},
        {"showSpeedWindow", shows(SPEED)},
        {"isDanmuSettingWindowVisible", isVisible(DANMU_SETTING)},
        {"isDanmuEmojiWindowVisible", isVisible(DANMU_EMOJI)},
        {"isDanmuEffectWindowVisible", isVisible(DANMU_EFFECT)},
        {"isSpeedWindowVisible", isVisible(SPEED)},
    });
}

// A settings page may keep blocked words for the renderer, so it runs before anybody opens it.
void PageBarPopups::OnBarReady() {
    Ensure(DANMU_SETTING);
}

void PageBarPopups::OnPlaySpeedChanged(float rate) {
    if (m_windows.contains(SPEED)) m_windows[SPEED]->TellSpeed(rate);
}

PageBarPopups::Window& PageBarPopups::Ensure(Type type) {
    std::unique_ptr<Window>& window = m_windows[type];
    if (!window) {
        window = std::make_unique<Window>(m_player, m_bar, type);
        if (window->Create(m_player.GetHwnd()) && type == DANMU_SETTING) DanmuSettingHelper::Init();
    }
    return *window;
}

bool PageBarPopups::IsVisible(Type type) const {
    return m_windows.contains(type) && m_windows.at(type)->IsWindowVisible();
}

bool PageBarPopups::KeepsBarShown(BarSide side) const {
    return side == BarSide::Bottom &&
           std::ranges::any_of(m_windows, [](const auto& row) { return row.second->IsWindowVisible(); });
}

bool PageBarPopups::HasInputPopup(bool underCursor) const {
    return std::ranges::any_of(m_windows, [=](const auto& row) {
        return row.second->IsOfInput() && (underCursor ? row.second->IsUnderCursor() : row.second->IsWindowVisible());
    });
}

void PageBarPopups::CloseInputPopup() {
    for (const auto& [type, window] : m_windows)
        if (window->IsOfInput()) window->Hide();
}

void PageBarPopups::OnBarPopupsHidden(BarSide side) {
    if (side != BarSide::Bottom) return;
    for (const auto& [type, window] : m_windows) window->Hide();
}
