// System dialogs, dropped files and the memory blocks that carry them.
#pragma once

#include "Windows/Com.h"

constexpr DWORD OFN_OVERWRITEPROMPT = 2, OFN_PATHMUSTEXIST = 0x800, OFN_FILEMUSTEXIST = 0x1000, OFN_EXPLORER = 0x80000;
constexpr WORD CF_UNICODETEXT = 13, CF_HDROP = 15;
constexpr DWORD TYMED_HGLOBAL = 1, DVASPECT_CONTENT = 1, DROPEFFECT_NONE = 0, DROPEFFECT_COPY = 1;
constexpr UINT GMEM_MOVEABLE = 2;
constexpr int IDOK = 1, IDCANCEL = 2;

struct OPENFILENAMEW {
    DWORD lStructSize = sizeof(OPENFILENAMEW);
    HWND hwndOwner{};
    const wchar_t* lpstrFilter{};  // pairs of name and pattern, a double zero at the end
    DWORD nFilterIndex{};
    wchar_t* lpstrFile{};
    DWORD nMaxFile{};
    const wchar_t* lpstrInitialDir{};
    const wchar_t* lpstrTitle{};
    DWORD Flags{};
};

int MessageBoxW(HWND owner, const wchar_t* text, const wchar_t* caption, UINT type = 0);
BOOL GetOpenFileNameW(OPENFILENAMEW* dialog);  // FALSE: cancelled
BOOL GetSaveFileNameW(OPENFILENAMEW* dialog);  // likewise; it tells the chosen filter, from 1

HGLOBAL GlobalAlloc(UINT flags, size_t size);
size_t GlobalSize(HGLOBAL block);
void* GlobalLock(HGLOBAL block);
BOOL GlobalUnlock(HGLOBAL block);
HGLOBAL GlobalFree(HGLOBAL block);

struct FORMATETC {
    WORD cfFormat{};
    void* ptd{};
    DWORD dwAspect = DVASPECT_CONTENT;
    LONG lindex = -1;
    DWORD tymed = TYMED_HGLOBAL;
};
struct STGMEDIUM {
    DWORD tymed{};
    HGLOBAL hGlobal{};
    IUnknown* pUnkForRelease{};  // set: that object owns the block
};
void ReleaseStgMedium(STGMEDIUM* medium);

struct IDataObject : virtual IUnknown {
    static constexpr IID Iid = "{0000010E-0000-0000-C000-000000000046}"_guid;
    virtual HRESULT GetData(FORMATETC* format, STGMEDIUM* medium) = 0;
};

struct IDropTarget : virtual IUnknown {
    static constexpr IID Iid = "{00000122-0000-0000-C000-000000000046}"_guid;
    virtual HRESULT DragEnter(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) = 0;
    virtual HRESULT DragOver(DWORD keys, POINTL point, DWORD* effect) = 0;
    virtual HRESULT DragLeave() = 0;
    virtual HRESULT Drop(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) = 0;
};

void DragAcceptFiles(HWND window, BOOL accept);
HRESULT RegisterDragDrop(HWND window, IDropTarget* target);
HRESULT RevokeDragDrop(HWND window);
// The block that a data object gave for CF_HDROP. Index 0xFFFFFFFF: the number of files. Else copies one path and answers its
// length; bad data gives 0.
UINT DragQueryFileW(HDROP drop, UINT index, wchar_t* buffer, UINT count);
