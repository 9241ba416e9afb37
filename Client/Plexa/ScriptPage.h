// A built-in script page. Like a real one it reaches its window only through the natives on its bridge.
//
//   class SeriesPage : public ScriptPage {
//   public:
//       SeriesPage() : ScriptPage(kLayout) {}
//       void OnOpen() override {
//           Define("showRecommend", [this](const ScriptValue& arguments) { SetText(L"text", arguments[0].Text()); });
//           OnClick(L"close", [this] { Native("onClose"); });
//       }
//   };
//   const bool registered = Standin::RegisterScriptPage<SeriesPage>("series-recommand");
#pragma once

#include "Client/Pages/BuiltInPage.h"
#include "Client/Plexa/ScriptValue.h"

class ScriptPage : public BuiltInPage {
public:
    using BuiltInPage::BuiltInPage;

    // For the engine. The page opens when its bridge is filled, before the window's first call.
    void Start(IYWElement* view, ScriptValue bridge);
    ScriptValue Call(const std::string& function, ScriptValue::Array arguments);

protected:
    // Comes from the main loop after "nativeReady".
    virtual void OnNativeReady() { Native("windowReady"); }

    // A function that the window may call. It takes the array of arguments or nothing, and answers a value or nothing.
    template <class Callable>
    void Define(const std::string& name, Callable function) {
        m_functions[name] = ScriptValue::MakeFunction(std::move(function));
    }
    // Null for a native that the window does not have. Callbacks are made with ScriptValue::MakeFunction.
    template <class... Arguments>
    ScriptValue Native(const std::string& name, const Arguments&... arguments) {
        return m_bridge[name](arguments...);
    }
    void Observe(const std::string& topic, std::function<void(const CString& value)> handler);

private:
    ScriptValue m_bridge;
    ScriptValue::Object m_functions;
    std::map<std::string, std::function<void(const CString&)>> m_topics;
};

namespace Standin {

// `type` is the number on the bridge by which a shared package knows its window. A package without a page stays blank.
void RegisterScriptPage(const std::string& package, int type, std::function<std::shared_ptr<ScriptPage>()> make);

template <class Page>
bool RegisterScriptPage(const std::string& package, int type = 0) {
    RegisterScriptPage(package, type, [] { return std::make_shared<Page>(); });
    return true;
}

}  // namespace Standin
