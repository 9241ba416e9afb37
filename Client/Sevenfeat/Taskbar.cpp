#include "Client/Sevenfeat/Taskbar.h"

#include "Client/Answers.h"
#include "Client/SharedObject.h"

namespace {

class Taskbar final : public IUnknownImpl<ITaskbar> {
public:
    HRESULT AttachWindow(HWND window) override {
        Standin::Record(L"AttachWindow", {window});
        return S_OK;
    }
    HRESULT FlashButton() override {
        Standin::Record(L"FlashButton");
        return S_OK;
    }
};

const bool registered = (Standin::RegisterModule(ITaskbar::Library, {}, {{ITaskbar::ClassId, GiveSharedObject<Taskbar>}}), true);

}  // namespace
