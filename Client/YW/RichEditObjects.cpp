/*
 * Puts texts into a rich edit as OLE objects and reads them back. The insert functions go through
 * Insert, which wraps the text in a TextObject and hands it to the edit's IRichEditOle with the
 * text pointer in dwUser. GetRichEditTextWithCodes goes the other way and replaces each known
 * object by its dwUser. CRichEditOleCallback joins both ways to the clipboard, so that a copied
 * object travels as its text and pasted codes become objects again.
 */
#include "Client/YW/RichEditObjects.h"

#include "Client/YW/Framework.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kCodePoints = 10;
constexpr SIZE kLargestCode{50, 20};  // layout units

class TextObject final : public IUnknownImpl<IOleObject, IViewObject> {
public:
    TextObject(const wchar_t* text, SIZE pixels) : m_text(text) {
        // OLE extents count in hundredths of a millimetre, 2540 to the inch: at scale 1, 50 pixels
        // are 50 * 2540 / 96 = 1322.9, rounded to 1323.
        const auto extent = [dotsPerInch = 96 * Util::YW::DPI::GetDPIScale()](LONG length) {
            return static_cast<LONG>(std::lround(length * 2540 / dotsPerInch));
        };
        m_extent = {extent(pixels.cx), extent(pixels.cy)};
    }
    const wchar_t* GetText() const { return m_text.c_str(); }

    HRESULT GetExtent(DWORD, SIZE* size) override { return size ? (*size = m_extent, S_OK) : E_POINTER; }
    HRESULT Draw(const ObjectDrawing& drawing) override {
        const TextBlock block{.font = drawing.font, .text = m_text, .width = Width(drawing.place)};
        DrawTextBlock(drawing.context, block, drawing.textColor, drawing.place.left, drawing.place.top);
        return S_OK;
    }

private:
    // Must not change once the object is made: dwUser points into this string, which lives as long
    // as the object.
    const std::wstring m_text;
    SIZE m_extent;
};

CComPtr<IRichEditOle> GetRichEditOle(IYWRichEdit* edit) {
    CComPtr<IUnknown> provider;
    if (edit) edit->GetOleProvider(&provider);
    return QueryFor<IRichEditOle>(provider);
}

HRESULT Insert(IYWRichEdit* edit, REFCLSID clsid, const wchar_t* text, SIZE pixels) {
    if (!edit || !text) return E_POINTER;
    const CComPtr<IRichEditOle> ole = GetRichEditOle(edit);
    if (!ole) return E_NOINTERFACE;
    const auto object = MakeCounted<TextObject>(text, pixels);
    const REOBJECT place{.clsid = clsid, .poleobj = CComPtr<IOleObject>(object), .dwUser = object->GetText()};
    return ole->InsertObject(&place);
}

}  // namespace

HRESULT InsertCodeObjectSized(IYWRichEdit* edit, int width, int height, const wchar_t* code) {
    return Insert(edit, CLSID_ImageOleObject, code, {width, height});
}

HRESULT InsertCodeObject(IYWRichEdit* edit, const wchar_t* code) {
    if (!edit || !code) return E_POINTER;
    SIZE bounds = kLargestCode;
    Util::YW::DPI::ScaleSIZE(bounds);
    // Points become pixels at 96 to the inch, so 10 points are 13.3 pixels at scale 1. The bounds
    // were scaled before, so both sizes compare in screen pixels.
    const SIZE size = MeasureTextBlock({.font = {.pixels = kCodePoints * 96 / 72 * Util::YW::DPI::GetDPIScale()}, .text = code});
    return Insert(edit, CLSID_ImageOleObject, code, {std::min(size.cx, bounds.cx), std::min(size.cy, bounds.cy)});
}

HRESULT InsertTextOleObject(IYWRichEdit* edit, int width, int height, const wchar_t* text) {
    return Insert(edit, CLSID_TextOleObject, text, {width, height});
}

HRESULT InsertRichEditCodeText(IYWRichEdit* edit, const wchar_t* text) {
    if (!edit || !text) return E_POINTER;
    const std::wstring all = text;
    size_t plain = 0;
    const auto insertPlain = [&](size_t end) {
        if (end > plain) edit->InsertText(all.substr(plain, end - plain).c_str(), TRUE);
    };
    for (size_t open = all.find(L'['); open != all.npos;) {
        const size_t close = all.find(L']', open);
        if (close == all.npos) break;
        // An empty pair "[]" makes no object and stays in the plain text, as plain is not moved
        // past it. In "a[b]c" open is 1 and close 3: "a" goes in as text, "[b]" as an object, and
        // the last insertPlain adds "c".
        if (close > open + 1) {
            insertPlain(open);
            InsertCodeObject(edit, all.substr(open, close + 1 - open).c_str());
            plain = close + 1;
        }
        open = all.find(L'[', close);
    }
    insertPlain(all.size());
    return S_OK;
}

RichEditContent GetRichEditTextWithCodes(IYWRichEdit* edit, int start, int end) {
    const CComPtr<IRichEditOle> ole = GetRichEditOle(edit);
    // A null edit ends here too, before GetText is called on it.
    if (!ole) return {};
    CComBSTR whole;
    edit->GetText(&whole);
    if (start < 0 || end <= start || end > static_cast<int>(whole.Length())) return {};

    RichEditContent content;
    // GetObject counts objects, not characters, so the objects before start are skipped: with two
    // of them ahead the first index is 2.
    LONG index = static_cast<LONG>(std::count(whole.Text(), whole.Text() + start, kObjectCharacter));
    for (const wchar_t character : std::wstring_view(whole.Text() + start, end - start)) {
        if (character != kObjectCharacter) {
            content.text += character;
            continue;
        }
        ++content.objects;
        REOBJECT object;
        // An object of another class still takes its index and counts in objects, but adds no
        // text.
        const bool isKnown = ole->GetObject(index++, &object) == S_OK &&
                             (object.clsid == CLSID_ImageOleObject || object.clsid == CLSID_TextOleObject);
        if (isKnown) content.text += object.dwUser;
    }
    content.isOnlyObjects = content.objects == end - start;
    return content;
}

int CountRichEditChar(IYWRichEdit* edit, wchar_t character) {
    CComBSTR text;
    if (edit) edit->GetText(&text);
    return static_cast<int>(std::count(text.Text(), text.Text() + text.Length(), character));
}

bool RichEditHasChar(IYWRichEdit* edit, wchar_t character) {
    return CountRichEditChar(edit, character) > 0;
}

HRESULT CRichEditOleCallback::QueryAcceptData(IDataObject* data, DWORD) {
    const std::wstring text = GetDataText(data);
    if (text.empty()) return E_NOTIMPL;
    InsertRichEditCodeText(m_edit, text.c_str());
    // A failure once the text is in keeps the edit from pasting the same data itself.
    return E_FAIL;
}

HRESULT CRichEditOleCallback::GetClipboardData(const CHARRANGE* range, DWORD, IDataObject** data) {
    if (!range || !data) return E_POINTER;
    const RichEditContent content = GetRichEditTextWithCodes(m_edit, range->cpMin, range->cpMax);
    return content.text.IsEmpty() ? E_NOTIMPL : MakeTextData(content.text.Str()).CopyTo(data);
}
