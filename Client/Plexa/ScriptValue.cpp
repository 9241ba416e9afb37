/*
 * Converts script values between kinds and to and from JSON, and gives access to their contents.
 * Simple values lie in the variant itself, while arrays, objects and functions are reached through
 * `Shared`, so a `Set` on one copy shows in the others. Wrong kinds and missing entries give null
 * or empty results instead of errors, which lets callers chain lookups and calls without tests.
 */
#include "Client/Plexa/ScriptValue.h"

#include <json/reader.h>

#include <charconv>
#include <climits>
#include <cmath>

namespace {

// The indexing operators return references, so a miss needs a null that outlives the call.
const ScriptValue kNull;

ScriptValue Convert(const Json::Value& json) {
    if (json.isBool()) return json.asBool();
    // All numbers become doubles, so whole numbers beyond 2^53 lose digits: 9007199254740993 turns
    // into 9007199254740992.
    if (json.isNumeric()) return json.asDouble();
    if (json.isString()) return json.asString();
    if (json.isNull()) return {};
    ScriptValue value = json.isArray() ? ScriptValue(ScriptValue::Array()) : ScriptValue(ScriptValue::Object());
    for (auto item = json.begin(); item != json.end(); ++item)
        json.isArray() ? value.Set(static_cast<int>(item.index()), Convert(*item)) : value.Set(item.name(), Convert(*item));
    return value;
}

std::string Quote(const std::string& text) {
    std::string quoted = "\"";
    for (const char character : text) {
        if (character == '"' || character == '\\') quoted += '\\';
        if (static_cast<unsigned char>(character) < ' ')
            quoted += ToUtf8(FormatText(L"\\u%04x", character));
        else
            quoted += character;
    }
    return quoted + '"';
}

std::string Digits(double number) {
    char digits[32];
    // Whole numbers below 1e15 are written out, so a million gives 1000000 and not 1e+06.
    // `to_chars` writes no final zero, hence the text is built from its end pointer.
    const auto format =
        std::abs(number) < 1e15 && number == std::trunc(number) ? std::chars_format::fixed : std::chars_format::general;
    return {digits, std::to_chars(digits, std::end(digits), number, format).ptr};
}

}  // namespace

ScriptValue ScriptValue::FromJson(std::string_view text) {
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    Json::Value json;
    try {
        return reader->parse(text.data(), text.data() + text.size(), &json, nullptr) ? Convert(json) : ScriptValue();
    } catch (const Json::Exception&) {
        return {};
    }
}

template <class T>
T* ScriptValue::Shared() const {
    const auto* shared = std::get_if<std::shared_ptr<T>>(&m_value);
    return shared ? shared->get() : nullptr;
}

bool ScriptValue::Bool() const {
    // Only the empty text is false; "0" and "false" count as true.
    if (GetKind() == Kind::String) return !Utf8().empty();
    // Relies on arrays, objects and functions being the last kinds. The order of `Kind` must also
    // match that of the variant, whose index it is.
    return GetKind() >= Kind::Array || Number() != 0;
}

int ScriptValue::Int() const {
    const double number = Number();
    // Clamped before the cast, which is undefined for numbers out of range: 3e10 gives 2147483647,
    // and 2.9 gives 2.
    return std::isnan(number) ? 0 : static_cast<int>(std::clamp<double>(number, INT_MIN, INT_MAX));
}

double ScriptValue::Number() const {
    if (const auto* number = std::get_if<double>(&m_value)) return *number;
    if (const auto* flag = std::get_if<bool>(&m_value)) return *flag;
    return GetKind() == Kind::String ? TextToDouble(Text()) : 0;
}

std::string ScriptValue::Utf8() const {
    if (const auto* text = std::get_if<std::string>(&m_value)) return *text;
    return IsNull() ? "" : Json();
}

std::string ScriptValue::Json() const {
    std::string list;
    // One list serves both loops, because a value has either items or members. Members come sorted
    // by name, as the map keeps them: b = [1,"x"] and a = true give {"a":true,"b":[1,"x"]}.
    const auto add = [&](const std::string& item) { list += (list.empty() ? "" : ",") + item; };
    for (const ScriptValue& item : Items()) add(item.Json());
    for (const auto& [name, member] : Members()) add(Quote(name) + ':' + member.Json());
    switch (GetKind()) {
        case Kind::Bool: return Bool() ? "true" : "false";
        case Kind::Number: return Digits(Number());
        case Kind::String: return Quote(Utf8());
        case Kind::Array: return '[' + list + ']';
        case Kind::Object: return '{' + list + '}';
        case Kind::Function: return "function";
        default: return "null";
    }
}

const ScriptValue::Array& ScriptValue::Items() const {
    static const Array none;
    return Shared<Array>() ? *Shared<Array>() : none;
}

const ScriptValue::Object& ScriptValue::Members() const {
    static const Object none;
    return Shared<Object>() ? *Shared<Object>() : none;
}

const ScriptValue& ScriptValue::operator[](int index) const {
    return index >= 0 && index < std::ssize(Items()) ? Items()[index] : kNull;
}

const ScriptValue& ScriptValue::operator[](const std::string& name) const {
    const auto found = Members().find(name);
    return found == Members().end() ? kNull : found->second;
}

void ScriptValue::Set(int index, ScriptValue value) {
    Array* items = Shared<Array>();
    if (!items || index < 0) return;
    // Setting index 3 in an array of one item makes its length 4, with nulls at 1 and 2. `value`
    // is a copy, so it survives the move of the items even if it came from this array.
    if (index >= std::ssize(*items)) items->resize(index + 1);
    (*items)[index] = std::move(value);
}

void ScriptValue::Set(const std::string& name, ScriptValue value) {
    if (Object* members = Shared<Object>()) (*members)[name] = std::move(value);
}

ScriptValue ScriptValue::Apply(Array arguments) const {
    const ScriptValue held = *this;  // the call may end its holder
    return held.Shared<Function>() ? (*held.Shared<Function>())(std::move(arguments)) : ScriptValue();
}
