#include "Src/Include/Pages/PXAppComponent.h"

#include "Client/YW/Interfaces.h"
#include "Src/Include/Pages/PageLoad.h"

class PXAppComponent::PXAppDelegate final : public IUnknownImpl<IZPXAppDelegate> {
public:
    explicit PXAppDelegate(PXAppComponent* owner) : owner(owner) {}

    void OnPageLoaded(IZPXPageContext* page, int errorCode, IUnknown* userData) override {
        const auto load = QueryFor<PXComponentBase::Load>(userData);
        if (owner && load) load->OnPageLoaded(page, errorCode);
    }
    void OnPageReleased(IZPXPageContext* page) override {
        if (PXComponentBase* client = FindClientByPage(page)) client->OnPXPageReleased(page);
    }
    void OnPageReloaded(IZPXPageContext* page, int errorCode) override {
        if (PXComponentBase* client = FindClientByPage(page)) client->TakePage(page, errorCode);
    }
    void OnQueryPageInfo(IZPXPageContext* page, char** rootUrl, char** entry) override {
        const PXComponentBase* client = FindClientByPage(page);
        const auto package = client ? client->FindPackage() : std::nullopt;
        if (package && rootUrl) *rootUrl = PXAllocUtf8String(package->rootUrl.c_str());
        if (package && entry) *entry = PXAllocUtf8String(client->m_info.entry);
    }

    PXAppComponent* owner;

private:
    PXComponentBase* FindClientByPage(IZPXPageContext* page) const {
        if (!owner || !page) return nullptr;
        const auto found =
            std::ranges::find_if(owner->m_clients, [=](PXComponentBase* client) { return client->m_page == page; });
        return found == owner->m_clients.end() ? nullptr : *found;
    }
};

PXAppComponent::PXAppComponent() : m_delegate(MakeCounted<PXAppDelegate>(this)) {
    if (const auto engine = business::GetZPXPlexa()) engine->CreateApp(m_delegate, &m_app);
}

PXAppComponent::~PXAppComponent() {
    m_delegate->owner = nullptr;
    while (!m_clients.empty()) RemoveClient(*m_clients.back());
}

void PXAppComponent::AddClient(PXComponentBase& client) {
    m_clients.push_back(&client);
    if (auto* center = GetHotUpdateCenter()) center->RegisterCallback(client.m_info.package, this);
}

void PXAppComponent::RemoveClient(PXComponentBase& client) {
    std::erase(m_clients, &client);
    if (auto* center = GetHotUpdateCenter()) center->UnregisterCallback(client.m_info.package, this);
}

void PXAppComponent::LoadPage(PXComponentBase& client, const std::string& rootUrl) {
    if (m_app)
        m_app->LoadPage(rootUrl.c_str(), client.m_info.entry, client.m_host,
                        MakeCounted<PXComponentBase::Load>(client, /*reported=*/false));
}

void PXAppComponent::OnPackageUpdate(const CString& packageId) {
    LogInfo(L"id={}", packageId);
    m_packageUpdated = true;
    for (PXComponentBase* client : std::vector(m_clients))
        if (client->m_info.package == packageId) client->EnsurePage();
}

void PXAppComponent::ReloadApp() {
    if (!m_app) return;
    m_app->Relaunch();
    m_packageUpdated = false;
}
