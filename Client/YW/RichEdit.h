// A text box that also holds objects, each as one character. It has one line, unless it is only for reading.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/YW/Element.h"
#include "Windows/Ole.h"

#include <functional>

class RichEditElement final : public Element, public virtual IYWRichEdit, public IRichEditOle {
public:
    RichEditElement();

    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT InsertText(const wchar_t* text, BOOL undo) override;
    HRESULT GetText(BSTR* text) override { return Give(m_content.text, text); }
    HRESULT SetText(const wchar_t* text) override;
    HRESULT SetHintText(const wchar_t* text) override;
    HRESULT SetHintColor(DWORD argb) override { return Change(m_hintColor, argb, Effect::Repaint); }
    HRESULT GetSelectionStart(int* position) override { return Give(static_cast<int>(GetSelection().from), position); }
    HRESULT GetCaretRect(RECT* rect) override;
    HRESULT GetOleProvider(IUnknown** provider) override;
    HRESULT SetOleCallback(IRichEditOleCallback* callback) override { return Change(m_callback, callback, Effect::None); }
    HRESULT SetCharFormat(const CHARFORMATW* format) override { return SetDefaultFormat(format); }
    HRESULT SetDefaultFormat(const CHARFORMATW* format) override;
    HRESULT SetFont(IYWFont* font) override;

    LONG GetObjectCount() override { return static_cast<LONG>(m_content.objects.size()); }
    HRESULT GetObject(LONG index, REOBJECT* object) override;
    HRESULT InsertObject(const REOBJECT* object) override;

    // The user can select and copy, but not change the text.
    void MakeReadOnly(bool wraps);

    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;
    HRESULT OnTimer(UINT id);

    void SetTextLimit(size_t characters) { m_limit = characters; }  // objects too; SetText may go beyond it

protected:
    SIZE MeasureContent(LONG cx, LONG cy) override;
    void Paint(Painter& painter) override;
    bool HasOwnInput() const override { return true; }
    void HandleKeyboard(UINT message, WPARAM key) override;

private:
    struct Content {
        std::wstring text;
        std::vector<REOBJECT> objects;  // one for each object character, in their order
    };
    struct Range {
        size_t from, to;
        bool IsEmpty() const { return from == to; }
    };
    struct Moment {
        Content content;
        size_t caret, anchor;
        bool bySight;
    };

    Range GetEnds() const { return {std::min(m_caret, m_anchor), std::max(m_caret, m_anchor)}; }
    Range GetSelection() const;
    Range GetWord(size_t place) const;
    size_t CountObjects(Range range) const;
    void Replace(Range range, std::wstring_view text, const REOBJECT* object = nullptr);
    size_t CountFreePlaces() const;                              // in place of the selection
    void Insert(std::wstring_view text, bool isTyping = false);  // as much of it as there is room for
    // Every change but SetText: it is told once and undone in one step, whatever it consists of.
    void Edit(const std::function<void()>& change, bool isTyping = false);
    void GoBack(std::vector<Moment>& moments, std::vector<Moment>& counterpart);

    bool HandleKey(int key);
    void MoveCaret(size_t place, bool select, bool bySight = false);
    void Delete(Range range);
    void Copy(DWORD operation);
    void Accept(IDataObject* data, DWORD operation);  // what is pasted or dropped

    FontSpec GetFont() const;
    int GetLineHeight() const;
    SIZE GetRoom() const;         // for the text, pixels
    POINT GetTextOrigin() const;  // in that room
    TextBlock GetBlock() const;
    SIZE MeasureObject(const REOBJECT& object) const;
    enum class Nearest { Edge, Character };
    size_t FindPlace(const tagBaseArg& point, Nearest nearest) const;
    void ShowCaret();

    Content m_content;
    size_t m_limit = SIZE_MAX;
    size_t m_caret = 0, m_anchor = 0;  // what stands between them is selected
    bool m_bySight = false;            // between them on the screen, else in the text
    std::vector<Moment> m_undo, m_redo;
    bool m_editing = false;
    bool m_wordTaken = false;  // by a double click; a shaking hand does not lose it
    bool m_typing = false;     // the last change was a typed character; more of them belong to it

    bool m_isReadOnly = false, m_wraps = false;
    POINT m_scroll;  // pixels
    bool m_focused = false;
    bool m_caretVisible = false;

    std::wstring m_hint;
    ARGB m_hintColor = 0xFF999999;
    CHARFORMATW m_format;
    CComPtr<IRichEditOleCallback> m_callback;
    CQKTimerCallbackPtr<RichEditElement> m_timers{this};
};
