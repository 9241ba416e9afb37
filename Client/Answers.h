// What the client answers the module, and what the module told the client.
//
// An answer is a value under the name of its operation, configuration value ("Section/Key") or remote key. Until somebody
// sets it, the caller's own default holds. What is handed over or reported is kept in one list. Any thread.
#pragma once

#include "Windows/Text.h"

#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

namespace Standin {

void SetAnswer(const std::wstring& name, const FormatArgument& value);
void SetAnswer(const std::wstring& name, HWND window);
std::optional<std::wstring> FindAnswer(const std::wstring& name);
void ForgetAnswers();
bool WasAsked(const std::wstring& name);  // since it was first set

template <class T>
T GetAnswer(const std::wstring& name, T unset) {
    const std::optional<std::wstring> answer = FindAnswer(name);
    if (!answer) return unset;
    if constexpr (std::is_constructible_v<T, std::wstring>)
        return T(*answer);
    else if constexpr (std::is_floating_point_v<T>)
        return TextToDouble(answer->c_str());
    else if constexpr (std::is_same_v<T, bool>)
        return TextToInt64(answer->c_str()) != 0;
    else if constexpr (std::is_pointer_v<T>)
        return reinterpret_cast<T>(TextToInt64(answer->c_str()));
    else
        return static_cast<T>(TextToInt64(answer->c_str()));
}

// Keeps the call with its values, joined by "|". Only the newest thousands are kept.
void Record(const wchar_t* name, std::initializer_list<FormatArgument> values = {});
// The same for operations of objects that only keep the call or only answer.
inline HRESULT Keep(const wchar_t* name, std::initializer_list<FormatArgument> values = {}) {
    Record(name, values);
    return S_OK;
}
template <class T>
HRESULT GiveAnswer(const wchar_t* name, T* out) {
    if (out) *out = GetAnswer(name, T{});
    return S_OK;
}
// Takes the records of that name out of the list, oldest first.
std::vector<std::wstring> TakeRecords(const wchar_t* name);

}  // namespace Standin
