// The player as its host sees it: what the model does, answers and tells.
#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Viduvade/Control.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Tests/LeftBehind.h"
#include "Tests/PlayerTest.h"
#include "Windows/Dialogs.h"
#include "Windows/Events.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The vid is written out again in the address with activeHome=0 and in the expected play time
// report, so a change here has to be made there as well.
constexpr const wchar_t* kVideo = L"zelvan://sso/vid=a0012";

// The least a host can answer: no right panel, the minimize notice is wanted, and option 6 is
// accepted without effect. Only SetMinimized leaves a note.
struct Host final : IUnknownImpl<IOrvionHost> {
    // Holds a reference to the listener's notes, so the model must let go of this host before the
    // listener goes. ~Listener sees to that with SetHostObject(nullptr).
    explicit Host(std::vector<std::wstring>& notes) : heard(notes) {}
    // The comma operator fills the out parameter first and then yields S_OK as the result.
    HRESULT NeedsRightPanel(BOOL* needs) override { return *needs = FALSE, S_OK; }
    HRESULT IsMinimizeNoticeWanted(LONG* wanted) override { return *wanted = 1, S_OK; }
    HRESULT SetMinimized(BOOL minimized) override {
        heard.push_back(FormatText(L"minimized %d", minimized));
        return S_OK;
    }
    HRESULT SetOption6(int, int) override { return S_OK; }

    std::vector<std::wstring>& heard;
};

// Writes down what the host and the hub are told.
struct Listener : EventSink<Listener>, IUnknownImpl<IObserver> {
    // EventSink reads these two members: the interface to listen on and a table that leads from an
    // event's number to its handler.
    static constexpr IID EventIid = IOrvionModel::EventIid;
    static constexpr auto Events() {
        return std::array{On<&Listener::OnShowHome>(ORVION_SHOWHOME), On<&Listener::OnNotifyObject>(ORVION_NOTIFYOBJECT)};
    }
    // Joins three sources into one list: events of the model, calls to the host object and
    // notifications of the hub. Their order in the list is the order in which they arrive, which
    // the tests compare exactly. The members are initialised before this body runs, so the host
    // can be given a reference to heard.
    explicit Listener(IOrvionModel* source) : model(source) {
        DispEventAdvise(source);
        source->SetHostObject(MakeCounted<Host>(heard));
        for (const wchar_t* name : {L"OrvionCreateEnd", L"OnWindowClose"}) hub->AddObserver(name, this);
    }
    // One removal under the name "*" answers for both names added in the constructor. The host
    // object is taken back while heard still exists, because the host writes into it.
    ~Listener() override {
        hub->RemoveObserver(L"*", this);
        model->SetHostObject(nullptr);
    }

    void OnShowHome(CComVariant closed) {
        heard.push_back(FormatText(L"home %d", closed.boolVal));
        // Ends the player from inside its own event, so the model is still busy with the close
        // when Destroy arrives. The note is written first and is kept.
        if (endsPlayer) model->Destroy();
    }
    // The parameter hides the member of the same name, hence this->object. Only the address is
    // compared, so the test must set the member before it fires the event.
    void OnNotifyObject(IUnknown* object) { heard.push_back(object == this->object ? L"object" : L"another object"); }
    // Joins name and value with a space, which gives entries such as "OnWindowClose player".
    HRESULT Observe(BSTR name, BSTR value, VARIANT_BOOL) override {
        heard.push_back(std::wstring(name) + L' ' + value);
        return S_OK;
    }
    // Leaves an empty list behind, so each call returns only what was heard since the one before.
    std::vector<std::wstring> Take() { return std::exchange(heard, {}); }

    IOrvionModel* const model;
    const CComPtr<INotificationHub> hub = CreateSibling<INotificationHub>();
    IUnknown* object = nullptr;
    // Set by a test that wants the host to destroy the player as soon as it hears OnShowHome.
    bool endsPlayer = false;
    std::vector<std::wstring> heard;
};

// Works on the bare model, with no client around it. Each test calls Create itself and so chooses
// monitors, mode and visibility beforehand.
class ModelTest : public DesktopTest {
protected:
    // Also runs when a test has created no window or has already destroyed the player, so Destroy
    // has to bear being called with nothing to end. The model can outlive its references, and what
    // is left open here would reach the next test.
    ~ModelTest() override { m_model->Destroy(); }
    // Starts from null, so a model that writes no handle is seen as having no window.
    HWND Window() {
        HWND window{};
        m_model->GetHwnd(&window);
        return window;
    }
    // Asks for the window anew at each call, since Destroy and Create replace it. Call it only
    // while a window exists.
    RECT Rect() {
        RECT rect;
        GetWindowRect(Window(), &rect);
        return rect;
    }
    CComPtr<IOrvionModel> m_model = CreateSibling<IOrvionModel>();
};

TEST_F(ModelTest, IsOneObjectThatKeepsTheModuleLoadedWhileItIsHeld) {
    const auto canUnload = reinterpret_cast<HRESULT (*)()>(GetProcAddress(LoadLibraryW(L"Orvion.dll"), "DllCanUnloadNow"));
    // A bare pointer, so that it adds no reference of its own: a second counted one would keep
    // canUnload at S_FALSE after the release below. It serves only for the comparison of addresses
    // at the end.
    IOrvionModel* const model = m_model;
    EXPECT_EQ(canUnload(), S_FALSE);
    m_model.Release();
    EXPECT_EQ(canUnload(), S_OK);
    // The object survived its last release and is handed out again. The fixture needs it back too,
    // because its destructor calls Destroy through m_model.
    m_model = CreateSibling<IOrvionModel>();
    EXPECT_EQ(m_model, model);
}

TEST_F(ModelTest, AnswersWrongUse) {
    // Both variables start with values other than the expected answers, so FALSE and 0 can only
    // come from the model having written them.
    BOOL yes = TRUE;
    LONG number = 5;
    EXPECT_EQ(m_model->PlayVideo(nullptr), S_OK);
    EXPECT_EQ(m_model->Show(TRUE), S_OK);
    EXPECT_EQ(m_model->Close(), S_OK);
    EXPECT_EQ(m_model->IsFullScreen(&yes), S_OK);
    EXPECT_FALSE(yes);
    EXPECT_EQ(m_model->GetPlayState(&number), S_OK);
    EXPECT_EQ(number, 0);
    EXPECT_EQ(m_model->GetPlayState(nullptr), E_INVALIDARG);
    // Before Create the calls above succeed without doing anything, but a key message is refused
    // with E_FAIL, and no window has come into being on the way.
    EXPECT_EQ(m_model->PreTranslateMessage(WM_KEYDOWN, VK_SPACE, 0), E_FAIL);
    EXPECT_THAT(Standin::GetWindowOrder(), IsEmpty());

    // The arguments after the first are mini mode, the place to use and whether to start hidden.
    // The second call asks for mini mode and a hidden window, yet the first window stays as it is
    // and remains visible: Create does nothing for a player that exists.
    m_model->Create(0, FALSE, nullptr, FALSE);
    const HWND window = Window();
    m_model->Create(0, TRUE, nullptr, TRUE);
    EXPECT_EQ(Window(), window);
    EXPECT_TRUE(IsWindowVisible(window));
    bool told = false;
    // Posted before the call because PlayVideo with no address shows a message and returns only
    // when that is answered. The task runs from inside that wait, looks for the text and closes
    // the message with Enter.
    Standin::PostTask([&] {
        told = Find(L"staticContent") != nullptr;
        Press(VK_RETURN);
    });
    m_model->PlayVideo(nullptr);
    EXPECT_TRUE(told) << "nothing to play";
}

TEST_F(ModelTest, SaysThatItIsBrokenAndClosesWithoutItsPlayControl) {
    // Has to come before Create, so that the player never finds the library of its play control.
    Standin::UnregisterModule(IPlayerCtrl::Library);
    m_model->Create(0, FALSE, nullptr, FALSE);
    m_model->InitCorePlayer();
    EXPECT_EQ(Standin::TakeMessageBoxes().size(), 1u);
    EXPECT_FALSE(IsWindowVisible(Window()));
    // Starts as TRUE, so the FALSE below proves that the model answered.
    BOOL created = TRUE;
    m_model->IsCorePlayerCreated(&created);
    EXPECT_FALSE(created);
}

TEST_F(ModelTest, APlayerWithoutAWindowLeavesTheHubToo) {
    // The dialog is destroyed without ever having had a window. There is nothing to compare
    // afterwards: the test passes if the notification does not reach the dead object and bring the
    // process down.
    std::make_unique<CZelvanPlayerDlg>(nullptr).reset();
    CreateSibling<INotificationHub>()->NotifyObservers(L"LegalAgreementConfirmDlgWillAppear", L"");
}

TEST_F(ModelTest, ShowsTheIdlePlayerWhenTheHostWants) {
    Listener listener(m_model);
    // The last argument creates the window hidden, and neither host nor hub is told anything about
    // it.
    m_model->Create(0, FALSE, nullptr, TRUE);
    EXPECT_FALSE(IsWindowVisible(Window()));
    EXPECT_THAT(listener.Take(), IsEmpty());

    m_model->Show(TRUE);
    EXPECT_TRUE(IsWindowVisible(Window()));
    // The sums of opposite edges give the work area: 280 + 1640 = 1920 and 145 + 895 = 1040. The
    // taskbar's strip is therefore left out of the centring.
    EXPECT_EQ(Rect(), (RECT{280, 145, 1640, 895})) << "1360 x 750 in the middle of the work area";
    EXPECT_EQ(Standin::GetWindowState(Window()).title, L"Zelvan播放器");
    const RECT logo = RectOf(L"BG_Large"), video = RectOf(L"PlayerContainer");
    // The logo has the same gap on both sides of the video, with one pixel allowed for rounding.
    // The pixels compared next show that it is really painted there and not just laid out.
    EXPECT_NEAR(logo.left - video.left, video.right - logo.right, 1);
    EXPECT_NE(PixelAt({logo.left + 35, (logo.top + logo.bottom) / 2}), PixelAt({video.left + 5, video.top + 5}));

    // Seizes the window two pixels inside its bottom right corner and pulls far past the smallest
    // size. The top left corner stays, so the edges end at 280 + 720 = 1000 and 145 + 415 = 560.
    Drag(POINT{1638, 893}, POINT{400, 300});
    EXPECT_EQ(Rect(), (RECT{280, 145, 1000, 560})) << "never smaller than 720 x 415";
    m_model->Show(FALSE);
    EXPECT_FALSE(IsWindowVisible(Window()));
}

TEST_F(ModelTest, StandsOnTheScreenOfTheClient) {
    // At scale 1.5 the usual 1360 x 750 would need 2040 x 1125, more than a monitor of 1920 x
    // 1080. The window becomes 1536 x 848 instead, four fifths of the monitor's width, and stands
    // centred on the whole monitor: 192 + 1728 = 1920 and 116 + 964 = 1080.
    Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}, .scale = 1.5},
                          {.area = {1920, 0, 3840, 1080}, .work = {1920, 0, 3840, 1040}, .scale = 1.5}});
    m_model->Create(0, FALSE, nullptr, FALSE);
    EXPECT_EQ(Rect(), (RECT{192, 116, 1728, 964})) << "on the main monitor while the client has no window";
    // Needed because Create leaves an existing window where it is. Only a new player looks for the
    // client's monitor again.
    m_model->Destroy();

    // The client's window starts at x = 1980, past the edge at 1920, and so lies on the second
    // monitor. The player's place is the earlier one moved by 1920: 192 becomes 2112 and 1728
    // becomes 3648.
    constexpr ElementLayout kClient{.kind = Kind::Window, .size = {1200, 680}};
    HWND client{};
    const CComPtr<IYWWnd> clientWindow = Show(kClient, {1980, 10});
    clientWindow->GetHwnd(&client);
    business::SetAnswer(L"GetZelvanDlgHwnd", client);
    m_model->Create(0, FALSE, nullptr, FALSE);
    EXPECT_EQ(Rect(), (RECT{2112, 116, 3648, 964}));
}

TEST_F(ModelTest, FitsASmallScreen) {
    // Four fifths of 1280 would be 1024, less than the smallest width of 720 at scale 1.5, which
    // is 1080. So the window gets 1080 x 622, the smallest size, centred in the work area: 100 +
    // 1180 = 1280 and 29 + 651 = 680.
    Standin::SetMonitors({{.area = {0, 0, 1280, 720}, .work = {0, 0, 1280, 680}, .scale = 1.5}});
    m_model->Create(0, FALSE, nullptr, FALSE);
    EXPECT_EQ(Rect(), (RECT{100, 29, 1180, 651})) << "and does not look maximised";
}

TEST_F(ModelTest, StartsInMiniMode) {
    // In mini mode the given rectangle is taken as it is, with no centring and no usual size. It
    // is 600 x 338, below the smallest size of the normal window.
    const RECT corner{1000, 500, 1600, 838};
    m_model->Create(0, TRUE, &corner, FALSE);
    EXPECT_EQ(Rect(), corner);
    LONG bars = 0;
    m_model->GetControlBarType(&bars);
    EXPECT_EQ(bars, BARS_MINIMODE);
}

TEST_F(PlayerTest, TheUsersCloseStopsAndHidesUntilTheNextPlay) {
    Listener listener(m_client.model);
    Play(kVideo);
    // Remembered to show that neither minimizing nor closing loses the place for the next play.
    const RECT place = PlayerRect();
    Click(L"Btn_Min");
    EXPECT_THAT(listener.Take(), ElementsAre(L"minimized 1"));
    m_client.model->FocusToTop();
    Click(L"Btn_Close");
    EXPECT_FALSE(IsPlaying());
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
    // The model's event comes before the hub's notification. The 1 after "home" marks a close;
    // Btn_Awaken raises the same event with 0.
    EXPECT_THAT(listener.Take(), ElementsAre(L"minimized 0", L"home 1", L"OnWindowClose player"));
    m_client.model->RequestUserClose();
    EXPECT_THAT(listener.Take(), IsEmpty()) << "it is closed already";

    // With activeHome=0 in the address the close no longer asks for the home window, so the "home"
    // entry is missing below while the hub is told as before.
    Play(L"zelvan://sso/vid=a0012&activeHome=0");
    EXPECT_TRUE(IsWindowVisible(PlayerWindow()));
    EXPECT_EQ(PlayerRect(), place);
    EXPECT_TRUE(IsPlaying());
    m_client.model->RequestUserClose();
    EXPECT_THAT(listener.Take(), ElementsAre(L"minimized 0", L"OnWindowClose player"));
}

// However the player stood when it was closed, it comes back as a normal window.
TEST_F(PlayerTest, ComesBackAsANormalWindow) {
    Play(kVideo);
    const RECT place = PlayerRect();
    // Windows brings a window that was minimized while maximised back as maximised. A plain
    // restore would therefore not give the normal window, which is why this case stands beside the
    // two simple ones.
    const auto minimizeMaximized = [this] {
        SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_MAXIMIZE, 0);
        SendMessageW(PlayerWindow(), WM_SYSCOMMAND, SC_MINIMIZE, 0);
    };
    const std::pair<const char*, std::function<void()>> states[] = {
        {"full screen", [this] { Click(L"btnFullScreen"); }},
        {"maximised", [this] { Click(L"Btn_Max"); }},
        {"minimised", [this] { Click(L"Btn_Min"); }},
        {"maximised and minimised", minimizeMaximized},
        {"mini mode", [] { ZV_GetMainMediaCtrl()->ExecuteCommand(CommandId::EnterMiniMode); }},
    };
    // One player goes through the states in turn, so each round starts from the window the round
    // before brought back. After a failure look at the first state named.
    for (const auto& [name, change] : states) {
        SCOPED_TRACE(name);
        change();
        // Makes sure that the change took effect; otherwise the return to the old place would
        // prove nothing. A minimized window is recognised by IsIconic.
        EXPECT_TRUE(PlayerRect() != place || IsIconic(PlayerWindow()));
        m_client.model->Close();
        EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
        Play(kVideo);
        EXPECT_EQ(PlayerRect(), place);
        EXPECT_TRUE(IsShown(L"Btn_Close"));
    }
}

TEST_IN_BOTH_PLAYERS(PlayerTest, TheHostMayEndThePlayerWhenItHearsOfTheClose) {
    Listener listener(m_client.model);
    Play(kVideo);
    // Set only after the play has begun, so that the destruction falls into the close. The click
    // then has to return through a player that no longer exists.
    listener.endsPlayer = true;
    Click(L"Btn_Close");
    EXPECT_EQ(PlayerWindow(), nullptr);
    EXPECT_THAT(Standin::GetWindowOrder(), IsEmpty());
}

TEST_F(PlayerTest, TheHostTakesItAwayAndBringsItBackWhileItPlays) {
    Listener listener(m_client.model);
    Play(kVideo);
    const RECT place = PlayerRect();
    Click(L"Btn_Awaken");
    // The same event as on a close, but with 0: the player stays open and goes on playing.
    EXPECT_THAT(listener.Take(), ElementsAre(L"home 0"));
    // Both methods have the same signature and are held to the same promise: they hide the window
    // without stopping the play, unlike Close, and bring it back to its old place.
    for (const auto switchOver : {&IOrvionModel::OnSwitchDisplayOfZelvanPlayerDlg, &IOrvionModel::Show}) {
        (m_client.model->*switchOver)(FALSE);
        EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
        EXPECT_TRUE(IsPlaying());
        (m_client.model->*switchOver)(TRUE);
        EXPECT_TRUE(IsWindowVisible(PlayerWindow()));
        EXPECT_FALSE(IsIconic(PlayerWindow()));
        EXPECT_EQ(PlayerRect(), place);
    }
    // Show(TRUE) has to do more than make the window visible: a minimized one must be restored as
    // well.
    Click(L"Btn_Min");
    m_client.model->Show(TRUE);
    EXPECT_FALSE(IsIconic(PlayerWindow()));
    EXPECT_EQ(PlayerRect(), place);
}

TEST_F(PlayerTest, HandsObjectsOfThePlayControlToTheHost) {
    Listener listener(m_client.model);
    // The model serves as the object merely because it is at hand. What counts is that the host
    // receives the same pointer that the play control sent.
    listener.object = m_client.model;
    Standin::FirePlayerEvent(PlayerEvent::Object, {static_cast<IUnknown*>(listener.object)});
    EXPECT_THAT(listener.Take(), ElementsAre(L"object"));
}

TEST_IN_BOTH_PLAYERS(PlayerTest, PlaysAFileThatIsDroppedOnTheVideoOrABar) {
    const auto dropAndGetTitle = [this](const CString& path, Name part = L"PlayerContainer") {
        // Drops on whatever window lies under the middle of the part, as a real drop would, and
        // not on the main window in general. The title then tells which file is playing.
        Standin::DropFiles(WindowFromPoint(CenterOf(part)), {path.Str()});
        Advance(300);
        return Standin::GetWindowState(PlayerWindow()).title;
    };
    const CString folder = base::GetModuleFolder();
    Play(kVideo);
    const std::wstring playing = Standin::GetWindowState(PlayerWindow()).title;
    // A folder is no file to play: the title stays that of the running video.
    EXPECT_EQ(dropAndGetTitle(folder), playing);
    // A disabled player, as it is behind a dialog, must refuse the drop. The file itself would do,
    // since the loop below drops the same one with success.
    EnableWindow(PlayerWindow(), FALSE);
    EXPECT_EQ(Standin::DropFiles(PlayerWindow(), {folder.Str() + L"Orvion.dll"}), DROPEFFECT_NONE);
    EnableWindow(PlayerWindow(), TRUE);
    for (const wchar_t* part : {L"PlayerContainer", L"Btn_Play", L"Btn_Close"}) {
        // Puts the video's title back, so that the title of a former round cannot pass for the
        // success of this one.
        Play(kVideo);
        Hover(part);
        EXPECT_EQ(dropAndGetTitle(folder + L"Orvion.dll", part), L"Orvion.dll") << ToUtf8(part);
        EXPECT_TRUE(IsPlaying());
    }
}

TEST_IN_BOTH_PLAYERS(PlayerTest, APlayBeforeTheHostsShowComesAtTheUsualPlace) {
    const RECT usual = PlayerRect();
    // The usual place was taken from a player that had been shown. Here a new one is created
    // hidden and told to play without any Show, so PlayVideo itself has to place the window and
    // make it visible.
    m_client.model->Destroy();
    m_client.model->Create(0, FALSE, nullptr, TRUE);
    m_client.model->PlayVideo(CComBSTR(kVideo));
    EXPECT_TRUE(IsWindowVisible(PlayerWindow()));
    EXPECT_EQ(PlayerRect(), usual);
}

TEST_F(PlayerTest, AnswersTheHostThroughALife) {
    using Model = IOrvionModel;
    // Asks the five questions in a fixed order and joins the words of those answered with yes, so
    // one string comparison checks the whole state.
    const auto answers = [this] {
        const std::pair<HRESULT (Model::*)(BOOL*), const char*> questions[] = {{&Model::IsCreated, "created "},
                                                                               {&Model::IsWindow, "window "},
                                                                               {&Model::IsCorePlayerCreated, "core "},
                                                                               {&Model::HasPlayed, "played "},
                                                                               {&Model::IsPlayerHidden, "hidden "}};
        std::string yes;
        for (const auto& [question, word] : questions) yes += Ask(question) ? word : "";
        return yes;
    };
    Model& model = *m_client.model;
    model.Destroy();
    EXPECT_EQ(answers(), "");
    model.Create(0, FALSE, nullptr, TRUE);
    // The play control is not there yet: "core" appears only after the first play. The window is
    // not shown, yet "hidden" is not answered with yes.
    EXPECT_EQ(answers(), "created window ");
    // Only noted here; the mini mode and its width of 900 come with the Show that follows.
    model.SetMiniModeOnShow(TRUE);
    model.Show(TRUE);
    EXPECT_EQ(Ask(&Model::GetControlBarType), BARS_MINIMODE);
    EXPECT_EQ(Width(PlayerRect()), 900);

    Play(kVideo);
    model.SetHostHidden(TRUE);
    EXPECT_EQ(answers(), "created window core played ") << "the host knows of its own wish";
    model.SetPlayerHidden(TRUE);
    EXPECT_EQ(answers(), "created window core played hidden ");
    model.PreLogout(3, 4);
    EXPECT_THAT(Standin::TakeRecords(L"PreLogout"), ElementsAre(L"3|4"));
    // Close ends what was played, so "played" disappears, but window and play control stay for the
    // next play.
    model.Close();
    EXPECT_EQ(answers(), "created window core hidden ");
}

TEST_F(PlayerTest, HandsNotificationsOnToTheClient) {
    // For each notification one value that must be passed over and one that must lead to exactly
    // one call. Sending both shows that the player looks at the value and not just at the name.
    const struct {
        const wchar_t *name, *ignored, *value, *call;
    } rows[] = {
        {L"OnPowerBroadCast", L"PBT_APMRESUMESUSPEND", L"PBT_APMSUSPEND", L"HandOverWindow"},
        {L"CocosSubProcessStatusChange", L"1", L"0", L"LaunchCocosSubProcess"},
        {L"ReportNewPageDetailExposure", L"0", L"1", L"ReportNewPageDetailExposure"},
    };
    Play(kVideo);
    const auto hub = CreateSibling<INotificationHub>();
    for (const auto& [name, ignored, value, call] : rows) {
        SCOPED_TRACE(ToUtf8(name));
        // Throws away calls that the play or an earlier row has left, so that only this row is
        // counted.
        Standin::TakeRecords(call);
        hub->NotifyObservers(name, ignored);
        EXPECT_THAT(Standin::TakeRecords(call), IsEmpty());
        hub->NotifyObservers(name, value);
        EXPECT_EQ(Standin::TakeRecords(call).size(), 1u);
    }
}

TEST_F(PlayerTest, HoldsThePlayForTheHost) {
    Play(kVideo);
    // Holds are not counted: two of them are undone by the single release below.
    for (int i = 0; i < 2; ++i) m_client.model->HoldPlayback(TRUE);
    EXPECT_FALSE(IsPlaying());
    m_client.model->HoldPlayback(FALSE);
    EXPECT_TRUE(IsPlaying());
    // A release gives back only what the hold took. The play was already paused by the user, so
    // there is nothing to resume.
    Press(VK_SPACE);
    m_client.model->HoldPlayback(TRUE);
    m_client.model->HoldPlayback(FALSE);
    EXPECT_FALSE(IsPlaying()) << "the user had paused it";
    Press(VK_SPACE);
    m_client.model->HoldPlayback(TRUE);
    m_client.model->Show(FALSE);
    m_client.model->Show(TRUE);
    EXPECT_TRUE(IsPlaying()) << "a player that is shown plays on";

    // The advertisement lasts 5 seconds and the wait under the hold 6. If the hold were lost in
    // the change from advertisement to video, the video would be running by then.
    Standin::AddVideo({.vid = L"advertised", .adSeconds = 5});
    const std::function<void()> starts[] = {[&] { m_client.Play(L"zelvan://sso/vid=advertised"); },
                                            [] { FindPlayerWindow()->Execute(CommandId::Refresh); }};
    for (const auto& start : starts) {
        // The hold arrives at three moments of the start, from right after the request to a start
        // that is well under way. It must not be forgotten at any of them, nor must the start be
        // lost once the hold ends.
        for (const uint32_t ms : {1, 100, 300}) {
            start();
            Advance(ms);
            m_client.model->HoldPlayback(TRUE);
            Advance(6000);
            EXPECT_FALSE(IsPlaying()) << "held " << ms << " ms after the start";
            m_client.model->HoldPlayback(FALSE);
            EXPECT_TRUE(IsPlaying());
        }
    }
}

// A wish ends with what it was about.
TEST_IN_BOTH_PLAYERS(PlayerTest, TheSameWishCountsAgain) {
    using Step = std::function<void()>;
    IOrvionModel& model = *m_client.model;
    const Step playAnother = [this] { Play(L"zelvan://sso/vid=another"); }, show = [&] { model.Show(TRUE); },
               switchOver = [&] { model.OnSwitchDisplayOfZelvanPlayerDlg(TRUE); }, renew = [this] { Recreate(), Play(kVideo); },
               playOn = [this] { Press(VK_SPACE); }, restore = [] {
                   for (const CommandId command : {CommandId::Minimize, CommandId::Restore}) FindPlayerWindow()->Execute(command);
               };
    const std::function<bool()> isAway = [this] { return !IsWindowVisible(PlayerWindow()); },
                                rests = [this] { return !IsPlaying(); };
    const struct {
        const char* name;
        Step wish;
        // The rows refer to isAway and rests and do not copy them, so both have to live as long as
        // the table.
        const std::function<bool()>& isFulfilled;
        std::vector<Step> ends;
    } wishes[] = {
        {"host hidden", [&] { model.SetHostHidden(TRUE); }, isAway, {playAnother, show, switchOver, renew, restore}},
        {"player hidden", [&] { model.SetPlayerHidden(TRUE); }, isAway, {playAnother, show, switchOver, renew, restore}},
        {"closed", [&] { model.RequestUserClose(); }, isAway, {playAnother, show, renew}},
        {"held", [&] { model.HoldPlayback(TRUE); }, rests, {playAnother, renew, playOn}},
    };
    // Each wish is made, ended in one of its ways and made again. If an end left the old wish on
    // record, the second one would look like no change and do nothing, which the last expectation
    // would catch.
    for (const auto& [name, wish, isFulfilled, ends] : wishes) {
        for (const Step& end : ends) {
            // The position of the end in its list, worked out from its address, tells a failing
            // round apart, since the ends have no names.
            SCOPED_TRACE(testing::Message() << name << ", end " << &end - ends.data());
            Play(kVideo);
            wish();
            EXPECT_TRUE(isFulfilled());
            end();
            EXPECT_FALSE(isFulfilled());
            wish();
            EXPECT_TRUE(isFulfilled());
        }
    }
}

TEST_IN_BOTH_PLAYERS(PlayerTest, AWishThatIsTakenBackBringsOnlyWhatItTookAway) {
    IOrvionModel& model = *m_client.model;
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"closed", [&] { model.RequestUserClose(); }},
        {"not shown", [&] { model.Show(FALSE); }},
        {"switched over", [&] { model.OnSwitchDisplayOfZelvanPlayerDlg(FALSE); }},
    };
    for (const auto& [name, leave] : ways) {
        // The player is away for two reasons, which come once in each order. Taking back the
        // hiding must not bring the window, because the other reason still holds.
        for (const bool first : {true, false}) {
            SCOPED_TRACE(name);
            Play(kVideo);
            if (first) leave();
            model.SetHostHidden(TRUE);
            if (!first) leave();
            model.SetHostHidden(FALSE);
            EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
        }
    }
}

TEST_IN_BOTH_PLAYERS(PlayerTest, NoPlayOutlivesItsPlayer) {
    Standin::AddVideo({.vid = L"river", .title = L"河", .duration = 90, .languages = L"{}"});
    Play(L"zelvan://sso/vid=river");
    EXPECT_NE(business::GetActivePlayerType(), business::kNoActivePlayer);
    // A new player must not inherit anything: neither the place as active player nor the language,
    // title or play of the old one. The space key at the end would otherwise start the old video
    // again.
    Recreate();
    EXPECT_EQ(business::GetActivePlayerType(), business::kNoActivePlayer);
    EXPECT_EQ(business::GetCommonInfo(L"player_language"), L"");
    EXPECT_EQ(Standin::GetWindowState(PlayerWindow()).title, L"Zelvan播放器");
    Press(VK_SPACE);
    Advance(300);
    EXPECT_FALSE(IsPlaying());
}

TEST_F(PlayerTest, TheEndOfAClosedPlayerConcernsNobody) {
    Listener listener(m_client.model);
    Play(kVideo);
    Click(L"Btn_Min");
    m_client.model->RequestUserClose();
    // Empties both records of what the close itself has caused, so that anything found later comes
    // from Destroy.
    listener.Take();
    Standin::TakeRecords(L"SendExitCocosProcessEvent");

    // A number different from this player's stands for another one that has taken over since. The
    // three shared values now belong to it, and a Destroy that cleared them without looking would
    // take them away.
    constexpr int kOther = business::kOrvionActivePlayer + 1;
    business::SetActivePlayerType(kOther);
    business::SetCommonInfo(L"player_language", L"{}");
    business::SetCommonInfo(L"change_language_tip", L"changing");
    m_client.model->Destroy();
    EXPECT_THAT(listener.Take(), IsEmpty());
    EXPECT_THAT(Standin::TakeRecords(L"SendExitCocosProcessEvent"), IsEmpty());
    EXPECT_EQ(business::GetActivePlayerType(), kOther);
    EXPECT_EQ(business::GetCommonInfo(L"player_language"), L"{}");
    EXPECT_EQ(business::GetCommonInfo(L"change_language_tip"), L"changing");
}

TEST_F(PlayerTest, FollowsTheHub) {
    Play(kVideo);
    const auto hub = CreateSibling<INotificationHub>();
    Util::YW::Make<IYWFrame>()->Create(Find<IYWElement>(L"RightPanelWrapper"), nullptr);
    // Without the panel the middle part reaches the window's right edge; with it, it ends before
    // that.
    hub->NotifyObservers(L"ShowRightPanel", L"0");
    EXPECT_EQ(RectOf(L"MiddlePanelWrapper").right, PlayerRect().right);
    hub->NotifyObservers(L"ShowRightPanel", L"1");
    // Sent twice on purpose: the value sets the state, so a repetition must not switch the panel
    // off again.
    hub->NotifyObservers(L"ShowRightPanel", L"1");
    EXPECT_LT(RectOf(L"MiddlePanelWrapper").right, PlayerRect().right);

    // The agreement's dialog has to end full screen and disable the player. Its disappearance
    // enables the window again.
    Click(L"btnFullScreen");
    hub->NotifyObservers(L"LegalAgreementConfirmDlgWillAppear", L"");
    EXPECT_NE(PlayerRect(), MonitorRect());
    EXPECT_FALSE(IsWindowEnabled(PlayerWindow()));
    hub->NotifyObservers(L"LegalAgreementConfirmDlgWillDisappear", L"");
    EXPECT_TRUE(IsWindowEnabled(PlayerWindow()));

    Advance(200);
    Standin::TakeRecords(L"ReportPageDetailExposure");
    // Of the two requests exactly one is answered with a report, so the value matters and not just
    // the name.
    for (const wchar_t* request : {L"0", L"1"}) hub->NotifyObservers(L"ReportPageDetailExposure", request);
    EXPECT_THAT(Standin::TakeRecords(L"ReportPageDetailExposure"), ElementsAre(L"500"));

    hub->NotifyObservers(L"RequireUniquePlayer", L"AnotherPlayer");
    // The window is looked at only after the waiting messages have been handled.
    Standin::PumpMessages();
    EXPECT_FALSE(IsWindowVisible(PlayerWindow()));
}

TEST_F(PlayerTest, ReportsItsSizeAndFlashesWhenLongCovered) {
    Play(kVideo);
    Standin::TakeRecords(L"ReportItem");
    Click(L"Btn_Min");
    // Ten minutes. The report carries the screen in int1 and int2 and the window in str1 and str2.
    // The window is minimized, yet its normal 1360 x 750 is given.
    Advance(600'000);
    const auto usualSize = testing::Contains(L"2|cmd=190&actionid=408&int1=1920&int2=1080&str1=1360&str2=750");
    EXPECT_THAT(Standin::TakeRecords(L"ReportItem"), usualSize);

    business::SetAnswer(L"XJ_IsCoverByOtherWindow", true);
    // 595 seconds and then 5 more make ten minutes: the first check shows that the button does not
    // flash early, the second that it does so just once.
    Advance(595'000);
    EXPECT_THAT(Standin::TakeRecords(L"FlashButton"), IsEmpty());
    Advance(5'000);
    EXPECT_EQ(Standin::TakeRecords(L"FlashButton").size(), 1u);

    Play(kVideo);
    Click(L"btnFullScreen");
    Advance(300'000);
    // Closed in the middle of a report's ten minutes and in full screen. The following report must
    // give the normal size and not that of the screen.
    m_client.model->RequestUserClose();
    Standin::TakeRecords(L"ReportItem");
    Advance(600'000);
    EXPECT_THAT(Standin::TakeRecords(L"ReportItem"), usualSize) << "the window has its old size again";
}

TEST_F(PlayerTest, ReportsThePlayTimeUntilThePlayStops) {
    const auto playTime = testing::Contains(testing::StartsWith(L"9|vid=a0012&platform=6&"));
    Standin::LogIn({.vuid = L"u1"});
    Play(kVideo);
    Press(VK_SPACE);  // a pause does not stop the count
    Advance(300'000);
    EXPECT_THAT(Standin::TakeRecords(L"ReportItem"), playTime);

    m_client.model->Close();
    // As long a wait as the one that brought the report above, so its absence is due to the close.
    Advance(300'000);
    EXPECT_THAT(Standin::TakeRecords(L"ReportItem"), testing::Not(playTime));
}

TEST_F(ModelTest, LeavesNothingBehind) {
    size_t bytes = 0;
    for (int round = 0; round < 100; ++round) {
        m_model->Create(0, FALSE, nullptr, FALSE);
        m_model->PlayVideo(CComBSTR(kVideo));
        Advance(300);
        LONG state = 0;
        m_model->GetPlayState(&state);
        ASSERT_EQ(state, 1);
        m_model->Close();
        m_model->Destroy();
        // Asserts and not expectations in the loop: the first round that leaves something ends the
        // test, so the following rounds do not repeat the failure.
        ASSERT_THAT(Standin::GetWindowOrder(), IsEmpty());
        ASSERT_EQ(Standin::GetOpenAdvises(), 1) << "only the log uploader, which serves every player";
        ASSERT_EQ(business::GetZelvanPlayerDlgHwnd(), nullptr);
        for (const wchar_t* call : {L"IZelvanCommand::Init", L"IZelvanCommand::Uninit"})
            ASSERT_EQ(Standin::TakeRecords(call).size(), 1u);
        // Measured after eleven rounds, when whatever is set up once and kept has had time to
        // settle. The 89 rounds that follow may add less than 1 MiB together, while a single
        // picture of 1360 x 750 at four bytes a pixel takes about 4 MB.
        if (round == 10) bytes = CountBytesInUse();
    }
    EXPECT_LT(CountBytesInUse(), bytes + (1 << 20)) << "one window's picture is larger";

    // Nobody of the player listens any more.
    CreateSibling<INotificationHub>()->NotifyObservers(L"LegalAgreementConfirmDlgWillAppear", L"");
    Standin::FireCtrlEvent(MediaEvent::ViewState, {LONG{1}});
    Standin::TakeRecords(L"ReportItem");
    // An hour, six times the ten minutes after which a living player reports its size.
    Advance(3'600'000);
    EXPECT_THAT(Standin::TakeRecords(L"ReportItem"), IsEmpty());
}

}  // namespace
