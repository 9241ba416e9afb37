#include "Src/Include/Browser/HostMethod.h"

#include "Client/ZelvanBase/ZelvanBase.h"

CComVariant HostFlag(bool succeeded) {
    CComVariant flag(succeeded);
    flag.vt = VT_VARIANT;  // not VT_BOOL: the browser elements expect this
    return flag;
}

template <>
std::optional<CString> HostCall::At(size_t index) const {
    if (index >= Count() || m_arguments[index].vt != VT_BSTR) return std::nullopt;
    return CString(m_arguments[index].bstrVal);
}

template <>
std::optional<FilledText> HostCall::At(size_t index) const {
    const CString text = At<CString>(index).value_or(L"");
    return text.IsEmpty() ? std::nullopt : std::optional(FilledText{text});
}

template <>
std::optional<DecodedText> HostCall::At(size_t index) const {
    const CString text = base::URLDecodeUTF8(ToUtf8(At<CString>(index).value_or(L"").Str()).c_str());
    return text.IsEmpty() ? std::nullopt : std::optional(DecodedText{text});
}

template <>
std::optional<int> HostCall::At(size_t index) const {
    if (index >= Count() || m_arguments[index].vt != VT_I4) return std::nullopt;
    return m_arguments[index].lVal;
}

template <>
std::optional<bool> HostCall::At(size_t index) const {
    if (index >= Count() || m_arguments[index].vt != VT_BOOL) return std::nullopt;
    return m_arguments[index].boolVal != VARIANT_FALSE;
}

void HostCall::Reply(const CComVariant& value) {
    if (m_result && value.vt != VT_EMPTY) VariantCopy(m_result, &value);
}

void HostMethod::Run(HostCall& call) const {
    call.Reply(m_otherwise);
    if (m_run) m_run(call);
}

const HostMethod* FindHostMethod(std::span<const HostMethod> table, const CString& name) {
    const auto found = std::ranges::find_if(table, [&](const HostMethod& method) { return name.Compare(method.name) == 0; });
    return found == table.end() ? nullptr : &*found;
}
