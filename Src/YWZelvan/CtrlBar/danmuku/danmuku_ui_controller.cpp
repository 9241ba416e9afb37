#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_ui_controller.h"

#include "Client/Mercato/CurrentVideo.h"
#include "Src/Include/DanmuDataMgr/DanmuSender.h"
#include "Src/Include/DanmuDataMgr/DanmukuController.h"
#include "Src/Include/Player/PlayerDanmu.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuLook.h"

namespace Danmuku::logic {

using namespace InterAction;

namespace {

const wchar_t* NameOfPosition(int position, const wchar_t* scroll, const wchar_t* top, const wchar_t* bottom) {
    return position == DANMU_TOP ? top : position == DANMU_BOTTOM ? bottom : scroll;
}

bool IsNamed(const RoleListItem& role) {
    return !role.roleId.empty() && !role.roleItemName.empty();
}

}  // namespace

danmuku_ui_controller::danmuku_ui_controller(ui::danmuku_emoji_selector_wnd::OnSelected onEmoji, OnRoleChanged onRoleChanged)
    : m_onRoleChanged(std::move(onRoleChanged)), m_emojiPicker(std::move(onEmoji)) {}

void danmuku_ui_controller::Init(IYWElement* emojiAnchor, IYWElement* styleAnchor) {
    m_renderer = GetDanmukuController();
    if (m_renderer) {
        m_renderer->SetStatusCallback(m_alive.Guard([this](unsigned, danmuku_status, danmuku_status now) {
            if (now == danmuku_status::loading) SetPopupsLoading();
        }));
        m_renderer->SetDataCallback(m_alive.Guard([this](unsigned, bool, const std::shared_ptr<InterActionData>& data) {
            ResetSendStyle();
            ApplyInterActionData(data);
        }));
    }
    m_history.LoadData();
    m_emojiPicker.SetAnchorElement(emojiAnchor);
    m_styleWindow.SetAnchorElement(styleAnchor);
}

void danmuku_ui_controller::ApplyInterActionData(const std::shared_ptr<InterActionData>& data) {
    const InterActionData offer = data ? *data : InterActionData();
    m_emojiData = offer.emojiData;
    m_emojiPicker.SetEmojiData(offer.emojiData);
    m_styleWindow.SetStyleData(offer.roleData, offer.colorData);
    const IPlayerWindow* const player = FindPlayerWindow();
    if (auto* const page = player ? player->Find<IBulletCurtainFrameCallback>() : nullptr) {
        page->OnDanmuEmojiData(offer.emojiData);
        page->OnDanmuEffectData(offer.colorData, offer.roleData);
    }
    // Who logs in later chooses for this video, too.
    const std::wstring cid = business::ZV_GetIDFromIAllVideoInfo(L"cid").Str();
    m_history.SetInterActionData(data);
    m_history.SetCurrentCid(cid);
    if (!data || !IsUserLoggedIn()) return;
    m_history.SetRestoring(true);
    m_styleWindow.SetCurrentStyle(m_history.GetSavedChoice(cid, GetDanmuVipLevel()));
    m_history.SetRestoring(false);
}

void danmuku_ui_controller::ResetSendStyle() {
    m_history.SaveData();
    m_style = {};
    m_styleWindow.ClearChoice();
    m_onRoleChanged(m_style.role);
}

void danmuku_ui_controller::SetPopupsLoading() {
    m_styleWindow.SetLoading();
    m_emojiPicker.SetLoading();
}

void danmuku_ui_controller::ShowPopup(ui::danmuku_popup_wnd& popup, bool show) {
    constexpr auto kFailed = ui::danmuku_popup_wnd::State::load_error;
    popup.Show(show);
    if (m_emojiPicker.GetState() == kFailed || m_styleWindow.GetState() == kFailed) {
        SetPopupsLoading();
        RefreshUserState();
    }
    if (show && &popup == &m_styleWindow) ReportExposure(kDanmuStyleFloat);
}

void danmuku_ui_controller::RefreshUserState() {
    if (!IsUserLoggedIn()) ResetSendStyle();
    if (!m_renderer) return;
    const DanmukuStatusRecord status = m_renderer->GetInterActionStatus();
    if (status.count > 0 && status.state != danmuku_status::ready) m_renderer->RequestInterActionData(GetDanmuVipLevel());
}

bool danmuku_ui_controller::IsEmojiCountAllowed(unsigned count) const {
    return !m_emojiData ||
           count <= static_cast<unsigned>(IsUserVip() ? m_emojiData->vipLimitedNum : m_emojiData->normalLimitedNum);
}

void danmuku_ui_controller::OnRoleSelected(bool selected, const RoleListItem& role) {
    m_style.role = selected ? role : RoleListItem();
    m_history.OnRoleSelected(selected, role);
    m_onRoleChanged(m_style.role);
    if (selected) ReportDanmuClick(L"选择弹幕挂件", kDanmuStyleFloat);
}

void danmuku_ui_controller::OnColorSelected(bool selected, const ColorDataItem& color) {
    m_style.color = selected ? color : ColorDataItem();
    m_history.OnColorSelected(selected, color);
    if (selected) ReportDanmuClick(color.requireVipDegree.vipDegreeLevel ? L"选择会员炫彩" : L"选择普通颜色", kDanmuStyleFloat);
}

void danmuku_ui_controller::OnSendPosSelected(DanmuPosition position) {
    m_style.position = position;
    m_history.OnSendPosSelected(position);
    ReportDanmuClick(NameOfPosition(position, L"选择滚动位置", L"选择顶部位置", L"选择底部位置"), kDanmuStyleFloat);
}

DanmuSendStyle danmuku_ui_controller::Compose(const std::wstring& text, int playTime) const {
    DanmuSendStyle danmu = m_style;
    if (!m_roleAllowed) danmu.role = {};
    danmu.text = IsNamed(danmu.role) && danmu.role.roleType == 1 ? danmu.role.roleItemName + L" : " + text : text;
    danmu.vipLevel = GetDanmuVipLevel();
    danmu.playTime = playTime;
    return danmu;
}

void danmuku_ui_controller::SendLiveDanmu(ICtrl& media, const std::wstring& text) const {
    ::SendLiveDanmu(&media, Compose(text, 0));
}

void danmuku_ui_controller::SendVodDanmu(const std::wstring& vid, const std::wstring& cid, const std::wstring& text,
                                         int playTime) const {
    const DanmuSendStyle danmu = Compose(text, playTime);
    if (m_renderer) m_renderer->SendVodDanmu(vid, cid, danmu);
    ReportDanmuClick(NameOfPosition(danmu.position, L"发送滚动弹幕", L"发送顶部弹幕", L"发送底部弹幕"));
    if (IsNamed(danmu.role)) ReportDanmuClick(L"发送样式为弹幕挂件");
    if (danmu.color.requireVipDegree.vipDegreeLevel)
        ReportDanmuClick(L"发送样式为会员炫彩弹幕");
    else if (!danmu.color.colorId.empty())
        ReportDanmuClick(L"发送样式为普通彩色弹幕");
}

}  // namespace Danmuku::logic
