// What each type of tip looks like, how long it stays and what its buttons do.
#pragma once

#include "Src/Include/Player/PlayerTips.h"
#include "Src/YWZelvan/CtrlBar/Tips/TipPlacement.h"

class IPlayerWindow;

struct TipButton {
    const wchar_t* text = nullptr;
    void (*run)(IPlayerWindow& player, CString tipText) = nullptr;
};

struct TipKind {
    PlayerTipsType type{};
    TipPlace place = TipPlace::LowerLeft;
    bool isNotice = false;     // shows over the steady tip, which comes back afterwards
    UINT ms = 0;               // 0: it stays
    bool takesTime = false;    // its caller may name another time
    bool closeButton = false;  // a steady tip without one leaves the button as it finds it
    TipButton buttons[2]{};
};

// "before[link]after"; a text without such a link is all `before`.
struct TipText {
    CString before, link{}, after{};
};
TipText SplitTipsLink(const CString& text);

TipKind GetTipKind(PlayerTipsType type, const CString& text);
