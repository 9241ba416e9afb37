// Whose the keys are after a click on anything that a scene shows: the player's, unless a caret blinks in a text or somebody
// asks something. A danmu that was begun stays as it is.
#include "Client/Corva/Control.h"
#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Framework.h"
#include "Client/YW/Webkit.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Tests/Desktop.h"
#include "Tests/SceneRuns.h"
#include "Windows/MessageQueue.h"
#include "Windows/Messages.h"
#include "Windows/Ole.h"

namespace {

// One manner of clicking: KeysUser executes mode if there is one, begins a danmu if writes is set,
// and clicks with the right button instead of the left if right is set. The name opens a failure's
// message and the point follows it, as in "half a danmu, click at 10, 17".
struct Way {
    const char* name;
    std::optional<CommandId> mode;
    bool writes, right;
};

// The first letters of a danmu, or none, and the left or the right button.
constexpr Way kWays[] = {
    {"click at ", {}, false, false},
    {"right click at ", {}, false, true},
    {"half a danmu, click at ", {}, true, false},
    {"half a danmu, right click at ", {}, true, true},
    {"mini mode, click at ", CommandId::EnterMiniMode, false, false},
    {"mini mode, half a danmu, click at ", CommandId::EnterMiniMode, true, false},
    {"full screen, click at ", CommandId::FullScreen, false, false},
    {"full screen, right click at ", CommandId::FullScreen, false, true},
    {"full screen, half a danmu, click at ", CommandId::FullScreen, true, false},
    {"full screen, half a danmu, right click at ", CommandId::FullScreen, true, true},
};

// Somebody in front of a scene.
class KeysUser {
public:
    KeysUser(Stage& stage, const Way& way) : m_stage(stage), m_way(way) {
        // An earlier click may have switched the danmu off.
        CommandState danmu;
        m_media->QueryCommandState(CommandId::DanmuSwitch, &danmu);
        if (!danmu.checked) Execute(CommandId::DanmuSwitch);
        // A scene that is full screen already does not get the command again.
        if (way.mode && !(way.mode == CommandId::FullScreen && IsFullScreen())) Execute(*way.mode);
        if (way.writes && IsInFront()) StartWriting();
        // Taken last, so that it holds the mode and the begun danmu; FindsTheSame compares later
        // pictures with it. It is empty when the player is not in front, and then FindTargets
        // finds nothing.
        m_start = Look();
    }

    // A point of each element that takes the mouse. The right button does the same wherever it is pressed in a window.
    std::vector<POINT> FindTargets() {
        std::vector<POINT> points;
        // Without a picture to compare, or without the danmu that this way asks for, there is
        // nothing to try. The empty list also ends the loop in ClickEverything after one player.
        if (m_start.empty() || (m_way.writes && m_written.empty())) return points;
        BringBars();
        std::set<const void*> seen;
        const RECT screen = Standin::GetDesktopRect();
        // The grid has a point at 3, 10, 17 and so on in both directions, and the first point that
        // hits an element stands for it. An element smaller than 7 pixels may lie between the
        // points and get no click.
        for (LONG y = 3; y < screen.bottom; y += 7) {
            for (LONG x = 3; x < screen.right; x += 7) {
                const HWND window = WindowFromPoint({x, y});
                if (!window || m_stage.NameOf(window) == L"Gallery") continue;  // that one is the host's own
                const CComPtr<IYWElement> element = ElementAt({x, y});
                // The key is the element's address, or the window handle for the right button and
                // where no element is found under the point.
                if (seen.insert(element && !m_way.right ? static_cast<const void*>(element) : window).second)
                    points.push_back({x, y});
            }
        }
        return points;
    }

    // Answers what is wrong afterwards.
    std::string Click(POINT point) {
        BringBars();
        // An earlier click outside the box may have taken the caret away, and each click has to
        // start from a danmu that is being written.
        if (m_way.writes && !HasCaret()) GoToInput();
        m_stage.Hover(point);
        // The name, the box and the chance of sending are settled before the click, since the
        // click may close the element, hide the box or empty the text.
        Name(point, ElementAt(point));
        // Where no danmu was begun the rectangle is empty, and PtInRect finds no point in an empty
        // one, so m_isInBox becomes false.
        const RECT box =
            m_way.writes ? m_stage.RectOf(m_stage.IsAbsent(L"DanmuInput") ? L"stackpanelEdit" : L"DanmuInput") : RECT();
        m_isInBox = PtInRect(&box, point);
        m_canSend = Input() && !Standin::GetUser().vuid.empty() &&
                    m_stage.TextOf(Input()).find_first_not_of(kObjectCharacter) != std::wstring::npos;
        // Drops earlier records, so that TryKeys counts only what this click and its keys publish.
        TakeSent();
        m_way.right ? m_stage.RightClick(point) : m_stage.Click(point);
        m_stage.Advance(300);
        const bool fillsScreen = m_stage.NameOf(GetFocus()) == L"WebkitFullscreenDlg";  // a page that does so keeps its keys
        return IsInFront() && IsWindowEnabled(Player()) && !fillsScreen ? TryKeys() : "";
    }
    const std::string& GetName() const { return m_name; }

    // The next click may follow.
    bool FindsTheSame() {
        m_stage.Hover(m_stage.VideoPoint());
        // Gives what the click or the pointer brought up 2.5 seconds to go before the pictures are
        // compared.
        m_stage.Advance(2500);
        return Look() == m_start;
    }

private:
    void Execute(CommandId command) {
        m_media->ExecuteCommand(command);
        m_stage.Advance(1000);
    }
    HWND Player() {
        HWND window{};
        m_stage.Model().GetHwnd(&window);
        return window;
    }
    bool IsInFront() { return IsWindowVisible(Player()) && !IsIconic(Player()) && !IsInModalLoop(); }
    bool IsFullScreen() {
        BOOL fullScreen = FALSE;
        m_stage.Model().IsFullScreen(&fullScreen);
        return fullScreen;
    }
    LONG PlayState() {
        LONG state = 0;
        m_stage.Model().GetPlayState(&state);
        return state;
    }
    LONG Volume() {
        LONG volume = -1;
        m_media->GetVolume(&volume);
        return volume;
    }

    // Those that float come when the pointer moves over the video.
    void BringBars() {
        const POINT rest = m_stage.VideoPoint();
        // Eight positions, from 0 to 63 pixels right of the video point, so that the pointer moves
        // even if it rested there before.
        for (LONG step = 0; step < 8; ++step) m_stage.Hover(POINT{rest.x + 9 * step, rest.y});
        m_stage.Advance(100);
    }

    static size_t TakeSent() {
        return Standin::TakeRecords(L"SendVodDanmu").size() + Standin::TakeRecords(L"SendLiveDanmu").size();
    }

    const wchar_t* Input() {
        // Looked up at each call and not kept, since a click may hide the input or bring it.
        for (const wchar_t* name : {L"DanmuEdit", L"edtBulletCurtain"})
            if (!m_stage.IsAbsent(name)) return name;
        return nullptr;
    }
    // Another rich edit than the danmu's counts as well, so a caret in some other text also keeps
    // the keys there.
    static bool HasCaret() { return QueryFor<IYWRichEdit>(GetFocusedElement()) != nullptr; }
    void GoToInput() {
        if (!Input() && !m_stage.IsAbsent(L"btnShowBulletEdit")) m_stage.Click(L"btnShowBulletEdit");
        // Asked again, because the button's click may just have brought the input.
        if (Input()) m_stage.Click(Input());
    }
    void StartWriting() {
        BringBars();
        GoToInput();
        if (!Input()) return;
        m_stage.Type(L"ab");
        // Read back from the control, so later comparisons use the text as the control gives it.
        // It stays empty where there is no input, which makes FindTargets give up.
        m_written = m_stage.TextOf(Input());
    }

    static CComPtr<IYWElement> ElementAt(POINT point) {
        CComPtr<IYWElement> element;
        // GetMouseElement is given no point, so the pointer has to be put there first.
        SetCursorPos(point.x, point.y);
        if (const auto window = Util::YW::WindowFromHandle(WindowFromPoint(point))) window->GetMouseElement(&element);
        return element;
    }
    void Name(POINT point, IYWElement* element) {
        m_name = std::to_string(point.x) + ", " + std::to_string(point.y);
        m_isPage = false;
        // Goes from the element up through its parents, so inner names come first and anything
        // inside a page sets m_isPage. TryKeys searches the whole name, so a send button is also
        // recognised when a part within it was hit.
        for (CComPtr<IYWElement> above = element; above;) {
            if (const CString name = GetElementName(above); !name.IsEmpty()) m_name += " in " + ToUtf8(name.Str());
            CComPtr<IYWElement> parent;
            above->GetParent(&parent);
            m_isPage |= QueryFor<IYWWebkit>(above) != nullptr;
            above = parent;
        }
    }
    // What is on the screen, but for notices that go by themselves.
    std::string Look() {
        // An empty look means that the player cannot be used as before; the same is answered below
        // when a begun danmu has lost its input. Otherwise the picture is made of the play state,
        // the visible windows with their places, and the danmu's text. A change inside a window
        // that stays where it is goes unnoticed.
        if (!IsInFront()) return {};
        std::string look = std::to_string(PlayState());
        for (const HWND window : Standin::GetWindowOrder()) {
            RECT rect;
            if (!IsWindowVisible(window) || !GetWindowRect(window, &rect) || m_stage.NameOf(window) == L"PlayerTipsWnd") continue;
            look += ToUtf8(m_stage.NameOf(window) + FormatText(L" %d %d %d %d ", rect.left, rect.top, rect.right, rect.bottom));
        }
        return m_way.writes && !Input() ? "" : look + (m_way.writes ? ToUtf8(m_stage.TextOf(Input())) : "");
    }

    std::string TryKeys() {
        std::string faults;
        const auto expect = [&](bool holds, const char* fault) {
            // Faults are collected, so one click can report several, as in "Down; Space".
            if (!holds) faults += std::string(faults.empty() ? "" : "; ") + fault;
        };
        const bool sends = m_canSend && !m_way.right &&
                           (m_name.find("btn_sendmessage") != m_name.npos || m_name.find("Btn_DanmuSend") != m_name.npos);
        const bool writes = m_isInBox && !sends && Input();
        const bool hasCaret = HasCaret();
        expect(!writes || hasCaret, "the danmu has lost its caret");
        // A click outside the box, or one that sends, must take the caret out of a begun danmu.
        // Where none was begun, a caret in some other text is accepted.
        expect(!m_way.writes || writes || !hasCaret, "the caret stays in the danmu");

        const bool isAtPage = QueryFor<IYWWebkit>(GetFocusedElement()) != nullptr;
        expect(!isAtPage || m_isPage, "a page has them that was not clicked");

        const LONG volume = Volume(), state = PlayState();
        const bool fullScreen = IsFullScreen();
        m_stage.Press(VK_DOWN);
        // With a caret the volume must stay; without one it must fall, unless it was 0 already. Up
        // then works against the change and is not checked itself.
        expect(hasCaret ? Volume() == volume : Volume() < volume || volume == 0, "Down");
        m_stage.Press(VK_UP);
        const bool isPaidFor = business::GetCommonInfo(L"PaymaskBrowserShow") != L"1";  // else the play takes no keys
        if (isPaidFor && (state == PLAYSTATE_PLAYING || state == PLAYSTATE_PAUSED)) {
            // Sent as a key and as a character: with a caret the play must go on as it was,
            // without one it must switch between playing and paused. Backspace or a second Space
            // then restores the text or the play, on which the last check and FindsTheSame rely.
            m_stage.Press(VK_SPACE);
            m_stage.Type(L" ");
            expect((PlayState() != state) == !hasCaret, "Space");
            m_stage.Press(hasCaret ? VK_BACK : VK_SPACE);
        }
        if (!hasCaret) {
            m_stage.Press(VK_RETURN);
            // Enter must switch full screen on or off, except when a page has the keys, where it
            // must change neither.
            expect((IsFullScreen() == fullScreen) == isAtPage, "Enter");
            // Both directions lead back to the start. From a window, Enter fills the screen and
            // Escape must end that; from full screen, Enter leaves it and the command below
            // returns, or FindsTheSame would see another picture.
            if (IsFullScreen() && !fullScreen) m_stage.Press(VK_ESCAPE);
            expect(fullScreen || !IsFullScreen(), "Escape");
            if (fullScreen && !IsFullScreen()) Execute(CommandId::FullScreen);
        }
        // The flag compares as 1 or 0: a sent danmu must be published exactly once, and any other
        // click or key must publish nothing.
        expect(TakeSent() == sends, "what is published");
        if (m_way.writes && Input()) expect(m_stage.TextOf(Input()) == (sends ? L"" : m_written), "what is written");
        return faults;
    }

    Stage& m_stage;
    const Way& m_way;
    const CComPtr<ICtrl> m_media = ZV_GetMainMediaCtrl();
    std::wstring m_written;
    std::string m_start, m_name;  // of the pressed element
    bool m_isPage = false;        // of the web
    bool m_isInBox = false;       // in which the danmu is written
    bool m_canSend = false;       // emoji alone are not sent, and nothing without a login
};

class KeysTest : public DesktopTest, public testing::WithParamInterface<SceneRun> {
protected:
    void ClickEverything() {
        for (const Way& way : kWays) ClickEverything(way);
        std::cout << m_clicks << " clicks" << std::endl;
    }

private:
    // Each click that leaves another picture is the last one of its player.
    void ClickEverything(const Way& way) {
        // Found in the first player and kept for the following ones, so that next goes on in the
        // same list. With five targets, if the click at index 1 changes the picture, the next
        // player starts at index 2.
        std::optional<std::vector<POINT>> targets;
        size_t next = 0;
        do {
            Standin::ForgetAnswers();
            const DataFolder folder;
            Stage stage(Stage::Answers{{L"UseHighQualityPlayer", GetParam().highQuality ? L"1" : L"0"}});
            stage.LookAt(*GetParam().scene, [&] {
                // A scene that is itself modal gets no clicks. If that is so in the first player,
                // targets stays unset and the outer loop ends.
                if (IsInModalLoop()) return;
                // A menu or a question that a click opens has the keys.
                const UINT_PTR watch = SetTimer(nullptr, 0, 500, [&](UINT_PTR) {
                    // The steps of the test cannot go on while a modal loop runs; the timer is
                    // called from within that loop and ends it.
                    if (IsInModalLoop()) stage.Press(VK_ESCAPE);
                });
                KeysUser user(stage, way);
                if (!targets) targets = user.FindTargets();
                for (bool isSame = true; isSame && next < targets->size(); ++next) {
                    if (!GetParam().Includes(next)) continue;
                    const std::string faults = user.Click((*targets)[next]);
                    EXPECT_EQ(faults, "") << way.name << user.GetName();
                    ++m_clicks;
                    isSame = user.FindsTheSame();
                }
                // The callback refers to the stage, so the timer must end before the stage does.
                KillTimer(nullptr, watch);
            });
        } while (targets && next < targets->size());
    }

    int m_clicks = 0;
};

TEST_P(KeysTest, ArePlayersAfterAnyClickButWhereACaretBlinks) {
    ClickEverything();
}

INSTANTIATE_TEST_SUITE_P(Scenes, KeysTest, testing::ValuesIn(RunsOf({"player"}, 6)), testing::PrintToStringParamName());

// A type of its own lets the same clicks run over AllRuns() as a separate suite.
class KeysLongTest : public KeysTest {};

TEST_P(KeysLongTest, ArePlayersAfterAnyClickButWhereACaretBlinks) {
    // ClickEverything builds the scene anew for each way at least, so it needs scenes that can be
    // shown repeatedly.
    if (GetParam().scene->name == "quote-tip") GTEST_SKIP() << "that tip comes once in a process";
    ClickEverything();
}

INSTANTIATE_TEST_SUITE_P(Scenes, KeysLongTest, testing::ValuesIn(AllRuns()), testing::PrintToStringParamName());

}  // namespace
