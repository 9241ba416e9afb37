// The one application of the page engine that the detail page and the two page bars share. It notes that one of their
// packages has changed, so that the player can start all of them again at a moment when nobody looks.
#pragma once

#include "Client/LQDataPlugin/HotUpdate.h"

#include <vector>

class PXComponentBase;
struct IZPXApp;
struct IZPXPageContext;

class PXAppComponent final : private ZVLQLogic::ILQHotUpdateCenterCallback {
public:
    PXAppComponent();
    ~PXAppComponent();

    bool IsPackageUpdated() const { return m_packageUpdated; }
    void ReloadApp();

private:
    friend class PXComponentBase;
    class PXAppDelegate;

    void AddClient(PXComponentBase& client);
    void RemoveClient(PXComponentBase& client);
    void LoadPage(PXComponentBase& client, const std::string& rootUrl);
    void OnPackageUpdate(const CString& packageId) override;

    const CComPtr<PXAppDelegate> m_delegate;
    CComPtr<IZPXApp> m_app;  // empty without the page engine
    std::vector<PXComponentBase*> m_clients;
    bool m_packageUpdated = false;
};
