// Whose the keys are while neither a menu nor a dialog is open: the text's that is being written, else the player's.
//
// A text is being written from the moment when it gets the caret until it is sent, or until a press elsewhere in the player's
// windows. Whatever else takes the focus away, it comes back to the text.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"

class IPlayerWindow;
struct ICtrl;

class Keyboard {
public:
    explicit Keyboard(IPlayerWindow& player) : m_player(player) {}

    // Every message of the host's loop. Answers whether the player has taken it.
    bool Take(UINT message, WPARAM wParam, LPARAM lParam, ICtrl& media);
    bool IsWriting() const;
    void EndWriting();
    void FollowWriterSoon();  // after whatever may have moved the focus

private:
    void OnPress();
    bool IsForPlay(UINT message, WPARAM wParam);
    bool Owns(HWND window) const;
    bool RememberWriter();  // the one that has the focus, if any
    void FollowWriter();

    IPlayerWindow& m_player;
    CComPtr<IYWElement> m_writer;  // a text, or a web page that was clicked
    AliveToken m_alive;
};
