// A see-through web page over a live, which says itself when it wants to be seen. The user can drag the player by it.
#pragma once

#include "Src/Include/Browser/WebBrowser.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerDrag.h"
#include "Src/InternalInclude/Helpers/Timer.h"

class CBoostlyWnd final : public COverlayWnd, private IWebkitCallBack {
public:
    struct Identity {
        ElementLayout window;
        PlayerSubWindow subWindow;
        int embedType;
        const wchar_t* serverKey;
    };
    CBoostlyWnd(IPlayerWindow& player, const Identity& identity, Place place, std::vector<HostMethod> methods);
    ~CBoostlyWnd() override { DestroyWindow(); }

    void OpenUrl(const CString& pid);
    void ClosePage();
    void FollowView() override;

private:
    void OnCreate() override;
    void OnShown(bool shown) override;
    void OnDestroy() override;
    void OnPageMouse(YWMessage message, POINT point) override;

    const Identity& m_identity;
    const std::vector<HostMethod> m_methods;
    std::unique_ptr<CWebBrowser> m_browser;
    PlayerDrag m_drag{m_player};
    Helpers::Timer m_dragSteps;
};
