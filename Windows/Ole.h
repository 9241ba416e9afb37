// Objects inside a text, and the clipboard.
#pragma once

#include "Windows/Dialogs.h"
#include "Windows/Graphics.h"

// Stands for an embedded object in the text around it.
constexpr wchar_t kObjectCharacter = 0xFFFC;

// What an object draws with: the text around it gives the look.
struct ObjectDrawing {
    cairo_t* context;
    FontSpec font;
    ARGB textColor;
    RECT place;  // pixels
};

struct IOleObject : virtual IUnknown {
    static constexpr IID Iid = "{00000112-0000-0000-C000-000000000046}"_guid;
    virtual HRESULT GetExtent(DWORD aspect, SIZE* size) = 0;  // hundredths of a millimetre
};

struct IViewObject : virtual IUnknown {
    static constexpr IID Iid = "{0000010D-0000-0000-C000-000000000046}"_guid;
    virtual HRESULT Draw(const ObjectDrawing& drawing) = 0;
};

// An object in its text.
struct REOBJECT {
    CLSID clsid;
    CComPtr<IOleObject> poleobj;
    const wchar_t* dwUser{};  // what the object stands for; it keeps the text
};

struct IRichEditOle : virtual IUnknown {
    static constexpr IID Iid = "{00020D00-0000-0000-C000-000000000046}"_guid;
    virtual LONG GetObjectCount() = 0;
    virtual HRESULT GetObject(LONG index, REOBJECT* object) = 0;
    virtual HRESULT InsertObject(const REOBJECT* object) = 0;  // replaces the selection
};

struct CHARRANGE {
    LONG cpMin{}, cpMax{};
};

constexpr DWORD RECO_PASTE = 0, RECO_DROP = 1, RECO_COPY = 2, RECO_CUT = 3;

// Asked before the text box does the usual thing; E_NOTIMPL lets it.
struct IRichEditOleCallback : virtual IUnknown {
    static constexpr IID Iid = "{00020D03-0000-0000-C000-000000000046}"_guid;
    virtual HRESULT QueryAcceptData(IDataObject* data, DWORD operation) = 0;  // any other error: nothing is inserted
    virtual HRESULT GetClipboardData(const CHARRANGE* range, DWORD operation, IDataObject** data) = 0;
};

// The look of characters. The mask names the members that count.
constexpr DWORD CFM_BOLD = 0x1, CFM_COLOR = 0x40000000, CFM_SIZE = 0x80000000, CFE_BOLD = 0x1;
constexpr COLORREF ToColorRef(ARGB color) {
    return (color & 0xFF) << 16 | (color & 0xFF00) | (color >> 16 & 0xFF);
}
struct CHARFORMATW {
    UINT cbSize = sizeof(CHARFORMATW);
    DWORD dwMask{}, dwEffects{};
    LONG yHeight{};  // twentieths of a point
    LONG yOffset{};
    COLORREF crTextColor{};  // 0x00BBGGRR
    BYTE bCharSet{}, bPitchAndFamily{};
    wchar_t szFaceName[32]{};
};

void SetClipboardObject(IDataObject* data);
CComPtr<IDataObject> GetClipboardObject();

// Plain text as a data object, and back; empty when the object holds no text.
CComPtr<IDataObject> MakeTextData(std::wstring text);
std::wstring GetDataText(IDataObject* data);

// The user drops text at the cursor: the window there gets this message, with the data object as lParam.
constexpr UINT WM_DROPOBJECT = 0x22A;
namespace Standin {
void DropText(std::wstring text);
}
