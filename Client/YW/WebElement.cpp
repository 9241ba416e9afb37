/*
 * Carries a browser element from a wanted address to an open page, in steps driven by timers.
 * Navigate stores the address and sets the start timer; OnTimer then lets StartBrowser and GoTo
 * run, and GoTo sets the load timer that ends in FinishLoad. Events ask the owner along the way,
 * and the answers in the bag can cancel or allow a step. Since handlers may destroy the element,
 * methods hold a reference to it or check IsDestroyed after firing.
 */
#include "Client/YW/WebElement.h"

#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Desktop.h"

namespace {

// The newest last.
std::vector<WebElement*>& LivingElements() {
    // Never freed, so elements that die while the program shuts down can still remove themselves.
    static auto& elements = *new std::vector<WebElement*>;
    return elements;
}

// Cuts the address after its host and tests the ending: in "//a.invalid:80/b" the search from
// position 2 stops at the colon, leaving "//a.invalid". Without "//" the answer is false.
bool IsUnknownHost(const std::wstring& url) {
    const size_t start = url.find(L"//");
    return start != url.npos && url.substr(0, url.find_first_of(L"/:?#", start + 2)).ends_with(L".invalid");
}

}  // namespace

// Searches from the newest back, by the address whose load finished last, not the one still
// wanted.
CComPtr<WebView> Standin::FindWebView(const wchar_t* urlPart) {
    const std::vector<WebElement*>& elements = LivingElements();
    const auto found = std::find_if(elements.rbegin(), elements.rend(), [=](const WebElement* element) {
        return element->GetUrl().Str().find(urlPart) != std::wstring::npos;
    });
    return found == elements.rend() ? nullptr : *found;
}

// Holds a plain reference because the element owns the listener through m_input; a counted one
// would form a cycle.
class WebElement::InputListener final : public IUnknownImpl<IYWMessageListener> {
public:
    explicit InputListener(WebElement& element) : m_element(element) {}
    HRESULT OnMessage(IYWElement*, tagBaseArg*, BOOL*, LONG*, LRESULT*, LONG) override { return E_NOTIMPL; }
    HRESULT PreMessage(IYWElement*, tagBaseArg* message, BOOL*, LONG*, LRESULT*, LONG) override {
        if (message->id == YWM_LBUTTONDOWN) m_element.SetFocus();
        m_element.OnPageInput(*message);
        return S_OK;
    }

private:
    WebElement& m_element;
};

WebElement::WebElement(const Events& events) : m_events(events), m_input(MakeCounted<InputListener>(*this)) {
    SetFillParent(TRUE);
    m_document->SetFillParent(TRUE);
    AddChild(m_document, -1);
    AddPreMessageListener(m_input);
    LivingElements().push_back(this);
}

// After Destroy both steps find nothing to do.
WebElement::~WebElement() {
    ClosePage();
    std::erase(LivingElements(), this);
}

HRESULT WebElement::Destroy() {
    ClosePage();
    m_timers.Erase(0);
    m_host.Release();
    std::erase(LivingElements(), this);
    return Element::Destroy();
}

// Takes the page out of the member first, so a nested call does nothing, and cuts its way back to
// the element before closing it. The local pointer keeps it alive until Close returns.
void WebElement::ClosePage() {
    if (const std::shared_ptr<WebPage> page = std::move(m_page)) {
        page->m_view = nullptr;
        page->Close();
    }
}

// The handlers write their answers into the same bag, which is why it is returned. Numbers of 8
// bytes are stored as 64 bits, smaller ones as int.
CComPtr<IQKData> WebElement::Fire(LONG event, EventValues values) {
    CComPtr<IQKData> bag;
    Util::Data::CreateQKData(&bag);
    for (const auto& [key, value] : values) {
        if (value.kind == FormatArgument::Kind::WideText)
            bag->SetString(key, static_cast<const wchar_t*>(value.address));
        else if (value.size == sizeof(int64_t))
            bag->SetInt64(key, value.integer);
        else
            bag->SetInt(key, static_cast<int>(value.integer));
    }
    FireEvent(event, bag);
    return bag;
}

// Only exactly 1 counts as yes.
bool WebElement::Answers(LONG event, EventValues values, const wchar_t* key) {
    int answer = 0;
    Fire(event, values)->GetInt(key, &answer);
    return answer == 1;
}

// Navigation.

HRESULT WebElement::Navigate(const wchar_t* url) {
    if (IsDestroyed() || !url || !*url) return E_FAIL;
    // Copied before the assignment, because Reload passes the text of m_wantedUrl itself.
    m_wantedUrl = CString(url);
    // Drops a load already under way, so the earlier address does not finish.
    m_timers.Erase(kLoadTimer);
    m_timers.SetTimeout(kStartTimer, 0);
    return S_OK;
}

void WebElement::OnTimer(UINT id) {
    const CComPtr<WebElement> self = this;
    if (id == kLoadTimer)
        FinishLoad();
    else if (StartBrowser())
        GoTo(CString(m_wantedUrl));
}

bool WebElement::GoTo(const wchar_t* url) {
    const CComPtr<WebElement> self = this;
    if (Answers(m_events.beforeNavigate, {{L"URL", url}, {L"bMain", 1}}, L"bCancel") || IsDestroyed()) return false;
    m_wantedUrl = url;
    OnLoad(Load::Begun);
    m_timers.SetTimeout(kLoadTimer, Standin::GetAnswer(L"WebLoadMs", 0u));
    return true;
}

// The first matching cause wins, offline before unknown host. The owner is asked only if there is
// a certificate error: with -201, a bAllow of 1 gives 0 and the page loads.
int WebElement::GetLoadError() {
    if (m_url == L"about:blank") return 0;
    if (!base::GetOnLine()) return kWebOffline;
    if (IsUnknownHost(m_url.Str())) return kWebHostUnknown;
    const int error = Standin::GetAnswer(L"WebCertificateError", 0);
    const CString root = Standin::GetAnswer(L"WebCertificateRoot", CString());
    return error && !Answers(m_events.certificateError, {{L"URL", m_url}, {L"ErrCode", error}, {L"EncodeRootPem", root}},
                             L"bAllow")
               ? error
               : 0;
}

void WebElement::FinishLoad() {
    ClosePage();
    // Must precede GetLoadError, which judges m_url.
    m_url = m_wantedUrl;
    if (const int error = GetLoadError()) {
        OnLoad(Load::Failed);
        Fire(m_events.navigateError, {{L"URL", m_url}, {L"bMain", 1}, {L"ErrCode", error}, {L"HttpCode", 0}});
        return;
    }
    OnLoad(Load::Shown);
    for (const LONG event : {m_events.documentComplete, m_events.navigateComplete}) Fire(event, {{L"URL", m_url}, {L"bMain", 1}});
    // The handlers just called may have destroyed the element. A blank address completes too but
    // opens no page.
    if (IsDestroyed() || m_url == L"about:blank") return;
    // The local copy keeps the page alive if opening it leads to ClosePage; m_view is set first so
    // the page can reach the element while it opens.
    const std::shared_ptr<WebPage> page = m_page = MakeWebPage(m_url);
    page->m_view = this;
    page->Open(m_document);
}

bool WebElement::OpenWindow(const wchar_t* url) {
    if (Answers(m_events.newWindow, {{L"URL", url}}, L"bCancel")) return false;
    Standin::Record(L"WebNewWindow", {url});
    return true;
}

void WebElement::Crash(int status) {
    const CComPtr<WebElement> self = this;
    ClosePage();
    OnLoad(Load::Failed);
    // If the handler destroyed the element, Reload fails harmlessly in Navigate.
    if (Answers(m_events.crash, {{L"URL", m_url}, {L"status", status}}, L"bReopen")) Reload();
}

void WebElement::AskForContextMenu() {
    POINT cursor;
    GetCursorPos(&cursor);
    const auto [link, picture] = m_page ? m_page->TargetAt(cursor) : WebPage::Target();
    // A picture inside a link gives 0x4 | 0x8 = 12; without a page the result is 0.
    const int found = (link.IsEmpty() ? 0 : WKC_LINK) | (picture.IsEmpty() ? 0 : WKC_MEDIA);
    Fire(WKE_CONTEXTMENU, {{L"typeFlags", found}, {L"linkUrl", link}, {L"sourceUrl", picture}});
}

// Calls.

CComVariant WebElement::CallWith(const wchar_t* name, std::vector<CComVariant> arguments) {
    // The host steps through the vector's memory as plain VARIANTs, which needs equal sizes.
    static_assert(sizeof(CComVariant) == sizeof(VARIANT));
    const CComPtr<WebElement> self = this;
    // A second reference, so the host survives a call that replaces or releases m_host. A name
    // that is not served yields an empty result.
    const CComPtr<IWebJSHost> host = m_host;
    DISPPARAMS list{.rgvarg = arguments.data(), .cArgs = static_cast<UINT>(arguments.size())};
    CComVariant result;
    if (host && Serves(name)) host->OnJSInvoke(CComBSTR(name), &list, &result);
    return result;
}

// Records name and arguments joined by bars: "play" with "1" and "2" gives "play|1|2". Succeeds
// even when no page is open.
HRESULT WebElement::CallFunction(const wchar_t* name, int count, BSTR* arguments) {
    if (IsDestroyed() || !name) return E_FAIL;
    const std::vector<CString> texts(arguments, arguments + count);
    CString line = name;
    for (const CString& text : texts) line += L"|" + text;
    Standin::Record(L"WebPageFunction", {line});
    if (const std::shared_ptr<WebPage> page = m_page) page->OnFunction(name, texts);
    return S_OK;
}
