#include "Src/Include/Pages/PXComponentBase.h"

#include "Client/Keyway/Login.h"
#include "Client/Larder/Follow.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/YW/Interfaces.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Pages/PXAppComponent.h"
#include "Src/Include/Pages/PageLoad.h"
#include "Src/Include/Services/Json.h"

namespace {

// A page that never gets ready would otherwise collect every progress update.
constexpr int kMostWaitingCallsOfOneName = 32;

}  // namespace

// The hub and the engine call it for as long as the component lives.
class PXComponentBase::Receiver final : public IUnknownImpl<IObserver, IZPXJSHandlerProtocol> {
public:
    explicit Receiver(PXComponentBase& owner) : m_owner(owner), m_alive(owner.m_alive.Watch()) {}

    HRESULT Observe(BSTR topic, BSTR value, VARIANT_BOOL flag) override {
        if (!m_alive.expired()) m_owner.Observe(topic, value, flag != 0);
        return S_OK;
    }
    void OnRegisterHandler(IZPXJsValue* bridge) override {
        if (!m_alive.expired()) m_owner.RegisterNativeFunctions(bridge);
    }

private:
    PXComponentBase& m_owner;
    const std::weak_ptr<void> m_alive;
    const HubTie m_tie{this};
};

// Each is empty while its library is missing.
struct PXComponentBase::Sources {
    const CComPtr<INotificationHub> hub = CreateSibling<INotificationHub>();
    const CComPtr<ILogin> login = CreateSibling<ILogin>();
    const CComPtr<IZelvanCommand> command = GetCommuInst();
    const CComPtr<IChasingMgr> chasing = CreateSibling<IChasingMgr>();
    const CComPtr<ISubscriptionMgr> subscription = CreateSibling<ISubscriptionMgr>();
};

PXComponentBase::PXComponentBase(PXPageInfo info, const std::shared_ptr<PXAppComponent>& app)
    : m_info(std::move(info)), m_app(app), m_receiver(MakeCounted<Receiver>(*this)), m_sources(std::make_unique<Sources>()) {
    CZelvanAppLoginEvent::DispEventAdvise(m_sources->login, L"PXComponentBase::CZelvanAppLoginEvent");
    CZelvanCommandEvent::Advise(m_sources->command, L"PXComponentBase::CZelvanCommandEvent");
    CChasingMgrEvent::DispEventAdvise(m_sources->chasing, L"PXComponentBase::CChasingMgrEvent");
    CSubscriptionMgrEvent::DispEventAdvise(m_sources->subscription, L"PXComponentBase::CSubscriptionMgrEvent");
    if (app)
        app->AddClient(*this);
    else if (auto* center = GetHotUpdateCenter())
        center->RegisterCallback(m_info.package, this);
}

PXComponentBase::~PXComponentBase() {
    m_alive.Renew();
    if (auto* center = GetHotUpdateCenter()) center->UnregisterCallback(m_info.package, this);
    if (m_sources->hub) m_sources->hub->RemoveObserver(L"*", m_receiver);
    if (const auto app = m_app.lock()) app->RemoveClient(*this);
    ClosePage();
}

std::optional<ZVLQLogic::HotUpdatePackageInfo> PXComponentBase::FindPackage() const {
    auto* center = GetHotUpdateCenter();
    return center ? std::optional(center->GetPackageInfo(m_info.package, m_info.entry)) : std::nullopt;
}

void PXComponentBase::LoadPage(IYWFrame* host) {
    if (m_page || m_loading) return;
    m_host = host;
    m_triedAgain = false;
    StartLoad();
}

void PXComponentBase::EnsurePage() {
    if (m_host) LoadPage(CComPtr<IYWFrame>(m_host));
}

void PXComponentBase::StartLoad() {
    const auto package = FindPackage();
    if (!package) return;
    m_packageVersion = package->version;
    m_packageUpdated = false;
    if (const auto app = m_app.lock())
        app->LoadPage(*this, package->rootUrl);
    else if (const auto engine = business::GetZPXPlexa())
        engine->LoadPage(package->rootUrl.c_str(), m_info.entry, m_host, MakeCounted<Load>(*this, /*reported=*/true));
}

void PXComponentBase::Reload() {
    const auto package = FindPackage();
    if (!package) return;
    LogInfo(L"info.rootUrl={} entry={} info.version={} localVersion={}", package->rootUrl, m_info.entry, package->version,
            m_packageVersion);
    m_packageVersion = package->version;
    m_packageUpdated = false;
    if (m_page) m_page->Reload(package->rootUrl.c_str(), m_info.entry);
}

void PXComponentBase::ClosePage() {
    m_loads.Renew();
    m_loading = m_ready = false;
    m_waitingCalls.clear();
    m_host.Release();
    if (const CComPtr<IZPXPageContext> page = std::move(m_page)) page->ClosePage();
}

void PXComponentBase::TakePage(IZPXPageContext* page, int errorCode) {
    LogInfo(L"{} errorCode={}", m_info.package, errorCode);
    m_loading = false;
    if (errorCode != 0 && !m_page && !std::exchange(m_triedAgain, true)) return StartLoad();
    if (errorCode == 0) {
        if (!page) return;
        if (const auto older = std::exchange(m_page, page); older && older != page) older->ClosePage();
        const auto wanted = m_loads.Watch();
        page->RegisterJSHandler(CComPtr(m_receiver), m_info.bridgeName);
        if (wanted.expired()) return;
    }
    OnPXPageLoaded(errorCode);
}

void PXComponentBase::OnPXPageReleased(IZPXPageContext* page) {
    if (m_page != page) return;
    m_page.Release();
    m_ready = false;
}

void PXComponentBase::OnPackageUpdate(const CString& packageId) {
    LogInfo(L"id={}", packageId);
    m_packageUpdated = true;
    EnsurePage();
}

bool PXComponentBase::HasPage() const {
    return m_page != nullptr;
}

CComPtr<IYWElement> PXComponentBase::GetPageView() const {
    CComPtr<IYWElement> view;
    if (m_page) m_page->GetView(&view);
    return view;
}

ISubscriptionMgr* PXComponentBase::GetSubscriptionMgr() const {
    return m_sources->subscription;
}

void PXComponentBase::RegisterNativeFunctions(IZPXJsValue* object) {
    const auto alive = m_alive.Watch();
    if (object) {
        JsBridge bridge(*object, alive);
        AddCommonNatives(bridge);
        CallJsFunction("onRegisterJavascriptInterface", JsValue(object->Duplicate()));
        IZPXJsContext* context = !alive.expired() && m_page ? m_page->GetJsContext() : nullptr;
        if (!context) return;
        if (m_info.type != 0) object->SetValue("type", JsArgument(m_info.type).Make(*context).Get());
        if (m_info.saysWindowReady)
            bridge.Add({{"windowReady", [this] {
                             if (BecomeReady()) OnWindowReady();
                         }}});
        registerJavascriptInterface2(bridge);
    }
    if (m_info.saysWindowReady || BecomeReady()) CallJsFunction("nativeReady");
}

void PXComponentBase::AddCommonNatives(JsBridge& bridge) {
    INotificationHub* hub = m_sources->hub;
    IObserver* observer = m_receiver;
    const auto notify = [](const JsValue& topic, const std::optional<CString>& value) {
        const bool isText = topic.As<CString>().has_value();
        if (topic && (!isText || value)) NotifyHub(topic.ToText(), isText ? *value : CString());
    };
    bridge.Add({
        {"addObserver",
         [=](const CString& topic) {
             if (hub) hub->AddObserver(topic, observer);
         }},
        {"removeObserver",
         [=](const CString& topic) {
             if (hub) hub->RemoveObserver(topic, observer);
         }},
        {"notifyObservers", notify},
        {"getLiveServerUrl", [](const JsValue& key) { return key ? JsArgument(GetLiveServerUrl(key.ToText())) : JsArgument(); }},
    });
}

// False: one of the calls has ended the page or the window.
bool PXComponentBase::BecomeReady() {
    m_ready = true;
    const auto wanted = m_loads.Watch();
    for (const WaitingCall& waiting : std::exchange(m_waitingCalls, {})) {
        waiting.call();
        if (wanted.expired()) return false;
    }
    return true;
}

void PXComponentBase::WhenReady(const char* name, std::function<void()> call) {
    if (IsPageReady()) return call();
    if (std::ranges::count(m_waitingCalls, name, &WaitingCall::name) == kMostWaitingCallsOfOneName)
        m_waitingCalls.erase(std::ranges::find(m_waitingCalls, name, &WaitingCall::name));
    m_waitingCalls.push_back({name, std::move(call)});
}

JsValue PXComponentBase::Call(const std::vector<JsArgument>& arguments,
                              const std::function<IZPXJsValue*(IZPXJsValue**, int)>& call) {
    const CComPtr<IZPXPageContext> page = m_page;  // held until the call returns
    IZPXJsContext* context = page ? page->GetJsContext() : nullptr;
    if (!context || !context->IsValid()) return {};
    std::vector<JsValue> values;
    std::vector<IZPXJsValue*> list;
    values.reserve(arguments.size());
    list.reserve(arguments.size());
    for (const JsArgument& argument : arguments) list.push_back(values.emplace_back(argument.Make(*context)).Get());
    return JsValue(call(list.data(), static_cast<int>(list.size())));
}

JsValue PXComponentBase::MakePageValue(const JsArgument& argument) const {
    IZPXJsContext* context = m_page ? m_page->GetJsContext() : nullptr;
    return context && context->IsValid() ? argument.Make(*context) : JsValue();
}

JsValue PXComponentBase::CallJsFunctionWithArgs(const char* name, const std::vector<JsArgument>& arguments) {
    return Call(arguments, [&](IZPXJsValue** values, int count) { return m_page->CallFunction(name, values, count); });
}

JsValue PXComponentBase::CallJsFunctionWithArgs(const JsValue& function, const std::vector<JsArgument>& arguments) {
    if (!function.IsFunction()) return {};
    return Call(arguments, [function](IZPXJsValue** values, int count) { return function.Get()->CallValue(values, count); });
}

void PXComponentBase::ObserveTopic(const wchar_t* topic, std::function<void()> handler) {
    m_topicHandlers[topic] = std::move(handler);
    if (m_sources->hub) m_sources->hub->AddObserver(topic, m_receiver);
}

void PXComponentBase::Observe(const CString& topic, const CString& value, bool flag) {
    const auto alive = m_alive.Watch();
    CallJsFunction("onEvent", topic, value, flag);
    if (alive.expired() || !m_topicHandlers.contains(topic)) return;
    const auto handler = m_topicHandlers[topic];  // it may end the window
    handler();
}

void PXComponentBase::OnLoginApp(ULONG status) {
    CallJsFunction("onLoginApp", status);
}

void PXComponentBase::OnUpdateLoginTokens(ULONG value) {
    CallJsFunction("onUpdateLoginTokens", value);
}

void PXComponentBase::OnZelvanLoginError(LONG code) {
    CallJsFunction("onZelvanLoginError", code);
}

void PXComponentBase::OnVipInfo(ULONG value) {
    CallJsFunction("onVipInfo", value);
}

void PXComponentBase::OnNetConnectionChanged(bool connected) {
    if (connected) EnsurePage();
    CallJsFunction("onNetConnectionChanged", connected);
}

void PXComponentBase::OnChase(LONG, const CString& videoId, LONG, bool done) {
    if (done) CallJsFunction("OnChase", videoId);
}

void PXComponentBase::OnUnchase(LONG, const CString& videoId, LONG, bool done) {
    if (done) CallJsFunction("OnUnchase", videoId);
}

void PXComponentBase::OnQueryVideoChasingStatus(LONG request, IDispatch* list) {
    Json::Value answer;
    answer.append(request);
    if (auto* const statuses = static_cast<IChasingStatusList*>(list)) {
        Json::Value& entries = answer.append(Json::arrayValue);
        int count = 0;
        statuses->GetCount(&count);
        for (int index = 0; index < count; ++index) {
            CComBSTR videoId;
            int status = 0;
            if (FAILED(statuses->GetEntry(index, &videoId, &status))) return;
            entries[index]["cid"] = ToJson(videoId);
            entries[index]["result"] = status != 0;
        }
    }
    CallJsFunction("onQueryVideoChasingStatus", answer);
}

void PXComponentBase::OnSubscribeVcuid(const CString& vcuid, LONG result) {
    CallJsFunction("onSubscribeVcuid", vcuid, result);
}

void PXComponentBase::OnUnsubscribeVcuid(const CString& vcuid, LONG result) {
    CallJsFunction("onUnsubscribeVcuid", vcuid, result);
}

void PXComponentBase::OnCheckVcuid(LONG request, const CString& vcuid, LONG error, LONG followed) {
    CallJsFunction("onCheckVcuid", request, vcuid, error, followed);
}
