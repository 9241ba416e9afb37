// A window's registration with the client's caches of pictures. The window holds one as a member; it ends with Remove, with
// the next Add or with its holder.
#pragma once

#include "Client/Larder/WidgetCaches.h"

class PictureCacheWindow {
public:
    enum class Caches { Direct2D, Both };

    PictureCacheWindow() = default;
    PictureCacheWindow(const PictureCacheWindow&) = delete;
    PictureCacheWindow& operator=(const PictureCacheWindow&) = delete;
    ~PictureCacheWindow() { Remove(); }

    void Add(HWND window, Caches caches = Caches::Direct2D);
    void Remove();

private:
    HWND m_window = nullptr;
    CComPtr<ICustomD2DWidgetCache> m_direct2D;
    CComPtr<ICustomGDIWidgetCache> m_textures;
};
