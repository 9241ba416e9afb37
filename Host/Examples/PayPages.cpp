// The web pages that the client lays over the player: the pay wall, the prompt for a live, and the score of a match.
#include "Client/Pages/WebPage.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/Stage.h"

namespace {

// Puts three web pages over the player, all made by one class that differs only in layout and
// optional size. AddPage ties an address to a factory for such a page. A scene then starts a
// video, sends the player a link that carries the encoded address, and takes the appearance of
// PageClose as the sign that the page is there. Each layout therefore needs one button of that
// name.
constexpr const wchar_t *kPayWallUrl = L"https://pay.example/vip", *kPromptUrl = L"https://pay.example/live",
                        *kScoreUrl = L"https://sport.example/score";

// clang-format off
constexpr ElementLayout Line(const wchar_t* text, double points, DWORD color) {
    return {.kind = Kind::Static, .anchor = Anchor::Center, .margin = {0, 0, 0, 16}, .text = text, .textColor = color, .font = {points}};
}

constexpr ElementLayout CloseButton(const wchar_t* text) {
    // The name is fixed because ClosablePage binds its click to it and the scenes wait for it;
    // only the label varies.
    return {.kind = Kind::Button, .name = L"PageClose", .anchor = Anchor::Center, .size = {140, 36}, .margin = {0, 8, 0, 0},
            .background = {.color = 0xFFE6C387, .corners = {18, 18}}, .text = text,
            .textColors = {0xFF4A3210, 0xFF000000, 0xFF4A3210}, .font = {10.5}, .cursor = L"hand"};
}

// The alpha of 0xE6 is 230 of 255, about 90 percent, so a little of the paused video shows
// through.
const ElementLayout kPayWall{.fillParent = true, .background = {.color = 0xE614141A}, .children = {
    {.kind = Kind::StackPanel, .anchor = Anchor::LeftCenterToRight, .children = {
        Line(L"开通VIP，观看完整视频", 16, 0xFFE6C387),
        Line(L"跳过广告 · 更高画质 · 新片抢先看", 10.5, 0xFFAAAAB4),
        CloseButton(L"暂不开通"),
    }},
}};

const ElementLayout kPrompt{.fillParent = true, .children = {
    {.kind = Kind::StackPanel, .anchor = Anchor::LeftCenterToRight, .children = {
        Line(L"本场直播需要购票观看", 14, 0xFF222228),
        Line(L"购票后可观看全程直播和回放", 10.5, 0xFF77777F),
        CloseButton(L"完成"),
    }},
}};

const ElementLayout kScore{.fillParent = true, .background = {.color = 0xFF10261C, .gradientTo = 0xFF0C1014}, .children = {
    {.kind = Kind::StackPanel, .anchor = Anchor::LeftCenterToRight, .children = {
        Line(L"下半场 67'", 10.5, 0xFF7FD6A0),
        Line(L"山城  2 : 1  海港", 24, 0xFFFFFFFF),
        CloseButton(L"返回直播"),
    }},
}};
// clang-format on

class ClosablePage final : public WebPage {
public:
    ClosablePage(const ElementLayout& layout, std::optional<SIZE> size) : WebPage(layout), m_size(size) {}

private:
    void OnOpen() override {
        OnClick(L"PageClose", [this] { Call(L"Close"); });
        // Only a page that was given a size asks for one, and it does so before the base class
        // opens it.
        if (m_size) Call(L"ChangeSize", m_size->cx, m_size->cy);
        WebPage::OnOpen();
    }

    const std::optional<SIZE> m_size;
};

void AddPage(const wchar_t* url, const ElementLayout& layout, std::optional<SIZE> size = {}) {
    // The layout is captured by reference and must outlive the registration, as the constants
    // above do; a temporary would leave the factory with a dangling reference. The size is copied.
    Standin::RegisterWebPage(url, [&layout, size] { return std::make_shared<ClosablePage>(layout, size); });
}

CString PayWallCommand() {
    // The page's address is a value inside another link, so it is encoded to keep its colon and
    // slashes from being read as part of the outer one. The parameter after it stays plain.
    return L"zelvan://openVipPaymask/vippaymaskurl=" + base::UrlEncode(kPayWallUrl) + L"&paymasktype=vod_pay_mask";
}

const AddToWorld world([] {
    // One call takes both hosts, parted by a comma. A page on a further host needs its host added
    // here.
    AddToWhiteList(L"pay.example,sport.example");
    Standin::SetAnswer(L"PayLinkLaunchText", PayWallCommand());
    AddPage(kPayWallUrl, kPayWall);
    // The prompt is the one page with a size of its own, 380 by 220; the other two leave it unset,
    // so no ChangeSize is called for them.
    AddPage(kPromptUrl, kPrompt, SIZE{380, 220});
    AddPage(kScoreUrl, kScore);
});

const AddScenes scenes{
    {"pay-mask", "the pay wall over a paused video",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         // CComBSTR makes the string that the COM call takes and frees it at the end of the
         // statement.
         stage.Model().OpenSSO(CComBSTR(PayWallCommand()));
         stage.WaitFor(L"PageClose");
         stage.Hover(stage.VideoPoint());
     }},
    {"store-edition", "the hint that stands in for the pay wall where the client may take no payments",
     [](Stage& stage) {
         // Both answers are set before the video starts, so they already hold when the pay link
         // arrives. The same link then leads to a dialog, which is why this scene waits for
         // staticContent and not for PageClose.
         Standin::SetAnswer(L"IsPortingAppPack", true);
         Standin::SetAnswer(L"CheckCertification", true);
         stage.Play(kFirstEpisode);
         stage.OpenModal([&] { stage.Model().OpenSSO(CComBSTR(PayWallCommand())); }, [&] { stage.WaitFor(L"staticContent"); });
     }},
    {"live-pay-prompt", "the dialog that asks for a ticket to a live",
     [](Stage& stage) {
         stage.Play(kLive);
         // The first function opens the dialog and the second waits for its content, so the wait
         // is kept apart from the call that opens it.
         stage.OpenModal(
             [&] { stage.Model().OpenSSO(CComBSTR(L"zelvan://openLivePayPrompt/url=" + base::UrlEncode(kPromptUrl))); },
             [&] { stage.WaitFor(L"PageClose"); });
     }},
    {"match-score", "the score of a match over its live",
     [](Stage& stage) {
         stage.Play(kLive);
         stage.Model().OpenSSO(CComBSTR(L"zelvan://openMatchScoreLiveDlg/match_score_live_url=" + base::UrlEncode(kScoreUrl) +
                                        L"&match_score_live_type=1"));
         stage.WaitFor(L"PageClose");
     }},
};

}  // namespace
