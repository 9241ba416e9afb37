/*
 * Wraps script values in handles for the engine's users and ties page functions to the run they
 * belong to. `Give` puts a value into a new handle and `Read` takes it out again, with a null
 * pointer and the script's null standing for each other both ways. Native functions set on an
 * object get their arguments through `Bind`, so callbacks among them do nothing once `End` was
 * called. Handles share ownership of the context, which thus outlives the run while one is held.
 */
#include "Client/Plexa/ScriptContext.h"

namespace {

using Kind = ScriptValue::Kind;

// There is no count: `Release` deletes the handle, so each `Duplicate` needs a `Release` of its
// own.
class Handle final : public IZPXJsValue {
public:
    Handle(std::shared_ptr<ScriptContext> context, ScriptValue value)
        : m_context(std::move(context)), m_value(std::move(value)) {}
    // The cast is unchecked, so only handles made here may come in.
    static ScriptValue Read(IZPXJsValue* handle) { return handle ? static_cast<Handle*>(handle)->m_value : ScriptValue(); }

    bool IsBool() override { return m_value.GetKind() == Kind::Bool; }
    bool IsNumber() override { return m_value.GetKind() == Kind::Number; }
    bool IsString() override { return m_value.GetKind() == Kind::String; }
    bool IsObject() override { return m_value.GetKind() == Kind::Object; }
    bool IsArray() override { return m_value.GetKind() == Kind::Array; }
    bool IsFunction() override { return m_value.GetKind() == Kind::Function; }

    bool ToBool() override { return m_value.Bool(); }
    int ToInt() override { return m_value.Int(); }
    double ToDouble() override { return m_value.Number(); }
    void GetUtf8(char** text) override { *text = PXAllocUtf8String(m_value.Utf8().c_str()); }

    int Length() override { return static_cast<int>(m_value.Items().size()); }
    IZPXJsValue* GetAt(int index) override { return m_context->Give(m_value[index]); }
    void SetAt(int index, IZPXJsValue* value) override { m_value.Set(index, Read(value)); }
    IZPXJsValue* GetValue(const char* name) override { return m_context->Give(m_value[name]); }
    void SetValue(const char* name, IZPXJsValue* value) override { m_value.Set(name, Read(value)); }

    void SetV8Function(const char* name, IV8Function* function) override {
        m_value.Set(name,
                    ScriptValue::MakeFunction([context = m_context, native = CComPtr(function)](const ScriptValue& arguments) {
                        // This handle lives on the stack, so the native function must not release
                        // it and has to duplicate what it wants to keep.
                        Handle list(context, context->Bind(arguments));
                        IZPXJsValue* result = native->Invoke(context.get(), &list);
                        // Copied out first, because `Release` deletes the handle that holds the
                        // value.
                        ScriptValue value = Read(result);
                        if (result) result->Release();
                        return value;
                    }));
    }
    IZPXJsValue* CallValue(IZPXJsValue** values, int count) override {
        const auto context = m_context;  // the call may end the holder of this value
        return context->Give(m_value.Apply(ScriptContext::Read(values, count)));
    }

    IZPXJsValue* Duplicate() override { return m_context->Give(m_value); }
    void Release() override { delete this; }

private:
    const std::shared_ptr<ScriptContext> m_context;
    ScriptValue m_value;
};

}  // namespace

IZPXJsValue* ScriptContext::Give(ScriptValue value) {
    return value.IsNull() ? nullptr : new Handle(shared_from_this(), std::move(value));
}

ScriptValue::Array ScriptContext::Read(IZPXJsValue** values, int count) {
    ScriptValue::Array read(count);
    std::transform(values, values + count, read.begin(), Handle::Read);
    return read;
}

ScriptValue ScriptContext::Bind(const ScriptValue& value) {
    if (value.GetKind() == Kind::Function) {
        return ScriptValue::MakeFunction([value, context = shared_from_this()](const ScriptValue& arguments) {
            // Holds the page during the call. Whether the call happens depends on `m_valid` alone,
            // tested at each call and not when binding.
            const auto page = context->m_page.lock();
            return context->m_valid ? value.Apply(arguments.Items()) : ScriptValue();
        });
    }
    // Filled arrays and objects are rebuilt, since bound functions written into the shared
    // originals would change the page's own values. Later writes to the copy therefore don't reach
    // the page.
    ScriptValue::Array items = value.Items();
    ScriptValue::Object members = value.Members();
    for (ScriptValue& item : items) item = Bind(item);
    for (auto& [name, member] : members) member = Bind(member);
    return !items.empty() ? ScriptValue(std::move(items)) : !members.empty() ? ScriptValue(std::move(members)) : value;
}
