// The module's one way to read and write JSON. Nothing here throws, whatever a text or a value holds.
#pragma once

#include "Windows/Text.h"

#include <json/value.h>

#include <optional>

// Empty for a text that is no JSON, is nested too deeply or has millions of values.
std::optional<Json::Value> ParseJson(std::string_view utf8);
std::optional<Json::Value> ParseJson(const wchar_t* text);

// Null when the value is no object or has no such member.
const Json::Value& JsonMember(const Json::Value& object, const char* name);
// The member to loop over: empty unless it is an array.
const Json::Value& JsonItems(const Json::Value& object, const char* name);

// Members by type. Numbers and booleans convert into each other and into text, a real loses its fraction, and a text that
// is a number counts as that number. What is missing, is of another shape or does not fit gives `unset`.
CString JsonText(const Json::Value& object, const char* name, const wchar_t* unset = L"");
int JsonInt(const Json::Value& object, const char* name, int unset = 0);
int64_t JsonInt64(const Json::Value& object, const char* name, int64_t unset = 0);

// Empty unless the member is a text: a number is no id and no address.
CString JsonStrictText(const Json::Value& object, const char* name);

inline Json::Value ToJson(const CString& text) {
    return ToUtf8(text.Str());
}

// Without blanks and line breaks, members in the order of their names.
std::string WriteJson(const Json::Value& value);
CComBSTR JsonToBSTR(const Json::Value& value);
// With a line for each member, as the danmu renderer and its files have it.
std::string WriteIndentedJson(const Json::Value& value);

namespace webinterface {

// The record that pages get as a reply; it always has a "code", 0 for done.
struct ReplyData : Json::Value {
    ReplyData() { (*this)["code"] = 0; }
    ReplyData(int code, const wchar_t* message) {
        (*this)["code"] = code;
        (*this)["msg"] = ToJson(message);
    }
};

}  // namespace webinterface
