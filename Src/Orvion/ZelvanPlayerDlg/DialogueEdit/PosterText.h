// The lines on the poster, and the buttons that set their style.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace Dialogue {

class PosterText {
public:
    enum Group { FontSize, Alignment, Color, Shadow, kGroupCount };
    static constexpr size_t kButtonCount = 11;

    explicit PosterText(IYWElement* poster);

    void AddLine(size_t index, const CString& text);
    void RemoveLine(size_t index);
    void Clear();

    void ResetStyle();
    int GetStyle(Group group) const { return m_style[group]; }
    void SetStyle(Group group, int value);
    void ShowStyleButtons(bool show) { m_buttonRow.SetHidden(!show); }

    // Fills a panel with the lines in their style, `scale` times as large as on the screen.
    void BuildLines(CQJYWFrame& panel, int scale) const;

private:
    void BuildButtons();
    void UpdateButtons(Group group);
    void ShowLines();
    void UpdateQuoteMark();

    CQJYWFrame m_panel, m_buttonRow;
    CQJYWImageStatic m_quoteMark;
    std::array<CQJYWPlainButton, kButtonCount> m_buttons;
    std::array<int, kGroupCount> m_style{};
    std::map<size_t, CString> m_lines;  // by their index
};

}  // namespace Dialogue
