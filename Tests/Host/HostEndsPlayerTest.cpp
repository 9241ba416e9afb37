// The host may end the player inside any call that reaches it: an event, a hub name, a question or a message to its window. It
// may also make the next one there.
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/Services/IOrvionHost.h"
#include "Tests/Desktop.h"
#include "Tests/LeftBehind.h"
#include "Tests/SceneRuns.h"
#include "Windows/Events.h"
#include "Windows/MessageQueue.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"

#include <set>

namespace {

// One call as the host sees it. The same name reached through different functions is a different
// call, since the player may be in another state there. The defaulted comparison orders by name,
// then way, and serves both the sets and the match with the chosen call.
struct Call {
    std::string name;
    size_t way = 0;  // the module's functions that led to it; 0: somebody else's call
    auto operator<=>(const Call&) const = default;
};

Call DescribeCall(const std::string& name) {
    void *callers[500], *module = nullptr;
    // An exported function's address gives the base of the module. No FreeLibrary follows, so the
    // module stays loaded and its addresses, and with them the ways, remain comparable from one
    // life to the next in this process.
    RtlPcToFileHeader(GetProcAddress(LoadLibraryW(L"Orvion.dll"), "DllGetClassObject"), &module);
    Call call{name};
    // Only frames inside the module count, so the test's own functions do not change the way.
    // Frames a, then b give a * 31 + b, hence their order matters; overflow simply wraps, as the
    // type is unsigned.
    for (int i = 0, count = CaptureStackBackTrace(0, std::size(callers), callers, nullptr); i < count; ++i)
        if (void* image = nullptr; RtlPcToFileHeader(callers[i], &image) && image == module)
            call.way = call.way * 31 + reinterpret_cast<size_t>(callers[i]);
    return call;
}

// It asks to be told everything, and ends the player inside the chosen call.
class Host final : public IUnknownImpl<IOrvionHost>, public EventSink<Host> {
public:
    static constexpr IID EventIid = IOrvionModel::EventIid;
    static constexpr auto Events() {
        return std::array{On<&Host::OnShowHome>(ORVION_SHOWHOME), On<&Host::OnNotifyObject>(ORVION_NOTIFYOBJECT)};
    }

    // The instance is set last, so messages from creating and showing the window are not heard.
    // The destructor clears it first, so those from destroying the window are not heard either.
    Host(const Call& chosen, bool makesNext, const LeftBehindCheck& leftBehind)
        : m_chosen(chosen), m_makesNext(makesNext), m_leftBehind(leftBehind) {
        const WNDCLASSEXW description{.lpfnWndProc = Procedure, .lpszClassName = L"MainWindow"};
        RegisterClassExW(&description);
        m_window = CreateWindowExW(0, L"MainWindow", L"", WS_POPUP, 0, 0, 600, 400);
        ShowWindow(m_window, SW_SHOW);
        Standin::SetAnswer(L"GetZelvanDlgHwnd", m_window);
        m_model->SetHostObject(this);
        DispEventAdvise(m_model);
        instance = this;
    }
    ~Host() override {
        instance = nullptr;
        DestroyWindow(m_window);
    }

    // Sorts each call by whether the player lives and whether its module is on the stack. If both
    // hold, the call is recorded and may be the chosen one. Otherwise a host that makes the next
    // player tries Create, and one that does not reports a call from the module after the end.
    HRESULT Hear(const std::string& name) {
        BOOL lives = FALSE;
        m_model->IsWindow(&lives);
        if (const Call call = DescribeCall(name); lives && call.way) {
            heard.insert(call);
            // Ends only once, though the same call may come again in the next player.
            if (call == m_chosen && !m_ended) End();
        } else if (m_makesNext) {
            m_model->Create(0, FALSE, nullptr, FALSE);  // too early: the old one is still ending
        } else if (call.way && m_ended && !IsInModalLoop() && !name.starts_with("hub SetInfo_")) {
            // Inside a modal loop others speak, too, and the client tells of its own values.
            ADD_FAILURE() << "told afterwards: " << name;
        }
        return S_OK;
    }

    void ComeToFront() {
        SetActiveWindow(m_window);
        BringWindowToTop(m_window);
    }

    static inline Host* instance = nullptr;
    std::set<Call> heard;

private:
    // Runs inside the chosen call: when it returns, control goes back through functions of the
    // player that has just ended, perhaps while the next one is already playing.
    void End() {
        m_model->Destroy();
        // Set only after Destroy has returned, so what the player tells while it ends is not
        // reported as told afterwards.
        m_ended = true;
        // Checked before a next player is made, whose windows would be in this list.
        for (const HWND window : Standin::GetWindowOrder())
            EXPECT_TRUE(window == m_window || window == business::GetZelvanDaemonWnd()) << window;
        m_leftBehind.ExpectNothingAtClient();
        if (!m_makesNext) return;
        m_model->SetHostObject(this);
        m_model->Create(0, FALSE, nullptr, FALSE);
        m_model->InitCorePlayer();
        m_model->PlayVideo(CComBSTR(kFirstEpisode));
    }
    // The answer is written before Hear, which may end the player and whatever the pointer leads
    // to. The comma then returns the result of Hear.
    HRESULT NeedsRightPanel(BOOL* needs) override { return *needs = TRUE, Hear("NeedsRightPanel"); }
    HRESULT IsMinimizeNoticeWanted(LONG* wanted) override { return *wanted = 1, Hear("IsMinimizeNoticeWanted"); }
    HRESULT SetMinimized(BOOL) override { return Hear("SetMinimized"); }
    HRESULT SetOption6(int, int) override { return Hear("SetOption6"); }
    void OnShowHome() { Hear("ShowHome"); }
    void OnNotifyObject() { Hear("NotifyObject"); }
    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
        // A message sent on this thread runs on the sender's stack, so DescribeCall finds the
        // player's functions there. The instance is null while the host is being set up or taken
        // down.
        if (instance && message != WM_PAINT) instance->Hear("message " + std::to_string(message));
        return DefWindowProcW(window, message, wParam, lParam);
    }

    const CComPtr<IOrvionModel> m_model = CreateSibling<IOrvionModel>();
    const Call m_chosen;
    const bool m_makesNext;
    // Only a reference, so the check has to outlive the host. Live declares it first for that
    // reason.
    const LeftBehindCheck& m_leftBehind;
    HWND m_window{};
    bool m_ended = false;
};

// The client's hub, on which the host hears every name before those for whom it is meant.
class HeardHub final : public IUnknownImpl<INotificationHub> {
public:
    static void Install() {
        // Made once, and before the registration below, so that its own m_hub is created while the
        // client's hub still answers. In the other order the creation could lead back to this
        // class.
        static const auto heard = MakeCounted<HeardHub>();
        const auto give = [](REFIID iid, void** out) { return heard->QueryInterface(iid, out); };
        Standin::RegisterModule(INotificationHub::Library, {}, {{INotificationHub::ClassId, give}});
    }
    HRESULT AddObserver(const wchar_t* name, IObserver* observer) override { return m_hub->AddObserver(name, observer); }
    HRESULT RemoveObserver(const wchar_t* name, IObserver* observer) override { return m_hub->RemoveObserver(name, observer); }
    HRESULT NotifyObservers(const wchar_t* name, const wchar_t* value, IObserver* sender, IObserver* other) override {
        // Other threads are passed on unheard, as the host keeps its set without a lock. The name
        // is forwarded even if the player has ended inside Hear.
        if (Host::instance && IsUserInterfaceThread()) Host::instance->Hear("hub " + ToUtf8(name));
        return m_hub->NotifyObservers(name, value, sender, other);
    }

private:
    const CComPtr<INotificationHub> m_hub = CreateSibling<INotificationHub>();
};

// A first life without a chosen call collects what the host hears. Each picked call then gets a
// life of its own, in which the player is ended when that call comes again.
class HostEndsPlayerTest : public DesktopTest, public testing::WithParamInterface<SceneRun> {
protected:
    HostEndsPlayerTest() { HeardHub::Install(); }

    // Plays the scene and goes through the modes. Answers the calls that the host has heard.
    std::set<Call> Live(const Scene& scene, const Call& chosen = {}, bool makesNext = false) {
        Standin::ForgetAnswers();
        const DataFolder folder;
        // Stage and host are optional so that both can be destroyed before the check at the end of
        // this function looks for what is left.
        std::optional<Stage> stage(Stage::Answers{{L"UseHighQualityPlayer", GetParam().highQuality ? L"1" : L"0"}});
        const LeftBehindCheck check;
        std::optional<CComPtr<Host>> host(MakeCounted<Host>(chosen, makesNext, check));
        stage->LookAt(scene, [&] {
            for (const CommandId command :
                 {CommandId::FullScreen, CommandId::LeaveFullScreen, CommandId::EnterMiniMode, CommandId::Maximize,
                  CommandId::LeaveMiniMode, CommandId::Minimize, CommandId::Restore}) {
                (*host)->ComeToFront();
                // The chosen call may have ended the player in an earlier round, and then there is
                // no control to command.
                if (const auto media = ZV_GetMainMediaCtrl()) media->ExecuteCommand(command);
                Advance(300);
            }
            (*host)->ComeToFront();
            stage->Click(stage->VideoPoint());
            stage->Play(kLive);
            if (makesNext) ExpectWorkingPlayer(*stage);
            stage->Model().RequestUserClose();
        });
        // Copied now, since the set goes with the host.
        const std::set<Call> heard = (*host)->heard;
        stage.reset();
        host.reset();
        // The life that only listens is not held to this.
        if (!chosen.name.empty()) check.ExpectNothing();
        return heard;
    }

    static void ExpectWorkingPlayer(Stage& stage) {
        stage.Play(kFirstEpisode);
        for (const auto& [command, fullScreen] : {std::pair{CommandId::FullScreen, TRUE}, {CommandId::LeaveFullScreen, FALSE}}) {
            ZV_GetMainMediaCtrl()->ExecuteCommand(command);
            stage.Advance(300);
            // Neither TRUE nor FALSE, so a call that leaves it untouched fails the comparison. The
            // -1 below serves the same end.
            BOOL isFullScreen = 2;
            stage.Model().IsFullScreen(&isFullScreen);
            EXPECT_EQ(isFullScreen, fullScreen);
        }
        LONG state = -1;
        stage.Model().GetPlayState(&state);
        EXPECT_EQ(state, PLAYSTATE_PLAYING);
    }

    // Takes every so many calls in the order of the set and divides those among the runs. With 8,
    // the calls 0, 8 and 16 are kept as numbers 0, 1 and 2, and Includes decides which of them
    // this run tries.
    std::set<Call> HearSome(size_t every) {
        std::set<Call> some;
        for (size_t i = 0; const Call& call : Live(*GetParam().scene)) {
            if (i % every == 0 && GetParam().Includes(i / every)) some.insert(call);
            ++i;
        }
        return some;
    }

    void EndInsideEach(const std::set<Call>& calls, bool makesNext = false) {
        for (const Call& call : calls) {
            SCOPED_TRACE(call.name);
            std::cout << call.name << std::endl;  // a crash leaves no trace
            // The scene is played anew for each call, since a host ends its player only once.
            Live(*GetParam().scene, call, makesNext);
        }
        std::cout << calls.size() << " calls" << std::endl;
    }
};

TEST_P(HostEndsPlayerTest, InsideSomeOfItsCalls) {
    EndInsideEach(HearSome(8));
}
TEST_P(HostEndsPlayerTest, AndMakesTheNextThere) {
    EndInsideEach(HearSome(12), true);
}

INSTANTIATE_TEST_SUITE_P(Scenes, HostEndsPlayerTest, testing::ValuesIn(RunsOf({"player", "quote-editor"}, 6)),
                         testing::PrintToStringParamName());

class HostEndsPlayerLongTest : public HostEndsPlayerTest {};

// What every scene has in common is tried once.
TEST_P(HostEndsPlayerLongTest, InsideEachOfItsCalls) {
    const Scene& common = GetScenes().at("player");
    std::set<Call> calls = Live(*GetParam().scene);
    // Calls match by name and way, so one that the common scene makes through other functions is
    // kept. The common scene itself keeps all of its calls.
    if (GetParam().scene != &common)
        for (const Call& call : Live(common)) calls.erase(call);
    EndInsideEach(calls);
}

INSTANTIATE_TEST_SUITE_P(Scenes, HostEndsPlayerLongTest, testing::ValuesIn(AllRuns()), testing::PrintToStringParamName());

}  // namespace
