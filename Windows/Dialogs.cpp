/*
 * Answers dialogs from a queue filled by AnswerDialog: a dialog call takes the oldest entry. With
 * an empty queue a message box gives IDOK and a file dialog counts as cancelled. Message boxes are
 * also recorded until TakeMessageBoxes fetches them.
 */
#include "Windows/Dialogs.h"

#include "Windows/Standin.h"

#include <cwchar>
#include <deque>

namespace {

std::deque<Standin::DialogAnswer> answers;
std::vector<Standin::ShownMessageBox> shownMessageBoxes;

Standin::DialogAnswer TakeAnswer(int usualButton) {
    if (answers.empty()) return {usualButton, {}};
    Standin::DialogAnswer answer = std::move(answers.front());
    answers.pop_front();
    return answer;
}

}  // namespace

void Standin::AnswerDialog(DialogAnswer answer) {
    answers.push_back(std::move(answer));
}

std::vector<Standin::ShownMessageBox> Standin::TakeMessageBoxes() {
    return std::exchange(shownMessageBoxes, {});
}

int MessageBoxW(HWND, const wchar_t* text, const wchar_t* caption, UINT) {
    shownMessageBoxes.push_back({text ? text : L"", caption ? caption : L""});
    return TakeAnswer(IDOK).button;
}

BOOL GetOpenFileNameW(OPENFILENAMEW* dialog) {
    const Standin::DialogAnswer answer = TakeAnswer(IDCANCEL);
    // The length must stay below nMaxFile to leave room for the closing zero. A failing call has
    // used up its answer all the same.
    if (answer.button != IDOK || !dialog || !dialog->lpstrFile || answer.path.size() >= dialog->nMaxFile) return FALSE;
    std::wcscpy(dialog->lpstrFile, answer.path.c_str());
    return TRUE;
}

BOOL GetSaveFileNameW(OPENFILENAMEW* dialog) {
    Standin::DialogAnswer answer = TakeAnswer(IDCANCEL);
    if (answer.button != IDOK || !dialog || !dialog->lpstrFile) return FALSE;
    if (answer.path.empty()) {
        // An empty path accepts the proposed name: a.txt with the initial directory C:\x becomes
        // C:\x\a.txt, while a name with a backslash stays.
        answer.path = dialog->lpstrFile;
        if (dialog->lpstrInitialDir && answer.path.find(L'\\') == answer.path.npos)
            answer.path = dialog->lpstrInitialDir + (L'\\' + answer.path);
    }
    if (answer.path.size() >= dialog->nMaxFile) return FALSE;
    std::wcscpy(dialog->lpstrFile, answer.path.c_str());
    dialog->nFilterIndex = answer.filter;
    return TRUE;
}
