// What one control keeps in the client's two caches. Without a cache, or outside a window, nothing is found and nothing kept.
#pragma once

#include "Client/Larder/WidgetCaches.h"
#include "Src/Controls/OffscreenDrawing.h"

class CachedDrawings {
public:
    CachedDrawings(ICustomD2DWidget* direct2DWidget, ICustomGDIWidget* textureWidget)
        : m_direct2DWidget(direct2DWidget), m_textureWidget(textureWidget) {}
    CachedDrawings(const CachedDrawings&) = delete;
    CachedDrawings& operator=(const CachedDrawings&) = delete;
    ~CachedDrawings() { MoveTo(nullptr); }

    // Registers the control under this window alone. What it kept under another one is gone.
    void MoveTo(HWND window);
    void DropAll();

    template <class Interface>
    CComPtr<Interface> Find(CacheEntry kind) const {
        return QueryFor<Interface>(m_direct2D ? m_direct2D->GetEntry(m_window, m_direct2DWidget, kind) : nullptr);
    }
    bool Keep(CacheEntry kind, IUnknown* object);  // null drops the entry
    template <class Interface, class Make>
    CComPtr<Interface> FindOrMake(CacheEntry kind, Make make) {
        CComPtr<Interface> object = Find<Interface>(kind);
        if (!object) Keep(kind, object = make());
        return object;
    }
    bool HasDirect2DCache() const { return m_direct2D; }

    HGTEXTURE FindTexture() const;
    bool KeepTexture(OwnTexture texture);

private:
    ICustomD2DWidget* const m_direct2DWidget;
    ICustomGDIWidget* const m_textureWidget;
    HWND m_window = nullptr;
    CComPtr<ICustomD2DWidgetCache> m_direct2D;
    CComPtr<ICustomGDIWidgetCache> m_textures;
};
