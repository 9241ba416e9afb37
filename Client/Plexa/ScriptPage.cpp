/*
 * Connects a page with its window: the window calls in through `m_functions`, the page calls out
 * through `m_bridge`. Both are set up before `Open`, so the page can use them from the start.
 */
#include "Client/Plexa/ScriptPage.h"

void ScriptPage::Start(IYWElement* view, ScriptValue bridge) {
    m_bridge = std::move(bridge);
    Define("nativeReady", [this] { After(0, [this] { OnNativeReady(); }); });
    Define("onEvent", [this](const ScriptValue& arguments) {
        const auto found = m_topics.find(arguments[0].Utf8());
        // Runs a copy, because the handler may replace itself through `Observe`.
        if (found != m_topics.end()) std::function(found->second)(arguments[1].Text());
    });
    Open(view);
}

ScriptValue ScriptPage::Call(const std::string& function, ScriptValue::Array arguments) {
    const auto found = m_functions.find(function);
    return found == m_functions.end() ? ScriptValue() : found->second.Apply(std::move(arguments));
}

void ScriptPage::Observe(const std::string& topic, std::function<void(const CString&)> handler) {
    // Stored first, so that an event sent from within `addObserver` finds its handler.
    m_topics[topic] = std::move(handler);
    Native("addObserver", topic);
}
