#include "Src/Include/Services/UrlText.h"

#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"

namespace {

// The length of the place-holder for this value at the start of the text behind a "%"; 0 when there is none.
size_t MatchPlaceHolder(std::wstring_view text, const FormatArgument& value) {
    using enum FormatArgument::Kind;
    constexpr std::wstring_view kTexts[] = {L"s", L"ls", L"ws"};
    constexpr std::wstring_view kIntegers[] = {L"d", L"i", L"u", L"ld", L"lu", L"lld", L"llu", L"I64d", L"I64u"};
    std::span<const std::wstring_view> spellings;
    if (value.kind == WideText || value.kind == NarrowText) spellings = kTexts;
    if (value.kind == Signed || value.kind == Unsigned) spellings = kIntegers;
    const auto found = std::ranges::find_if(spellings, [&](std::wstring_view spelling) { return text.starts_with(spelling); });
    return found == spellings.end() ? 0 : found->size();
}

std::optional<CString> Fill(std::wstring_view pattern, std::span<const FormatArgument> values) {
    std::wstring url;
    for (size_t sign; (sign = pattern.find(L'%')) != pattern.npos;) {
        url += pattern.substr(0, sign);
        pattern.remove_prefix(sign + 1);
        if (pattern.starts_with(L'%')) {
            url += L'%';
            pattern.remove_prefix(1);
            continue;
        }
        const size_t length = values.empty() ? 0 : MatchPlaceHolder(pattern, values.front());
        if (length == 0) return {};
        url += FormatTextWith(pattern[length - 1] == L'u' ? L"%u" : L"{}", {values.front()});
        pattern.remove_prefix(length);
        values = values.subspan(1);
    }
    if (!values.empty()) return {};
    return url.append(pattern);
}

}  // namespace

std::optional<CString> FillUrlTemplateWith(const wchar_t* pattern, std::initializer_list<FormatArgument> values) {
    std::optional<CString> url = pattern && *pattern ? Fill(pattern, values) : std::nullopt;
    if (!url) LogError(L"the address template \"{}\" does not fit its {} values", pattern, values.size());
    return url;
}

CString EncodeId(const wchar_t* id) {
    CString encoded = base::UrlEncode(id);
    encoded.Replace(L"~", L"%7E");
    return encoded;
}

bool HasScheme(const CString& url, const CString& scheme) {
    return url.Left(scheme.GetLength() + 1).CompareNoCase(scheme + L":") == 0;
}

CString AsOneArgument(CString address) {
    for (const wchar_t* divider : {L" ", L"\t", L"\r", L"\n", L"\""}) address.Replace(divider, base::UrlEncode(divider));
    return address;
}
