#include "Src/YWZelvan/CtrlBar/danmuku/DanmuVipPromptFrame.h"

#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/LoginType.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuLook.h"

namespace {

struct VipPromptTexts {
    const wchar_t *title, *content, *button;
    const wchar_t *place, *click;  // in reports
};
constexpr VipPromptTexts kJoin{L"VIP会员尊享弹幕玩法", L"开通VIP会员，即可使用此弹幕权限", L"去开通", L"开通提示浮层",
                               L"点击提示开通中的开通按钮"};
constexpr VipPromptTexts kLevelUp{L"VIP等级%d以上才可以使用哦", L"升级到指定等级，即可以使用此弹幕特权", L"查看升级攻略",
                                  L"升级提示浮层", L"点击提示升级中升级按钮"};

constexpr DWORD kGold = 0xFFD6AB56;

// clang-format off
constexpr ElementLayout kPrompt{
    .name = L"frmVipPrompt", .fillParent = true, .children = {
        {.anchor = Anchor::TopCenter, .size = {364, 150}, .background = {.image = L"platformres:ctrlbar_btn\\player_setting\\top_bg@2x.jpg"}},
        {.kind = Kind::Button, .name = L"btnHide", .anchor = Anchor::TopRight, .margin = {0, 10, 10, 0},
         .images = {L"platformres:ctrlbar_btn\\player_setting\\hide.svg"}, .cursor = L"hand"},
        {.anchor = Anchor::BottomLeftToRight, .size = {0, 140}, .margin = {0, 0, 0, 35}, .children = {
            {.kind = Kind::Static, .name = L"staticTitle", .anchor = Anchor::TopCenter, .textColor = kGold, .font = {.points = 12, .weight = 600}},
            {.kind = Kind::Static, .name = L"staticContent", .anchor = Anchor::TopCenter, .margin = {0, 30, 0, 0}, .textColor = kGold},
            {.kind = Kind::Button, .name = L"btnVipPrompt", .anchor = Anchor::TopCenter, .margin = {0, 60, 0, 0},
             .textColors = {0xFFFFFFFF}, .font = {.points = 9, .weight = 600},
             .images = {L"platformres:ctrlbar_btn\\player_setting\\confirm-button-hover.svg"}, .cursor = L"hand"},
            {.anchor = Anchor::BottomLeftToRight, .size = {0, 1}, .margin = {10, 0, 10, 0}, .background = {.color = 0xFF4E4E58}},
        }},
        DanmuSettingsHint(20),
    }};
// clang-format on

void OpenMiniPayPage() {
    const CString login = GetUserLoginType();
    if (login != L"cz" && login != L"xj" && login != L"phone") return;
    const bool isNew = business::GetRemoteConfigBoolean(L"pc_enable_minipay_url_new", true);
    CString url = GetLiveServerUrl(isNew ? L"URL_MINIPAY_PAGE_NEW" : L"URL_MINIPAY_PAGE");
    url += L"?sourceType=openvip&aid=V0$$1:1$2:2000$4:205$11:2";
    base::FormUrlEncode(url);
    OpenZelvan(FormatText(L"zelvan://sso/minipayurl=%s&parent=player", url).c_str());
}

}  // namespace

void CDanmuVipPromptFrame::Create(IYWElement* parent, std::function<void()> onHide) {
    if (!CreateFromLayout(parent, kPrompt)) return;
    m_action.Attach(Get(), L"btnVipPrompt");
    m_action.WhenClicked([this] { OnBtnVipPromptClick(); });
    m_hide.Attach(Get(), L"btnHide");
    m_hide.WhenClicked(std::move(onHide));
}

void CDanmuVipPromptFrame::ShowPrompt(unsigned requiredLevel) {
    m_isMember = GetDanmuVipLevel() != 0;
    const VipPromptTexts& texts = m_isMember ? kLevelUp : kJoin;
    CQJYWStatic(Get(), L"staticTitle").SetText(m_isMember ? FormatText(texts.title, requiredLevel).c_str() : texts.title);
    CQJYWStatic(Get(), L"staticContent").SetText(texts.content);
    m_action.SetText(texts.button);
    ReportExposure(texts.place);
}

void CDanmuVipPromptFrame::OnBtnVipPromptClick() const {
    const VipPromptTexts& texts = m_isMember ? kLevelUp : kJoin;
    if (m_isMember)
        base::NavigateURL(AsOneArgument(GetLiveServerUrl(L"URL_VIP_LEVEL_UP_PAGE")));
    else
        OpenMiniPayPage();
    ReportDanmuClick(texts.click, texts.place);
}
