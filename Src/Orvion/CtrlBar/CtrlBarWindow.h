// A window of its own for a control bar, see-through over the video. Its controller puts the bar in and places it.
#pragma once

#include "Client/Corva/Corva.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <functional>

class CCtrlBarWindow final : public CQJYWWindow {
public:
    struct Kind {
        ElementLayout layout;
        PlayerSubWindow subWindow;  // how other modules find it
    };
    CCtrlBarWindow(const Kind& kind, IYWWnd* player, std::function<void()> onSystemKeyF4 = {});
    ~CCtrlBarWindow() override;

    IYWWnd* GetWindow() const { return m_pWnd; }

private:
    bool PreMessage(IYWElement* source, const tagBaseArg& message) override;

    const PlayerSubWindow m_subWindow;
    const std::function<void()> m_onSystemKeyF4;
};
