// A live room with gifts: the page that offers them and the page that shows their effects.
#include "Client/Larder/LiveDetail.h"
#include "Client/Pages/WebPage.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Stage.h"

namespace {

// Lays two web pages over a live, one with gift buttons and one that announces each gift sent. The
// two classes hold no reference to each other: a click in the gift page calls NotifyObservers with
// kGiftSent, and the effect page, which adds itself as an observer of that name when it opens,
// turns the notice into a line of text. Visibility goes through showH5 and hideH5 in both. The
// world block binds the pages to their addresses, and the scene plays the live and opens the gift
// panel with a click.
constexpr const wchar_t *kConcertId = L"concert", *kGiftSent = L"ExampleGiftSent";
constexpr UINT kNoticeMs = 5000;

// clang-format off
constexpr ElementLayout GiftButton(const wchar_t* name) {
    // The name doubles as the label, so GiftPage can bind a click with the very text that the
    // button shows. A gift renamed here must be renamed in the loop of OnOpen too.
    return {.kind = Kind::Button, .name = name, .size = {76, 32}, .margin = {8, 0, 0, 0},
            .background = {.color = 0xFFE8548C, .corners = {16, 16}}, .text = name,
            .textColors = {0xFFFFFFFF, 0xFFFFE8A0, 0xFFDDDDDD}, .cursor = L"hand"};
}

// Each button takes 8 + 76 = 84, so three end at 8 + 252 = 260 and leave 16 of the 276 free on the
// right, as much as the 8 + 8 on the left. A fourth gift needs a wider panel.
const ElementLayout kGifts{.fillParent = true, .children = {
    {.name = L"GiftPanel", .anchor = Anchor::BottomRight, .size = {276, 96}, .background = {.color = 0xE61F1F26, .corners = {8, 8}}, .children = {
        {.kind = Kind::Static, .position = {16, 12}, .text = L"为喜欢的歌手助力", .textColor = kText, .font = {10.5}},
        {.kind = Kind::Button, .name = L"GiftPanelClose", .anchor = Anchor::TopRight, .size = {16, 16}, .margin = {0, 12, 12, 0},
         .images = {L"platformres:Common\\web_close.svg"}, .cursor = L"hand"},
        {.kind = Kind::StackPanel, .position = {8, 48}, .orientation = Orientation::Horizontal, .children = {
            GiftButton(L"鲜花"), GiftButton(L"荧光棒"), GiftButton(L"烟花"),
        }},
    }},
}};

const ElementLayout kEffects{.fillParent = true, .children = {
    {.name = L"GiftNotice", .anchor = Anchor::BottomRight, .size = {220, 28}, .background = {.color = 0xCCB0306A, .corners = {14, 14}}, .children = {
        {.kind = Kind::Static, .name = L"GiftEffect", .anchor = Anchor::Center, .textColor = 0xFFFFFFFF},
    }},
}};
// clang-format on

class GiftPage final : public WebPage {
public:
    GiftPage() : WebPage(kGifts) {}

private:
    void OnOpen() override {
        // The pointer is captured by value and points to a string literal, so it is still valid
        // when a click comes long after the loop.
        for (const wchar_t* gift : {L"鲜花", L"荧光棒", L"烟花"})
            OnClick(gift, [this, gift] { Call(L"NotifyObservers", kGiftSent, gift, false); });
        // Closing goes through Show so that m_shown follows; otherwise the next click on the
        // entrance button would hide a panel that is already hidden.
        OnClick(L"GiftPanelClose", [this] { Show(false); });
        WebPage::OnOpen();
        Call(L"AddObserver", L"onGiftEntranceButtonClick");
        Call(L"showGiftEntranceButton");
    }
    // The check for an empty notice must come first, as notice[0] is read right after it.
    void OnFunction(const CString&, const std::vector<CString>& notice) override {
        if (!notice.empty() && notice[0] == L"onGiftEntranceButtonClick") Show(!m_shown);
    }
    void Show(bool show) {
        m_shown = show;
        Call(show ? L"showH5" : L"hideH5");
    }

    bool m_shown = false;
};

class EffectPage final : public WebPage {
public:
    EffectPage() : WebPage(kEffects) {}

private:
    void OnOpen() override {
        WebPage::OnOpen();
        for (const wchar_t* name : {L"onGiftEffectSwitchStateChange", kGiftSent}) Call(L"AddObserver", name);
        // The handler below takes "2" as on, so the switch starts in the state that the showH5
        // after it brings about.
        Call(L"showGiftEffectSwitchButton", L"2");
        Call(L"showH5");
        ShowNotice(L"山间来客 送出了 鲜花");
    }
    // A notice needs a name and a value, since both branches read notice[1].
    void OnFunction(const CString&, const std::vector<CString>& notice) override {
        if (notice.size() < 2) return;
        if (notice[0] == kGiftSent) ShowNotice(L"你 送出了 " + notice[1]);
        if (notice[0] == L"onGiftEffectSwitchStateChange") Call(notice[1] == L"2" ? L"showH5" : L"hideH5");
    }
    void ShowNotice(const CString& text) {
        SetText(L"GiftEffect", text);
        SetHidden(L"GiftNotice", false);
        // Only the timer of the latest notice may hide it. With notices at 0 s and 3 s, the timer
        // at 5 s holds turn 1 while m_noticeTurn is 2 and does nothing; the one at 8 s holds 2 and
        // hides the notice.
        After(kNoticeMs, [this, turn = ++m_noticeTurn] {
            if (turn == m_noticeTurn) SetHidden(L"GiftNotice", true);
        });
    }

    unsigned m_noticeTurn = 0;
};

const AddToWorld world([] {
    AddToWhiteList(L"fans.example");
    // The addresses under these keys must equal the ones registered below, or the client would ask
    // for a page that has no class.
    AddServerKey(L"URL_BOOSTLY", "https://fans.example/gifts");
    AddServerKey(L"URL_BOOSTLY_EFFECT", "https://fans.example/effects");
    Standin::RegisterWebPage<GiftPage>(L"https://fans.example/gifts");
    Standin::RegisterWebPage<EffectPage>(L"https://fans.example/effects");
    Standin::AddVideo({.pid = kConcertId, .title = L"山谷音乐会"});
    Standin::SetLiveDetail(kConcertId, {.fanSupport = true, .pid = kConcertId, .pageUrl = L"https://fans.example/concert"});
});

const AddScenes scenes{
    {"fan-support", "gifts and their effects over a live",
     [](Stage& stage) {
         Standin::SetAnswer(L"LoadBoostlyWnd", true);
         Standin::SetAnswer(L"IsUseWebView2", true);
         stage.Play(L"zelvan://sso/pid=concert&command=11201");  // maximised, as the pages need a large video
         stage.Notify(L"ShowRightPanel", L"0");
         stage.WaitFor(L"Btn_Boostly");
         stage.Click(L"Btn_Boostly");
         stage.WaitFor(L"GiftPanel");
     },
     Variants::Classic},
};

}  // namespace
