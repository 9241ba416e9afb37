#include "Src/Include/Pages/JsValue.h"

#include "Client/Plexa/Plexa.h"
#include "Windows/ComObject.h"

#include <json/value.h>

#include <climits>
#include <cmath>

namespace {

JsValue MakeValue(IZPXJsContext&, const JsValue& value) {
    return value;
}

JsValue MakeValue(IZPXJsContext& context, bool value) {
    return JsValue(context.NewBool(value));
}

JsValue MakeValue(IZPXJsContext& context, double number) {
    const bool whole = number >= INT_MIN && number <= INT_MAX && number == std::trunc(number);
    return JsValue(whole ? context.NewInt(static_cast<int>(number)) : context.NewNumber(number));
}

JsValue MakeValue(IZPXJsContext& context, const std::string& utf8) {
    return JsValue(context.NewString(utf8.c_str()));
}

JsValue MakeValue(IZPXJsContext& context, const Json::Value& json) {
    if (json.isNull()) return {};
    if (json.isBool()) return MakeValue(context, json.asBool());
    if (json.isNumeric()) return MakeValue(context, json.asDouble());
    if (json.isString()) return MakeValue(context, json.asString());
    const JsValue whole(json.isArray() ? context.NewArray() : context.NewObject());
    for (auto item = json.begin(); whole && item != json.end(); ++item) {
        const JsValue part = MakeValue(context, *item);
        if (json.isArray())
            whole.Get()->SetAt(static_cast<int>(item.index()), part.Get());
        else
            whole.Get()->SetValue(item.name().c_str(), part.Get());
    }
    return whole;
}

JsValue MakeValue(IZPXJsContext& context, const std::shared_ptr<const Json::Value>& json) {
    return MakeValue(context, *json);
}

std::string ToStdString(IZPXJsValue& value) {
    char* text = nullptr;
    value.GetUtf8(&text);
    std::string utf8 = text ? text : "";
    PXFreeUtf8String(text);
    return utf8;
}

class V8Function final : public IUnknownImpl<IV8Function> {
public:
    V8Function(JsNative native, std::weak_ptr<void> window) : m_native(std::move(native)), m_window(std::move(window)) {}

    IZPXJsValue* Invoke(IZPXJsContext* context, IZPXJsValue* arguments) override {
        if (!context || !context->IsValid()) return nullptr;
        const CComPtr self(this);  // the function may close its page
        const JsValue list(arguments ? arguments->Duplicate() : nullptr);
        const JsValue result = (m_window.expired() ? m_native.afterEnd : m_native.function(list)).Make(*context);
        return result ? result.Get()->Duplicate() : nullptr;
    }

private:
    const JsNative m_native;
    const std::weak_ptr<void> m_window;
};

}  // namespace

JsValue::JsValue(IZPXJsValue* owned) {
    if (owned) m_value.reset(owned, [](IZPXJsValue* value) { value->Release(); });
}

bool JsValue::IsObject() const {
    return m_value && m_value->IsObject();
}

bool JsValue::IsArray() const {
    return m_value && m_value->IsArray();
}

bool JsValue::IsFunction() const {
    return m_value && m_value->IsFunction();
}

JsValue JsValue::operator[](const char* name) const {
    return JsValue(IsObject() ? m_value->GetValue(name) : nullptr);
}

JsValue JsValue::At(int index) const {
    return JsValue(IsArray() ? m_value->GetAt(index) : nullptr);
}

std::vector<JsValue> JsValue::Items() const {
    std::vector<JsValue> items;
    for (int index = 0, count = IsArray() ? m_value->Length() : 0; index < count; ++index) items.push_back(At(index));
    return items;
}

CString JsValue::ToText() const {
    return m_value ? FromUtf8(ToStdString(*m_value)) : L"";
}

bool JsValue::Read(bool& value) const {
    return m_value && m_value->IsBool() && (value = m_value->ToBool(), true);
}

bool JsValue::Read(int& value) const {
    return m_value && m_value->IsNumber() && (value = m_value->ToInt(), true);
}

bool JsValue::Read(double& value) const {
    return m_value && m_value->IsNumber() && std::isfinite(m_value->ToDouble()) && (value = m_value->ToDouble(), true);
}

bool JsValue::Read(std::string& utf8) const {
    return m_value && m_value->IsString() && (utf8 = ToStdString(*m_value), true);
}

bool JsValue::Read(CString& text) const {
    return m_value && m_value->IsString() && (text = ToText(), true);
}

JsArgument::JsArgument(const Json::Value& value) : m_value(std::make_shared<const Json::Value>(value)) {}

JsValue JsArgument::Make(IZPXJsContext& context) const {
    return std::visit([&](const auto& value) { return MakeValue(context, value); }, m_value);
}

void JsBridge::Add(std::initializer_list<JsNative> natives) {
    for (const JsNative& native : natives) m_object.SetV8Function(native.name, MakeCounted<V8Function>(native, m_window));
}
