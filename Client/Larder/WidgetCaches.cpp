#include "Client/Larder/WidgetCaches.h"

#include "Client/Pictra/Bitmaps.h"
#include "Client/SharedObject.h"
#include "Windows/Desktop.h"

#include <set>

namespace {

IUnknown* Lend(const CComPtr<IUnknown>& object) {
    return object;
}

HGTEXTURE Lend(const OwnTexture& texture) {
    return texture.get();
}

template <class Interface, class Widget, class Entry, class Held>
class WidgetCache final : public IUnknownImpl<Interface> {
public:
    HRESULT AddWindow(HWND window) override {
        if (!window) return E_INVALIDARG;
        m_windows.insert(window);
        return S_OK;
    }
    HRESULT RemoveWindow(HWND window) override {
        m_windows.erase(window);
        for (auto& [place, entries] : m_widgets)
            if (place.first == window) entries.clear();
        return S_OK;
    }
    HRESULT AddWidget(HWND window, Widget* widget) override {
        if (!window || !widget) return E_INVALIDARG;
        m_widgets.try_emplace({window, widget});
        return S_OK;
    }
    HRESULT RemoveWidget(HWND window, Widget* widget) override { return m_widgets.erase({window, widget}) ? S_OK : S_FALSE; }

    Entry GetEntry(HWND window, Widget* widget, CacheEntry kind) override {
        const auto entries = m_widgets.find({window, widget});
        return entries != m_widgets.end() && entries->second.contains(kind) ? Lend(entries->second[kind]) : nullptr;
    }
    HRESULT SetEntry(HWND window, Widget* widget, CacheEntry kind, Entry entry) override {
        const auto entries = m_widgets.find({window, widget});
        if (entries == m_widgets.end()) return E_INVALIDARG;
        if (entry)
            entries->second[kind] = Held(entry);
        else
            entries->second.erase(kind);
        return S_OK;
    }
    HRESULT DropWidgetInWindow(HWND window, Widget* widget) override {
        if (const auto entries = m_widgets.find({window, widget}); entries != m_widgets.end()) entries->second.clear();
        return S_OK;
    }

    Standin::CachedWindow Describe(HWND window) const {
        Standin::CachedWindow described{.isAdded = m_windows.contains(window)};
        for (const auto& [place, entries] : m_widgets) {
            if (place.first != window) continue;
            ++described.widgets;
            described.entries += entries.size();
        }
        return described;
    }
    void DropAllAndTell(void (Widget::*operation)()) {
        for (auto& [place, entries] : m_widgets) {
            entries.clear();
            (place.second->*operation)();
            InvalidateRect(place.first, nullptr, FALSE);
        }
    }

private:
    std::set<HWND> m_windows;
    std::map<std::pair<HWND, Widget*>, std::map<CacheEntry, Held>> m_widgets;
};

using Direct2DCache = WidgetCache<ICustomD2DWidgetCache, ICustomD2DWidget, IUnknown*, CComPtr<IUnknown>>;
using TextureCache = WidgetCache<ICustomGDIWidgetCache, ICustomGDIWidget, HGTEXTURE, OwnTexture>;

const bool registered = (Standin::RegisterModule(ICustomD2DWidgetCache::Library, {},
                                                 {{ICustomD2DWidgetCache::ClassId, GiveSharedObject<Direct2DCache>},
                                                  {ICustomGDIWidgetCache::ClassId, GiveSharedObject<TextureCache>}}),
                         true);

}  // namespace

namespace Standin {

CachedWindow GetDirect2DCacheOf(HWND window) {
    return SharedObject<Direct2DCache>().Describe(window);
}

CachedWindow GetTextureCacheOf(HWND window) {
    return SharedObject<TextureCache>().Describe(window);
}

void LoseDirect2DResources() {
    SharedObject<Direct2DCache>().DropAllAndTell(&ICustomD2DWidget::ResourcesLost);
}

void StopDirect2DCaching() {
    SharedObject<Direct2DCache>().DropAllAndTell(&ICustomD2DWidget::DropCaching);
}

}  // namespace Standin
