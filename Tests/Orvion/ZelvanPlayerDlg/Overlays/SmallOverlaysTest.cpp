// The slide button, the viewer count and the creator's card.
#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/LQ/Servers.h"
#include "Client/Larder/Follow.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/World.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Tests/PlayerTest.h"
#include "Tests/SolidPicture.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// An episode of the example world plays from the start. The viewer count and the creator's card
// are driven through the hub, as the client does it, while the slide button answers the pointer.
// Several expectations depend on the time already spent, to which NameCreator adds 500 ms.
class SmallOverlaysTest : public PlayerTest {
protected:
    SmallOverlaysTest() {
        BuildExampleWorld();
        Play(kFirstEpisode);
    }
    RECT Video() { return FindPlayerWindow()->GetView().video; }
    // Each call goes one pixel further, so that repeated calls are real movements and not a
    // pointer at rest.
    void MoveOverVideo() { Hover(POINT{Video().left + 100 + ++m_moves, Video().top + 150}); }
    // The message is a JSON array of id, name, follower count and head. The count goes in without
    // quotes, as it must be a number; a quoted one is refused.
    void NameCreator(const wchar_t* vcuid, const wchar_t* followers, const std::wstring& head = PortraitUrl(L"山野")) {
        NotifyHub(L"SetShortVideoUserInfo", FormatText(LR"(["%s","山野",%s,"%s"])", vcuid, followers, head).c_str());
        Advance(500);
    }

    int m_moves = 0;
};

TEST_IN_BOTH_PLAYERS(SmallOverlaysTest, TheSlideButtonComesWithThePointerAndFoldsThePanel) {
    const wchar_t* button = business::UseHighQualityPlayer() ? L"RightSlideButtonNew" : L"RightSlideButton";
    Advance(3100);
    EXPECT_FALSE(IsShown(button));
    // The panel is docked at first, so the first click folds it and checks the button, and the
    // second brings it back and unchecks it.
    for (const bool docked : {false, true}) {
        MoveOverVideo();
        EXPECT_EQ(RectOf(button).right, Video().right);
        Click(button);
        EXPECT_EQ(IsShown(L"RightPanelWrapper"), docked);
        EXPECT_NE(IsChecked(button), docked);
    }
    FindPlayerWindow()->Execute(CommandId::Maximize);
    MoveOverVideo();
    EXPECT_EQ(IsChecked(button), business::UseHighQualityPlayer()) << "in both it points right, where the panel will go";
    FindPlayerWindow()->Execute(CommandId::Restore);
    MoveOverVideo();
    // The pointer rests on the button longer than the 3100 ms after which it is otherwise gone.
    Hover(button);
    Advance(4000);
    EXPECT_TRUE(IsShown(button)) << "it stays under the pointer";
    Hover(POINT{5, 5});
    Advance(3100);
    EXPECT_FALSE(IsShown(button));
}

// A count without a live is dropped and not kept for the next one, which is why it is sent again
// after Play. A count of 0 takes the text away.
TEST_F(SmallOverlaysTest, TheViewerCountBelongsToItsLive) {
    const wchar_t* text = L"LiveRotationPeopleText";
    NotifyHub(L"UpdateLiveRotationPeopleCnt", L"12");
    EXPECT_TRUE(IsAbsent(text)) << "no live";
    Play(kLive);
    NotifyHub(L"UpdateLiveRotationPeopleCnt", L"12");
    // Measured with two digits, so that the longer number proves the window grows with its text.
    const LONG narrow = Width(RectOf(L"LiveRotationPeopleWnd"));
    NotifyHub(L"UpdateLiveRotationPeopleCnt", L"1234567");
    EXPECT_EQ(TextOf(text), L"1234567人在看");
    EXPECT_GT(Width(RectOf(L"LiveRotationPeopleWnd")), narrow);
    EXPECT_EQ(RectOf(text).left, Video().left + 20);
    EXPECT_EQ(RectOf(text).top, Video().top + Height(RectOf(text)));

    FindPlayerWindow()->EnterMiniMode();
    EXPECT_FALSE(IsShown(text));
    FindPlayerWindow()->LeaveMiniMode();
    EXPECT_TRUE(IsShown(text));
    NotifyHub(L"UpdateLiveRotationPeopleCnt", L"0");
    EXPECT_FALSE(IsShown(text));
}

TEST_F(SmallOverlaysTest, TheCardCountsFollowersAndFollows) {
    // From 10000 on the count is given in units of 10000 (万) and from 100000000 in units of that
    // (亿), rounded to one decimal: 99999 / 10000 = 9.9999 becomes 10.0. The row with 9999 has to
    // stay last, because following then makes 10000, which the later checks read as 1.0万.
    const std::pair<const wchar_t*, const wchar_t*> counts[] = {
        {L"100000000", L"1.0亿人关注"}, {L"99999", L"10.0万人关注"}, {L"12345", L"1.2万人关注"}, {L"9999", L"9999人关注"}};
    for (const auto& [count, text] : counts) {
        NameCreator(L"a&b=1", count);
        EXPECT_EQ(TextOf(L"txtSubscription"), text);
    }
    Click(L"frmSubscribe");
    Advance(500);
    EXPECT_TRUE(IsShown(L"frmUnsubscribe"));
    // Several turns show that logging in and out neither loses the follow nor counts it twice.
    for (int turn = 0; turn < 3; ++turn) {
        Standin::LogIn({.vuid = L"1"});
        Advance(500);
        EXPECT_TRUE(IsShown(L"frmUnsubscribe"));
        Standin::LogOut();
        Advance(500);
        EXPECT_EQ(TextOf(L"txtSubscription"), L"1.0万人关注") << "who logs out still follows";
    }
    Standin::TakeRecords(L"OpenZelvan");
    // Either button may be up; clicking it while logged out asks for a login first. The head then
    // opens the account page, with & and = of the id encoded so that they do not split the launch
    // text.
    Click(IsShown(L"frmSubscribe") ? L"frmSubscribe" : L"frmUnsubscribe");
    Click(L"frmUserHead");
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"),
                ElementsAre(L"zelvan://sso/login=1&parent=player", L"zelvan://openAccountPage/accountId=a%26b%3D1&type=vcuid"));
}

// The subscription goes through the manager and no creator has been named, so the notice cannot
// depend on the card.
TEST_F(SmallOverlaysTest, ASubIdentityIsToldOfItsLimitsAlsoWithoutACard) {
    Standin::LogIn({.vuid = L"7", .identityType = L"2"});
    Standin::TakeRecords(L"OpenZelvan");
    CreateSibling<ISubscriptionMgr>()->Subscribe(L"a");
    Advance(500);
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), ElementsAre(testing::StartsWith(L"zelvan://toast/msg=")));
}

TEST_F(SmallOverlaysTest, TheCardWaitsForASlowHead) {
    Standin::Serve("https://slow.example/",
                   [](const LQ::Request&) { return Standin::ServerAnswer{.body = SolidPicture(0xFF336699), .delayMs = 4000}; });
    // The card's time begins when the head arrives and not with the message. After 500 + 4000 ms
    // the picture, due at about 4000, has just come and the card is up; 3000 ms later it is gone.
    NameCreator(L"a", L"1", L"https://slow.example/head.png");
    Advance(4000);
    EXPECT_TRUE(IsShown(L"ShortVideoUserInfoWnd"));
    Advance(3000);
    EXPECT_FALSE(IsShown(L"ShortVideoUserInfoWnd"));
}

TEST_IN_BOTH_PLAYERS(SmallOverlaysTest, TheBarsThatTheCardKeepsGoAgain) {
    FindPlayerWindow()->Execute(CommandId::FullScreen);
    NameCreator(L"a", L"1");
    MoveOverVideo();
    // The card's close button lies 20 pixels inside its right edge at half height. Once the card
    // is closed it must no longer hold the bars of the full screen.
    Click(POINT{RectOf(L"ShortVideoUserInfoWnd").right - 20, CenterOf(L"ShortVideoUserInfoWnd").y});
    EXPECT_FALSE(IsShown(L"ShortVideoUserInfoWnd"));
    Advance(7000);
    EXPECT_FALSE(IsShown(L"Btn_Play"));
}

TEST_F(SmallOverlaysTest, TheCardShowsOnlyWhenItMay) {
    const wchar_t* card = L"ShortVideoUserInfoWnd";
    // None of these is a valid message: no text, an object, wrong types, a count in quotes and an
    // empty id. A head that cannot be loaded keeps the card away as well.
    for (const wchar_t* json : {L"", L"{}", L"[1,2,3,4]", LR"(["a","b","3","c"])", LR"(["","b",3,"c"])"})
        NotifyHub(L"SetShortVideoUserInfo", json);
    NameCreator(L"a", L"1", L"https://nowhere.example/head.png");
    EXPECT_TRUE(IsAbsent(card));

    // No followers is still a valid count: the card comes, but without the line that counts them.
    NameCreator(L"a", L"0");
    EXPECT_TRUE(IsShown(card));
    EXPECT_FALSE(IsShown(L"txtSubscription"));
    Advance(3000);
    EXPECT_FALSE(IsShown(card));
    MoveOverVideo();
    EXPECT_EQ(RectOf(card).right, Video().right - 20);
    Standin::FireCtrlEvent(MediaEvent::AdBegin, {LONG{ADTYPE_BEFORE_VIDEO}});
    EXPECT_FALSE(IsShown(card)) << "an advertisement";
    Standin::FireCtrlEvent(MediaEvent::AdEnd, {LONG{ADTYPE_BEFORE_VIDEO}});
    // Closing is remembered for the creator, so the pointer no longer brings the card back, yet
    // the next creator gets a card of their own.
    Click(POINT{RectOf(card).right - 20, CenterOf(card).y});
    MoveOverVideo();
    EXPECT_FALSE(IsShown(card)) << "closed for this creator";

    NameCreator(L"b", L"1");
    EXPECT_TRUE(IsShown(card));
    Play(kLive);
    MoveOverVideo();
    EXPECT_FALSE(IsShown(card));
}

}  // namespace
