/*
 * Keeps the poster's lines and their style, and draws them with a quote mark in front. The buttons
 * are built once from the tables; a click goes through SetStyle, which stores the value, refreshes
 * that group's buttons and rebuilds the lines. Changes to the lines lead to ShowLines too, which
 * may lower the font size through SetStyle before the quote mark is placed. The tables are tied
 * together by index, so their order matters.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PosterText.h"

#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Edition.h"

namespace Dialogue {
namespace {

using enum PosterText::Group;

// What the values of the groups mean. The words name the quote mark's picture.
// clang-format off
constexpr struct { double points; const wchar_t* word; } kFontSizes[] = {{12, L"small"}, {15, L"medium"}, {18, L"large"}};
// The place in each of these tables is the value stored in m_style and named in kButtons, so when
// entries are moved the button values must follow.
constexpr struct { DWORD argb; const wchar_t* word; } kColors[] = {{kWhite, L"white"}, {kAccent, L"orange"}, {0xFF000000, L"black"}};
constexpr struct { Anchor anchor; LONG left, right; } kAlignments[] = {{Anchor::TopLeft, 20, 20}, {Anchor::TopCenter, 34, 34}, {Anchor::TopRight, 34, 20}};

// Indexed by Group, so the rows must keep its order. `usual` is the value ResetStyle picks: medium
// size, left, white, no shadow.
constexpr struct { const wchar_t *name, *caption; LONG margin, gap; int usual; } kGroups[PosterText::kGroupCount] = {
    {L"lines_number", L"字号", 60, 22, 1},
    {L"lines_align", L"对齐方式", 66, 23, 0},
    {L"lines_color", L"颜色", 68, 23, 0},
    {L"lines_shadow", L"阴影", 68, 23, 0},
};

struct StyleButton {
    const wchar_t* name;
    PosterText::Group group;
    int value;
    const wchar_t* report;
    FaceImages images;
    const wchar_t* text = nullptr;  // instead of them
};
// Buttons of one group must stay together, because BuildButtons starts a new column whenever the
// group changes.
constexpr StyleButton kButtons[PosterText::kButtonCount] = {
    {L"btn_font_big", FontSize, 2, L"选择大字号", {}, L"大"},
    {L"btn_font_middle", FontSize, 1, L"选择中字号", {}, L"中"},
    {L"btn_font_small", FontSize, 0, L"选择小字号", {}, L"小"},
    {L"btn_font_left", Alignment, 0, L"选择左对齐", DIALOGUE_FACES(L"icon_left", L"_default")},
    {L"btn_font_center", Alignment, 1, L"选择居中对齐", DIALOGUE_FACES(L"icon_center", L"_default")},
    {L"btn_font_right", Alignment, 2, L"选择右对齐", DIALOGUE_FACES(L"icon_right", L"_default")},
    {L"btn_font_white", Color, 0, L"选择白色", DIALOGUE_FACES(L"icon_pickWhite", L"_default")},
    {L"btn_font_orange", Color, 1, L"选择橙色", DIALOGUE_FACES(L"icon_pickOrange", L"_default")},
    {L"btn_font_black", Color, 2, L"选择黑色", DIALOGUE_FACES(L"icon_pickBlack", L"_default")},
    {L"btn_font_shadowless", Shadow, 0, L"选择无阴影", DIALOGUE_FACES(L"icon_shadeless", L"_default")},
    {L"btn_font_shadowy", Shadow, 1, L"选择有阴影", DIALOGUE_FACES(L"icon_shadowy", L"_default")},
};
// clang-format on

constexpr LONG kTallestText = 290, kBelowText = 20, kAboveLine = 3;

}  // namespace

PosterText::PosterText(IYWElement* poster)
    : m_panel(poster, L"PosterTextVector"), m_buttonRow(poster, L"lines_style"), m_quoteMark(poster, L"Quota_Image") {
    BuildButtons();
}

void PosterText::BuildButtons() {
    // Kept across the loop: the first button of a group makes the row, and the others of that
    // group join it.
    CComPtr<IYWFrame> row;
    for (size_t index = 0; index < kButtonCount; ++index) {
        const StyleButton& style = kButtons[index];
        const auto& group = kGroups[style.group];
        const bool isFirst = index == 0 || kButtons[index - 1].group != style.group;
        // clang-format off
        if (isFirst) {
            const auto column = BuildLayout(m_buttonRow.Get(), {.kind = Kind::StackPanel, .name = group.name, .margin = {group.margin, 0, 0, 0}, .children = {
                {.kind = Kind::Static, .text = group.caption, .textColor = kLight, .font = {10.5, kFace}},
            }});
            row = BuildLayout(column, {.kind = Kind::StackPanel, .margin = {0, 10, 0, 0}, .orientation = Orientation::Horizontal});
        }
        CQJYWPlainButton& button = m_buttons[index];
        button.Attach(BuildLayout(row, {.kind = Kind::Button, .name = style.name, .margin = {isFirst ? 0 : group.gap, 0, 0, 0},
                                        .text = style.text, .font = {9, kFace}, .cursor = L"hand"}));
        // clang-format on
        button.WhenClicked([this, &style] {
            // Choosing the present value again is neither reported nor redrawn.
            if (m_style[style.group] == style.value) return;
            kPoster.ReportClick(style.report);
            SetStyle(style.group, style.value);
        });
        button.WhenHovered([this, &style, &button](bool inside) {
            if (m_style[style.group] != style.value) button.SetTextColor(inside ? kWhite : kGrey);
        });
    }
}

void PosterText::UpdateButtons(Group group) {
    for (size_t index = 0; index < kButtonCount; ++index) {
        const StyleButton& style = kButtons[index];
        if (style.group != group) continue;
        const bool selected = style.value == m_style[group];
        m_buttons[index].SetTextColor(selected ? kAccent : kLight);
        const wchar_t* const pressed = style.images.pressed;
        // A chosen picture button shows the pressed face in all three states, so hovering doesn't
        // change its picture. Text buttons have no pressed face and only change colour.
        if (pressed) m_buttons[index].SetImages(selected ? FaceImages{pressed, pressed, pressed} : style.images);
    }
}

void PosterText::ResetStyle() {
    for (const Group group : {FontSize, Alignment, Color, Shadow}) SetStyle(group, kGroups[group].usual);
}

void PosterText::SetStyle(Group group, int value) {
    m_style[group] = value;
    UpdateButtons(group);
    ShowLines();
}

void PosterText::AddLine(size_t index, const CString& text) {
    m_lines[index] = text;
    ShowLines();
}

void PosterText::RemoveLine(size_t index) {
    // The font size stays where it is: ShowLines can step it down but not up again.
    m_lines.erase(index);
    ShowLines();
}

void PosterText::Clear() {
    m_lines.clear();
    ShowLines();
}

// Builds the lines from nothing each time. `scale` multiplies the margins, font and wrap width
// alike, so the block keeps its proportions at another size. Left-aligned text at scale 1 wraps at
// kPosterSide - 20 - 20.
void PosterText::BuildLines(CQJYWFrame& panel, int scale) const {
    const auto& [anchor, left, right] = kAlignments[m_style[Alignment]];
    panel.DestroyChildren();
    panel.SetMargin({left * scale, 0, right * scale, kBelowText * scale});
    for (const auto& [index, text] : m_lines)
        BuildLayout(panel.Get(),
                    {.kind = Kind::Static,
                     .name = L"poster_single_text",
                     .anchor = anchor,
                     .margin = {0, kAboveLine * scale, 0, 0},
                     .style = L"ZVDialogueText",
                     .text = text,
                     .textColor = kColors[m_style[Color]].argb,
                     .font = {.points = kFontSizes[m_style[FontSize]].points * scale, .shadow = m_style[Shadow] != 0},
                     .textAlign = m_style[Alignment],
                     .wrapWidth = (kPosterSide - left - right) * scale,
                     .multiLine = true});
}

// The font steps down by itself while the lines are too tall for the poster.
void PosterText::ShowLines() {
    BuildLines(m_panel, 1);
    // SetStyle calls back into ShowLines, so the size goes from 2 to 1 to 0 until the text is at
    // most 290 tall; at 0 it stays, even if the text is taller. The return leaves the quote mark
    // to the innermost call.
    if (m_panel.GetSize().cy > kTallestText && m_style[FontSize] > 0) return SetStyle(FontSize, m_style[FontSize] - 1);
    UpdateQuoteMark();
}

// It stands right before the first line.
void PosterText::UpdateQuoteMark() {
    constexpr LONG kBelowTop = 5;
    m_quoteMark.SetHidden(m_lines.empty());
    if (m_lines.empty()) return;
    // White text in the medium size uses white_medium.svg. The picture is set first because the
    // mark's width is read below.
    m_quoteMark.SetPicture(
        FormatText(DIALOGUE_PICTURE(L"{}_{}.svg"), kColors[m_style[Color]].word, kFontSizes[m_style[FontSize]].word).c_str());
    // The mark's right edge meets the first line's left edge, so the lines must have been built
    // already.
    const RECT panel = m_panel.GetLayoutRect(), first = CQJYWFrame(m_panel.Get(), L"poster_single_text").GetLayoutRect();
    m_quoteMark.SetMargin({panel.left + first.left - m_quoteMark.GetSize().cx, panel.top + kBelowTop, 0, 0});
}

}  // namespace Dialogue
