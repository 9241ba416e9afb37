/*
 * Plays the page engine: an App loads pages for its delegate, and each Page holds a script
 * context, a bridge and the calls it got. A load builds the view, makes a context and tells the
 * callback; the window then registers its bridge, and its calls start the built-in page. Pages and
 * the functions for tests share EngineState, where tests set failures or turn built-in pages off.
 */
#include "Client/Corva/Corva.h"
#include "Client/LQDataPlugin/HotUpdate.h"
#include "Client/Plexa/Control.h"
#include "Client/Plexa/ScriptContext.h"
#include "Client/Plexa/ScriptPage.h"
#include "Client/Replies.h"
#include "Client/SharedObject.h"

#include <deque>

namespace {

constexpr size_t kMostCallsKept = 1000;
constexpr int kNotLoaded = 1;
constexpr ElementLayout kView{.name = L"ScriptPageView", .fillParent = true};

class Page;

struct EngineState {
    // Plain pointers, oldest first. A page enters in its constructor and leaves in ClosePage,
    // which its destructor calls too, so no ended page stays here.
    std::vector<Page*> openPages;
    std::map<std::pair<std::string, int>, std::function<std::shared_ptr<ScriptPage>()>> builtInPages;
    std::map<std::string, int> errorCodes;
    bool playedByHand = false;
};

// Pages may outlast the end of main.
EngineState& State() {
    static EngineState* const state = new EngineState;
    return *state;
}

class Page final : public IUnknownImpl<IZPXPageContext, IYWElementDestroyListener>, public Standin::PlayedPage {
public:
    Page(IPXLoadPageCallback* callback, const IZPXApp* app) : m_callback(callback), m_app(app) {
        State().openPages.push_back(this);
    }
    ~Page() override { ClosePage(); }

    void Load(const char* rootUrl, const char* entry, IYWFrame* host) {
        SetUrl(rootUrl, entry);
        // The waiting reply holds the page and the host, as the caller of Load may keep neither. A
        // failed load still reaches the callback, with the page already closed and the code that
        // tells why.
        Standin::Reply("page " + m_package, [page = CComPtr(this), host = CComPtr(host)](bool succeeds) {
            page->m_view = BuildLayout(host, kView);
            const int errorCode = succeeds ? page->Run() : kNotLoaded;
            if (errorCode != 0) page->ClosePage();
            page->m_callback->OnPageLoaded(page, errorCode);
        });
    }
    bool Shows(const std::string& package, int type) const { return m_package == package && Type() == type; }
    bool BelongsTo(const IZPXApp* app) const { return m_app == app; }

    IZPXJsValue* CallFunction(const char* name, IZPXJsValue** values, int count) override {
        const CComPtr self(this);  // the page may end its window
        // A local share of the context, because the calls below may close the page and clear the
        // member while the result has yet to be given.
        const auto context = m_context;
        if (!context) return nullptr;
        const ScriptValue::Array arguments = ScriptContext::Read(values, count);
        // The call after the thousandth pushes out the oldest, so a list that nobody takes stays
        // bounded.
        if (m_calls.size() == kMostCallsKept) m_calls.pop_front();
        m_calls.emplace_back(name, arguments);
        // The name is compared first, so "onRegisterJavascriptInterface" leaves the flag up. If
        // "nativeReady" follows, it lowers the flag, starts the built-in page and is then answered
        // by that page. Later calls find the flag down until a bridge is registered again.
        if (name != std::string_view("onRegisterJavascriptInterface") && std::exchange(m_bridgeIsNew, false)) StartBuiltInPage();

        ScriptValue result;
        // An answer set by a test goes before the built-in page, which then does not see the call.
        // With neither, the result stays empty.
        if (const auto found = m_answers.find(name); found != m_answers.end())
            result = found->second.GetKind() == ScriptValue::Kind::Function ? found->second.Apply(arguments) : found->second;
        else if (const auto builtIn = m_builtIn)
            result = builtIn->Call(name, arguments);
        return context->Give(context->Bind(result));
    }

    HRESULT RegisterJSHandler(IZPXJSHandlerProtocol* handler, const char* bridgeName) override {
        // The bridge is made in the page's context, so the window can register only after a load
        // has succeeded and before the page closes.
        if (!m_context) return E_FAIL;
        m_bridge = ScriptValue::Object();
        m_bridgeName = bridgeName;
        m_bridgeIsNew = true;
        IZPXJsValue* bridge = m_context->Give(m_bridge);
        handler->OnRegisterHandler(bridge);
        bridge->Release();
        return S_OK;
    }

    IZPXJsContext* GetJsContext() override { return m_context.get(); }
    HRESULT GetView(IYWElement** view) override { return m_view.CopyTo(view); }

    HRESULT Reload(const char* rootUrl, const char* entry) override {
        SetUrl(rootUrl, entry);
        // The address changes at once, but the running script goes on until the reply comes. A
        // page that was closed meanwhile gets no answer; a failed reload leaves the page open.
        Standin::Reply("page " + m_package, [page = CComPtr(this)](bool succeeds) {
            if (!page->IsClosed()) page->m_callback->OnPageReloaded(page, succeeds ? page->Run() : kNotLoaded);
        });
        return S_OK;
    }

    HRESULT ClosePage() override {
        // Leaving the list comes first, so IsClosed is already true for whatever the next steps
        // call. EndScript must come before the view is moved out, since CloseBuiltInPage still
        // takes its listener off m_view. A second call finds nothing left to do.
        std::erase(State().openPages, this);
        EndScript();
        if (const CComPtr<IYWElement> view = std::move(m_view)) view->Destroy();
        return S_OK;
    }

    const ScriptValue& GetBridge() const override { return m_bridge; }
    const std::string& GetBridgeName() const override { return m_bridgeName; }
    const std::string& GetUrl() const override { return m_url; }
    bool IsClosed() const override { return std::ranges::count(State().openPages, this) == 0; }
    void Answer(const std::string& function, ScriptValue answer) override { m_answers[function] = std::move(answer); }

    std::vector<std::string> TakeCalls(const std::string& function) override {
        std::vector<std::string> taken;
        // The list is emptied first, and calls that are not wanted go back in their old order, to
        // be taken another time.
        for (auto& [name, arguments] : std::exchange(m_calls, {})) {
            if (function.empty() ? name == "onRegisterJavascriptInterface" || name == "nativeReady" : name != function) {
                m_calls.emplace_back(name, arguments);
                continue;
            }
            // The arguments print as an array such as `[1,"a"]`; without its brackets, "show"
            // gives `show(1,"a")`.
            const std::string list = arguments.Json();
            taken.push_back(name + '(' + list.substr(1, list.size() - 2) + ')');
        }
        return taken;
    }

    void Drop() override {
        // Closes before it tells the callback, which therefore sees a closed page.
        ClosePage();
        m_callback->OnPageReleased(this);
    }

private:
    void SetUrl(const char* rootUrl, const char* entry) {
        m_package = Standin::PackageOfRoot(rootUrl);
        m_url = std::string(rootUrl) + entry;
    }
    int Type() const { return m_bridge["type"].Int(); }

    // A run that fails leaves the one before it as it is.
    int Run() {
        // A package without an entry gets 0 here, which means success.
        if (const int errorCode = State().errorCodes[m_package]) return errorCode;
        EndScript();
        m_context = std::make_shared<ScriptContext>();
        return 0;
    }

    void StartBuiltInPage() {
        // The type is read from the bridge, so the window must have registered it by now.
        const auto found = State().builtInPages.find({m_package, Type()});
        if (State().playedByHand || found == State().builtInPages.end()) return;
        // The member is set before Start, so a call that comes in while the page starts already
        // reaches it. The local pointer keeps the page alive if that call closes it.
        const auto builtIn = m_builtIn = found->second();
        m_context->SetPage(builtIn);
        m_view->AddDestroyListener(this);
        builtIn->Start(m_view, m_bridge);
    }

    void EndScript() {
        m_bridgeIsNew = false;
        // The member is cleared before End, so a CallFunction that comes in during the end returns
        // null instead of using a context that is ending.
        if (const auto context = std::exchange(m_context, nullptr)) context->End();
        CloseBuiltInPage();
    }

    // The window may end long before its owner closes the page.
    HRESULT OnElementDestroyed(IYWElement*) override { return CloseBuiltInPage(), S_OK; }
    void CloseBuiltInPage() {
        // Both the end of the view and ClosePage lead here; the exchange lets only the first of
        // them close the page.
        const auto builtIn = std::exchange(m_builtIn, nullptr);
        if (!builtIn) return;
        m_view->RemoveDestroyListener(this);
        builtIn->Close();
    }

    const CComPtr<IPXLoadPageCallback> m_callback;
    // Only compared, in BelongsTo. Null for pages loaded through the Engine itself, so no Relaunch
    // touches them.
    const IZPXApp* const m_app;
    std::string m_package, m_url, m_bridgeName;
    CComPtr<IYWElement> m_view;
    std::shared_ptr<ScriptContext> m_context;
    ScriptValue m_bridge;
    bool m_bridgeIsNew = false;
    std::shared_ptr<ScriptPage> m_builtIn;
    std::deque<std::pair<std::string, ScriptValue>> m_calls;
    ScriptValue::Object m_answers;
};

class App final : public IUnknownImpl<IZPXApp> {
public:
    explicit App(IZPXAppDelegate* delegate) : m_delegate(delegate) {}

    HRESULT LoadPage(const char* rootUrl, const char* entry, IYWFrame* host, IUnknown* userData) override {
        // Nothing here keeps the page: the waiting reply holds it until OnPageLoaded, and the
        // delegate has to take a reference there if the page is to live on.
        MakeCounted<Page>(MakeCounted<Answers>(this, userData), this)->Load(rootUrl, entry, host);
        return S_OK;
    }

    HRESULT Relaunch() override {
        for (Page* page : State().openPages) {
            char *rootUrl = nullptr, *entry = nullptr;
            // Only this app's pages are asked about. A delegate that leaves either text null keeps
            // that page as it is; the texts it gives are freed here.
            if (page->BelongsTo(this)) m_delegate->OnQueryPageInfo(page, &rootUrl, &entry);
            if (rootUrl && entry) page->Reload(rootUrl, entry);
            PXFreeUtf8String(rootUrl);
            PXFreeUtf8String(entry);
        }
        return S_OK;
    }

private:
    // Brings the answers about one page to the delegate.
    struct Answers final : IUnknownImpl<IPXLoadPageCallback> {
        Answers(App* app, IUnknown* userData) : app(app), userData(userData) {}
        void OnPageLoaded(IZPXPageContext* page, int errorCode) override {
            app->m_delegate->OnPageLoaded(page, errorCode, userData);
        }
        void OnPageReleased(IZPXPageContext* page) override { app->m_delegate->OnPageReleased(page); }
        void OnPageReloaded(IZPXPageContext* page, int errorCode) override { app->m_delegate->OnPageReloaded(page, errorCode); }

        const CComPtr<App> app;
        // Handed back with OnPageLoaded only, yet it lives as long as the page, which holds this
        // object as its callback.
        const CComPtr<IUnknown> userData;
    };

    const CComPtr<IZPXAppDelegate> m_delegate;
};

class Engine final : public IUnknownImpl<IZPXPlexa> {
public:
    HRESULT CreateApp(IZPXAppDelegate* delegate, IZPXApp** app) override {
        return CComPtr<IZPXApp>(MakeCounted<App>(delegate)).CopyTo(app);
    }
    HRESULT LoadPage(const char* rootUrl, const char* entry, IYWFrame* host, IPXLoadPageCallback* callback) override {
        MakeCounted<Page>(callback, nullptr)->Load(rootUrl, entry, host);
        return S_OK;
    }
};

const bool registered = (Standin::RegisterModule(IZPXPlexa::Library, {}, {{IZPXPlexa::Iid, GiveSharedObject<Engine>}}), true);

}  // namespace

CComPtr<IZPXPlexa> business::GetZPXPlexa() {
    return CreateSibling<IZPXPlexa>();
}

void business::ReportZelvanPXLoad(const wchar_t* componentId, bool success, int version, const wchar_t* text) {
    Standin::Record(L"ReportZelvanPXLoad", {componentId, success, version, text});
}

namespace Standin {

void RegisterScriptPage(const std::string& package, int type, std::function<std::shared_ptr<ScriptPage>()> make) {
    State().builtInPages[{package, type}] = std::move(make);
}

CComPtr<PlayedPage> FindScriptPage(const std::string& package, int type) {
    // Waiting replies run first, so a page just asked for can load and its window can register the
    // type that Shows compares. The search then goes from the back, where the newest page is.
    PumpMessages();
    const auto& pages = State().openPages;
    const auto found = std::find_if(pages.rbegin(), pages.rend(), [&](const Page* page) { return page->Shows(package, type); });
    return found == pages.rend() ? nullptr : *found;
}

void PlayScriptPagesByHand() {
    // Looked at only when a built-in page is about to start, so those that already run go on.
    State().playedByHand = true;
}

void FailScriptPage(const std::string& package, int errorCode) {
    State().errorCodes[package] = errorCode;
}

}  // namespace Standin
