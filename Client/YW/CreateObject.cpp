#include "Client/YW/Element.h"
#include "Client/YW/Framework.h"
#include "Client/YW/Objects.h"
#include "Windows/Standin.h"

namespace {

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
