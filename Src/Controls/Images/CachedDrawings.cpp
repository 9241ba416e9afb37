/*
 * Ties a control to the Direct2D cache and the texture cache while it belongs to a window, and
 * passes lookups and stores on under that window and widget. MoveTo has to come first, as it alone
 * fetches the caches.
 */
#include "Src/Controls/Images/CachedDrawings.h"

#include "Src/InternalInclude/Helpers/Siblings.h"

void CachedDrawings::MoveTo(HWND window) {
    if (window == m_window) return;
    // The caches know the control by window and widget together, so it leaves under the old handle
    // before m_window changes.
    if (m_direct2D) m_direct2D->RemoveWidget(m_window, m_direct2DWidget);
    if (m_textures) m_textures->RemoveWidget(m_window, m_textureWidget);
    m_window = window;
    m_direct2D = window ? GetSharedSibling<ICustomD2DWidgetCache>() : nullptr;
    m_textures = window ? GetSharedSibling<ICustomGDIWidgetCache>() : nullptr;
    if (m_direct2D) m_direct2D->AddWidget(window, m_direct2DWidget);
    if (m_textures) m_textures->AddWidget(window, m_textureWidget);
}

void CachedDrawings::DropAll() {
    if (m_direct2D) m_direct2D->DropWidgetInWindow(m_window, m_direct2DWidget);
    if (m_textures) m_textures->DropWidgetInWindow(m_window, m_textureWidget);
}

bool CachedDrawings::Keep(CacheEntry kind, IUnknown* object) {
    return m_direct2D && SUCCEEDED(m_direct2D->SetEntry(m_window, m_direct2DWidget, kind, object));
}

HGTEXTURE CachedDrawings::FindTexture() const {
    return m_textures ? m_textures->GetEntry(m_window, m_textureWidget, CacheEntry::Texture) : nullptr;
}

bool CachedDrawings::KeepTexture(OwnTexture texture) {
    if (!m_textures || FAILED(m_textures->SetEntry(m_window, m_textureWidget, CacheEntry::Texture, texture.get()))) return false;
    // From here the cache owns the texture; after a failed SetEntry it is still `texture` that
    // owns it.
    texture.release();
    return true;
}
