// A test with the player on the screen, driven through its model as the client does.
#pragma once

#include "Client/Answers.h"
#include "Client/Streamhost/PlayControl.h"
#include "Host/PlayerClient.h"
#include "Tests/Desktop.h"

class PlayerTest : public DesktopTest {
protected:
    // The video plays when this returns.
    void Play(const wchar_t* launchText) {
        m_client.Play(launchText);
        Advance(300);
    }

    // For answers of the client that the player asks only while it is made: set them, then call this.
    void Recreate() { m_client.Recreate(); }

    HWND PlayerWindow() { return Ask<HWND>(&IOrvionModel::GetHwnd); }
    RECT PlayerRect() {
        RECT rect;
        GetWindowRect(PlayerWindow(), &rect);
        return rect;
    }
    RECT MonitorRect() { return Standin::GetDesktopRect(); }
    bool IsPlaying() { return Ask<LONG>(&IOrvionModel::GetPlayState) == PLAYSTATE_PLAYING; }

    template <class T>
    T Ask(HRESULT (IOrvionModel::*question)(T*)) {
        T answer{};
        EXPECT_EQ((m_client.model->*question)(&answer), S_OK);
        return answer;
    }

    PlayerClient m_client;
};

// Stands before a fixture, so that its player is made as the variant that the test is named after.
struct VariantOfTest {
    VariantOfTest() {
        const std::string_view name = testing::UnitTest::GetInstance()->current_test_info()->name();
        Standin::SetAnswer(L"UseHighQualityPlayer", name == "HighQuality");
    }
};

#define TEST_IN_VARIANTS_(Fixture, Name)               \
    struct Fixture##_##Name : VariantOfTest, Fixture { \
        void RunBody();                                \
    }

// As TEST_F, for the high-quality player.
#define TEST_IN_HIGH_QUALITY(Fixture, Name) \
    TEST_IN_VARIANTS_(Fixture, Name);       \
    TEST_F(Fixture##_##Name, HighQuality) { \
        RunBody();                          \
    }                                       \
    void Fixture##_##Name::RunBody()

// As TEST_F, once for each variant of the player. The body may ask business::UseHighQualityPlayer.
#define TEST_IN_BOTH_PLAYERS(Fixture, Name) \
    TEST_IN_VARIANTS_(Fixture, Name);       \
    TEST_F(Fixture##_##Name, Classic) {     \
        RunBody();                          \
    }                                       \
    TEST_F(Fixture##_##Name, HighQuality) { \
        RunBody();                          \
    }                                       \
    void Fixture##_##Name::RunBody()
