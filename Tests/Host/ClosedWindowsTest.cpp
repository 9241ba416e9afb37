// Whoever closes a window of the player, in whatever way: the player goes on, and that window works at its next use.
#include "Client/Viduvade/MediaControl.h"
#include "Tests/Desktop.h"
#include "Tests/SceneRuns.h"
#include "Windows/Messages.h"

#include <gmock/gmock.h>

namespace {

enum class Way { AltF4, Message, Escape };

void Close(HWND window, Way way) {
    if (way == Way::Message) {
        PostMessageW(window, WM_CLOSE, 0, 0);
    } else {
        SetActiveWindow(window);
        SetFocus(window);
        for (const UINT press : {way == Way::AltF4 ? WM_SYSKEYDOWN : WM_KEYDOWN, WM_KEYUP})
            Standin::SendKey(press, way == Way::AltF4 ? VK_F4 : VK_ESCAPE);
    }
    Standin::AdvanceClock(300);
}

class ClosedWindowsTest : public DesktopTest, public testing::WithParamInterface<SceneRun> {
protected:
    using Failures = std::vector<std::string>;

    // Plays the scene and does something to its window of that number. Then it goes on as a user, who comes back to the scene.
    // Answers how that ends; nothing when the scene has fewer windows.
    std::optional<Failures> Live(size_t number, const std::function<void(HWND)>& act) {
        Standin::ForgetAnswers();
        const DataFolder folder;
        Stage stage(Stage::Answers{{L"UseHighQualityPlayer", GetParam().highQuality ? L"1" : L"0"}});
        std::optional<std::wstring> name;
        const auto use = [&] {
            const std::vector<HWND> windows = Standin::GetWindowOrder();
            if (number >= windows.size()) return;
            name = stage.NameOf(windows[number]);
            act(windows[number]);
        };
        EXPECT_THAT(stage.LookAt(*GetParam().scene, use), testing::IsEmpty());
        if (!name) return std::nullopt;
        SCOPED_TRACE(ToUtf8(*name));
        stage.Play(GetEpisodes()[1].launchText);
        for (const CommandId command : {CommandId::FullScreen, CommandId::LeaveFullScreen, CommandId::LeaveMiniMode}) {
            if (const auto media = ZV_GetMainMediaCtrl()) media->ExecuteCommand(command);
            Advance(300);
        }
        const Failures failures = stage.LookAt(*GetParam().scene, [] {});
        stage.Model().RequestUserClose();
        Advance(300);
        for (const HWND window : Standin::GetWindowOrder()) {
            const std::wstring left = stage.NameOf(window);
            EXPECT_FALSE(IsWindowVisible(window) && left != L"Gallery") << ToUtf8(left);  // that one is the host's own
        }
        return failures;
    }

    void CloseEach() {
        constexpr Way kWays[] = {Way::AltF4, Way::Message, Way::Escape};
        std::optional<Failures> usual;
        int closings = 0;
        for (size_t step = 0;; ++step) {
            if (!GetParam().Includes(step)) continue;
            const size_t number = step / std::size(kWays), way = step % std::size(kWays);
            SCOPED_TRACE(way);
            const std::optional<Failures> failures = Live(number, [=](HWND window) { Close(window, kWays[way]); });
            if (!failures) break;
            ++closings;
            if (failures->empty()) continue;
            if (!usual) usual = Live(0, [](HWND) {});  // some scenes do not come twice
            EXPECT_FALSE(usual->empty()) << "window " << number << ": " << testing::PrintToString(*failures);
        }
        std::cout << closings << " closings" << std::endl;
    }
};

TEST_P(ClosedWindowsTest, ComeBack) {
    CloseEach();
}

INSTANTIATE_TEST_SUITE_P(Scenes, ClosedWindowsTest, testing::ValuesIn(RunsOf({"floating-panel-mini", "page-blocked-words"}, 36)),
                         testing::PrintToStringParamName());

class ClosedWindowsLongTest : public ClosedWindowsTest {};

TEST_P(ClosedWindowsLongTest, ComeBack) {
    if (GetParam().scene->name == "quote-tip") GTEST_SKIP() << "that tip comes once in a process";
    CloseEach();
}

INSTANTIATE_TEST_SUITE_P(Scenes, ClosedWindowsLongTest, testing::ValuesIn(AllRuns()), testing::PrintToStringParamName());

}  // namespace
