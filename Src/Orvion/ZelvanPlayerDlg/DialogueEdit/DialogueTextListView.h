// The subtitle lines, each with a mark to pick it. At least one stays picked, and each composition has its limit.
#pragma once

#include "Client/Larder/Dialogue.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Edition.h"
#include "Src/YWWrapper/QJYWListView.h"

namespace Dialogue {

class CDialogueTextListView final : public CQJYWListView {
public:
    enum class Refusal { TooMany, LastOne };
    struct Events {
        std::function<void(size_t index, bool picked)> onPickChanged;
        std::function<void(Refusal refusal)> onRefused;
        std::function<void()> onFirstPickOutOfView;
    };
    CDialogueTextListView(IYWElement* parent, Events events);

    // The current line becomes the first pick.
    void ResetDataInfo(LineList lines, size_t currentIndex);
    Mode GetMode() const { return m_mode; }
    void SetMode(Mode mode);  // the poster keeps only the first picks
    void ChangeLinePick(size_t index, bool picked);
    void FocusOnFirstSelectItem();

private:
    size_t GetLineCount() const { return m_lines ? m_lines->size() : 0; }
    int GetRowsInView() const;
    std::wstring GetLineText(size_t index) const;
    bool IsWithinLimit(const std::set<size_t>& picks) const;
    void FillRow(int row, IYWElement* frame) const;
    void CheckFirstPickVisible() const;

    const Events m_events;
    LineList m_lines;
    std::set<size_t> m_picks;
    Mode m_mode = Mode::Jigsaw;
    bool m_watchesFirstPick = false;
};

}  // namespace Dialogue
