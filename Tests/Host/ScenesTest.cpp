// Every scene, in each variant of the player that it belongs to.
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/YW/Resources.h"
#include "Host/Examples/Stage.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Tests/Desktop.h"
#include "Tests/LeftBehind.h"
#include "Tests/SceneRuns.h"
#include "Windows/Messages.h"

#include <gmock/gmock.h>

#include <list>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr RECT kDesktopOfTheProgram{0, 0, 1280, 800};

class SceneTest : public DesktopTest, public testing::WithParamInterface<SceneRun> {};

TEST_P(SceneTest, ShowsItsSubjectAndLeavesNothingBehind) {
    Standin::SetMonitors({{.area = kDesktopOfTheProgram, .work = kDesktopOfTheProgram}});
    std::optional<Stage> stage(Stage::Answers{{L"UseHighQualityPlayer", GetParam().highQuality ? L"1" : L"0"}});
    const LeftBehindCheck check;
    std::string mistakes;  // of the module's own, such as an element's name that its layout does not have
    Standin::SetLogReader([&](const std::wstring& line) {
        if (line.find(L" does not hold at ") != std::wstring::npos) mistakes += ToUtf8(line) + '\n';
    });

    EXPECT_THAT(stage->LookAt(*GetParam().scene, [] { Standin::ComposeDesktop(); }), IsEmpty())
        << "./run --scene " << GetParam().scene->name << " shows it";
    EXPECT_THAT(GetMissingResources(), IsEmpty());

    stage.reset();
    check.ExpectNothing();
    Standin::SetLogReader(nullptr);
    EXPECT_EQ(mistakes, "");
}

// The shown windows and the shown elements in them that have a name: left, top, right and bottom on the screen.
using Places = std::multimap<std::pair<std::string, std::string>, std::array<LONG, 4>>;

void AddElements(const std::string& window, IYWFrame* parent, Places& places) {
    for (const CComPtr<IYWFrame>& element : GetChildren(parent)) {
        BOOL hidden = FALSE;
        element->IsHidden(&hidden);
        if (hidden) continue;
        RECT rect;
        element->GetScreenRect(&rect);
        if (const CString name = GetElementName(element); !name.IsEmpty())
            places.insert({{window, ToUtf8(name.Str())}, {rect.left, rect.top, rect.right, rect.bottom}});
        AddElements(window, element, places);
    }
}

// An edge may have been rounded twice on the coarser screen, whose pixels are two on the finer one, and that of an element in a
// window more often.
MATCHER_P(IsInTwiceThePixelsOf, place, "") {
    const LONG rounding = place.first.second.empty() ? 4 : 8;
    // These windows keep a distance that is the same number of pixels at every scale.
    static const std::map<std::string, std::array<LONG, 2>> kDistances{
        {"SeriesRecommend", {-16, -16}},           // from the corner of the video
        {"SingleWndModeTipsForPlayer", {-20, 0}},  // from the home button, unless a page has drawn that
        {"StarsInfo", {10, 0}},                    // from the caret
        {"TipWindow", {20, 0}},                    // from the pointer
    };
    const auto found = kDistances.find(place.first.first);
    const auto isAlike = [&](std::array<LONG, 2> distance) {
        for (size_t edge = 0; edge < 4; ++edge) {
            const LONG fixed = distance[edge % 2];
            if (std::abs(arg.second[edge] - fixed - 2 * (place.second[edge] - fixed)) > rounding) return false;
        }
        return true;
    };
    return arg.first == place.first && (isAlike({}) || (found != kDistances.end() && isAlike(found->second)));
}

// The player opens where the client's main window is: here on a second monitor with negative coordinates, at 150 %. A screen
// of 300 % shows the same in twice the pixels. At both, not at 100 %, fonts have whole pixel sizes, so texts keep their width.
TEST_P(SceneTest, StaysOnItsMonitorAndLooksTheSameOnAFinerOne) {
    std::list<DataFolder> folders;  // the client still knows the first one's pictures in the second
    const auto play = [&](LONG fineness) {
        const RECT first{0, 0, 1920 * fineness, 1200 * fineness}, own{-1920 * fineness, -300 * fineness, 0, 900 * fineness};
        const float scale = 1.5f * fineness;
        Standin::SetMonitors({{.area = first, .work = first, .scale = scale}, {.area = own, .work = own, .scale = scale}});
        Standin::ForgetAnswers();
        folders.emplace_back();
        const CComPtr<IYWWnd> client =
            Show({.kind = Kind::Window, .name = L"Client", .size = {1100, 700}}, {-1900 * fineness, -280 * fineness});
        HWND clientWindow{};
        client->GetHwnd(&clientWindow);
        Standin::SetAnswer(L"GetZelvanDlgHwnd", clientWindow);

        std::optional<Stage> stage(Stage::Answers{{L"UseHighQualityPlayer", GetParam().highQuality ? L"1" : L"0"}});
        Places places;
        const auto look = [&] {
            constexpr LONG kBorder = 8;  // hangs over the edge when the player is maximised
            const RECT allowed{own.left - kBorder, own.top - kBorder, own.right + kBorder, own.bottom + kBorder};
            for (const HWND window : Standin::GetWindowOrder()) {
                const RECT rect = Standin::GetWindowState(window).rect;
                if (!IsWindowVisible(window) || IsRectEmpty(&rect)) continue;
                const std::string name = ToUtf8(NameOf(window));
                RECT inside;
                IntersectRect(&inside, &rect, &own);
                places.insert({{name, ""}, {inside.left, inside.top, inside.right, inside.bottom}});
                if (name == "PlayerShadow" || name == "Gallery") continue;  // the gallery is the host's own
                IntersectRect(&inside, &rect, &allowed);
                EXPECT_EQ(inside, rect) << name;
                AddElements(name, Util::YW::WindowFromHandle(window), places);
            }
        };
        EXPECT_THAT(stage->LookAt(*GetParam().scene, look), IsEmpty());
        stage.reset();
        DestroyWindow(clientWindow);
        return places;
    };
    const Places coarser = play(1);
    static const std::set<std::string> kOnce{"quote-tip", "fan-community"};  // the tip comes once, the switch turns back
    if (kOnce.contains(GetParam().scene->name)) return;
    const Places finer = play(2);
    EXPECT_EQ(finer.size(), coarser.size());
    for (auto place = coarser.begin(); const auto& itsPlace : finer) {
        if (place == coarser.end()) break;
        ASSERT_THAT(itsPlace, IsInTwiceThePixelsOf(*place++));
    }
}

INSTANTIATE_TEST_SUITE_P(Scenes, SceneTest, testing::ValuesIn(AllRuns()), testing::PrintToStringParamName());

class LongTest : public SceneTest {};

// The first lives fill the caches.
TEST_P(LongTest, DoesNotGrowOverManyLives) {
    if (GetParam().scene->name == "quote-tip") GTEST_SKIP() << "that tip comes once in a process";
    constexpr int kLives = 10, kSettled = 3;
    constexpr size_t kLeeway = 100'000;
    Standin::SetMonitors({{.area = kDesktopOfTheProgram, .work = kDesktopOfTheProgram}});
    size_t bytes = 0;
    for (int life = 1; life <= kLives; ++life) {
        {
            Standin::ForgetAnswers();
            const DataFolder folder;
            Stage stage(Stage::Answers{{L"UseHighQualityPlayer", GetParam().highQuality ? L"1" : L"0"}});
            ASSERT_THAT(stage.LookAt(*GetParam().scene, [] { Standin::ComposeDesktop(); }), IsEmpty()) << "life " << life;
        }
        Advance(30'000);
        if (life == kSettled) bytes = CountBytesInUse();
    }
    EXPECT_LT(CountBytesInUse(), bytes + kLeeway);
}

INSTANTIATE_TEST_SUITE_P(Scenes, LongTest, testing::ValuesIn(AllRuns()), testing::PrintToStringParamName());

using StageTest = DesktopTest;

TEST_F(StageTest, TellsWhenASceneDoesNotShowItsSubject) {
    const std::pair<const char*, std::function<void(Stage&)>> cases[] = {
        {"anything", [](Stage& stage) { stage.Play(kFirstEpisode); }},
        {"in vain for Mistyped", [](Stage& stage) { stage.WaitFor(L"Mistyped"); }},
        {"in vain for a modal window", [](Stage& stage) { stage.OpenModal([] {}, [] {}); }},
        {"does not show ZelvanPlayerDlg",
         [](Stage& stage) {
             stage.Play(kFirstEpisode);
             stage.WaitFor(L"ZelvanPlayerDlg");
             stage.Model().Close();
         }},
    };
    for (const auto& [failure, run] : cases) EXPECT_THAT(Stage().LookAt({.run = run}, [] {}), ElementsAre(HasSubstr(failure)));
}

TEST_F(StageTest, HandsTheUserAModalWindowOnTheRunningClock) {
    Stage stage;
    const uint64_t start = GetTickCount64();
    bool sawBox = false;
    // Only a loop on the running clock waits for a user.
    Standin::SetLoopHost({.wait = [&](uint32_t) {
        sawBox = IsShown(L"staticContent");
        EXPECT_GT(GetTickCount64(), start + 1000) << "the clock goes on from where the scene left it";
        Press(VK_RETURN);
    }});
    EXPECT_THAT(stage.HandToUser(GetScenes().at("message-box")), IsEmpty());
    Standin::SetLoopHost({});
    EXPECT_TRUE(sawBox);
    EXPECT_TRUE(IsAbsent(L"staticContent"));
    const uint64_t end = GetTickCount64();
    EXPECT_TRUE(Standin::PumpUntil([&] { return GetTickCount64() > end; }));
}

}  // namespace
