#include "Src/Include/Services/Json.h"

#include <json/reader.h>
#include <json/writer.h>

#include <charconv>
#include <cmath>
#include <sstream>

namespace {

constexpr int kDeepestNesting = 200;    // the reader, the writer and the destructor all recurse
constexpr int kMostCommas = 1'000'000;  // each stands for a value, which takes a hundred bytes even for a single digit

std::unique_ptr<Json::CharReader> MakeReader() {
    Json::CharReaderBuilder builder;
    builder["collectComments"] = false;
    builder["stackLimit"] = kDeepestNesting;
    return std::unique_ptr<Json::CharReader>(builder.newCharReader());
}

std::unique_ptr<Json::StreamWriter> MakeWriter() {
    Json::StreamWriterBuilder builder;
    builder["commentStyle"] = "None";
    builder["indentation"] = "";
    return std::unique_ptr<Json::StreamWriter>(builder.newStreamWriter());
}

std::string Write(Json::StreamWriter& writer, const Json::Value& value) {
    thread_local std::ostringstream text;
    writer.write(value, &text);
    return std::move(text).str();  // leaves the stream empty
}

bool IsPlain(const Json::Value& value) {
    return value.isString() || value.isNumeric() || value.isBool();
}

template <class Number>
std::optional<Number> NumberInText(const Json::Value& value) {
    const char *begin = nullptr, *end = nullptr;
    Number number{};
    if (!value.getString(&begin, &end)) return {};
    const auto [stop, error] = std::from_chars(begin, end, number);
    return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
}

std::optional<double> ToNumber(const Json::Value& value) {
    const std::optional<double> number = value.isNumeric() || value.isBool() ? value.asDouble() : NumberInText<double>(value);
    return number && std::isfinite(*number) ? number : std::nullopt;
}

}  // namespace

std::optional<Json::Value> ParseJson(std::string_view utf8) {
    // Making a reader or a writer costs more than a usual text does.
    thread_local const auto reader = MakeReader();
    Json::Value root;
    if (std::ranges::count(utf8, ',') > kMostCommas) return {};
    try {
        if (!utf8.empty() && reader->parse(utf8.data(), utf8.data() + utf8.size(), &root, nullptr)) return root;
    } catch (const Json::Exception&) {
        // Nested too deeply.
    }
    return {};
}

std::optional<Json::Value> ParseJson(const wchar_t* text) {
    return ParseJson(ToUtf8(text ? text : L""));
}

const Json::Value& JsonMember(const Json::Value& object, const char* name) {
    return object.isObject() ? object[name] : Json::Value::nullSingleton();
}

const Json::Value& JsonItems(const Json::Value& object, const char* name) {
    const Json::Value& member = JsonMember(object, name);
    return member.isArray() ? member : Json::Value::nullSingleton();
}

CString JsonText(const Json::Value& object, const char* name, const wchar_t* unset) {
    const Json::Value& member = JsonMember(object, name);
    return IsPlain(member) ? CString(FromUtf8(member.asString())) : CString(unset);
}

CString JsonStrictText(const Json::Value& object, const char* name) {
    return JsonMember(object, name).isString() ? JsonText(object, name) : CString();
}

int JsonInt(const Json::Value& object, const char* name, int unset) {
    const int64_t number = JsonInt64(object, name, unset);
    return std::in_range<int>(number) ? static_cast<int>(number) : unset;
}

int64_t JsonInt64(const Json::Value& object, const char* name, int64_t unset) {
    const Json::Value& member = JsonMember(object, name);
    if (member.isInt64()) return member.asInt64();
    if (const auto whole = NumberInText<int64_t>(member)) return *whole;
    const auto number = ToNumber(member);
    return number && std::abs(*number) < 0x1p63 ? static_cast<int64_t>(*number) : unset;
}

std::string WriteJson(const Json::Value& value) {
    thread_local const auto writer = MakeWriter();
    return Write(*writer, value);
}

CComBSTR JsonToBSTR(const Json::Value& value) {
    return FromUtf8(WriteJson(value));
}

std::string WriteIndentedJson(const Json::Value& value) {
    thread_local const std::unique_ptr<Json::StreamWriter> writer(Json::StreamWriterBuilder().newStreamWriter());
    return Write(*writer, value);
}
