// Emoji codes and mentions in a rich edit: each is one object that shows a text and counts as one character.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Windows/ComObject.h"
#include "Windows/Ole.h"
#include "Windows/Text.h"

constexpr CLSID CLSID_ImageOleObject = "{D03A2E41-AE33-4EC0-8FD4-103E3395FA95}"_guid;
constexpr CLSID CLSID_TextOleObject = "{0242944D-3D80-4BD6-94F1-784EAE73A972}"_guid;

// They replace the selection. Sizes are screen pixels.
HRESULT InsertCodeObjectSized(IYWRichEdit* edit, int width, int height, const wchar_t* code);
HRESULT InsertCodeObject(IYWRichEdit* edit, const wchar_t* code);  // as large as its text, within limits
HRESULT InsertTextOleObject(IYWRichEdit* edit, int width, int height, const wchar_t* text);
// Text in which every "[code]" becomes an object.
HRESULT InsertRichEditCodeText(IYWRichEdit* edit, const wchar_t* text);

struct RichEditContent {
    CString text;  // with what the objects stand for
    int objects = 0;
    bool isOnlyObjects = false;
};
// Empty for a range that the text does not have.
RichEditContent GetRichEditTextWithCodes(IYWRichEdit* edit, int start, int end);

int CountRichEditChar(IYWRichEdit* edit, wchar_t character);
bool RichEditHasChar(IYWRichEdit* edit, wchar_t character);

// Lets objects leave the edit as their codes and come back as objects.
class CRichEditOleCallback final : public IUnknownImpl<IRichEditOleCallback> {
public:
    explicit CRichEditOleCallback(IYWRichEdit* edit) : m_edit(edit) {}
    HRESULT QueryAcceptData(IDataObject* data, DWORD operation) override;
    HRESULT GetClipboardData(const CHARRANGE* range, DWORD operation, IDataObject** data) override;

private:
    IYWRichEdit* const m_edit;  // it holds this object
};
