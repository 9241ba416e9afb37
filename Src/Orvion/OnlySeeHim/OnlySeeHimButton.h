// The face of the bottom bar's "btn_OnlySee": a word, and the portraits of the stars that the play follows.
#pragma once

#include "Src/Orvion/OnlySeeHim/StarPortraitFrame.h"
#include "Src/YWWrapper/QJYWControls.h"

class COnlySeeHimButton {
public:
    explicit COnlySeeHimButton(IYWElement* button);

    void SetSelection(const std::optional<OnlySeeHimStarGroup>& group);  // changes its width
    bool HasSelection() const { return m_hasSelection; }

private:
    void UpdateColor(bool hovered);

    CQJYWElement<IYWElement> m_button;
    CQJYWPlainButton m_text;
    StarPortraits m_portraits;
    bool m_hasSelection = false;
};
