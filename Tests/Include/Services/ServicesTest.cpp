
#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Streamhost/PlayControl.h"
#include "Client/Streamhost/PlugInAdvertising.h"
#include "Client/Userbox/UserData.h"
#include "Client/Viduvade/Control.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/PlugInAds.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Windows/Standin.h"

#include <gtest/gtest.h>

namespace {

TEST(ServicesTest, TheUserIsNobodyUntilSomebodyLogsInAndTheLibraryIsThere) {
    EXPECT_FALSE(IsUserLoggedIn());
    // Taken before the library goes away, since the factory registered below hands out this same
    // object.
    const CComPtr<IUserData> userData = CreateSibling<IUserData>();
    Standin::UnregisterModule(IUserData::Library);
    Standin::LogIn({.vuid = L"u1", .vipState = 1});
    // Somebody is logged in at the client, but without the library the user must still read as
    // nobody.
    EXPECT_TRUE(GetUserVuid().IsEmpty() && !IsUserVip());
    Standin::RegisterModule(
        IUserData::Library, {},
        {{IUserData::ClassId, [userData](REFIID iid, void** out) { return userData->QueryInterface(iid, out); }}});
    Standin::LogIn({.vuid = L"u1", .identityType = L"2", .vipLevel = 4});
    // No vipState is given here: a family sub identity with level 4 is enough to be VIP. Below,
    // identity 1 with neither is not, and vipState alone is.
    EXPECT_TRUE(IsUserLoggedIn() && IsFamilySubIdentity() && IsUserVip());
    EXPECT_EQ(GetUserVuid(), L"u1");
    EXPECT_EQ(GetUserVipLevel(), 4);
    Standin::LogIn({.vuid = L"u2", .identityType = L"1"});
    EXPECT_FALSE(IsUserVip());
    Standin::LogIn({.vuid = L"u2", .vipState = 1});
    EXPECT_TRUE(IsUserVip());
}

TEST(ServicesTest, TasksRunOnceOnTheirThreadAndLater) {
    Standin::FreezeClock();
    const auto mainThread = std::this_thread::get_id();
    std::atomic<int> worked{0};
    int returned = 0;
    for (int i = 0; i < 100; ++i) {
        // A task on the wrong thread adds 0, so the sums below would fall short of 100. Only
        // worked is atomic, because it is raised off the main thread.
        zv_async::PostWorkerTask([&] {
            worked += std::this_thread::get_id() != mainThread;
            zv_async::PostTask([&] { returned += std::this_thread::get_id() == mainThread; });
        });
    }
    // The main thread has not handled its messages yet, so nothing can have come back, however far
    // the workers are.
    EXPECT_EQ(returned, 0);
    Standin::AdvanceClock(0);
    EXPECT_EQ(worked, 100);
    EXPECT_EQ(returned, 100);
}

TEST(ServicesTest, PlayPositionsLeaveOutAdvertisementsWhenTheClientSaysSo) {
    Standin::SetPlugInAds({{.start = 10, .length = 5}, {.start = 100, .length = 20}});
    EXPECT_EQ(GetPlugInAdOffset(200), 0);
    Standin::SetAnswer(L"Delivered/plug_in_advertising_repair_1/control_switch", 1);
    EXPECT_EQ(GetPlugInAdOffset(200), 25);
    // Position 12 is 2 into the first advertisement, so only that part counts; 200 lies behind
    // both, 5 + 20. The end is exclusive: 10 + 5 = 15 is already outside.
    EXPECT_EQ(GetPlugInAdOffset(12), 2);
    EXPECT_TRUE(IsPlayPosInPlugInAd(14));
    EXPECT_FALSE(IsPlayPosInPlugInAd(15));
}

TEST(ServicesTest, TheVideoIsThatOfThePlayerInUse) {
    Standin::FreezeClock();
    const auto play = [](const wchar_t* text) {
        CreateSibling<IPlayerCtrl>()->Play(text);
        Standin::AdvanceClock(300);
    };
    EXPECT_TRUE(VideoInfoHelper::GetCurrentVid().IsEmpty());
    Standin::AddVideo({.vid = L"v1", .definitions = {L"sd", L"uhd"}});
    for (const bool kit : {false, true}) {
        SCOPED_TRACE(kit ? "kit" : "old player");
        Standin::SetAnswer(L"IsOrvionEnableMxpPlayer", kit);
        play(L"zelvan://sso/vid=v1");
        EXPECT_EQ(VideoInfoHelper::GetCurrentVid(), L"v1");
        EXPECT_EQ(VideoInfoHelper::GetCurrentVideoKind(), 1);
        EXPECT_EQ(VideoInfoHelper::GetFormatInfo().front().name, kit ? L"sd" : L"uhd");
        // The old player's pass leaves this answer false, so the kit's pass starts with it off and
        // lists sd first. Once it is on, the kit lists uhd first, as the old player does.
        Standin::SetAnswer(L"IsMainMXPPlayerSubProcessEnable", kit);
        EXPECT_EQ(VideoInfoHelper::GetFormatInfo().front().name, L"uhd");

        play(L"zelvan://sso/localvideo=film.mp4");
        // The kit has its own number for a local file, while GetCurrentPlayType gives 10 for
        // either player.
        EXPECT_EQ(VideoInfoHelper::GetCurrentVideoType(), kit ? 3 : 10);
        EXPECT_EQ(GetCurrentPlayType(), 10);
    }
}

}  // namespace
