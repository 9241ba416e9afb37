#include "Windows/Com.h"

#include <cstdlib>
#include <cwchar>

namespace {

// A BSTR points behind this head.
struct TextHead {
    size_t length;
};

TextHead* HeadOf(BSTR text) {
    return reinterpret_cast<TextHead*>(text) - 1;
}

}  // namespace

BSTR SysAllocStringLen(const wchar_t* text, UINT length) {
    void* block = std::malloc(sizeof(TextHead) + (size_t{length} + 1) * sizeof(wchar_t));
    if (!block) return nullptr;
    auto* head = new (block) TextHead{length};
    BSTR result = reinterpret_cast<BSTR>(head + 1);
    if (text)
        std::wmemcpy(result, text, length);
    else
        std::wmemset(result, 0, length);
    result[length] = 0;
    return result;
}

BSTR SysAllocString(const wchar_t* text) {
    return text ? SysAllocStringLen(text, static_cast<UINT>(std::wcslen(text))) : nullptr;
}

void SysFreeString(BSTR text) {
    if (text) std::free(HeadOf(text));
}

UINT SysStringLen(BSTR text) {
    return text ? static_cast<UINT>(HeadOf(text)->length) : 0;
}

HRESULT VarBstrCmp(BSTR a, BSTR b, DWORD, DWORD) {
    const auto order = std::wstring_view(a ? a : L"", SysStringLen(a)) <=> std::wstring_view(b ? b : L"", SysStringLen(b));
    return order < 0 ? VARCMP_LT : order > 0 ? VARCMP_GT : VARCMP_EQ;
}

HRESULT VariantClear(VARIANT* value) {
    if (!value) return E_POINTER;
    const VARIANT old = std::exchange(*value, VARIANT());
    if (old.vt == VT_BSTR) SysFreeString(old.bstrVal);
    if (old.vt == VT_UNKNOWN && old.punkVal) old.punkVal->Release();
    if (old.vt == VT_DISPATCH && old.pdispVal) old.pdispVal->Release();
    return S_OK;
}

HRESULT VariantCopy(VARIANT* to, const VARIANT* from) {
    if (!to || !from) return E_POINTER;
    if (to == from) return S_OK;
    VARIANT copy = *from;
    if (copy.vt == VT_BSTR && copy.bstrVal) copy.bstrVal = SysAllocStringLen(copy.bstrVal, SysStringLen(copy.bstrVal));
    if (copy.vt == VT_UNKNOWN && copy.punkVal) copy.punkVal->AddRef();
    if (copy.vt == VT_DISPATCH && copy.pdispVal) copy.pdispVal->AddRef();
    VariantClear(to);
    *to = copy;
    return S_OK;
}
