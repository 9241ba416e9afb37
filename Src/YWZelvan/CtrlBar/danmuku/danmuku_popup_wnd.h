// A popup over a button of the danmu input. It shows one of four pages, and makes its window when it first opens.
#pragma once

#include "Src/YWWrapper/QJYWWindow.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuVipPromptFrame.h"

namespace Danmuku::ui {

class danmuku_popup_wnd : private CQJYWWindow {
public:
    enum class State { loading, load_error, content, vip_prompt };

    void SetAnchorElement(IYWElement* anchor) { m_anchor = anchor; }
    void Show(bool show);
    void SetLoading() { SetState(State::loading); }  // data that it has stays on show
    State GetState() const { return m_state; }
    using CQJYWWindow::IsUnderCursor;
    using CQJYWWindow::IsWindowVisible;
    bool IsHovered() const;  // the pointer is in it, on its button or between the two

protected:
    struct Look {
        const wchar_t* name;
        SIZE size;
        const wchar_t *loadingText, *errorText;
    };
    explicit danmuku_popup_wnd(const Look& look) : m_look(look) {}

    virtual void CreateContent(IYWElement* page) = 0;
    virtual bool HasData() const = 0;

    void SetState(State state);
    // Whether the user may choose an item of that level. If not, the popup turns into the prompt.
    bool Admits(unsigned requiredLevel);

private:
    void Create();
    void UpdatePosition();
    RECT GetAnchorRect() const { return CQJYWElement<IYWElement>(m_anchor).GetScreenRect(); }

    const Look m_look;
    CComPtr<IYWElement> m_anchor;
    CDanmuVipPromptFrame m_prompt;
    State m_state = State::loading;
};

}  // namespace Danmuku::ui
