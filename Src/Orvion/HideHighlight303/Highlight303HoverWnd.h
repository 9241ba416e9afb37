// The bubble above a mark on the seek slider that says which video is hidden there.
#pragma once

#include "Src/Controls/Images/PictureCacheWindow.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWWrapper/QJYWWindow.h"

class IHighlight303HoverWndCallback {
public:
    virtual void OnHighlight303MouseOut() = 0;  // the hover check has hidden the bubble
    virtual void OnHighlight303Click(int markIndex) = 0;

protected:
    ~IHighlight303HoverWndCallback() = default;
};

class CHighlight303HoverWnd final : public CQJYWWindow {
public:
    explicit CHighlight303HoverWnd(IHighlight303HoverWndCallback& callback) : m_callback(callback) {}

    bool Create(HWND owner);                                            // true also when it exists
    void ShowAt(const RECT& mark, int markIndex, const CString& text);  // screen pixels
    void Hide() { ShowWindow(SW_HIDE); }
    // From now on it goes as soon as the pointer is neither on it nor on the way from the mark.
    void StartHoverCheck();

private:
    void OnTimer(UINT id) override;

    IHighlight303HoverWndCallback& m_callback;
    CQJYWElement<IYWElement> m_clickSurface;
    PictureCacheWindow m_caches;
    int m_markIndex = 0;
};
