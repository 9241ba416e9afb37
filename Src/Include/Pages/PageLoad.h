// What a component and the shared application both need to load a page.
#pragma once

#include "Client/Plexa/Plexa.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

// Null while its library is missing.
inline ZVLQLogic::ILQHotUpdateCenter* GetHotUpdateCenter() {
    using ZVLQLogic::ILQHotUpdateCenter;
    static ILQHotUpdateCenter* (*find)() = nullptr;
    if (!find) find = FindExport<ILQHotUpdateCenter*()>(ILQHotUpdateCenter::Library, "GetHotUpdateCenter");
    return find ? find() : nullptr;
}

// One load. The engine keeps it with the page, as the callback or as the application's user data.
class PXComponentBase::Load final : public IUnknownImpl<IPXLoadPageCallback> {
public:
    static constexpr IID Iid = "{ED31DA66-BBA1-46A8-B90D-368C2023ED54}"_guid;

    Load(PXComponentBase& component, bool reported)
        : m_component(&component), m_wanted(component.m_loads.Watch()), m_reported(reported) {
        component.m_loading = true;
    }
    HRESULT QueryInterface(REFIID iid, void** out) override { return FindInterface<Load, IPXLoadPageCallback>(this, iid, out); }

    void OnPageLoaded(IZPXPageContext* page, int errorCode) override {
        if (m_wanted.expired()) {
            LogInfo(L"ctx->comp={} lost", reinterpret_cast<uintptr_t>(m_component));
            if (page) page->ClosePage();
            return;
        }
        const CString id = m_component->m_info.package;
        const int version = m_component->m_packageVersion;
        m_component->TakePage(page, errorCode);
        if (m_reported && version >= 0 && !id.IsEmpty()) business::ReportZelvanPXLoad(id, errorCode == 0, version, L"");
    }
    void OnPageReloaded(IZPXPageContext* page, int errorCode) override { OnPageLoaded(page, errorCode); }
    void OnPageReleased(IZPXPageContext* page) override {
        if (!m_wanted.expired()) m_component->OnPXPageReleased(page);
    }

private:
    PXComponentBase* const m_component;
    const std::weak_ptr<void> m_wanted;
    const bool m_reported;
};
