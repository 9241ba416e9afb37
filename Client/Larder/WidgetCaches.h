// Two caches in which picture controls keep what they have drawn, by window, control and kind: one for objects of Direct2D,
// one for textures. On the user-interface thread only.
#pragma once

#include "Client/Pictra/Textures.h"
#include "Windows/Com.h"

struct ICustomD2DWidget : virtual IUnknown {
    static constexpr IID Iid = "{47221830-7BBF-4366-9975-0D50FE76BDFC}"_guid;
    virtual void ResourcesLost() = 0;  // everything that was made on the device is of no more use
    virtual void DropCaching() = 0;
};

struct ICustomGDIWidget : virtual IUnknown {
    static constexpr IID Iid = "{720E60A1-1D1D-43F7-B932-988A6B2CAD8B}"_guid;
};

enum class CacheEntry { Texture, PictureBrush, BackdropBrush, Shape, Effect, ColorBrush };

template <class Widget, class Entry>
struct IWidgetCache : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";

    virtual HRESULT AddWindow(HWND window) = 0;
    virtual HRESULT RemoveWindow(HWND window) = 0;  // with its entries
    // Widgets are not held: each one leaves before its end, and its entries with it.
    virtual HRESULT AddWidget(HWND window, Widget* widget) = 0;
    virtual HRESULT RemoveWidget(HWND window, Widget* widget) = 0;

    // Null when there is none. It stays the cache's.
    virtual Entry GetEntry(HWND window, Widget* widget, CacheEntry kind) = 0;
    // Null drops the entry. Refused for a widget that was not added to the window.
    virtual HRESULT SetEntry(HWND window, Widget* widget, CacheEntry kind, Entry entry) = 0;
    virtual HRESULT DropWidgetInWindow(HWND window, Widget* widget) = 0;
};

// Holds a reference of its own to each entry.
struct ICustomD2DWidgetCache : IWidgetCache<ICustomD2DWidget, IUnknown*> {
    static constexpr IID Iid = "{1C7076FE-2053-4490-8A43-0CB59AC147A8}"_guid;
    static constexpr CLSID ClassId = "{97E08BA0-B2DA-4B9A-909F-91DAE3B9042D}"_guid;
};

// Owns the textures that it accepts.
struct ICustomGDIWidgetCache : IWidgetCache<ICustomGDIWidget, HGTEXTURE> {
    static constexpr IID Iid = "{60F70E60-6275-4266-B30D-76167DFE92BD}"_guid;
    static constexpr CLSID ClassId = "{11B08241-250C-46A5-8E78-1912CB557B61}"_guid;
};

namespace Standin {

struct CachedWindow {
    bool isAdded = false;
    size_t widgets = 0, entries = 0;
    bool operator==(const CachedWindow&) const = default;
};
CachedWindow GetDirect2DCacheOf(HWND window);
CachedWindow GetTextureCacheOf(HWND window);

// The Direct2D cache drops its entries, tells its widgets why and repaints their windows.
void LoseDirect2DResources();
void StopDirect2DCaching();

}  // namespace Standin
