#include "Src/YWZelvan/CtrlBar/BulletCurtainFrame.h"

#include "Client/Keyway/Login.h"
#include "Client/Mercato/Danmu.h"
#include "Client/Userbox/UserData.h"
#include "Client/YW/Framework.h"
#include "Client/YW/RichEditObjects.h"
#include "Src/Include/DanmuDataMgr/DanmuSender.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/PlugInAds.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuLook.h"
#include "Windows/Graphics.h"
#include "Windows/Messages.h"

namespace {

constexpr UINT kLeaveCheckMs = 1500, kTipMs = 1400, kHaloMs = 200;
constexpr int kCountdownSeconds = 5, kPointerLeft = 0x200, kMentionGap = 5, kRoundEnd = 7;
constexpr DWORD kSendAction = 235;
constexpr FontLayout kEditFont{9, L"微软雅黑"};
constexpr const wchar_t* kTooManyEmoji = L"表情数量已经达到单条弹幕发送上限了~";

#define CTRLBAR(file) L"platformres:ctrlbar_btn\\" file
// clang-format off
constexpr FaceImages kSend{CTRLBAR(L"btn_send_barrage_normal.svg"), CTRLBAR(L"btn_send_barrage_hover.svg"), CTRLBAR(L"btn_send_barrage_click.svg")},
    kZuviSend{CTRLBAR(L"btn_send_barrage_normal.svg"), CTRLBAR(L"btn_zuvi_send_barrage_hover.svg"), CTRLBAR(L"btn_zuvi_send_barrage_click.svg")};

constexpr ElementLayout kBulletCurtain{
    .name = L"frmBulletCurtain", .fillParent = true, .hidden = true, .children = {
        {.name = L"frmZuviEdithalo", .fillParent = true, .background = {.image = CTRLBAR(L"zuvi_edit_frame.gft")}, .opacity = 0},
        {.margin = {0, 6, 0, 6}, .fillParent = true, .background = {.image = CTRLBAR(L"edit_bullet_white.gft")}, .children = {
            {.kind = Kind::StackPanel, .name = L"stackpanelEdit", .padding = {35, 0, 0, 0},
             .fillParent = true, .orientation = Orientation::Horizontal, .children = {
                {.fillParent = true, .children = {
                    {.kind = Kind::StackPanel, .name = L"edit_area", .fillParent = true, .orientation = Orientation::Horizontal, .children = {
                        {.name = L"role_danmu_area", .anchor = Anchor::TopLeftToBottom, .autoWidth = true},
                        {.kind = Kind::RichEdit, .name = L"edtBulletCurtain", .margin = {0, 2, 0, 2}, .fillParent = true,
                         .textColor = kDanmuCaptionColor, .font = kEditFont},
                    }},
                }},
                {.kind = Kind::Button, .name = L"btn_emoji", .anchor = Anchor::Center, .margin = {10, 0, 0, 0},
                 .images = {DANMU_PICTURE(L"emoji_nor.svg"), DANMU_PICTURE(L"emoji_hover.svg"), DANMU_PICTURE(L"emoji_hover.svg")}, .cursor = L"hand"},
                {.kind = Kind::Button, .name = L"btn_interaction", .anchor = Anchor::Center, .margin = {10, 0, 0, 0},
                 .images = {DANMU_PICTURE(L"interaction_normal.svg"), DANMU_PICTURE(L"interaction_hover.svg"), DANMU_PICTURE(L"interaction_hover.svg")},
                 .cursor = L"hand"},
                {.kind = Kind::Button, .name = L"btn_sendmessage", .anchor = Anchor::Center, .margin = {10, 0, 0, 0},
                 .text = L"发表", .textColors = {0xFFFFFFFF}, .cursor = L"hand"},
            }},
            // A long tip reaches over the buttons.
            {.kind = Kind::Static, .name = L"emoji_tip", .anchor = Anchor::LeftCenter, .size = {0, 24}, .margin = {35, 0, 0, 0},
             .background = {.color = 0xFF26262E}, .textColor = kDanmuNoteColor,
             .font = {9, L"Tahoma"}, .endEllipsis = true, .hidden = true, .mouseTransparent = true},
        }},
    }};
// clang-format on
#undef CTRLBAR

// Pixels.
SIZE MeasureDanmuText(const CString& text) {
    const float pixels = static_cast<float>(kEditFont.points * 96 / 72) * Util::YW::DPI::GetDPIScale();
    return MeasureText({.face = kEditFont.face, .pixels = pixels}, text, text.GetLength());
}

bool IsBlank(CString text) {
    return text.Trim().IsEmpty();
}

// Whoever is not logged in is asked to.
bool RequireLogin() {
    if (IsUserLoggedIn()) return true;
    OpenZelvan(L"zelvan://sso/login=1&parent=player");
    return false;
}

}  // namespace

CBulletCurtainFrame::CBulletCurtainFrame(CComPtr<ICtrl> mediaCtrl)
    : m_mediaCtrl(std::move(mediaCtrl)),
      m_controller([this](const auto& emoji) { InsertEmoji(CString(emoji.emojiName)); },
                   [this](const auto& role) { OnRoleChanged(role); }),
      m_stars([this](const CString& name) { InsertMention(name); }, [this] { CheckStarsLeave(); }),
      m_hasCountdown(GetConfigInt(L"NEWUSER", L"DanmukuTest", 0) != 1) {
    m_hub.On(L"OnZuviFrameComment", [this](const CString& text) {
        if (const auto comment = ParseJson(text)) InsertMention(JsonText(*comment, "actorName"));
    });
    m_hub.On(L"SetInfo_OnDanmuLikeNotify",
             [] { ReportClickExposure(L"player", L"player", L"显示区域内", L"点赞弹幕", kClickEvent, kDanmuEditBox); });
}

void CBulletCurtainFrame::Init(IYWElement* parent) {
    if (Get() || !CreateFromLayout(parent, kBulletCurtain)) return;
    m_halo.Attach(Get(), L"frmZuviEdithalo");
    m_editArea.Attach(Get(), L"edit_area");
    m_roleArea.Attach(Get(), L"role_danmu_area");
    m_roleArea.ListenToMessage(YWM_LBUTTONDOWN, [this](const tagBaseArg&) {  // it looks like the beginning of the text
        m_edit.SetFocus();
        return false;
    });
    m_tip.Attach(Get(), L"emoji_tip");
    m_send.Attach(Get(), L"btn_sendmessage", [this] {
        if (OnSendClick()) ReportDanmuClick(L"点击发布弹幕");
    });
    AttachPopup(m_emoji, L"btn_emoji", m_style);
    AttachPopup(m_style, L"btn_interaction", m_emoji);
    ListenToEditBox();
    Listen(YWE_MOUSELEAVE, [this] { CheckStarsLeave(); });
    ListenToMessage(YWM_HIDDENCHANGED, [this](const tagBaseArg&) {
        if (IsShown()) return false;
        HideDanmuPopups();
        return false;
    });
    UpdateLook();

    DispEventAdvise(CreateSibling<ILogin>(), L"CBulletCurtainFrame::CZelvanAppLoginEvent");
    m_controller.Init(m_emoji.button.Get(), m_style.button.Get());
}

void CBulletCurtainFrame::ListenToEditBox() {
    if (!m_edit.Attach(Get(), L"edtBulletCurtain")) return;
    m_edit.Get()->SetOleCallback(MakeCounted<CRichEditOleCallback>(m_edit.Get()));
    m_edit.Get()->SetHintColor(kDanmuNoteColor);
    m_edit.ListenWithData(YWE_EDITKEYDOWN, [this](IQKData* data) { OnKeyDown(GetEventInt(data, L"key")); });
    m_edit.Listen(YWE_EDITCHANGED, [this] {
        if (m_controller.IsEmojiCountAllowed(CountObjects())) return;
        ShowTip(kTooManyEmoji);
        m_edit.SetText(L"");
    });
    m_edit.ListenWithData(YWE_EDITPOINTER, [this](IQKData* data) {
        if (GetEventInt(data, L"dwNotify") != kPointerLeft || IsHovered()) return;
        CheckLeave(m_emoji);
        CheckLeave(m_style);
    });
}

void CBulletCurtainFrame::Show(bool show) {
    SetHidden(!show);
    if (show) m_edit.SetFocus();
}

// Looks.

void CBulletCurtainFrame::SetZuviMode(bool on) {
    m_zuviMode = on;
    SetStyleButtonsHidden(m_styleButtonsHidden);
}

void CBulletCurtainFrame::SetStyleButtonsHidden(bool hidden) {
    m_styleButtonsHidden = hidden || m_zuviMode;
    m_controller.AllowRole(!m_styleButtonsHidden);
    UpdateLook();
}

void CBulletCurtainFrame::FollowWidth(LONG width) {
    if (std::exchange(m_width, width) != width) UpdateLook();
}

void CBulletCurtainFrame::OnRoleChanged(const Danmuku::InterAction::RoleListItem& role) {
    m_roleHeader.SetRole(m_roleArea.Get(), role);
    m_roleHint = role.roleDefaultDanmu;
    UpdateLook();
}

void CBulletCurtainFrame::UpdateLook() {
    m_send.SetImages(m_zuviMode ? kZuviSend : kSend);
    const bool asRole = !m_styleButtonsHidden && !m_roleHint.empty();
    m_edit.SetHintText(m_zuviMode ? L"一起来聊天吧" : asRole ? m_roleHint.c_str() : L"一起来吐槽吧");
    m_emoji.button.SetHidden(m_styleButtonsHidden);
    m_style.button.SetHidden(m_styleButtonsHidden);
    m_roleArea.SetHidden(m_styleButtonsHidden || m_width < kLeastWidthForRole);
    m_roleHeader.AllowName(m_width >= kLeastWidthForRoleName);
}

// It takes the place of the edit box for a moment.
void CBulletCurtainFrame::ShowTip(const wchar_t* text) {
    const auto show = [this](bool shown) {
        m_tip.SetHidden(!shown);
        m_editArea.SetOpacity(shown ? 0 : 255);                                  // the keys stay with it
        for (CQJYWButton* button : {&m_emoji.button, &m_style.button, &m_send})  // none stays half covered
            button->SetOpacity(shown && button->GetScreenRect().left < m_tip.GetScreenRect().right ? 0 : 255);
    };
    m_tip.SetSizeBound(m_width - m_tip.GetMargin().left - kRoundEnd, 0);
    m_tip.SetText(text);
    show(true);
    m_tipTimer.Start(kTipMs, [show] { show(false); });
}

void CBulletCurtainFrame::FlashHalo() {
    m_haloTimer.Stop();
    m_haloFade.Fade(m_halo.Get(), m_halo.GetOpacity(), 255, CYWAnimation::kDefaultSteps,
                    [this] { m_haloTimer.Start(kHaloMs, [this] { m_haloFade.Fade(m_halo.Get(), m_halo.GetOpacity(), 0); }); });
}

// Writing.

int CBulletCurtainFrame::CountObjects() const {
    return CountRichEditChar(m_edit.Get(), kObjectCharacter);
}

void CBulletCurtainFrame::OnKeyDown(int key) {
    if (m_stars.IsWindowVisible()) {
        m_stars.OnKeyDown(key);
    } else if (key == VK_RETURN) {
        OnSendClick();
        m_hub.Notify(L"COrvionCtrlFrame::FocusStartButtonOrStopButton");
    }
    const bool typesAt = key != VK_RETURN && GetAsyncKeyState(VK_SHIFT) < 0 && GetAsyncKeyState('2') < 0;
    if (typesAt && !RichEditHasChar(m_edit.Get(), kObjectCharacter)) ShowStarsInfo();
}

void CBulletCurtainFrame::ShowStarsInfo() {
    RECT caret;
    m_edit.Get()->GetCaretRect(&caret);
    m_stars.ShowInfo({caret.right + 10, caret.top});
}

void CBulletCurtainFrame::InsertEmoji(const CString& code) {
    if (!IsBlank(m_edit.GetText()) && !m_controller.IsEmojiCountAllowed(CountObjects() + 1)) return ShowTip(kTooManyEmoji);
    const SIZE size = MeasureDanmuText(code);
    InsertCodeObjectSized(m_edit.Get(), size.cx, size.cy, code);
}

void CBulletCurtainFrame::CheckStarsLeave() {
    if (!IsHovered()) m_stars.Hide();
}

// A danmu mentions one star, and has no emoji before that.
void CBulletCurtainFrame::InsertMention(const CString& name) {
    if (!m_edit.Get()) return;
    if (CountObjects() > 0) m_edit.SetText(L"");
    if (m_zuviMode) FlashHalo();

    // The "@" that has opened the list makes way.
    int caret = 0;
    m_edit.Get()->GetSelectionStart(&caret);
    const CString text = m_edit.GetText();
    const bool followsAt = text.Left(caret).Str().ends_with(L'@');
    if (followsAt) m_edit.SetText(text.Left(caret - 1));

    const CString mention = L"@" + name;
    const SIZE size = MeasureDanmuText(mention);
    InsertTextOleObject(m_edit.Get(), size.cx + kMentionGap, size.cy, mention);
    if (followsAt && caret < text.GetLength()) m_edit.Get()->InsertText(text.Mid(caret), TRUE);
}

void CBulletCurtainFrame::OnLoginApp(ULONG status) {
    if (status != ILogin::kLoggedOut) return;
    m_edit.SetText(L"");
    m_controller.RefreshUserState();
}

// The two popups.

void CBulletCurtainFrame::AttachPopup(Popup& popup, const wchar_t* button, Popup& other) {
    popup.button.Attach(Get(), button);
    popup.button.ListenToMessage(YWM_LBUTTONUP, [this, &popup, &other](const tagBaseArg&) {
        OpenPopup(popup, other);
        return false;
    });
    popup.button.Listen(YWE_MOUSELEAVE, [this, &popup] { CheckLeave(popup); });
}

void CBulletCurtainFrame::OpenPopup(Popup& popup, Popup& other) {
    if (!RequireLogin()) return;
    m_edit.SetFocus();
    m_controller.ShowPopup(popup.window, true);
    popup.leaveCheck.Repeat(kLeaveCheckMs, [this, &popup] { CheckLeave(popup); });
    ClosePopup(other);
    ReportDanmuClick(popup.report);
}

void CBulletCurtainFrame::ClosePopup(Popup& popup) {
    if (!popup.leaveCheck.IsRunning()) return;
    popup.leaveCheck.Stop();
    m_controller.ShowPopup(popup.window, false);
    if (m_mediaCtrl) m_mediaCtrl->SetPopupState(kPopupState, FALSE);
}

void CBulletCurtainFrame::CheckLeave(Popup& popup) {
    if (!popup.window.IsHovered()) return ClosePopup(popup);
    if (m_mediaCtrl && popup.leaveCheck.IsRunning()) m_mediaCtrl->SetPopupState(kPopupState, TRUE);
}

void CBulletCurtainFrame::HideDanmuPopups() {
    for (Popup* popup : {&m_emoji, &m_style}) ClosePopup(*popup);
    m_stars.Hide();
}

bool CBulletCurtainFrame::HasDanmuPopup(bool underCursor) const {
    const auto isMeant = [=](const auto& window) { return underCursor ? window.IsUnderCursor() : window.IsWindowVisible(); };
    return isMeant(m_emoji.window) || isMeant(m_style.window) || isMeant(m_stars);
}

// Sending.

void CBulletCurtainFrame::UpdateSendButton() {
    m_send.Enable(!m_disabledByAd && m_countdown == 0);
}

bool CBulletCurtainFrame::OnSendClick() {
    if (!m_mediaCtrl || !GetSharedSibling<IUserData>() || !RequireLogin()) return false;
    if (m_send.IsEnabled()) SendDanmu();
    return true;
}

void CBulletCurtainFrame::SendDanmu() {
    business::ReportDanmuPublish();
    const CString typed = m_edit.GetText();
    if (IsBlank(typed)) return;
    const RichEditContent content = GetRichEditTextWithCodes(m_edit.Get(), 0, typed.GetLength());
    if (content.isOnlyObjects) return ShowTip(L"不能单纯发表情弹幕哦~");

    HandToRenderer(content.text.Str());
    if (IPlayerWindow* const player = FindPlayerWindow()) player->EndWriting();
    if (content.objects > 0) ReportDanmuClick(L"发送内容中带有表情");
    m_edit.SetText(L"");
    if (m_hasCountdown) {
        ShowCountdown(kCountdownSeconds);
        m_countdownTimer.Repeat(1000, [this] { ShowCountdown(m_countdown - 1); });
    }
    ReportActionId(kSendAction);
    ReportPlayControlClick(L"发布弹幕");
}

void CBulletCurtainFrame::HandToRenderer(const std::wstring& text) {
    LONG playType = PLAYTYPE_NONE;
    m_mediaCtrl->GetPlayType(&playType);
    if (playType == PLAYTYPE_LIVE) return m_controller.SendLiveDanmu(*m_mediaCtrl, text);

    CComBSTR vid, cid, info;
    LONG kind = 0, second = 0;
    m_mediaCtrl->GetKloopInfo(&info, &kind, &second);
    m_mediaCtrl->GetVid(&vid);
    m_mediaCtrl->GetCid(&cid);
    m_controller.SendVodDanmu(vid.Text(), cid.Text(), text, second - GetPlugInAdOffset(second));
    NotifyClickDanmuSend(text, DANMU_SCROLL);  // this bar never tells another position
}

void CBulletCurtainFrame::ShowCountdown(int seconds) {
    m_countdown = seconds;
    m_send.SetText(seconds > 0 ? FormatText(L"（%u）", seconds).c_str() : L"发表");
    UpdateSendButton();
    if (seconds == 0) m_countdownTimer.Stop();
}
