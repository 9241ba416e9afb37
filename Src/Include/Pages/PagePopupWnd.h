// A popup of the player that is filled by a script page. The page draws all of it, also its background.
#pragma once

#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CPagePopupWnd : public CQJYWWindow, protected PXComponentBase {
public:
    // The page stands in the layout's frame of that name, or in the window itself.
    CPagePopupWnd(PXPageInfo page, const ElementLayout& layout, const wchar_t* hostFrame = nullptr);
    ~CPagePopupWnd() override { DestroyWindow(); }

    // For each opening. The first makes the window, hidden, and its page begins to load; later ones see that there is a page.
    bool Create(HWND owner);
    void TellPageShown(bool shown) { CallJsFunction(shown ? "show" : "hide"); }

protected:
    void SetSizeForPage(int width, int height);  // layout units, as a page may ask for them

    // A page that comes while its window shows has missed its "show".
    void OnPXPageLoaded(int errorCode) override;
    void OnDestroy() override { ClosePage(); }

private:
    const ElementLayout& m_layout;
    const wchar_t* const m_hostFrame;
};
