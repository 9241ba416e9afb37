// Shows a WebView2 page that has no window: its frames go into a presenting control, and the mouse goes back to the page.
#pragma once

#include "Client/YW/Listeners.h"
#include "Client/YW/Webkit.h"

struct IZVPresentImageStatic;

class COffscreenView {
public:
    // Null when the element refuses.
    static std::unique_ptr<COffscreenView> Start(IYWWebkit3* page, IYWFrame* frame, int framesPerSecond);

    explicit COffscreenView(IYWWebkit3* page);
    ~COffscreenView();

private:
    class Callback;

    void ShowIn(IYWFrame* frame);
    bool OnMouse(const tagBaseArg& message);

    const CComPtr<IYWWebkit3> m_page;
    const CComPtr<Callback> m_callback;
    CComPtr<IZVPresentImageStatic> m_image;
    bool m_leftDown = false, m_rightDown = false;
    CYWMessageListenerHelper m_messages;
};
