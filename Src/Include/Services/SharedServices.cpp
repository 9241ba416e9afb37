#include "Src/Include/Services/SharedServices.h"

#include "Client/Keyway/Login.h"
#include "Client/Larder/TaskRunner.h"
#include "Client/Streamhost/PlugInAdvertising.h"

namespace {

bool Post(std::function<void()> task, TaskThread thread) {
    // Asked from several threads, so it is made once for all.
    static const CComPtr<ITaskRunner> runner = CreateSibling<ITaskRunner>();
    return runner && SUCCEEDED(runner->PostTask(std::move(task), thread));
}

CString GetUserText(HRESULT (IUserData::*getter)(BSTR*)) {
    CComBSTR text;
    if (const CComPtr<IUserData>& user = GetSharedSibling<IUserData>()) (user->*getter)(&text);
    return text;
}

int GetUserNumber(HRESULT (IUserData::*getter)(int*)) {
    int number = 0;
    if (const CComPtr<IUserData>& user = GetSharedSibling<IUserData>()) (user->*getter)(&number);
    return number;
}

IPlugInAdvertisingMgr* GetPlugInAds() {
    if (GetConfigInt(L"plug_in_advertising_repair_1", L"control_switch", 0, ConfigStore::Delivered) == 0) return nullptr;
    const auto getManager = FindExport<GetPlugInAdvertisingMgr>(L"Streamhost.dll", "GetPlugInAdvertisingMgr");
    return getManager ? getManager() : nullptr;
}

CComPtr<IUnknown> modelHostObject;
int recommendOfEndShowStatus = 0;

}  // namespace

bool zv_async::PostTask(std::function<void()> task) {
    return Post(std::move(task), TaskThread::UserInterface);
}
bool zv_async::PostWorkerTask(std::function<void()> task) {
    return Post(std::move(task), TaskThread::Worker);
}

bool IsUserLoggedIn() {
    int state = ILogin::kLoggedOut;
    if (const CComPtr<ILogin>& login = GetSharedSibling<ILogin>()) login->GetLoginState(&state);
    return state == ILogin::kLoggedIn;
}

CString GetUserVuid() {
    return GetUserText(&IUserData::GetVuid);
}
CString GetUserIdentityType() {
    return GetUserText(&IUserData::GetIdentityType);
}
bool IsFamilySubIdentity() {
    return GetUserIdentityType() == L"2";
}
bool IsUserVip() {
    return GetUserNumber(&IUserData::GetVipState) > 0 || IsFamilySubIdentity();
}
int GetUserVipLevel() {
    return GetUserNumber(&IUserData::GetVipLevel);
}

bool IsPlayPosInPlugInAd(int position) {
    IPlugInAdvertisingMgr* const ads = GetPlugInAds();
    return ads && ads->IsPositionInAd(position);
}

int GetPlugInAdOffset(int position) {
    IPlugInAdvertisingMgr* const ads = GetPlugInAds();
    return ads ? ads->GetAdOffset(position) : 0;
}

const CComPtr<IUnknown>& GetModelHostObject() {
    return modelHostObject;
}
void SetModelHostObject(IUnknown* object) {
    modelHostObject = object;
}

int GetRecommendOfEndShowStatus() {
    return recommendOfEndShowStatus;
}
void SetRecommendOfEndShowStatus(int status) {
    recommendOfEndShowStatus = status;
}
