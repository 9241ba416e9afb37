// A value inside a script page, as built-in pages and tests hold it. Copies share arrays, objects and functions.
#pragma once

#include "Windows/Text.h"

#include <functional>
#include <map>
#include <variant>
#include <vector>

class ScriptValue {
public:
    using Array = std::vector<ScriptValue>;
    using Object = std::map<std::string, ScriptValue>;
    using Function = std::function<ScriptValue(const ScriptValue& arguments)>;  // they come as one array

    ScriptValue() = default;  // null
    ScriptValue(bool value) : m_value(value) {}
    template <class Number>
        requires std::is_arithmetic_v<Number>
    ScriptValue(Number value) : m_value(static_cast<double>(value)) {}
    ScriptValue(const char* text) : m_value(std::string(text ? text : "")) {}
    ScriptValue(std::string text) : m_value(std::move(text)) {}
    ScriptValue(const wchar_t* text) : ScriptValue(CString(text)) {}
    ScriptValue(const CString& text) : m_value(ToUtf8(text.Str())) {}
    ScriptValue(Array items) : m_value(std::make_shared<Array>(std::move(items))) {}
    ScriptValue(Object members) : m_value(std::make_shared<Object>(std::move(members))) {}
    // From anything that takes the array of arguments or nothing, and answers a value or nothing.
    template <class Callable>
    static ScriptValue MakeFunction(Callable callable) {
        ScriptValue value;
        value.m_value = std::make_shared<Function>([=]([[maybe_unused]] const ScriptValue& arguments) mutable -> ScriptValue {
            const auto call = [&] {
                if constexpr (std::is_invocable_v<Callable>)
                    return callable();
                else
                    return callable(arguments);
            };
            if constexpr (std::is_void_v<decltype(call())>)
                return call(), ScriptValue();
            else
                return call();
        });
        return value;
    }
    static ScriptValue FromJson(std::string_view text);  // null when it is none

    enum class Kind { Null, Bool, Number, String, Array, Object, Function };
    Kind GetKind() const { return static_cast<Kind>(m_value.index()); }
    bool IsNull() const { return GetKind() == Kind::Null; }

    // Any value converts; what has no meaning in the type gives false, 0 or an empty text.
    bool Bool() const;
    int Int() const;
    double Number() const;
    std::string Utf8() const;
    CString Text() const { return FromUtf8(Utf8()); }
    std::string Json() const;  // compact and readable; a function is written as the word

    // Empty or null for a value of another kind.
    const Array& Items() const;
    const Object& Members() const;
    const ScriptValue& operator[](int index) const;
    const ScriptValue& operator[](const std::string& name) const;
    void Set(int index, ScriptValue value);
    void Set(const std::string& name, ScriptValue value);

    ScriptValue Apply(Array arguments) const;
    template <class... Arguments>
    ScriptValue operator()(const Arguments&... arguments) const {
        return Apply(Array{ScriptValue(arguments)...});
    }

private:
    template <class T>
    T* Shared() const;

    std::variant<std::monostate, bool, double, std::string, std::shared_ptr<Array>, std::shared_ptr<Object>,
                 std::shared_ptr<Function>>
        m_value;
};
