// What crosses between native code and a script page: values, arguments and native functions with typed parameters.
#pragma once

#include "Windows/Text.h"

#include <json/forwards.h>

#include <functional>
#include <optional>
#include <variant>
#include <vector>

struct IZPXJsContext;
struct IZPXJsValue;

// A value of a page. The empty one stands for null and for what is missing; it is of no kind and has no parts.
class JsValue {
public:
    JsValue() = default;
    explicit JsValue(IZPXJsValue* owned);
    IZPXJsValue* Get() const { return m_value.get(); }
    explicit operator bool() const { return Get() != nullptr; }

    bool IsObject() const;
    bool IsArray() const;
    bool IsFunction() const;
    JsValue operator[](const char* name) const;
    JsValue At(int index) const;
    std::vector<JsValue> Items() const;
    CString ToText() const;  // of a value of any kind

    // False, and nothing is written, for a value of another kind.
    bool Read(bool& value) const;
    bool Read(int& value) const;
    bool Read(double& value) const;
    bool Read(std::string& utf8) const;
    bool Read(CString& text) const;
    bool Read(JsValue& any) const { return any = *this, true; }
    template <class T>
    bool Read(std::optional<T>& value) const {
        return value = As<T>(), true;
    }

    template <class T>
    std::optional<T> As() const {
        T value{};
        return Read(value) ? std::optional(std::move(value)) : std::nullopt;
    }

private:
    std::shared_ptr<IZPXJsValue> m_value;
};

// Something on its way into a page. Objects and arrays are written as a Json::Value. Mind that a BOOL arrives as a number.
class JsArgument {
public:
    JsArgument() = default;  // null
    JsArgument(bool value) : m_value(value) {}
    template <class Number>
        requires std::is_arithmetic_v<Number> || std::is_enum_v<Number>
    JsArgument(Number value) : m_value(static_cast<double>(value)) {}
    JsArgument(const char* utf8) : m_value(std::string(utf8 ? utf8 : "")) {}
    JsArgument(std::string utf8) : m_value(std::move(utf8)) {}
    JsArgument(const CString& text) : m_value(ToUtf8(text.Str())) {}
    JsArgument(const wchar_t* text) : JsArgument(CString(text)) {}
    JsArgument(const std::wstring& text) : m_value(ToUtf8(text)) {}
    JsArgument(const CComBSTR& text) : JsArgument(text.Text()) {}
    JsArgument(JsValue value) : m_value(std::move(value)) {}
    JsArgument(const Json::Value& value);
    template <class T>
    JsArgument(const std::optional<T>& value) : JsArgument(value ? JsArgument(*value) : JsArgument()) {}
    JsArgument(const void*) = delete;  // would become a bool

    JsValue Make(IZPXJsContext& context) const;

private:
    std::variant<JsValue, bool, double, std::string, std::shared_ptr<const Json::Value>> m_value;
};

// A row in a window's table of natives. Parameters are bool, int, double, CString or std::string, which the page must give
// with that kind, or else it gets null and nothing runs; a std::optional of them, or a JsValue, takes whatever comes.
// Further arguments are ignored. The result is anything that makes a JsArgument, or nothing. Once the window has ended nothing
// runs, and a question is answered with false, 0 or an empty text, unless its row says otherwise.
class JsNative {
public:
    using Function = std::function<JsArgument(const JsValue& arguments)>;

    template <class Lambda>
    JsNative(const char* name, Lambda lambda) : JsNative(name, std::move(lambda), EmptyAnswer(&Lambda::operator())) {}
    template <class Lambda>
    JsNative(const char* name, Lambda lambda, JsArgument afterEnd)
        : name(name), afterEnd(std::move(afterEnd)), function(Bind(std::move(lambda), &Lambda::operator())) {}
    // An operation of an object that outlasts the window.
    template <class Object, class Method>
    JsNative(const char* name, Object* object, Method method)
        : name(name), afterEnd(EmptyAnswer(method)), function(Bind(std::bind_front(method, object), method)) {}

    const char* name;
    JsArgument afterEnd;
    Function function;

private:
    template <class Class, class Result, class... Parameters>
    static JsArgument EmptyAnswer(Result (Class::*)(Parameters...)) {
        if constexpr (std::is_void_v<Result>)
            return {};
        else
            return std::decay_t<Result>{};
    }
    template <class Class, class Result, class... Parameters>
    static JsArgument EmptyAnswer(Result (Class::*)(Parameters...) const) {
        return EmptyAnswer(static_cast<Result (Class::*)(Parameters...)>(nullptr));
    }

    template <class Callable, class Class, class Result, class... Parameters>
    static Function Bind(Callable callable, Result (Class::*)(Parameters...) const) {
        return Bind(std::move(callable), static_cast<Result (Class::*)(Parameters...)>(nullptr));
    }
    template <class Callable, class Class, class Result, class... Parameters>
    static Function Bind(Callable callable, Result (Class::*)(Parameters...)) {
        return [callable = std::move(callable)]([[maybe_unused]] const JsValue& arguments) -> JsArgument {
            return [&](std::decay_t<Parameters>... values) -> JsArgument {
                [[maybe_unused]] int index = 0;
                if (!(arguments.At(index++).Read(values) && ...)) return {};
                if constexpr (std::is_void_v<Result>)
                    return callable(values...), JsArgument();
                else
                    return callable(values...);
            }(std::decay_t<Parameters>{}...);
        };
    }
};

// The object through which a page reaches its window.
class JsBridge {
public:
    JsBridge(IZPXJsValue& object, std::weak_ptr<void> window) : m_object(object), m_window(std::move(window)) {}
    // The natives answer null once the page has ended.
    void Add(std::initializer_list<JsNative> natives);

private:
    IZPXJsValue& m_object;
    const std::weak_ptr<void> m_window;
};
