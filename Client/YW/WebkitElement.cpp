// The framework's own browser element, with its loading and failure page.
#include "Client/Answers.h"
#include "Client/YW/Layout.h"
#include "Client/YW/Listeners.h"
#include "Client/YW/WebElement.h"
#include "Windows/Desktop.h"

#include <set>

namespace {

// clang-format off
const ElementLayout kStatePages{.fillParent = true, .children = {
    {.kind = Kind::StackPanel, .name = L"WebkitLoadingPage", .anchor = Anchor::Center, .hidden = true, .children = {
        {.kind = Kind::AnimatedPicture, .name = L"WebkitLoadingImage", .anchor = Anchor::Center},
        {.kind = Kind::Static, .name = L"WebkitLoadingText", .margin = {0, 10, 0, 0}, .textColor = 0xFF999999, .font = {10}},
    }},
    {.kind = Kind::StackPanel, .name = L"WebkitFailurePage", .anchor = Anchor::Center, .hidden = true, .children = {
        {.kind = Kind::ImageStatic, .name = L"WebkitFailureImage", .anchor = Anchor::Center, .margin = {0, 0, 0, 10}},
        {.kind = Kind::Static, .name = L"WebkitFailureText", .anchor = Anchor::Center, .textColor = 0xFF999999, .font = {10}},
        {.kind = Kind::Button, .name = L"WebkitRetry", .anchor = Anchor::Center, .margin = {0, 10, 0, 0}, .text = L"刷新",
         .cursor = L"hand"},
    }},
}};
// clang-format on

class WebkitElement final : public WebElement, public virtual IYWWebkit {
public:
    WebkitElement()
        : WebElement({WKE_NEWWINDOW, WKE_BEFORENAVIGATE, WKE_DOCUMENTCOMPLETE, WKE_NAVIGATECOMPLETE, WKE_NAVIGATEERROR, WKE_CRASH,
                      WKE_CERTIFICATEERROR}) {
        AddChild(m_statePages, -1);
        m_statePages->FindChild(L"WebkitRetry", &m_retry);
        m_clicks.Listen(m_retry, YWE_CLICK, [this](IYWElement*, IQKData*) { Reload(); });
    }

    HRESULT FindOwnInterface(REFIID iid, void** out) override {
        return SUCCEEDED(FindInterface<IYWWebkit, IYWWebElement>(this, iid, out)) ? S_OK : Element::FindOwnInterface(iid, out);
    }

    HRESULT Create(IYWElement* parent, IQKData* attributes) override {
        m_home = parent;
        CComPtr<IQKData> properties;
        CComBSTR userAgent, cache;
        if (attributes && attributes->GetData(L"properties", &properties) == S_OK) {
            properties->GetString(L"UA", &userAgent);
            properties->GetString(L"cachePath", &cache);
        }
        Standin::Record(L"WebkitProperties", {userAgent, cache});
        return Element::Create(parent, attributes);
    }

    void RegisterHostMethods(const wchar_t** names, int count, BOOL replace) override {
        if (replace) m_methods.clear();
        m_methods.insert(names, names + count);
    }

    void SetLoadingImage(const wchar_t* path) override { SetText(L"WebkitLoadingImage", path); }
    void SetLoadingText(const wchar_t* text) override { SetText(L"WebkitLoadingText", text); }
    void SetLoadingTextColor(DWORD argb) override { SetTextColor(L"WebkitLoadingText", argb); }
    void SetFailureImage(const wchar_t* path) override {
        SetText(L"WebkitFailureImage", path);
        SetShown(L"WebkitFailureImage", path && *path);
    }
    void SetFailureText(const wchar_t* text) override { SetText(L"WebkitFailureText", text); }
    void SetFailureTextColor(DWORD argb) override { SetTextColor(L"WebkitFailureText", argb); }
    void SetRetryButtonName(const wchar_t* name) override {
        m_retry->SetName(name);
        m_retry->SetStyleName(name);
    }
    void ShowFailurePage() override { SetStatePage(kFailure); }
    void SetStatePage(int state) override {
        m_document->SetHidden(state != 0);
        m_statePages->SetHidden(state == 0);
        SetShown(L"WebkitLoadingPage", state == kLoading);
        SetShown(L"WebkitFailurePage", state == kFailure);
    }

    HRESULT ReloadIgnoreCache() override {
        Standin::Record(L"WebkitCommand", {L"ReloadIgnoreCache"});
        return Reload();
    }
    HRESULT ExecCommand(const wchar_t* name) override {
        Standin::Record(L"WebkitCommand", {name});
        return S_OK;
    }
    void ClearCache() override { ExecCommand(L"ClearCache"); }
    void ShowDevTools() override { ExecCommand(L"ShowDevTools"); }
    void AfterMove() override { SetFocus(); }
    void SetHostWindow(HWND window) override { Standin::Record(L"SetWebHostWindow", {window}); }

    void SetFullScreen(bool on) override { Fire(WKE_FULLSCREEN, {{L"isFullscreen", on}}); }
    bool IsFullScreen() override {
        CComPtr<IYWElement> parent;
        GetParent(&parent);
        return parent && parent != m_home;
    }

private:
    static constexpr int kLoading = 1, kFailure = 2;

    bool Serves(const wchar_t* method) const override { return method && m_methods.contains(method); }

    void OnLoad(Load state) override {
        if (state != Load::Shown) SetStatePage(state == Load::Begun ? kLoading : kFailure);
        if (state == Load::Begun && IsFullScreen()) SetFullScreen(false);  // it ends with the page that asked for it
    }

    void OnPageInput(const tagBaseArg& message) override {
        if (message.id == YWM_KEYDOWN && message.arg[0] == VK_ESCAPE) Fire(WKE_ESCAPE, {});
        if (message.id == YWM_RBUTTONUP && m_hasContextMenu) AskForContextMenu();
    }

    template <class Interface>
    CComPtr<Interface> Find(const wchar_t* name) {
        CComPtr<IYWElement> element;
        m_statePages->FindChild(name, &element);
        return QueryFor<Interface>(element);
    }
    void SetText(const wchar_t* name, const wchar_t* text) {
        if (const auto element = Find<IYWStatic>(name)) element->SetText(text);
    }
    void SetTextColor(const wchar_t* name, DWORD argb) {
        if (const auto element = Find<IYWStatic>(name)) element->SetTextColor(argb);
    }
    void SetShown(const wchar_t* name, bool shown) {
        if (const auto element = Find<IYWElement>(name)) element->SetHidden(!shown);
    }

    IYWElement* m_home = nullptr;  // its parent while it does not fill a monitor
    std::set<std::wstring> m_methods;
    const CComPtr<IYWElement> m_statePages = BuildLayout(nullptr, kStatePages);
    CComPtr<IYWElement> m_retry;
    CYWEventListenerHelper m_clicks;
};

}  // namespace

CComPtr<IUnknown> NewWebkitElement() {
    return new WebkitElement;
}
