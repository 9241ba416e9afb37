/*
 * Checks a window that exists only to receive messages and pass them to handlers added per message
 * number. Handlers run in the order they were added until one returns a value, which becomes the
 * result of SendMessageW. Messages posted by other threads wait until the creating thread pumps
 * them, and a handler may destroy the window it is called from.
 */
#include "Src/InternalInclude/Helpers/MessageWindow.h"
#include "Windows/Messages.h"
#include "Windows/Standin.h"

#include <gtest/gtest.h>

namespace {

using Helpers::GUI::MessageWindow;

TEST(MessageWindow, HandlersRunInOrderUntilOneAnswers) {
    MessageWindow window, other;
    ASSERT_TRUE(window.Create());
    ASSERT_TRUE(other.Create(L"other"));
    const HWND handle = window.GetHandle();
    EXPECT_TRUE(window.Create());
    EXPECT_EQ(window.GetHandle(), handle);

    std::vector<int> calls;
    // 0 becomes nullopt and passes the message on, 7 answers it, and 8 must not be reached.
    for (const int answer : {0, 7, 8})
        window.AddMessageHandler(2025, [&calls, answer](WPARAM, LPARAM) {
            calls.push_back(answer);
            return answer ? std::optional<LRESULT>(answer) : std::nullopt;
        });
    EXPECT_EQ(SendMessageW(handle, 2025, 0, 0), 7);
    EXPECT_EQ(calls, (std::vector{0, 7}));
    EXPECT_EQ(SendMessageW(handle, 2026, 0, 0), 0);
    EXPECT_EQ(SendMessageW(other.GetHandle(), 2025, 0, 0), 0);
}

TEST(MessageWindow, BringsMessagesOfOtherThreadsHome) {
    const auto home = std::this_thread::get_id();
    MessageWindow window;
    window.Create();
    LPARAM sum = 0;
    window.AddMessageHandler(2026, [&](WPARAM, LPARAM value) {
        EXPECT_EQ(std::this_thread::get_id(), home);
        sum += value;
        return 0;
    });
    std::thread([handle = window.GetHandle()] {
        for (int i = 1; i <= 3; ++i) PostMessageW(handle, 2026, 0, i);
    }).join();
    // The poster has already been joined, yet the sum changes only here: 1 + 2 + 3.
    Standin::PumpMessages();
    EXPECT_EQ(sum, 6);
}

TEST(MessageWindow, MayEndInsideItsOwnMessage) {
    auto window = std::make_unique<MessageWindow>();
    window->Create();
    const HWND handle = window->GetHandle();
    window->AddMessageHandler(2025, [&](WPARAM, LPARAM) {
        // This destroys the window and its handlers while one of them is running. Returning no
        // answer would normally lead to the next handler, so the dispatch must notice that the
        // window is gone.
        window = nullptr;
        return std::optional<LRESULT>();
    });
    window->AddMessageHandler(2025, [](WPARAM, LPARAM) -> LRESULT {
        ADD_FAILURE() << "called after its window's end";
        return 0;
    });
    PostMessageW(handle, 2025, 0, 0);
    Standin::PumpMessages();
    EXPECT_FALSE(IsWindow(handle));
    EXPECT_FALSE(PostMessageW(handle, 2025, 0, 0));
}

}  // namespace
