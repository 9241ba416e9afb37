// What tests control of the page engine: they listen to a page and play it.
#pragma once

#include "Client/Plexa/ScriptValue.h"

namespace Standin {

class PlayedPage : public virtual IUnknown {
public:
    // Calls a native, as the page's script would; also after the page was closed.
    template <class... Arguments>
    ScriptValue Native(const std::string& name, const Arguments&... arguments) {
        return GetBridge()[name](arguments...);
    }
    virtual const ScriptValue& GetBridge() const = 0;
    virtual const std::string& GetBridgeName() const = 0;
    virtual const std::string& GetUrl() const = 0;  // root and entry, such as "package://video-brief/1/px://index/index"
    virtual bool IsClosed() const = 0;

    // Takes the window's calls out of the list, oldest first, as texts such as `show(1,"a",{"b":true})`: those of one page
    // function, or all but the two that start a page.
    virtual std::vector<std::string> TakeCalls(const std::string& function = {}) = 0;
    // What a page function answers from now on; a function value is called with the arguments.
    virtual void Answer(const std::string& function, ScriptValue answer) = 0;
    virtual void Drop() = 0;  // the engine itself ends the page
};

// Lets waiting loads be answered, then gives the newest open page of the package with that type on its bridge, or null.
CComPtr<PlayedPage> FindScriptPage(const std::string& package, int type = 0);
// From now on no built-in page runs: pages stay blank and say nothing, not even "windowReady".
void PlayScriptPagesByHand();
// Loads and reloads of the package end with this code; 0 lets them succeed again.
void FailScriptPage(const std::string& package, int errorCode);

}  // namespace Standin
