/*
 * Supplies the main module's three classes and registers them under its library name while static
 * variables are initialised. The service turns a local path into a launch text and keeps one mouse
 * callback for each bar window. DoesPressMoveWindow reads those callbacks from the shared service
 * object, so a bar must be registered there before a press on it can move anything.
 */
#include "Client/ZelvanMainModule/MainModule.h"

#include "Client/SharedObject.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/Control.h"

namespace {

class MainModuleService final : public IUnknownImpl<IMainModuleService> {
public:
    HRESULT GetLocalFileLaunchText(const wchar_t* path, BSTR* text) override {
        return GiveText(L"zelvan://sso/localvideo=" + base::UrlEncode(path) + L"&pathencoded=1", text);
    }
    HRESULT RegisterMouseCheck(HWND bar, HWND, IMouseMessageCheckCallBack* callback) override {
        mouseChecks[bar] = callback;
        return S_OK;
    }
    HRESULT UnregisterMouseCheck(HWND bar) override {
        mouseChecks.erase(bar);
        return S_OK;
    }

    // The smart pointer holds a reference, so a callback lives until its bar is unregistered or
    // registered again with another one.
    std::map<HWND, CComPtr<IMouseMessageCheckCallBack>> mouseChecks;
};

class WindowCoordinator final : public IUnknownImpl<IWindowCoordinator> {};
class InvisibilityGuide final : public IUnknownImpl<IInvisibilityGuide> {};

const bool registered = (Standin::RegisterModule(L"ZelvanMainModule.dll", {},
                                                 {{IMainModuleService::ClassId, GiveSharedObject<MainModuleService>},
                                                  {IWindowCoordinator::ClassId, GiveSharedObject<WindowCoordinator>},
                                                  {IInvisibilityGuide::ClassId, GiveSharedObject<InvisibilityGuide>}}),
                         true);

}  // namespace

bool Standin::DoesPressMoveWindow(HWND bar, POINT point) {
    const auto& checks = SharedObject<MainModuleService>().mouseChecks;
    const auto found = checks.find(bar);
    BOOL moves = FALSE;
    // The order matters: a bar without an entry must stop the test before the iterator is used.
    return found != checks.end() && SUCCEEDED(found->second->CheckMouseMessage(point.x, point.y, &moves)) && moves;
}
