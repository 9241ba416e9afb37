// Writing danmu in the classic bar; the stars of the live and the pages for members.
#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/Control.h"
#include "Client/Viduvade/DanmuRenderer.h"
#include "Client/Viduvade/DanmukuController.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"

#include <json/value.h>

namespace {

// Gives the live its stars, as JSON in the player's common info, and the addresses of the members'
// pages.
const AddToWorld world([] {
    Json::Value info;
    for (const wchar_t* name : {L"林向导", L"阿依", L"老周", L"格桑", L"摄影师小陈", L"山顶气象站的值班员"}) {
        Json::Value& star = info["stars"].append({});
        star["name"] = ToUtf8(name);
        // The new star is already counted here, so the ids run from "1" to "6".
        star["id"] = std::to_string(info["stars"].size());
        star["pic"] = ToUtf8(PortraitUrl(name));
    }
    business::SetCommonInfo(L"live_star_latest", FromUtf8(business::GetStringFromJsonNode(info)).c_str());
    AddServerKey(L"URL_VIP_LEVEL_UP_PAGE", "https://vip.example/levels");
    AddServerKey(L"URL_MINIPAY_PAGE_NEW", "https://vip.example/join");
});

// Leaves the classic bar with its danmu input open. The scenes start here, so whatever must differ
// in the world has to be set before the call.
void OpenInput(Stage& stage, const wchar_t* launchText = kFirstEpisode) {
    stage.Play(launchText);
    if (!stage.IsShown(L"btnShowBulletEdit")) {  // on a small screen the right panel leaves no room
        // The slide button is waited for after the hover, and the second that follows gives the
        // panel time to make room.
        stage.Hover(L"PlayerContainer");
        stage.WaitFor(L"RightSlideButton");
        stage.Click(L"RightSlideButton");
        stage.Advance(1000);
    }
    stage.WaitFor(L"btnShowBulletEdit");
    stage.Click(L"btnShowBulletEdit");
}

// Ends only when the roles are there, so the callers can click roles and colours at once.
void OpenStyles(Stage& stage) {
    OpenInput(stage);
    stage.Click(L"btn_interaction");
    stage.WaitFor(L"role_column");
}

const AddScenes scenes{
    {"danmu-input", "a danmu with an emoji, a role and a colour has been sent and crosses the video",
     [](Stage& stage) {
         OpenStyles(stage);
         stage.Click(L"role_column_2");
         stage.Click(L"color_column_2");
         // Picking a role and a colour takes the focus elsewhere, so the input is clicked before
         // typing.
         stage.Click(L"edtBulletCurtain");
         stage.Type(L"山那边就是我家");
         stage.Click(L"btn_emoji");
         stage.Click(L"emoji_list_1");
         stage.Click(L"btn_sendmessage");
         stage.Advance(2500);
         // Other comments cross the video too, so only one marked as the user's own counts.
         stage.WaitUntil("the user's own danmu", [] {
             Standin::ComposeDesktop();
             return std::ranges::any_of(DanmuRenderer::Get().GetShown(), &DanmuRenderer::Shown::own);
         });
     },
     Variants::Classic},
    {"danmu-emoji", "the emoji picker over the danmu input",
     [](Stage& stage) {
         OpenInput(stage);
         stage.Type(L"真好看");
         stage.Click(L"btn_emoji");
         stage.Click(L"emoji_list_0");
         stage.Advance(300);
         stage.WaitFor(L"emoji_list");
     },
     Variants::Classic},
    {"danmu-style", "roles, colours and places for the next danmu; the new renderer offers no places",
     [](Stage& stage) {
         // Overrides the answer that the danmu world gives, and comes before the video plays; the
         // wait for btnShowTop below needs the places that the new renderer lacks.
         Standin::SetAnswer(L"IsNewDanmuEnable", false);
         OpenStyles(stage);
         stage.Click(L"color_column_1");
         stage.Click(L"vip_color_column_right");
         stage.Advance(2000);
         stage.WaitFor(L"btnShowTop");
     },
     Variants::Classic},
    {"danmu-vip-prompt", "a colour for members was clicked",
     [](Stage& stage) {
         // Logs in a user for whom no membership is given, so that clicking a members' colour
         // brings the prompt instead of choosing it.
         Standin::LogIn({.vuid = L"1000", .loginType = L"phone"});
         OpenStyles(stage);
         stage.Click(L"vip_color_column_0");
         stage.WaitFor(L"btnVipPrompt");
     },
     Variants::Classic},
    {"danmu-style-error", "the roles and colours could not be had",
     [](Stage& stage) {
         // Takes the data away before the input opens, so the style popup has nothing to load and
         // shows its error frame.
         Standin::SetDanmuStyleData(nullptr);
         OpenInput(stage);
         stage.Click(L"btn_interaction");
         stage.WaitFor(L"load_err_frm");
     },
     Variants::Classic},
    {"fan-mention", "the fan community's page puts a star into the danmu input, which lights up",
     [](Stage& stage) {
         OpenInput(stage, kLive);
         // The fan switch is enabled before the page's message arrives; the name in that message
         // is one of the stars set up above.
         Standin::FireCtrlEvent(MediaEvent::CommandEnabled, {static_cast<ULONG>(CommandId::FanDanmuSwitch), LONG{1}});
         stage.Notify(L"OnZuviFrameComment", LR"({"actorName": "阿依"})");
         stage.Advance(100);
         stage.WaitFor(L"frmZuviEdithalo");
     },
     Variants::Classic},
    {"live-stars", "\"@\" in the danmu input of a live lists its stars",
     [](Stage& stage) {
         OpenInput(stage, kLive);
         // Shift is held over both the key and the character, as "@" is Shift+2 on a US keyboard,
         // and released afterwards so that it does not stay down.
         Standin::SendKey(WM_KEYDOWN, VK_SHIFT);
         stage.Press('2');
         stage.Type(L"@");
         Standin::SendKey(WM_KEYUP, VK_SHIFT);
         stage.Advance(300);
         stage.WaitFor(L"starsFrame");
     },
     Variants::Classic},
};

}  // namespace
