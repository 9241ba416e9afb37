// The hot-update center knows where the packages of script pages lie, and tells when a new one has arrived.
#pragma once

#include "Windows/Text.h"

namespace ZVLQLogic {

struct HotUpdatePackageInfo {
    std::string rootUrl;
    int version = -1;  // -1: there is no such package
};

struct ILQHotUpdateCenterCallback {
    virtual void OnPackageUpdate(const CString& packageId) = 0;

protected:
    ~ILQHotUpdateCenterCallback() = default;
};

// Callbacks are not counted; each registration needs its own unregistration.
struct ILQHotUpdateCenter {
    static constexpr const wchar_t* Library = L"LQDataPlugin.dll";  // exports "GetHotUpdateCenter"

    virtual void RegisterCallback(const CString& packageId, ILQHotUpdateCenterCallback* callback) = 0;
    virtual void UnregisterCallback(const CString& packageId, ILQHotUpdateCenterCallback* callback) = 0;
    virtual HotUpdatePackageInfo GetPackageInfo(const CString& packageId, const char* entry) = 0;

protected:
    ~ILQHotUpdateCenter() = default;
};

}  // namespace ZVLQLogic

namespace Standin {

// A new package arrives. Until then each has version 1.
void UpdatePackage(const CString& packageId, int version);
std::string PackageOfRoot(const std::string& rootUrl);  // for the page engine

}  // namespace Standin
