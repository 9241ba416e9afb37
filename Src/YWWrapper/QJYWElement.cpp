#include "Src/YWWrapper/QJYWElement.h"

#include "Client/Fundus/Assert.h"
#include "Client/YW/Framework.h"

CComPtr<IYWElement> FindElement(IYWElement* parent, const wchar_t* name) {
    CComPtr<IYWElement> child;
    if (parent) parent->FindChild(name, &child);
    if (!child) QK_FAIL(name);
    return child;
}

CComPtr<IYWImage> MakeImage(const wchar_t* path) {
    if (!path) return nullptr;
    const auto image = Util::YW::Make<IYWImage>();
    image->SetPath(path);
    return image;
}
