// The popup that holds the right panel while the player has no room for it: over the right edge of a player that fills the
// screen, where it goes when the pointer leaves it, or else beside the player, which it follows and can drag.
#pragma once

#include "Src/Controls/Images/PictureCacheWindow.h"
#include "Src/Include/Player/PlayerDrag.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CRightPannelWnd final : public CQJYWWindow {
public:
    // `dismiss` hides it as the user's wish. While its page reaches beyond it, the pointer has not left it.
    CRightPannelWnd(IPlayerWindow& player, std::function<void()> dismiss, std::function<bool()> pageReachesBeyond)
        : m_player(player), m_dismiss(std::move(dismiss)), m_pageReachesBeyond(std::move(pageReachesBeyond)) {}
    ~CRightPannelWnd() override { DestroyWindow(); }

    bool Create();  // answers whether there is a window now
    CQJYWFrame& GetWrapper() { return m_wrapper; }

    void Show(bool show);
    bool IsShown() const { return m_mode != Mode::Hidden; }
    void UpdatePosition();  // over the player it hides instead
    void SetAutoHide(bool on);

private:
    enum class Mode { Hidden, Overlay, Beside };

    bool OnMessage(IYWElement* source, const tagBaseArg& message) override;
    void OnTimer(UINT id) override;
    void OnDestroy() override { m_caches.Remove(); }

    void Place();
    void StartLeaveCheck();

    IPlayerWindow& m_player;
    const std::function<void()> m_dismiss;
    const std::function<bool()> m_pageReachesBeyond;
    CQJYWFrame m_wrapper;
    PictureCacheWindow m_caches;
    Mode m_mode = Mode::Hidden;
    bool m_autoHide = true, m_standsLeft = false;
    PlayerDrag m_drag{m_player};
};
