#include "Client/Corva/Control.h"
#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Keyway/Login.h"
#include "Client/Larder/Follow.h"
#include "Client/Plexa/Control.h"
#include "Client/Plexa/ScriptPage.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/Include/Pages/PageApplication.h"
#include "Src/Include/Services/Json.h"
#include "Tests/PlayerTest.h"

#include <gmock/gmock.h>

namespace {

using namespace Standin;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr ElementLayout kWindow{.kind = Kind::Window, .name = L"host", .size = {300, 200}};
const PXPageInfo kPopup{.package = L"popup", .type = 3, .saysWindowReady = true};

struct PageWindow : PXComponentBase {
    using PXComponentBase::CallJsFunction;
    using PXComponentBase::CallWhenReady;
    using PXComponentBase::ClosePage;
    using PXComponentBase::EnsurePage;
    using PXComponentBase::GetSubscriptionMgr;
    using PXComponentBase::IsPackageUpdated;
    using PXComponentBase::LoadPage;
    using PXComponentBase::ObserveTopic;
    using PXComponentBase::PXComponentBase;
    using PXComponentBase::Reload;

    void registerJavascriptInterface2(JsBridge& bridge) override {
        bridge.Add({
            {"describe", this, &PageWindow::Describe},
            {"keep", [this](const JsValue& value) { kept = value; }},
            {"items", [] { return ParseJson(R"([{"name":"2x","value":200.5},null])"); }},
            {"end", [this] { return std::function(end)(), true; }},
        });
    }
    void OnPXPageLoaded(int errorCode) override { loads.push_back(errorCode); }
    std::wstring Describe(int whole, bool flag, const CString& text) const { return FormatText(L"%d %d %s", whole, flag, text); }

    std::vector<int> loads;
    JsValue kept;
    std::function<void()> end;
};

class ScriptPageTest : public DesktopTest {
protected:
    // With its page loaded, but not yet ready.
    CComPtr<PlayedPage> Open(const std::shared_ptr<PXAppComponent>& app = nullptr) {
        m_window = std::make_unique<PageWindow>(kPopup, app);
        m_window->end = [this] { m_window.reset(); };
        m_window->LoadPage(m_host);
        return FindScriptPage("popup", 3);
    }

    const CComPtr<IYWWnd> m_host = Show(kWindow);
    std::unique_ptr<PageWindow> m_window;
};

TEST_F(ScriptPageTest, APageLoadsOnceAndIsReported) {
    const auto page = Open();
    m_window->LoadPage(m_host);
    EXPECT_EQ(FindScriptPage("popup", 3), page);
    EXPECT_EQ(page->GetBridgeName(), "native");
    EXPECT_EQ(page->TakeCalls("onRegisterJavascriptInterface").size(), 1u);
    EXPECT_THAT(page->TakeCalls("nativeReady"), ElementsAre("nativeReady()"));
    EXPECT_THAT(TakeRecords(L"ReportZelvanPXLoad"), ElementsAre(L"popup|1|1|"));

    UpdatePackage(L"popup", -1);
    EXPECT_TRUE(Open());
    EXPECT_TRUE(page->IsClosed());
    EXPECT_THAT(TakeRecords(L"ReportZelvanPXLoad"), IsEmpty());
}

TEST_F(ScriptPageTest, AFailedOrDroppedPageIsLoadedAgain) {
    const std::function<void()> occasions[] = {
        [this] { m_window->EnsurePage(); },
        [] { UpdatePackage(L"popup", 1); },
        [] { Standin::SetOnline(false), Standin::SetOnline(true); },
    };
    for (const auto& occasion : occasions) {
        for (const auto& app : {std::shared_ptr<PXAppComponent>(), std::make_shared<PXAppComponent>()}) {
            FailScriptPage("popup", 7);
            EXPECT_FALSE(Open(app));
            EXPECT_FALSE(m_window->CallJsFunction("update"));
            occasion();
            Standin::PumpMessages();
            FailScriptPage("popup", 0);
            occasion();
            const auto page = FindScriptPage("popup", 3);
            ASSERT_TRUE(page) << &occasion - occasions;
            page->Native("windowReady");
            page->Drop();
            occasion();
            ASSERT_TRUE(FindScriptPage("popup", 3)) << &occasion - occasions;
            m_window->CallWhenReady("update");
            EXPECT_THAT(FindScriptPage("popup", 3)->TakeCalls("update"), IsEmpty()) << "it is not ready";
            EXPECT_THAT(m_window->loads, ElementsAre(7, 7, 0, 0));
        }
    }
    // A load that fails is tried once more by itself.
    EXPECT_THAT(TakeRecords(L"ReportZelvanPXLoad"), testing::Contains(L"popup|0|1|").Times(4 * std::size(occasions)));
}

TEST_F(ScriptPageTest, ALoadThatNobodyWaitsForLeavesNoPage) {
    PageWindow closed(kPopup);
    closed.LoadPage(m_host);
    closed.ClosePage();
    PageWindow{kPopup}.LoadPage(m_host);
    PageWindow(kPopup, std::make_shared<PXAppComponent>()).LoadPage(m_host);
    PumpMessages();
    EXPECT_THAT(closed.loads, IsEmpty());
    EXPECT_TRUE(IsAbsent(L"ScriptPageView"));
}

TEST_F(ScriptPageTest, AnyLibraryMayBeMissing) {
    for (const wchar_t* library : {L"Nexa.dll", L"Keyway.dll", L"Larder.dll"}) UnregisterModule(library);
    EXPECT_TRUE(Open()->Native("addObserver", "topic").IsNull());
    UnregisterModule(L"PXBase.dll");
    EXPECT_FALSE(Open());

    const auto app = std::make_shared<PXAppComponent>();
    EXPECT_FALSE(Open(app));
    UpdatePackage(L"popup", 2);
    app->ReloadApp();
    EXPECT_TRUE(app->IsPackageUpdated());
    m_window.reset();
    EXPECT_EQ(GetOpenAdvises(), 0);
}

TEST_F(ScriptPageTest, NativesRunOnlyWithArgumentsOfTheirKind) {
    const auto page = Open();
    EXPECT_EQ(page->Native("describe", 2.9, true, "字", "surplus").Utf8(), "2 1 字");
    EXPECT_TRUE(page->Native("describe", 2, true).IsNull());
    EXPECT_TRUE(page->Native("describe", "2", true, "a").IsNull());
    EXPECT_TRUE(page->Native("describe", 2, 1, "a").IsNull());
    EXPECT_TRUE(page->Native("describe", 2, true, 3).IsNull());
    EXPECT_EQ(page->Native("items").Json(), R"([{"name":"2x","value":200.5},null])");

    page->Native("keep", ScriptValue::FromJson(R"({"a":[1,"b"]})"));
    EXPECT_EQ(m_window->kept["a"].Items().at(1).As<CString>(), L"b");
    EXPECT_FALSE(m_window->kept["a"].At(1).As<int>());
    page->Native("keep");
    EXPECT_FALSE(m_window->kept);
}

TEST_F(ScriptPageTest, AfterItsWindowsEndANativeOnlyAnswers) {
    const auto page = Open();
    const ScriptValue bridge = ScriptValue::Object();
    page->Native("keep", bridge);
    JsBridge(*m_window->kept.Get(), /*window=*/{})
        .Add({{"isOpen", [] { return true; }},
              {"isClosing", [] { return false; }, /*afterEnd=*/true},
              {"count", [] { return 5; }},
              {"name", [] { return CString(L"a"); }},
              {"items", [] { return ParseJson("[1]"); }},
              {"act", [] { ADD_FAILURE(); }}});
    std::string answers;
    for (const char* native : {"isOpen", "isClosing", "count", "name", "items", "act"}) answers += bridge[native]().Json() + ' ';
    EXPECT_EQ(answers, R"(false true 0 "" null null )");
}

TEST_F(ScriptPageTest, ACallbackOfThePageWorksUntilThePageStartsAgain) {
    const auto page = Open();
    page->Native("keep", ScriptValue::MakeFunction([](const ScriptValue& arguments) { return arguments[0].Int() + 1; }));
    EXPECT_EQ(m_window->CallJsFunction(m_window->kept, 4).As<int>(), 5);
    m_window->Reload();
    PumpMessages();
    EXPECT_FALSE(m_window->CallJsFunction(m_window->kept, 4));
}

TEST_F(ScriptPageTest, CallsWaitForThePageInOrderAndDoNotPileUp) {
    const auto page = Open();
    m_window->CallWhenReady("title", static_cast<const wchar_t*>(nullptr), true);
    for (int position = 1; position <= 1000; ++position) m_window->CallWhenReady("position", position);
    page->Answer("top", 540);
    EXPECT_EQ(m_window->CallJsFunction("top").As<int>(), 540);
    EXPECT_THAT(page->TakeCalls(), ElementsAre("top()"));

    page->Native("windowReady");
    page->Native("windowReady");
    const auto calls = page->TakeCalls();
    ASSERT_EQ(calls.size(), 33u);
    EXPECT_EQ(calls.front(), R"(title("",true))");
    EXPECT_EQ(calls[1], "position(969)");
    EXPECT_EQ(calls.back(), "position(1000)");
}

TEST_F(ScriptPageTest, WithoutWindowReadyCallsComeBetweenTheNativesAndNativeReady) {
    struct EarlyPage : ScriptPage {
        EarlyPage() : ScriptPage(kWindow) {}
        void OnOpen() override {
            Define("open", [this] { Native("keep", Native("describe", 1, false, "early")); });
            Define("nativeReady", [this] { Native("notifyObservers", "ready", ""); });
        }
    };
    RegisterScriptPage<EarlyPage>("detail");
    PageWindow window({.package = L"detail", .bridgeName = "rightPanel"});
    CString keptWhenReady;
    HubTopics hub;
    hub.On(L"ready", [&] { keptWhenReady = window.kept.ToText(); });
    window.CallWhenReady("open");
    window.LoadPage(nullptr);
    EXPECT_EQ(FindScriptPage("detail")->GetBridgeName(), "rightPanel");
    EXPECT_EQ(keptWhenReady, L"1 0 early");
}

TEST_F(ScriptPageTest, APageUsesTheHub) {
    const auto page = Open();
    std::vector<CString> heard;
    HubTopics hub;
    hub.On(L"5", [&](const CString& value) { heard.push_back(value); });
    page->Native("notifyObservers", "5");
    page->Native("notifyObservers", "5", 1);
    page->Native("notifyObservers", "5", "text");
    page->Native("notifyObservers", 5, "text");
    EXPECT_THAT(heard, ElementsAre(L"text", L""));

    int placed = 0;
    m_window->ObserveTopic(L"own", [&] { ++placed; });
    page->Native("addObserver", "topic");
    NotifyHub(L"topic", L"a");
    NotifyHub(L"own");
    page->Native("removeObserver", "topic");
    NotifyHub(L"topic", L"b");
    EXPECT_THAT(page->TakeCalls(), ElementsAre(R"(onEvent("topic","a",false))", R"(onEvent("own","",false))"));
    EXPECT_EQ(placed, 1);

    SetAnswer(L"ServerUrl/KEY", L"http://server");
    EXPECT_EQ(page->Native("getLiveServerUrl", "KEY").Utf8(), "http://server");
}

TEST_F(ScriptPageTest, APageHearsOfLoginsTheNetworkAndWhatTheUserFollows) {
    const auto page = Open();
    LogIn({.vuid = L"7"});
    for (const DISPID event : {2, 3, 4})
        dynamic_cast<EventSource&>(*CreateSibling<ILogin>()).FireEvent(event, {LONG{event * 10}});
    SetOnline(false);
    EXPECT_THAT(page->TakeCalls(), ElementsAre("onLoginApp(3)", "onUpdateLoginTokens(20)", "onZelvanLoginError(30)",
                                               "onVipInfo(40)", "onNetConnectionChanged(false)"));

    Chase(L"c1", true);
    Chase(L"c2", true, /*done=*/false);
    Chase(L"c3", false);
    TellChasingStatus(1, std::nullopt);
    TellChasingStatus(2, {{{L"c1", 2}, {L"c3", 0}}});
    TellChasingStatus(3, {{{L"c1", 1}, {L"unreadable", -1}}});
    EXPECT_THAT(page->TakeCalls(),
                ElementsAre(R"(OnChase("c1"))", R"(OnUnchase("c3"))", "onQueryVideoChasingStatus([1])",
                            R"(onQueryVideoChasingStatus([2,[{"cid":"c1","result":true},{"cid":"c3","result":false}]]))"));

    m_window->GetSubscriptionMgr()->Subscribe(L"u");
    m_window->GetSubscriptionMgr()->CheckVcuid(L"u");
    m_window->GetSubscriptionMgr()->Unsubscribe(L"u");
    PumpMessages();
    EXPECT_THAT(page->TakeCalls(),
                ElementsAre(R"(onSubscribeVcuid("u",0))", R"(onCheckVcuid(0,"u",0,1))", R"(onUnsubscribeVcuid("u",0))"));
}

TEST_F(ScriptPageTest, AReloadTakesTheNewPackageAndNeedsNoSecondWindowReady) {
    const auto page = Open();
    page->Native("windowReady");
    const ScriptValue oldNative = page->GetBridge()["items"];
    UpdatePackage(L"popup", 2);
    EXPECT_TRUE(m_window->IsPackageUpdated());
    m_window->Reload();
    PumpMessages();
    EXPECT_FALSE(m_window->IsPackageUpdated());
    EXPECT_EQ(page->GetUrl(), "package://popup/2/px://index/index");
    EXPECT_TRUE(oldNative().IsNull());
    EXPECT_FALSE(page->Native("items").IsNull());
    m_window->CallWhenReady("show");
    EXPECT_THAT(page->TakeCalls(), ElementsAre("show()"));
    EXPECT_THAT(TakeRecords(L"ReportZelvanPXLoad"), ElementsAre(L"popup|1|1|", L"popup|1|2|"));
}

TEST_F(ScriptPageTest, TheApplicationNotesUpdatesAndRelaunchesItsPages) {
    auto app = std::make_shared<PXAppComponent>();
    const auto page = Open(app);
    UpdatePackage(L"popup", 2);
    EXPECT_TRUE(app->IsPackageUpdated());
    EXPECT_FALSE(m_window->IsPackageUpdated());

    app->ReloadApp();
    PumpMessages();
    EXPECT_FALSE(app->IsPackageUpdated());
    EXPECT_EQ(page->GetUrl(), "package://popup/2/px://index/index");
    EXPECT_THAT(m_window->loads, ElementsAre(0, 0));
    EXPECT_THAT(TakeRecords(L"ReportZelvanPXLoad"), IsEmpty());

    // It may end before its clients.
    app.reset();
    UpdatePackage(L"popup", 3);
    EXPECT_FALSE(page->Native("items").IsNull());
}

TEST_F(ScriptPageTest, AWindowMayEndInsideItsOwnNative) {
    auto page = Open();
    page->Native("addObserver", "topic");
    EXPECT_TRUE(page->Native("end").Bool());
    EXPECT_TRUE(page->Native("describe", 1, true, "a").IsNull());
    EXPECT_TRUE(page->Native("addObserver", "topic").IsNull());
    NotifyHub(L"topic");
    EXPECT_THAT(page->TakeCalls(), IsEmpty());

    // Also while the calls that waited are made.
    page = Open();
    page->Answer("first", page->GetBridge()["end"]);
    m_window->CallWhenReady("first");
    m_window->CallWhenReady("second");
    page->Native("windowReady");
    EXPECT_THAT(page->TakeCalls(), ElementsAre("first()"));
}

using PageApplicationTest = PlayerTest;

TEST_IN_BOTH_PLAYERS(PageApplicationTest, ANewPackageStartsWhenTheUserClosesThePlayer) {
    const std::weak_ptr app = FindPlayerWindow()->Find<PageApplication>()->GetAppComponent();
    PageWindow window(kPopup, app.lock());
    window.LoadPage(nullptr);
    const auto page = FindScriptPage("popup", 3);
    UpdatePackage(L"popup", 2);
    for (const bool enabled : {false, true, true}) {
        SetAnswer(L"EnablePlayerHotReload", enabled);
        Play(L"zelvan://sso/vid=a0012");
        m_client.model->Close();
        Advance(100);
        EXPECT_EQ(window.loads.size(), enabled ? 2u : 1u);
    }
    EXPECT_EQ(page->GetUrl(), "package://popup/2/px://index/index");
    Recreate();
    EXPECT_TRUE(app.expired());
}

constexpr ElementLayout kCard{.name = L"card",
                              .fillParent = true,
                              .children = {
                                  {.kind = Kind::Static, .name = L"title", .size = {200, 30}},
                                  {.kind = Kind::Button, .name = L"close", .position = {0, 50}, .size = {80, 30}},
                              }};

TEST_F(ScriptPageTest, ABuiltInPageShowsInTheHostAndClosesItsWindow) {
    struct Card : ScriptPage {
        Card() : ScriptPage(kCard) {}
        void OnOpen() override {
            Define("show", [this](const ScriptValue& arguments) { SetText(L"title", arguments[0].Text()); });
            Observe("news", [this](const CString& value) { SetText(L"card/close", value); });
            OnClick(L"close", [this] { Native("end"), SetText(L"title", L"gone"); });
        }
    };
    RegisterScriptPage<Card>("popup", 3);
    Open();
    m_window->CallWhenReady("show", L"一");
    Advance(20);
    NotifyHub(L"news", L"二");
    EXPECT_EQ(TextOf(L"title") + TextOf(L"close"), L"一二");
    Click(L"close");
    EXPECT_FALSE(m_window);
    EXPECT_TRUE(IsAbsent(L"card"));
}

}  // namespace
