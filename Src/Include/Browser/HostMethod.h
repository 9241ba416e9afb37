// Methods that a web page calls by name. A method's parameters say which arguments it wants:
//
//     {L"ChangeSize", [this](int width, int height) { ... }},
//     {L"CompareCid", [this](DecodedText cid, HostCall&) { return cid != m_cid; }, false},
//
// It runs only for exactly these, in number and type; the call counts as answered all the same. What it returns is the reply.
#pragma once

#include "Windows/Text.h"

#include <functional>
#include <optional>
#include <span>
#include <tuple>

class CWebBrowser;

// Parameters besides CString, int and bool.
struct FilledText : CString {};   // a text that is not empty
struct DecodedText : CString {};  // the same after URL decoding

// The reply that pages read as success or failure.
CComVariant HostFlag(bool succeeded);

// As a parameter it lets any further arguments through.
class HostCall {
public:
    HostCall(CWebBrowser& browser, const wchar_t* name, std::span<const VARIANT> arguments, VARIANT* result)
        : m_browser(browser), m_name(name), m_arguments(arguments), m_result(result) {}

    const CString& Name() const { return m_name; }
    size_t Count() const { return m_arguments.size(); }
    // Nothing when it is missing or of another type.
    template <class T>
    std::optional<T> At(size_t index) const;

    bool WantsReply() const { return m_result; }
    void Reply(const CComVariant& value);  // an empty one is none
    void Reply(const CString& text) { Reply(CComVariant(text.GetString())); }
    void Reply(const CComBSTR& text) { Reply(CComVariant(text.Text())); }
    void Reply(const wchar_t* text) { Reply(CComVariant(text)); }

    // For a method of the owner: the browser's own method of that name is to run as well.
    void PassOn() { m_passedOn = true; }
    bool IsPassedOn() const { return m_passedOn; }

    // The call that the first argument names, with the other arguments.
    HostCall Inner(const wchar_t* name) const { return {m_browser, name, m_arguments.subspan(1), m_result}; }

private:
    friend class HostMethod;

    template <class T>
    auto Take(size_t& next) {
        if constexpr (std::is_same_v<T, HostCall>)
            return this;
        else if constexpr (std::is_same_v<T, CWebBrowser>)
            return &m_browser;
        else
            return At<T>(next++);
    }

    CWebBrowser& m_browser;
    const CString m_name;
    const std::span<const VARIANT> m_arguments;
    VARIANT* const m_result;
    bool m_passedOn = false;
};

// clang-format off
template <> std::optional<CString> HostCall::At(size_t index) const;
template <> std::optional<FilledText> HostCall::At(size_t index) const;
template <> std::optional<DecodedText> HostCall::At(size_t index) const;
template <> std::optional<int> HostCall::At(size_t index) const;
template <> std::optional<bool> HostCall::At(size_t index) const;
// clang-format on

class HostMethod {
public:
    // A name that pages may call and that has no answer here.
    HostMethod(const wchar_t* name) : name(name) {}

    // `otherwise` is the reply when the arguments do not fit or the function returns none.
    template <class Function>
    HostMethod(const wchar_t* name, Function function, const CComVariant& otherwise = {})
        : name(name), m_run(Bind(std::move(function), &Function::operator())), m_otherwise(otherwise) {}

    bool HasAnswer() const { return m_run != nullptr; }
    void Run(HostCall& call) const;

    const wchar_t* name;

private:
    template <class Function, class Result, class... Parameters>
    static auto Bind(Function function, Result (Function::*)(Parameters...) const) {
        return [function = std::move(function)](HostCall& call) {
            size_t taken = 0;
            const std::tuple<decltype(call.Take<std::remove_cvref_t<Parameters>>(taken))...> values{
                call.Take<std::remove_cvref_t<Parameters>>(taken)...};
            if (taken != call.Count() && !(std::is_same_v<Parameters, HostCall&> || ...)) return;
            std::apply(
                [&](const auto&... value) {
                    if (!(value && ...)) return;
                    if constexpr (std::is_void_v<Result>)
                        function(*value...);
                    else
                        call.Reply(function(*value...));
                },
                values);
        };
    }

    std::function<void(HostCall&)> m_run;
    CComVariant m_otherwise;
};

// Null when the table has no such name.
const HostMethod* FindHostMethod(std::span<const HostMethod> table, const CString& name);
