#include "Client/YW/Framework.h"
#include "Client/YW/Objects.h"
#include "Client/YW/Panels.h"
#include "Client/YW/Window.h"
#include "Windows/Standin.h"

namespace {

class PlainControl final : public Element {
    bool HasOwnInput() const override { return true; }
};

struct ObjectClass {
    CLSID clsid;
    CComPtr<IUnknown> (*make)();
};

template <class T>
CComPtr<IUnknown> New() {
    return CComPtr<IUnknown>(static_cast<IUnknown*>(new T));
}

// Every kind of element and object has a row.
const ObjectClass kClasses[] = {
    {IYWFrame::Iid, New<Element>},
    {IYWControl::Iid, New<PlainControl>},
    {IYWDockPanel::Iid, New<DockPanel>},
    {IYWStackPanel::Iid, New<StackPanel>},
    {IYWScrollView::Iid, New<ScrollView>},
    {IYWWnd::ClassId, New<WindowElement>},
    {IYWPopupWnd::Iid, New<PopupElement>},
    {IYWImage::Iid, New<ImageObject>},
    {IYWColor::Iid, New<ColorObject>},
    {IYWFont::Iid, New<FontObject>},
};

}  // namespace

namespace Util::YW {

BOOL CreateObject(REFCLSID clsid, REFIID iid, void** object) {
    if (!object) return FALSE;
    *object = nullptr;
    for (const ObjectClass& row : kClasses)
        if (row.clsid == clsid) return SUCCEEDED(row.make()->QueryInterface(iid, object));
    return SUCCEEDED(Standin::CreateFromModule(L"Orvion.dll", clsid, iid, object));
}

}  // namespace Util::YW
