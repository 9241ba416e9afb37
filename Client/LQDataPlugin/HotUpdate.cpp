#include "Client/LQDataPlugin/HotUpdate.h"

#include "Windows/Standin.h"

namespace {

using namespace ZVLQLogic;

const std::string kScheme = "package://";

class HotUpdateCenter final : public ILQHotUpdateCenter {
public:
    void RegisterCallback(const CString& packageId, ILQHotUpdateCenterCallback* callback) override {
        m_callbacks.emplace_back(packageId, callback);
    }
    void UnregisterCallback(const CString& packageId, ILQHotUpdateCenterCallback* callback) override {
        const auto found = std::ranges::find(m_callbacks, std::pair(packageId, callback));
        if (found != m_callbacks.end()) m_callbacks.erase(found);
    }
    HotUpdatePackageInfo GetPackageInfo(const CString& packageId, const char*) override {
        const int version = m_versions.try_emplace(packageId, 1).first->second;
        return {kScheme + ToUtf8(FormatText(L"{}/{}/", packageId, version)), version};
    }

    void Update(const CString& packageId, int version) {
        m_versions[packageId] = version;
        for (const auto& row : std::vector(m_callbacks)) {
            if (row.first == packageId && std::ranges::count(m_callbacks, row) > 0) row.second->OnPackageUpdate(packageId);
        }
    }

private:
    std::vector<std::pair<CString, ILQHotUpdateCenterCallback*>> m_callbacks;
    std::map<CString, int> m_versions;
};

HotUpdateCenter& Center() {
    static HotUpdateCenter* const center = new HotUpdateCenter;  // its users may outlast the end of main
    return *center;
}

ILQHotUpdateCenter* GetHotUpdateCenter() {
    return &Center();
}

const bool registered = (Standin::RegisterModule(ILQHotUpdateCenter::Library,
                                                 {{"GetHotUpdateCenter", reinterpret_cast<void*>(GetHotUpdateCenter)}}, {}),
                         true);

}  // namespace

void Standin::UpdatePackage(const CString& packageId, int version) {
    Center().Update(packageId, version);
}

std::string Standin::PackageOfRoot(const std::string& rootUrl) {
    return rootUrl.starts_with(kScheme) ? rootUrl.substr(kScheme.size(), rootUrl.find('/', kScheme.size()) - kScheme.size()) : "";
}
