#include "Client/YW/Description.h"

#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"

#include <map>

namespace {

auto& Descriptions() {
    static std::map<std::wstring_view, const ElementLayout*> descriptions;
    return descriptions;
}

}  // namespace

Description::Description(const wchar_t* reference, const ElementLayout& layout) {
    Descriptions()[reference] = &layout;
}

const ElementLayout* Description::Find(const wchar_t* reference) {
    const auto found = Descriptions().find(reference ? reference : L"");
    if (found != Descriptions().end()) return found->second;
    LogError(L"there is no description %s", reference);
    return nullptr;
}

HRESULT Util::YW::RawCreateYWElementByXtml(const wchar_t* reference, IYWElement** element, IYWElement* parent, const wchar_t*,
                                           int) {
    if (!element) return E_POINTER;
    const ElementLayout* const layout = Description::Find(reference);
    *element = layout ? BuildLayout(parent, *layout).Detach() : nullptr;
    return *element ? S_OK : E_INVALIDARG;
}
