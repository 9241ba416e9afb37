// Base of the popups over the control bars: it opens above its button when the pointer comes, and closes when the pointer
// has left both.
#pragma once

#include "Src/YWWrapper/QJYWWindow.h"

class CBarPopup : public CQJYWWindow {
public:
    // The anchor is the button's element.
    void ShowAbove(IYWElement* anchor);
    void Hide();

protected:
    explicit CBarPopup(const ElementLayout& layout) : m_layout(layout) {}
    ~CBarPopup() override { DestroyWindow(); }

    virtual void OnCreated() {}
    virtual void OnShown() {}
    virtual bool IsHeld() const { return false; }  // stays open, for example during a drag

    void OnTimer(UINT id) override;

private:
    bool IsCursorNear() const;
    void Place();

    const ElementLayout& m_layout;
    CComPtr<IYWElement> m_anchor;
};
