/*
 * Registers a window with the shared caches and takes it out again.
 */
#include "Src/Controls/Images/PictureCacheWindow.h"

#include "Src/InternalInclude/Helpers/Siblings.h"

void PictureCacheWindow::Add(HWND window, Caches caches) {
    // The old registration must end before m_window is overwritten.
    Remove();
    m_window = window;
    m_direct2D = GetSharedSibling<ICustomD2DWidgetCache>();
    if (caches == Caches::Both) m_textures = GetSharedSibling<ICustomGDIWidgetCache>();
    if (m_direct2D) m_direct2D->AddWindow(window);
    if (m_textures) m_textures->AddWindow(window);
}

void PictureCacheWindow::Remove() {
    // Moving empties the member, so a second Remove does nothing.
    if (const auto cache = std::move(m_direct2D)) cache->RemoveWindow(m_window);
    if (const auto cache = std::move(m_textures)) cache->RemoveWindow(m_window);
}
