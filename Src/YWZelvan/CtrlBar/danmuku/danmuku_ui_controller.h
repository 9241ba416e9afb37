// Between the danmu input and the renderer: it fills the two popups with what the renderer offers, keeps the style that the
// user has chosen there, and sends in that style.
#pragma once

#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/InternalInclude/Helpers/ClientEntry.h"
#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_emoji_selector_wnd.h"
#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_send_interactive_wnd.h"
#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_ui_config.h"

struct ICtrl;

namespace Danmuku::logic {

class danmuku_ui_controller final : private ui::IStyleChoiceListener {
public:
    using OnRoleChanged = std::function<void(const InterAction::RoleListItem& role)>;  // without an id: none
    danmuku_ui_controller(ui::danmuku_emoji_selector_wnd::OnSelected onEmoji, OnRoleChanged onRoleChanged);

    void Init(IYWElement* emojiAnchor, IYWElement* styleAnchor);

    ui::danmuku_popup_wnd& EmojiPicker() { return m_emojiPicker; }
    ui::danmuku_popup_wnd& StyleWindow() { return m_styleWindow; }
    void ShowPopup(ui::danmuku_popup_wnd& popup, bool show);  // also asks again for data that has failed

    bool IsEmojiCountAllowed(unsigned count) const;
    void RefreshUserState();

    void AllowRole(bool allowed) { m_roleAllowed = allowed; }  // while the input hides it, it does not speak either
    void SendLiveDanmu(ICtrl& media, const std::wstring& text) const;
    void SendVodDanmu(const std::wstring& vid, const std::wstring& cid, const std::wstring& text, int playTime) const;

private:
    void OnRoleSelected(bool selected, const InterAction::RoleListItem& role) override;
    void OnColorSelected(bool selected, const InterAction::ColorDataItem& color) override;
    void OnSendPosSelected(DanmuPosition position) override;

    void ApplyInterActionData(const std::shared_ptr<InterAction::InterActionData>& data);
    void ResetSendStyle();
    void SetPopupsLoading();
    DanmuSendStyle Compose(const std::wstring& text, int playTime) const;

    const OnRoleChanged m_onRoleChanged;
    IDanmukuController* m_renderer = nullptr;
    ui::danmuku_emoji_selector_wnd m_emojiPicker;
    ui::danmuku_send_interactive_wnd m_styleWindow{*this};
    std::shared_ptr<InterAction::EmojiData> m_emojiData;
    DanmuSendStyle m_style;
    bool m_roleAllowed = true;
    danmuku_ui_config m_history;
    AliveToken m_alive;
    const ClientEntry m_callbacks{[this] {
        if (!m_renderer) return;
        m_renderer->SetStatusCallback({});
        m_renderer->SetDataCallback({});
    }};
};

}  // namespace Danmuku::logic
