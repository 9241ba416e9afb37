// A user, a host and the client do anything in any order; whatever happens, the player's windows stay together.
// The seed chooses the scene at the start, the variant and the steps. ORVION_RANDOM_SEED gives one; ./test --fuzz tries many.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/Control.h"
#include "Client/Nexa/NotificationHub.h"
#include "Host/Examples/Stage.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Tests/Desktop.h"
#include "Tests/LeftBehind.h"
#include "Windows/MessageQueue.h"
#include "Windows/Messages.h"

#include <gmock/gmock.h>

#include <random>

namespace {

constexpr const wchar_t* kLaunchCommands[] = {
    L"zelvan://closePlayListImageViewer",
    L"zelvan://openVipPaymask/vippaymaskurl=https://pay.example/vip&paymasktype=live",
    L"zelvan://openMatchScoreLiveDlg/match_score_live_url=https://sport.example/score",
    L"zelvan://openLivePayPrompt/url=https://pay.example/live",
};

// Covers an empty text, a number beyond 32 bits, format directives, broken and valid JSON, and
// lists with separators, because a listener may parse its value in any of these ways.
constexpr const wchar_t* kOddValues[] = {L"",  L"0",  L"1",     L"-1",          L"99999999999", L"%s%n",
                                         L"{", L"[]", L"1,2,3", L"40,40,90,60", L"a$$-5",       LR"({"url":1})"};
constexpr const wchar_t* kSiblings[] = {L"Keyway.dll",     L"LQDataPlugin.dll",   L"Larder.dll",          L"Nexa.dll",
                                        L"PXBase.dll",     L"QpxPlayer.dll",      L"Scribo.dll",          L"Setupkit.dll",
                                        L"Streamhost.dll", L"Tipbox.dll",         L"Userbox.dll",         L"Viduvade.dll",
                                        L"Voxline.dll",    L"ZelvanDownload.dll", L"ZelvanMainModule.dll"};

constexpr int kStepsOfOneRun = 300;
// The work area ends 40 pixels above the screen's bottom, which lets FindFault tell full screen
// from a window that merely fills the work area.
constexpr RECT kScreen{0, 0, 1280, 800}, kWorkArea{0, 0, 1280, 760};

// Every choice comes from m_random, so a seed repeats its run only while the number and order of
// the draws stay the same; one more draw changes all that follows. Actions are noted before they
// are carried out, so the notes include the one that went wrong.
class RandomUser {
public:
    RandomUser(unsigned seed, Stage& stage) : m_random(seed), m_stage(stage), m_model(stage.Model()) {
        // A step that opens a modal window returns only when somebody closes that.
        m_modalWatch.Repeat(1000, [this] {
            // The difference is unsigned. While LetTimePass runs, m_stepEnd lies ahead and the
            // result wraps: 1000 ms into a wait of 3100 it is 4294965196, which the upper bound
            // takes as not late. A step that is truly late gets an Escape or a click each second,
            // and beyond 5000 ms the player is destroyed.
            if (const DWORD late = GetTickCount() - m_stepEnd; late > 5000 && late < INT32_MAX)
                m_model.Destroy();
            else if (late > 0 && late < INT32_MAX)
                Chance(2) ? m_stage.Press(VK_ESCAPE) : m_stage.Click(AnyPoint());
        });
    }

    // Answers what is wrong afterwards; empty when all is well.
    std::string Step() {
        m_stepEnd = GetTickCount();
        const int kind = Below(20);
        // Of 20 numbers, 11 go to input, 3 to the model, 2 to the client and 4 to waiting.
        kind < 11 ? UseMouseOrKeys() : kind < 14 ? CallModel() : kind < 16 ? ActAsClient() : LetTimePass();
        // Work that the step has only posted is done here, so that FindFault does not judge a
        // state halfway.
        Standin::PumpMessages();
        return FindFault();
    }

    std::string GetSteps() const { return m_steps; }

private:
    // Needs a limit of at least 1, since the range runs from 0 to limit - 1. Callers with a list
    // or an area must make sure that it is not empty.
    int Below(int limit) { return std::uniform_int_distribution(0, limit - 1)(m_random); }
    bool Chance(int oneIn) { return Below(oneIn) == 0; }
    template <class T, size_t N>
    const T& Any(const T (&choices)[N]) {
        return choices[Below(N)];
    }
    // Takes a wide format and keeps UTF-8, one line for each note, as the test prints it on
    // failure.
    template <class... Values>
    void Note(const wchar_t* format, const Values&... values) {
        m_steps += ToUtf8(FormatText(format, values...)) + '\n';
    }

    // Mostly in one of the shown windows, and there mostly near an edge, where the controls are.
    POINT AnyPoint() {
        // The whole screen comes first, so there is an area to draw from even when no window
        // shows.
        std::vector<RECT> areas{kScreen};
        // Each visible window is clipped to the screen and entered three times. With two windows
        // there are 7 entries, and 6 of them are window areas. One that lies wholly outside is
        // dropped, so Below never gets a width or height of 0.
        for (const HWND window : Standin::GetWindowOrder())
            if (RECT rect; IsWindowVisible(window) && GetWindowRect(window, &rect) && IntersectRect(&rect, &rect, &kScreen))
                areas.insert(areas.end(), 3, rect);
        const RECT area = areas[Below(static_cast<int>(areas.size()))];
        const LONG edge = Below(std::min(Height(area), 50));
        // One point in three lies at any height, the others within 50 pixels of the top or the
        // bottom, half each. The bottom itself is outside the rectangle, hence the 1; in an area
        // 30 high the edge is at most 29, so the point stays inside.
        const LONG y = Chance(3) ? area.top + Below(Height(area)) : Chance(2) ? area.top + edge : area.bottom - 1 - edge;
        return {area.left + Below(Width(area)), y};
    }

    void UseMouseOrKeys() {
        constexpr int kKeys[] = {VK_SPACE, VK_RETURN, VK_ESCAPE, VK_LEFT, VK_RIGHT, VK_UP, VK_DOWN, VK_TAB, VK_BACK};
        // Both points and the key are drawn and noted even if the kind uses none of them, which
        // keeps the number of draws alike for the kinds.
        const POINT point = AnyPoint(), to = AnyPoint();
        const int kind = Below(12), key = Any(kKeys);
        Note(L"input %d at %d, %d (to %d, %d; key %d)", kind, point.x, point.y, to.x, to.y, key);
        switch (kind) {
            case 0: return m_stage.DoubleClick(point);
            case 1: return m_stage.RightClick(point);
            case 2: return m_stage.Drag(point, to);
            // Turns the wheel by -3 to 3, where 0 is a wheel message without movement.
            case 3: return m_stage.Wheel(point, Below(7) - 3);
            case 4: return m_stage.Press(key);
            case 5: return m_stage.Type(L"好[a]");
            case 6:
            case 7: return m_stage.Hover(point);
            // Kinds 8 to 11 end here, so a third of the input is plain clicks.
            default: return m_stage.Click(point);
        }
    }

    // It says any name that somebody listens to, and now and then loses a library.
    void ActAsClient() {
        // Asked anew each time, because subscriptions come and go with the player. The list is the
        // function's own, so the chosen name stays valid even if an observer changes the
        // subscriptions during the call.
        const std::vector<std::wstring> names = Standin::GetHubSubscriptions();
        if (Chance(30)) {
            const wchar_t* const library = Any(kSiblings);
            Note(L"without %s", library);
            // Nothing in this class registers the library again, so later steps have to get along
            // without it.
            Standin::UnregisterModule(library);
        } else if (!names.empty()) {
            const std::wstring &name = names[Below(static_cast<int>(names.size()))], value = Any(kOddValues);
            Note(L"hub %s = %s", name, value);
            m_hub->NotifyObservers(name.c_str(), value.c_str());
        }
    }

    void LetTimePass() {
        constexpr DWORD kTimes[] = {10, 100, 250, 600, 3100};
        const DWORD ms = Any(kTimes);
        Note(L"%d ms pass", ms);
        // Must come before Advance, otherwise the modal watch would take the intended wait for a
        // step that hangs.
        m_stepEnd += ms;
        m_stage.Advance(ms);
    }

    void Play() {
        const std::wstring texts[] = {kFirstEpisode, kLive, L"zelvan://sso/vid=other&start=598", L"zelvan://sso/active=1"};
        // The empty extra stands twice among the nine, which makes a launch without additions
        // twice as likely as any single addition.
        constexpr const wchar_t* kExtras[] = {L"",
                                              L"",
                                              L"&active=0",
                                              L"&miniModeRect=40;40;640;400",
                                              L"&command=11302",
                                              L"&command=11260",
                                              L"&command=11201",
                                              L"&command=11200",
                                              L"&fromwhere=pendant_search"};
        const std::wstring text = Any(texts) + Any(kExtras);
        Note(L"  %s", text);
        m_model.PlayVideo(CComBSTR(text));
    }

    void CallModel() {
        // Drawn for each kind, also for those that take no switch.
        const BOOL on = Below(2);
        const int kind = Below(24);
        Note(L"model %d with %d", kind, on);
        // clang-format off
        switch (kind) {
            case 0: m_model.InitCorePlayer(); break;
            // Destroy happens in only half of these draws, so that more steps meet a living
            // player.
            case 1: if (Chance(2)) m_model.Destroy(); break;
            case 2: m_model.SetMiniModeOnShow(on); break;
            case 3: m_model.Show(on); break;
            case 4: m_model.SetHostHidden(on); break;
            case 5: m_model.SetPlayerHidden(on); break;
            case 6: m_model.HoldPlayback(on); break;
            case 7: m_model.ShowSingleWndModeTips(on); break;
            case 8: m_model.OnSwitchDisplayOfZelvanPlayerDlg(on); break;
            case 9: m_model.PreLogout(on, on); break;
            case 10: m_model.Close(); break;
            case 11: m_model.RequestUserClose(); break;
            case 12: m_model.ExitFullWindow(); break;
            case 13: m_model.SetClosedByButton(on); break;
            case 14: m_model.FocusToTop(); break;
            case 15: m_model.OpenSSO(CComBSTR(kLaunchCommands[m_random() % std::size(kLaunchCommands)])); break;
            // Four kinds of 24 lead to Create and four more, by the default, to Play, so a
            // destroyed player soon returns. Create may also meet a player that exists already.
            case 16: case 17: case 18: case 19: m_model.Create(0, Chance(4), nullptr, Chance(4)); break;
            default: Play(); break;
        }
        // clang-format on
    }

    // The quote windows and the gallery of a scene stand on their own.
    bool MayShowAlone(HWND window) {
        const std::wstring name = m_stage.NameOf(window);
        return name == L"DialogueEditWindow" || name == L"DialogueWebBrowserWnd" || name == L"Gallery";
    }

    std::string FindFault() {
        if (IsInModalLoop()) return {};  // a question waits for its answer, whatever becomes of the player
        // These starting values describe a missing player: no window, no full screen and no bars.
        // They stand wherever a call below fills nothing in.
        HWND player{};
        BOOL fullScreen = FALSE;
        LONG bars = BARS_NONE;
        m_model.GetHwnd(&player);
        m_model.IsFullScreen(&fullScreen);
        m_model.GetControlBarType(&bars);
        // False for a null window too, so the checks after the loop are skipped when there is no
        // player.
        const bool onScreen = IsWindowVisible(player) && !IsIconic(player);
        for (const HWND window : Standin::GetWindowOrder()) {
            if (window == business::GetZelvanDaemonWnd()) continue;  // the client's own
            // Without a player's window, any other window but the daemon's is a fault, visible or
            // not.
            if (!player) return "a window is left: " + ToUtf8(m_stage.NameOf(window));
            if (!onScreen && window != player && IsWindowVisible(window) && !MayShowAlone(window))
                return "a window shows alone: " + ToUtf8(m_stage.NameOf(window));
        }
        RECT rect;
        // The rectangle has no content if there is no player; the line below reads it only when
        // onScreen holds.
        GetWindowRect(player, &rect);
        if (onScreen && fullScreen && Height(rect) != Height(kScreen)) return "full screen does not fill the screen";
        if (onScreen && bars == BARS_WINDOW && !(m_stage.IsShown(L"Btn_Close") && m_stage.IsShown(L"BottomCtrlContainer")))
            return "a normal window lacks a bar";
        return {};
    }

    std::mt19937 m_random;
    Stage& m_stage;
    IOrvionModel& m_model;
    // Fetched when the user is made, before ActAsClient can take a library away.
    const CComPtr<INotificationHub> m_hub = CreateSibling<INotificationHub>();
    Helpers::Timer m_modalWatch;
    // The tick at which the current step should be over: its start, plus the wait if it is one.
    DWORD m_stepEnd = 0;
    std::string m_steps;
};

class RandomUseTest : public DesktopTest, public testing::WithParamInterface<unsigned> {};

TEST_P(RandomUseTest, KeepsItsWindowsTogetherAndLeavesNothingBehind) {
    const unsigned seed = GetParam();
    // Seeds 2n and 2n + 1 share a scene, and where the scene allows both variants the odd one gets
    // high quality. Seed 10 gives the scene at 5 and seed 31 the one at 15, each modulo the number
    // of scenes.
    const Scene& scene = std::next(GetScenes().begin(), static_cast<long>(seed / 2 % GetScenes().size()))->second;
    const bool highQuality = scene.variants == Variants::Both ? seed % 2 : scene.variants == Variants::HighQuality;
    // Printed and flushed before anything happens, so the seed is known even if the process ends
    // abruptly.
    std::cout << "seed " << seed << ": " << scene.name << (highQuality ? ", high quality" : "") << std::endl;

    Standin::SetMonitors({{.area = kScreen, .work = kWorkArea}});
    // An optional, because the stage has to be gone before the test looks for what is left behind.
    std::optional<Stage> stage(Stage::Answers{{L"UseHighQualityPlayer", highQuality ? L"1" : L"0"}});
    const LeftBehindCheck check;
    std::string steps, fault;
    stage->LookAt(scene, [&] {
        RandomUser user(seed, *stage);
        // Stops at the first fault, so the notes end close to its cause. They are copied out
        // because the user lives only inside this callback.
        for (int step = 0; step < kStepsOfOneRun && fault.empty(); ++step) fault = user.Step();
        steps = user.GetSteps();
    });
    SCOPED_TRACE(steps);
    ASSERT_EQ(fault, "");
    stage.reset();
    Standin::PumpMessages();  // a player that was ended inside a modal loop goes now
    check.ExpectNothing();
}

std::vector<unsigned> Seeds() {
    // Text that is no number becomes seed 0.
    if (const char* given = std::getenv("ORVION_RANDOM_SEED")) return {static_cast<unsigned>(std::strtoul(given, nullptr, 10))};
    // The seeds are 21 apart, so even and odd alternate and both variants get their turn.
    return {10, 31, 52, 73, 94, 115};
}

// Each test carries its seed as the end of its name, which is the value to put into the variable
// for a single run.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomUseTest, testing::ValuesIn(Seeds()), testing::PrintToStringParamName());

}  // namespace
