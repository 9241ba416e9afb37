// Services of the process that many windows of the module share.
#pragma once

#include "Client/Corva/Corva.h"
#include "Client/Userbox/UserData.h"
#include "Windows/Process.h"

#include <functional>

// An object of a sibling library that the whole module shares. It is made on first need; while its library is missing the
// answer is null and the next need tries again.
template <class Interface>
const CComPtr<Interface>& GetSharedSibling() {
    static CComPtr<Interface> object;
    if (!object) object = CreateSibling<Interface>();
    return object;
}

// An export of a sibling library; null while the library is missing.
template <class Function>
Function* FindExport(const wchar_t* library, const char* name) {
    return reinterpret_cast<Function*>(GetProcAddress(LoadLibraryW(library), name));
}

// Both run the task once, later, from any thread. False: nobody can run it.
namespace zv_async {
bool PostTask(std::function<void()> task);        // on the user-interface thread
bool PostWorkerTask(std::function<void()> task);  // on a worker
}  // namespace zv_async

// The user. Nobody logged in: empty texts, 0 and false.
bool IsUserLoggedIn();
CString GetUserVuid();
CString GetUserIdentityType();
bool IsFamilySubIdentity();
bool IsUserVip();  // members of a family account count as well
int GetUserVipLevel();

// Advertisements that are part of the video, by the play position in seconds. 0 unless the client corrects for them.
bool IsPlayPosInPlugInAd(int position);
int GetPlugInAdOffset(int position);  // the time to subtract

// The object that the host gave to the model.
const CComPtr<IUnknown>& GetModelHostObject();
void SetModelHostObject(IUnknown* object);

// Whether the page with recommendations at the end of a video shows.
int GetRecommendOfEndShowStatus();
void SetRecommendOfEndShowStatus(int status);
