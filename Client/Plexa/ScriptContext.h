// One run of a page's script, and its values as the engine's users get them.
#pragma once

#include "Client/Plexa/Plexa.h"
#include "Client/Plexa/ScriptValue.h"

class ScriptContext final : public IZPXJsContext, public std::enable_shared_from_this<ScriptContext> {
public:
    IZPXJsValue* NewArray() override { return Give(ScriptValue::Array()); }
    IZPXJsValue* NewObject() override { return Give(ScriptValue::Object()); }
    IZPXJsValue* NewString(const char* text) override { return Give(text); }
    IZPXJsValue* NewBool(bool value) override { return Give(value); }
    IZPXJsValue* NewNumber(double value) override { return Give(value); }
    IZPXJsValue* NewInt(int value) override { return Give(value); }
    bool IsValid() override { return m_valid; }

    IZPXJsValue* Give(ScriptValue value);  // null for null
    static ScriptValue::Array Read(IZPXJsValue** values, int count);
    // The value with all functions in it bound to this run: they keep the page while they run and do nothing after its end.
    ScriptValue Bind(const ScriptValue& value);

    void SetPage(std::weak_ptr<void> page) { m_page = std::move(page); }
    void End() { m_valid = false; }

private:
    std::weak_ptr<void> m_page;
    bool m_valid = true;
};
