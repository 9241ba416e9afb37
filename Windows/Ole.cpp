/*
 * Carries text between programs as data objects, through a clipboard or a simulated drop.
 * MakeTextData wraps a string, and GetDataText gets it back from any object that offers Unicode
 * text in global memory. The clipboard holds a reference to the object itself, so each reader asks
 * that object anew.
 */
#include "Windows/Ole.h"

#include "Windows/ComObject.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

#include <cstring>
#include <cwchar>

namespace {

struct TextData final : IUnknownImpl<IDataObject> {
    explicit TextData(std::wstring text) : text(std::move(text)) {}

    HRESULT GetData(FORMATETC* format, STGMEDIUM* medium) override {
        if (!format || !medium) return E_POINTER;
        if (format->cfFormat != CF_UNICODETEXT || !(format->tymed & TYMED_HGLOBAL)) return E_NOTIMPL;
        const size_t size = (text.size() + 1) * sizeof(wchar_t);
        // The block passes to the caller, who frees it through ReleaseStgMedium. The size includes
        // the closing null: "ab" takes three characters.
        const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE, size);
        std::memcpy(GlobalLock(block), text.c_str(), size);
        GlobalUnlock(block);
        *medium = {TYMED_HGLOBAL, block, nullptr};
        return S_OK;
    }

    const std::wstring text;
};

CComPtr<IDataObject>& Clipboard() {
    static CComPtr<IDataObject> clipboard;
    return clipboard;
}

}  // namespace

void SetClipboardObject(IDataObject* data) {
    // Null empties the clipboard.
    Clipboard() = data;
}
CComPtr<IDataObject> GetClipboardObject() {
    return Clipboard();
}

CComPtr<IDataObject> MakeTextData(std::wstring text) {
    return MakeCounted<TextData>(std::move(text));
}

std::wstring GetDataText(IDataObject* data) {
    FORMATETC format{.cfFormat = CF_UNICODETEXT};
    STGMEDIUM medium;
    if (!data || FAILED(data->GetData(&format, &medium))) return {};
    // The block may come from a foreign object and be larger than its text, so its whole size is
    // read first.
    std::wstring text(GlobalSize(medium.hGlobal) / sizeof(wchar_t), 0);
    if (const void* characters = GlobalLock(medium.hGlobal)) std::memcpy(text.data(), characters, text.size() * sizeof(wchar_t));
    GlobalUnlock(medium.hGlobal);
    ReleaseStgMedium(&medium);
    // The text ends at the first null. Without one, find gives npos and the minimum keeps the full
    // length.
    text.resize(std::min(text.find(L'\0'), text.size()));
    return text;
}

void Standin::DropText(std::wstring text) {
    POINT cursor;
    GetCursorPos(&cursor);
    // This reference lasts until SendMessageW returns. A window that wants the object for longer
    // needs its own.
    const CComPtr<IDataObject> data = MakeTextData(std::move(text));
    if (const HWND window = WindowFromPoint(cursor)) SendMessageW(window, WM_DROPOBJECT, 0, reinterpret_cast<LPARAM>(data.Get()));
}
