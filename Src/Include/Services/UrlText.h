// Addresses that are put together from texts of servers and pages.
#pragma once

#include "Windows/Text.h"

#include <optional>

std::optional<CString> FillUrlTemplateWith(const wchar_t* pattern, std::initializer_list<FormatArgument> values);

// Fills a server's address template. Its place-holders must match the values in number, order and kind: %s for a text, %d or
// %u for a whole number, and %% for the sign itself. Any other template, or an empty one, gives nothing and a line in the log.
template <class... Values>
std::optional<CString> FillUrlTemplate(const wchar_t* pattern, const Values&... values) {
    return FillUrlTemplateWith(pattern, {FormatArgument(values)...});
}

// An id as a value in a "zelvan://" text, where it must not add keys of its own. Letters, digits, "-", "_" and "." stay.
CString EncodeId(const wchar_t* id);

bool HasScheme(const CString& url, const CString& scheme);  // without its colon, in letters of any case

// An address that the shell hands to another program, which must not read it as several arguments.
CString AsOneArgument(CString address);

// Free text that the client takes unencoded, kept from adding keys to the address.
inline CString AsOneValue(CString text) {
    text.Replace(L"&", L"%26");
    return text;
}
