// A row of radios, each of which stands for a number.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"

#include <deque>
#include <span>

struct RadioChoice {
    const wchar_t *name, *caption;
    int value;
    POINT margin{};  // left and top
    // Only for a radio whose caption lies on its picture. Such a one is marked by the colour of its caption.
    LONG width = 0, textOffset = 0;
    LONG shiftWhenScaled = 0;  // to the right, on a screen that is finer than 96 dots per inch
};

class CSettingRadioGroup : public CQJYWRadioButton {
public:
    // Fills the group of that name below the parent with the choices. The handler gets the value that the user has clicked.
    void Create(IYWElement* parent, const wchar_t* name, std::span<const RadioChoice> choices, std::function<void(int)> onChosen);

    // False when no radio has that value; the selection then stays.
    bool Select(int value);
    CQJYWCheckBox& RadioOf(int value);  // there must be one

private:
    struct Radio {
        const RadioChoice choice;
        CQJYWCheckBox box{};
    };

    void Highlight(const Radio* hovered = nullptr);

    std::deque<Radio> m_radios;
};
