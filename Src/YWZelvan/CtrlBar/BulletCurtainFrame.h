// The input bar for danmu: an edit box for text, emoji and mentions, the buttons of the two popups, and the send button.
#pragma once

#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Animation.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Services/WorkerTimer.h"
#include "Src/YWZelvan/CtrlBar/StarsInfoWnd.h"
#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_ui_controller.h"

class CBulletCurtainFrame final : private CQJYWFrame, private CZelvanAppLoginEvent {
public:
    // Below these the role, or its name, would leave no room to write.
    static constexpr LONG kLeastWidthForRole = 240, kLeastWidthForRoleName = 290;

    explicit CBulletCurtainFrame(CComPtr<ICtrl> mediaCtrl);  // may be empty

    void Init(IYWElement* parent);  // builds the bar, hidden; only the first call counts
    void Show(bool show);           // with the keyboard

    void SetZuviMode(bool on);                // the fan community, which has no styles
    void SetStyleButtonsHidden(bool hidden);  // and the role
    void FollowWidth(LONG width);

    void HideDanmuPopups();
    bool HasDanmuPopup(bool underCursor) const;
    void HideStarsInfo() { m_stars.Hide(); }
    void SetInPlugInAd(bool inAd) {
        m_disabledByAd = inAd;
        UpdateSendButton();
    }

private:
    struct Popup {
        Danmuku::ui::danmuku_popup_wnd& window;
        const wchar_t* report;
        CQJYWButton button{};
        Helpers::Timer leaveCheck{};
    };

    void OnLoginApp(ULONG status) override;
    void OnVipInfo(ULONG) override { m_controller.RefreshUserState(); }

    bool IsHovered() const { return IsUnderCursor() || m_stars.IsUnderCursor(); }
    void ListenToEditBox();
    void OnKeyDown(int key);
    void OnRoleChanged(const Danmuku::InterAction::RoleListItem& role);
    void UpdateLook();
    void UpdateSendButton();

    void ShowStarsInfo();
    void CheckStarsLeave();
    void InsertEmoji(const CString& code);
    void InsertMention(const CString& name);
    int CountObjects() const;
    void FlashHalo();
    void ShowTip(const wchar_t* text);

    void AttachPopup(Popup& popup, const wchar_t* button, Popup& other);
    void OpenPopup(Popup& popup, Popup& other);
    void ClosePopup(Popup& popup);
    void CheckLeave(Popup& popup);

    bool OnSendClick();  // false: the user cannot send at all
    void SendDanmu();
    void HandToRenderer(const std::wstring& text);
    void ShowCountdown(int seconds);

    const CComPtr<ICtrl> m_mediaCtrl;
    Danmuku::logic::danmuku_ui_controller m_controller;
    Popup m_emoji{m_controller.EmojiPicker(), L"点击弹幕表情"}, m_style{m_controller.StyleWindow(), L"点击弹幕样式"};
    CStarsInfoWnd m_stars;

    CQJYWRichEdit m_edit;
    CQJYWButton m_send;
    CQJYWStatic m_tip;
    CQJYWFrame m_editArea, m_roleArea, m_halo;
    Danmuku::ui::danmuku_edit_role_header_area m_roleHeader;

    HubTopics m_hub;
    Helpers::Timer m_tipTimer, m_haloTimer;
    CYWAnimation m_haloFade;
    WorkerTimer m_countdownTimer;
    std::wstring m_roleHint;
    const bool m_hasCountdown;
    int m_countdown = 0;
    LONG m_width = 0;
    bool m_zuviMode = false, m_styleButtonsHidden = false, m_disabledByAd = false;
};
