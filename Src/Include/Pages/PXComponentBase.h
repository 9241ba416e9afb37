// The base of every window that shows a script page. It loads the page, guards its natives, holds calls back until the page
// is ready, and passes on what the client says about logins, the network, followed creators and series, and hub topics.
//
//   CSpeedWindow::CSpeedWindow() : PXComponentBase({.package = L"player-subwindow", .type = 3, .saysWindowReady = true}) {}
//
//   void CSpeedWindow::registerJavascriptInterface2(JsBridge& bridge) {
//       bridge.Add({
//           {"visible", [this] { return IsWindowVisible(); }},
//           {"move", [this](int left, int top, int right, int bottom) { SetRect({left, top, right, bottom}); }},
//           {"setSpeedValue", this, &CSpeedWindow::SetSpeed},
//       });
//   }
//
// A window may end inside one of its natives, and so during any call into its page.
#pragma once

#include "Client/LQDataPlugin/HotUpdate.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Src/Include/Pages/JsValue.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"

#include <map>

class PXAppComponent;
struct ISubscriptionMgr;
struct IYWElement;
struct IYWFrame;
struct IZPXPageContext;

struct PXPageInfo {
    CString package{};  // also the component's id
    const char* entry = "px://index/index";
    const char* bridgeName = "native";
    int type = 0;                  // tells a shared package which window it is in
    bool saysWindowReady = false;  // else the page is ready as soon as it has its natives
};

class PXComponentBase : public CZelvanAppLoginEvent,
                        public CZelvanCommandEvent,
                        public CChasingMgrEvent,
                        public CSubscriptionMgrEvent,
                        private ZVLQLogic::ILQHotUpdateCenterCallback {
public:
    // With an application the page is loaded and relaunched through it.
    explicit PXComponentBase(PXPageInfo info, const std::shared_ptr<PXAppComponent>& app = nullptr);
    virtual ~PXComponentBase();

protected:
    // Both are answered later. LoadPage does nothing while a page is held or loads; the host may still be without a parent.
    void LoadPage(IYWFrame* host);
    void Reload();  // from the package's current root
    // For whenever the page is needed: loads one that could not be had. That is also done when its package or the network comes.
    void EnsurePage();
    void ClosePage();  // also one that is still loading; waiting calls are dropped

    bool HasPage() const;
    bool IsPageReady() const { return HasPage() && m_ready; }
    bool IsPackageUpdated() const { return m_packageUpdated; }  // since the last load; never for a page of the application
    CComPtr<IYWElement> GetPageView() const;
    ISubscriptionMgr* GetSubscriptionMgr() const;  // null while its library is missing

    // Calls a function of the page by its name, or one that the page has handed over. Without a page the result is empty.
    template <class Function, class... Arguments>
    JsValue CallJsFunction(const Function& function, const Arguments&... arguments) {
        return CallJsFunctionWithArgs(function, {JsArgument(arguments)...});
    }
    JsValue CallJsFunctionWithArgs(const char* name, const std::vector<JsArgument>& arguments);
    JsValue CallJsFunctionWithArgs(const JsValue& function, const std::vector<JsArgument>& arguments);
    // For an argument of many calls; it is good until the next load. Empty without a page.
    JsValue MakePageValue(const JsArgument& argument) const;

    // The same at once when the page is ready, else as soon as it is, in order.
    template <class... Arguments>
    void CallWhenReady(const char* name, const Arguments&... arguments) {
        WhenReady(name,
                  [this, name, list = std::vector<JsArgument>{JsArgument(arguments)...}] { CallJsFunctionWithArgs(name, list); });
    }
    // For a call whose arguments are made when it runs, or that has more to do.
    void WhenReady(const char* name, std::function<void()> call);

    // The page hears the hub topic as "onEvent"; then the handler runs.
    void ObserveTopic(const wchar_t* topic, std::function<void()> handler);

    // After every load and reload: the window's table of natives. "type" and "windowReady" are on the bridge already.
    virtual void registerJavascriptInterface2(JsBridge& bridge) = 0;
    // After every load and reload too. Code 0: the page is held, has its natives and was told "nativeReady". A load that fails is
    // tried once more before.
    virtual void OnPXPageLoaded(int /*errorCode*/) {}
    virtual void OnWindowReady() {}  // each time the page says so, after the calls that waited

    void OnLoginApp(ULONG status) override;
    void OnCheckVcuid(LONG request, const CString& vcuid, LONG error, LONG followed) override;

private:
    friend class PXAppComponent;
    class Load;
    class Receiver;
    struct Sources;
    struct WaitingCall {
        std::string name;
        std::function<void()> call;
    };

    void OnUpdateLoginTokens(ULONG value) override;
    void OnZelvanLoginError(LONG code) override;
    void OnVipInfo(ULONG value) override;
    void OnNetConnectionChanged(bool connected) override;
    void OnChase(LONG request, const CString& videoId, LONG value, bool done) override;
    void OnUnchase(LONG request, const CString& videoId, LONG value, bool done) override;
    void OnQueryVideoChasingStatus(LONG request, IDispatch* list) override;
    void OnSubscribeVcuid(const CString& vcuid, LONG result) override;
    void OnUnsubscribeVcuid(const CString& vcuid, LONG result) override;
    void OnPackageUpdate(const CString& packageId) override;

    std::optional<ZVLQLogic::HotUpdatePackageInfo> FindPackage() const;
    void StartLoad();
    void TakePage(IZPXPageContext* page, int errorCode);
    void OnPXPageReleased(IZPXPageContext* page);
    void RegisterNativeFunctions(IZPXJsValue* object);
    void AddCommonNatives(JsBridge& bridge);
    bool BecomeReady();
    void Observe(const CString& topic, const CString& value, bool flag);
    JsValue Call(const std::vector<JsArgument>& arguments, const std::function<IZPXJsValue*(IZPXJsValue**, int)>& call);

    const PXPageInfo m_info;
    const std::weak_ptr<PXAppComponent> m_app;
    AliveToken m_alive;
    AliveToken m_loads;
    const CComPtr<Receiver> m_receiver;
    const std::unique_ptr<Sources> m_sources;
    CComPtr<IYWFrame> m_host;
    CComPtr<IZPXPageContext> m_page;
    int m_packageVersion = 0;
    bool m_packageUpdated = false;
    bool m_loading = false, m_triedAgain = false;
    bool m_ready = false;
    std::vector<WaitingCall> m_waitingCalls;
    std::map<CString, std::function<void()>> m_topicHandlers;
};
