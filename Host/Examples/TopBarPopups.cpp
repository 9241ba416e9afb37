// What opens under the buttons of the top bar, with the pages and the fan board that it needs.
#include "Host/Examples/TopBarPopups.h"

#include "Client/LQDataPlugin/AccessorAccess.h"
#include "Client/LQDataPlugin/UnionInfo.h"
#include "Client/Pages/WebPage.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"

namespace {

// clang-format off
constexpr ElementLayout Line(LONG top, const wchar_t* text, DWORD color, double points) {
    // Width and height follow the text, so top alone places a line, and it stays centred whatever
    // its length.
    return {.kind = Kind::Static, .anchor = Anchor::TopCenter, .margin = {0, top, 0, 0}, .autoWidth = true, .autoHeight = true,
            .text = text, .textColor = color, .font = {points}};
}
// The name has to be the one that AddPage gets for the same page, because SmallPage attaches the
// click by it.
constexpr ElementLayout Done(const wchar_t* name, const wchar_t* text) {
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::BottomCenter, .size = {132, 32}, .margin = {0, 0, 0, 24},
            .background = {.color = kAccent, .corners = {16, 16}}, .text = text, .textColors = {0xFFFFFFFF, 0xFFFFFFFF, 0xCCFFFFFF}, .cursor = L"hand"};
}

constexpr ElementLayout kSharePage{.name = L"SharePage", .fillParent = true, .background = {.color = 0xFFFFFFFF}, .children = {
    Line(34, L"分享给朋友", 0xFF222222, 14),
    Line(72, L"把这一集的链接发给想一起看的人", 0xFF75757F, 10),
    Done(L"btnShareDone", L"完成"),
}};
// It has no button, so AddPage gets none for it and SmallPage attaches no click.
constexpr ElementLayout kPhonePage{.name = L"PhoneWatchPage", .fillParent = true, .children = {
    Line(56, L"用手机接着看", kText, 14),
    Line(98, L"在手机上登录同一个账号，从这里继续", 0xFF9A9AA5, 10),
}};
constexpr ElementLayout kCouponPage{.name = L"CouponPage", .fillParent = true, .background = {.color = 0xFF2E2E36}, .children = {
    Line(40, L"赠送观影券", kText, 14),
    Line(80, L"请同好们看这部影片", 0xFF9A9AA5, 10),
    Done(L"btnCouponDone", L"赠送"),
}};
// clang-format on

// It says that it is ready, and its button closes it.
class SmallPage final : public WebPage {
public:
    SmallPage(const ElementLayout& layout, const wchar_t* button) : WebPage(layout), m_button(button) {}

private:
    void OnOpen() override {
        // The click is attached before the base class opens the page, so the button is ready when
        // that runs.
        if (m_button) OnClick(m_button, [this] { Call(L"Close"); });
        WebPage::OnOpen();
    }

    // This is a pointer and no copy, so the name has to outlive the page, as the literals below
    // do.
    const wchar_t* const m_button;
};

void AddPage(const wchar_t* key, const std::string& address, const ElementLayout& layout, const wchar_t* button = nullptr) {
    AddServerKey(key, address);
    // The key keeps the whole address, but the page is registered under the part before the query:
    // video?cid=%s and so on becomes video. Without a question mark find gives npos, and the
    // address is taken whole. The factory holds the layout by reference and can run after AddPage
    // has returned, so the layout must have static lifetime and not be a temporary.
    Standin::RegisterWebPage(FromUtf8(address.substr(0, address.find('?'))).c_str(),
                             [&layout, button] { return std::make_shared<SmallPage>(layout, button); });
}

const AddToWorld world([] {
    AddToWhiteList(L"share.example");
    AddPage(L"URL_SHARE_DLG", "https://share.example/video?cid=%s&vid=%s&pid=%s&kind=%d&from=%s", kSharePage, L"btnShareDone");
    AddPage(L"URL_PHONE_WATCH_DLG", "https://share.example/phone", kPhonePage);
    AddPage(L"CGI_GIVE_USER_COUPON2", "https://share.example/coupon?board=%s&picture=%s", kCouponPage, L"btnCouponDone");
    AddServerKey(L"CGI_KLOOP_INFO", "https://union.example/board?id=%s");
    // The id board1 ties this board to the film below, and the vid snowline ties the film to
    // kFilmWithFanBoard, so they change together.
    Standin::SetUnionInfo({.id = L"board1", .texts = {{"new_pic_hz", CoverUrl(L"雪线")}}});
    Standin::AddVideo({.vid = L"snowline", .title = L"雪线", .fanBoardId = L"board1"});
});

auto HoverScene(const wchar_t* video, const wchar_t* button, const wchar_t* subject) {
    // The texts are captured as pointers, so they must be literals or constants. Each wait comes
    // before the step that needs its result: the mouse cannot go to the button until the button is
    // there.
    return [=](Stage& stage) {
        stage.Play(video);
        stage.Hover(stage.VideoPoint());
        stage.WaitFor(button);
        stage.Hover(button);
        stage.WaitFor(subject);
    };
}

const AddScenes scenes{
    {"more", "feedback and complaints", HoverScene(kFirstEpisode, L"Btn_More", L"report")},
    {"share", "the share page under its button", HoverScene(kFirstEpisode, L"Btn_Share", L"SharePage")},
    {"watch-on-phone", "the page that hands the video to a phone",
     HoverScene(kFirstEpisode, L"Btn_PhoneWatch", L"PhoneWatchPage"), Variants::Classic},
    {"coupon", "the coupon page of a video with a fan board", HoverScene(kFilmWithFanBoard, L"Btn_GiveCoupon", L"CouponPage"),
     Variants::Classic},
    {"share-tip", "the bubble after the play has gone on to the next episode",
     [](Stage& stage) {
         // The first episode lasts 2700 seconds, so the text ends in start=2699 and the play has
         // one second left before the next episode.
         stage.Play(FormatText(L"%s&start=%d", kFirstEpisode, GetEpisodes()[0].duration - 1));
         stage.WaitFor(L"ShareDlgTips");
     },
     Variants::Classic},
    {"full-screen-ad", "the golden offer in the top bar of the full screen",
     [](Stage& stage) {
         // The offer is set before the play starts. The address inside its action is
         // percent-encoded, %3A for the colon and %2F for a slash, which keeps it apart from the
         // text around it.
         Standin::SetAccessorAccess(
             {.text = L"会员首月特惠", .action = L"zelvan://sso/pay=1&minipayurl=https%3A%2F%2Fpay.example%2F"});
         stage.Play(kFirstEpisode);
         stage.Click(L"btnFullScreen");
         stage.Hover(stage.VideoPoint());
         stage.WaitFor(L"staticFullScreenTopRightAd");
     },
     Variants::Classic},
};

}  // namespace
