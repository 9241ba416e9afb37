// A window of its own for a control bar, see-through over the video. Its controller puts the bar in and places it.
#pragma once

#include "Client/Corva/Corva.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <array>

class CCtrlBarWindow final : public CQJYWWindow {
public:
    // How other modules find it, and what it is to the player's frame.
    struct Registration {
        PlayerSubWindow subWindow;
        RECT borderMargins;
        std::array<int, 8> borderSizes;
    };
    CCtrlBarWindow(const ElementLayout& layout, IPlayerWindow& player, const Registration* registration = nullptr);
    ~CCtrlBarWindow() override;

    IYWWnd* GetWindow() const { return m_pWnd; }

private:
    bool PreMessage(IYWElement* source, const tagBaseArg& message) override;
    void OnDestroy() override;
    bool IsCursorOnPlayersBorder() const;

    IPlayerWindow& m_player;
    const Registration* const m_registration;
};
