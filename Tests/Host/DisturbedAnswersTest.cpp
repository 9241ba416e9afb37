// Answers that fail once, or come when the next video plays or somebody else has logged in. The player ends up as if nothing
// had happened.
#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Replies.h"
#include "Client/Viduvade/Control.h"
#include "Client/YW/Framework.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Tests/PlayerTest.h"
#include "Tests/SceneRuns.h"
#include "Windows/MessageQueue.h"

#include <set>

namespace {

using Standin::FireCtrlEvent;
using Standin::FirePlayerEvent;

// What becomes of the first answer to the chosen subject. Fails tells false at once; the other two
// keep the answer back until Live delivers it, right after the next video starts or after the
// other user has logged in.
enum class Fate { Fails, ComesWithNextVideo, ComesWithNextUser };
constexpr std::pair<Fate, const char*> kFates[] = {{Fate::Fails, " fails"},
                                                   {Fate::ComesWithNextVideo, " comes with the next video"},
                                                   {Fate::ComesWithNextUser, " comes with the next user"}};

// What is shown below an element, by name and text. Numbers run with the time.
void Describe(IYWFrame* frame, const std::string& window, std::set<std::string>& lines) {
    // Goes depth first. A hidden child is skipped with all that is below it, whatever state its
    // own children report.
    for (const auto& child : GetChildren(frame)) {
        BOOL shown = FALSE, enabled = FALSE;
        child->IsShown(&shown);
        if (!shown) continue;
        child->IsEnabled(&enabled);
        CComBSTR text;
        if (const auto label = QueryFor<IYWStatic>(child)) label->GetText(&text);
        if (const auto button = QueryFor<IYWButton>(child)) button->GetText(&text);
        const std::wstring shownText = text.Text();  // of a picture its file, in the folder of this life
        // Without a backslash rfind gives npos, and npos + 1 wraps to 0, so an ordinary text stays
        // whole.
        std::string line = ToUtf8(GetElementName(child).Str() + L' ' + shownText.substr(shownText.rfind(L'\\') + 1));
        // "00:07" and "00:09" both become "##:##", while a number that gains a digit still makes a
        // different line.
        std::ranges::replace_if(line, [](char letter) { return letter >= '0' && letter <= '9'; }, '#');
        // A lone space means neither name nor text. Equal lines of one window merge in the set, so
        // how often they occur is not compared.
        if (line != " ") lines.insert(window + line + (enabled ? "" : " (disabled)"));
        Describe(child, window, lines);
    }
}

// Of every window, with the bars in sight. Notices go by themselves.
void Look(const char* when, Stage& stage, std::set<std::string>& lines) {
    if (!IsInModalLoop()) {
        const POINT rest = stage.VideoPoint();
        for (const uint32_t ms : {3000, 300}) {  // popups go with the pointer, then the bars come
            for (LONG x = 0; x < 8; ++x) stage.Hover(POINT{rest.x + 9 * x, rest.y});
            stage.Advance(ms);
        }
    }
    for (const HWND window : Standin::GetWindowOrder()) {
        const auto root = QueryFor<IYWFrame>(Util::YW::WindowFromHandle(window));
        // A window without a frame at its root gives Describe nothing to walk through.
        if (!IsWindowVisible(window) || !root || stage.NameOf(window) == L"PlayerTipsWnd") continue;
        const RECT rect = Standin::GetWindowState(window).rect;
        const std::string name = when + ToUtf8(L", " + stage.NameOf(window) + L": ");
        // These numbers are added as they are, unlike those in texts, so a window that is moved by
        // one pixel counts as a difference.
        lines.insert(name + ToUtf8(FormatText(L"%d %d %d %d", rect.left, rect.top, rect.right, rect.bottom)));
        Describe(root, name, lines);
    }
}

// Looks in both directions: a changed text appears once as missing, in its usual form, and once as
// too much, in its new one.
void ExpectTheSame(const std::set<std::string>& lines, const std::set<std::string>& usual, const std::string& when) {
    std::string differences;
    for (const std::string& line : usual)
        if (!lines.contains(line)) differences += "\n  missing " + line;
    for (const std::string& line : lines)
        if (!usual.contains(line)) differences += "\n  too much " + line;
    EXPECT_TRUE(differences.empty()) << when << differences;
}

// Live plays one fixed course of events, with at most one answer disturbed, and collects what is
// shown. DisturbEach first takes the usual life, then repeats it for each subject and fate and
// expects the same lines.
class DisturbedAnswersTest : public DesktopTest, public testing::WithParamInterface<SceneRun> {
protected:
    struct Life {
        // Without duplicates, in the order in which they were first asked for.
        std::vector<std::string> subjects;  // of all that was asked for in the first scene
        std::set<std::string> lines;        // of what is shown in the end
    };

    // Plays the scene, the next video and, as another user, the scene again.
    Life Live(const Scene& scene, const std::string& disturbed = {}, Fate fate = {}) {
        // Two lives can be compared only if they start alike, so each begins with forgotten
        // answers, a new folder and a new stage.
        Standin::ForgetAnswers();
        const DataFolder folder;
        Stage stage(Stage::Answers{{L"UseHighQualityPlayer", GetParam().highQuality ? L"1" : L"0"}});
        Life life;
        Standin::Tell held;
        bool wasDisturbed = false;
        Standin::SetCourier([&](const std::string& subject, const Standin::Tell& tell) {
            if (std::ranges::count(life.subjects, subject) == 0) life.subjects.push_back(subject);
            // The exchange is reached only for the chosen subject, so its first request alone is
            // disturbed. When the player asks again, it gets a good answer at once.
            if (subject != disturbed || std::exchange(wasDisturbed, true)) return tell(true);
            if (fate == Fate::Fails) return tell(false);
            // Kept as a copy, because tell is only a reference to the argument of this call.
            held = tell;
        });
        // Empties held before telling, so an answer is delivered once even if this is called twice
        // or telling it leads to new requests. The second passes in either case.
        const auto deliver = [&] {
            if (const auto tell = std::exchange(held, nullptr)) tell(true);
            Advance(1000);
        };

        stage.LookAt(scene, [] {});
        // The courier goes on noting subjects during the next video and the second user. This copy
        // keeps those of the first scene, and they are put back at the end.
        const std::vector<std::string> subjects = life.subjects;
        // The scene may have ended in full screen or in the small window. The next video is to
        // start from neither.
        for (const CommandId command : {CommandId::LeaveFullScreen, CommandId::LeaveMiniMode})
            if (const auto media = ZV_GetMainMediaCtrl()) media->ExecuteCommand(command);
        stage.Play(GetEpisodes()[1].launchText);
        if (fate == Fate::ComesWithNextVideo) deliver();
        Standin::LogOut();
        Standin::LogIn({.vuid = L"2000"});
        Advance(100);
        // After ComesWithNextVideo there is usually nothing left to tell, and this only lets time
        // pass.
        deliver();
        Look("after the next video", stage, life.lines);
        // Failures of the scene become lines like the others, so a scene that fails in the same
        // way in the usual life makes no difference.
        for (const std::string& failure : stage.LookAt(scene, [&] { Look("in the scene", stage, life.lines); }))
            life.lines.insert(failure);
        // The courier refers to locals of this function that are destroyed before the stage. It
        // has to go first, or a request made while the stage ends would reach dead variables.
        Standin::SetCourier({});
        life.subjects = subjects;
        return life;
    }

    // What every scene has in common is tried once.
    void DisturbEach() {
        const Scene &scene = *GetParam().scene, &common = GetScenes().at("player");
        // For the common scene itself nothing counts as known, so its subjects are tried there.
        const auto known = &scene == &common ? std::vector<std::string>() : Live(common).subjects;
        const Life usual = Live(scene);
        size_t step = 0;
        for (const std::string& subject : usual.subjects) {
            if (std::ranges::count(known, subject) > 0) continue;
            for (const auto& [fate, name] : kFates) {
                // The step is counted before the test, so runs that share a scene number the cases
                // alike and can divide them. The third subject that is not known has steps 6, 7
                // and 8, one for each fate.
                if (!GetParam().Includes(step++)) continue;
                ExpectTheSame(Live(scene, subject, fate).lines, usual.lines, subject + name);
            }
        }
        // Counts the steps of other runs as well, not only those tried here.
        std::cout << step << " answers" << std::endl;
    }
};

TEST_P(DisturbedAnswersTest, LeaveNothingBehind) {
    DisturbEach();
}

// Together they need each script page and library.
INSTANTIATE_TEST_SUITE_P(Scenes, DisturbedAnswersTest,
                         testing::ValuesIn(RunsOf({"player", "episodes", "definition", "hidden-videos", "series-recommendation",
                                                   "end-recommendation", "danmu-style", "page-danmu-emoji", "multi-camera",
                                                   "creator-card"},
                                                  1)),
                         testing::PrintToStringParamName());

// A suite name of its own lets the long list be instantiated and filtered apart from the short
// one.
class DisturbedAnswersLongTest : public DisturbedAnswersTest {};

TEST_P(DisturbedAnswersLongTest, LeaveNothingBehind) {
    if (GetParam().scene->name == "quote-tip") GTEST_SKIP() << "that tip comes once in a process";
    DisturbEach();
}

INSTANTIATE_TEST_SUITE_P(Scenes, DisturbedAnswersLongTest, testing::ValuesIn(AllRuns()), testing::PrintToStringParamName());

// Messages of the two controls that come late, twice or not at all, while the controls know better.
class LateMessagesTest : public DesktopTest {
protected:
    // All messages go to one stage, one after the other, and each is compared with the state
    // before the first. What a message leaves behind therefore shows up in the comparisons after
    // it, too.
    void ExpectTheSameAfterEach(const wchar_t* launchText) {
        Stage stage(Stage::Answers{{L"UseHighQualityPlayer", business::UseHighQualityPlayer() ? L"1" : L"0"}});
        stage.PlayWithPanel(kFirstEpisode);
        stage.Play(launchText);
        stage.Advance(3000);
        // The second lets a message take effect before the look.
        const auto look = [&stage] {
            stage.Advance(1000);
            std::set<std::string> lines;
            Look("", stage, lines);
            return lines;
        };
        const std::pair<const char*, std::function<void()>> messages[] = {
            {"stopped", [] { FirePlayerEvent(PlayerEvent::Message, {LONG{PLAYER_STOPPED}, 0}); }},
            {"paused", [] { FirePlayerEvent(PlayerEvent::Message, {LONG{PLAYER_PAUSED}, 0}); }},
            {"full screen", [] { FirePlayerEvent(PlayerEvent::Message, {LONG{PLAYER_FULLSCREEN}, true}); }},
            {"the bars are in full screen", [] { FireCtrlEvent(MediaEvent::ViewState, {true}); }},
            {"the play has stopped", [] { FireCtrlEvent(MediaEvent::Status, {LONG{PLAYSTATE_STOPPED}}); }},
            {"twice the speed", [] { FireCtrlEvent(MediaEvent::Speed, {2.0}); }},
            {"the information again", [] { FireCtrlEvent(MediaEvent::VideoInfo, {L""}); }},
            {"the details of a live again", [] { FireCtrlEvent(MediaEvent::LiveDetail, {kLiveId}); }},
            {"the details of another live", [] { FireCtrlEvent(MediaEvent::LiveDetail, {L"other"}); }},
            {"the type of another video",
             [] { FireCtrlEvent(MediaEvent::VideoType, {L"c", L"v", LONG{VIDEOTYPE_FREE_AFTER_LOGIN}}); }},
            {"the badge of a live again", [&stage] { stage.Notify(L"UpdatePlayerTitleLiveCorner", kLiveId); }},
            {"the badge of another live", [&stage] { stage.Notify(L"UpdatePlayerTitleLiveCorner", L"other"); }},
        };
        // Has to be taken before the first message, after the playback has settled.
        const std::set<std::string> before = look();
        for (const auto& [name, message] : messages) {
            message();
            ExpectTheSame(look(), before, name);
        }
        stage.Model().RequestUserClose();
    }
};

TEST_IN_BOTH_PLAYERS(LateMessagesTest, ChangeNoEpisode) {
    ExpectTheSameAfterEach(GetEpisodes()[1].launchText.c_str());
}
TEST_IN_BOTH_PLAYERS(LateMessagesTest, ChangeNoLive) {
    ExpectTheSameAfterEach(kLive);
}

}  // namespace
