/*
 * Checks the panel that lists the videos beside a local file, driving it by links, clicks and
 * commands and reading the result back from the rows on screen. A test writes small files,
 * registers their durations and plays one; the list takes its names from the folder of that file,
 * and durations are asked for separately. A later link reads the folder afresh, so files must be
 * in place before it is played. Rows turns the visible rows into short texts that are compared as
 * a whole, which covers order, playing mark, duration and delete button at once.
 */
#include "Client/Corva/PlayerSdk.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWZelvan/RightPanel/LocalRightPanelBrowser.h"
#include "Tests/Include/Browser/BrowserTest.h"
#include "Tests/YWZelvan/RightPanel/PanelTest.h"
#include "Windows/Files.h"

#include <filesystem>
#include <fstream>

namespace {

class LocalListTest : public PanelTest {
protected:
    CString PathOf(const CString& name) { return GetAppDataPath() + L"videos\\" + name; }
    // The content is only a word, so the duration is registered with Standin under the same path.
    // Directories come first because a name may contain folders, such as other\d.mp4.
    void Make(const CString& name, int seconds = 60) {
        base::CreateFileDirectory(PathOf(name));
        base::WriteFileToString(PathOf(name), "video");
        Standin::AddVideo({.vid = PathOf(name).Str(), .duration = seconds});
    }
    // Encoding keeps names such as B 100% & 山.MKV whole, since a bare & would start the next field
    // of the link.
    void PlayFile(const CString& name) { Play(L"zelvan://playlocal/pathencoded=1&file=" + base::UrlEncode(PathOf(name))); }
    void PlayAmongThree(const wchar_t* name) {
        for (const wchar_t* each : {L"a.mp4", L"b.mp4", L"c.mp4"}) Make(each);
        PlayFile(name);
    }

    // From the top.
    std::vector<CComPtr<IYWFrame>> ShownRows() {
        std::vector<CComPtr<IYWFrame>> rows = GetChildren(Find(L"local_watch_history"));
        std::erase_if(rows, [](IYWFrame* row) { return CQJYWFrame(row).IsHidden() || GetChildren(row).empty(); });
        // Sorted by screen position, so the index given to ClickInRow counts from the top whatever
        // order the children come in.
        std::ranges::sort(rows, {}, [](IYWFrame* row) { return CQJYWFrame(row).GetScreenRect().top; });
        return rows;
    }
    // As "> name duration", with an "x" for the delete button.
    std::vector<std::wstring> Rows() {
        std::vector<std::wstring> texts;
        // A visible but empty duration leaves a trailing space, as in "b.mp4 ", while a hidden one
        // leaves nothing, as for link.URL. Under the pointer a row shows the delete button and no
        // duration.
        for (IYWFrame* row : ShownRows()) {
            const CQJYWStatic duration(row, L"list_item_static_watch_progress");
            texts.push_back((CQJYWFrame(row, L"list_item_btn_playing").IsHidden() ? L"" : L"> ") +
                            CQJYWPlainButton(row, L"list_item_btn_name").GetText().Str() +
                            (duration.IsHidden() ? L"" : L" " + duration.GetText().Str()) +
                            (CQJYWFrame(row, L"list_item_btn_delete").IsHidden() ? L"" : L" x"));
        }
        return texts;
    }
    void ClickInRow(size_t row, const wchar_t* button) {
        const auto middleOf = [&](const wchar_t* name) {
            const RECT rect = CQJYWFrame(ShownRows().at(row), name).GetScreenRect();
            return POINT{(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
        };
        // The delete button shows only while the pointer is on the row, so the hover must come
        // before the button is located and clicked.
        Hover(middleOf(L"list_item_btn_name"));
        Click(middleOf(button));
        // Leaves the row so that Rows finds its duration again, then waits long enough for the
        // next click not to make a double click.
        Hover(L"btn_PlayList");
        Advance(600);
    }
    void PlayToTheEnd() {
        m_media->Seek(100);
        Advance(1000);
    }
    static CString Playing() { return business::ZV_GetTitle(); }
};

TEST_IN_BOTH_PLAYERS(LocalListTest, ListsTheFoldersVideosWithTheirDurationsAndPlaysThem) {
    // 3725 seconds are 1 h 2 min 5 s, shown as 01:02:05; 360'000 are 100 h, so the hours need
    // three digits.
    Make(L"B 100% & 山.MKV", 3725);
    Make(L"a.mp4", 360'000);
    // Only link.URL of these is listed. The last name creates a folder called inner.mp4, which
    // must neither appear itself nor add its deep.mp4.
    for (const wchar_t* name : {L"link.URL", L"notes.txt", L"dot.", L"inner.mp4\\deep.mp4"}) Make(name);
    // The bytes FF FE are not valid UTF-8, so this name has no proper text form; the file must be
    // left out without harming the other rows.
    std::ofstream(NativePath(PathOf(L"")) + "\xFF\xFE.mp4");
    HubEar changes(L"VideoChange");
    PlayFile(L"a.mp4");
    EXPECT_THAT(Rows(), ElementsAre(L"> a.mp4 100:00:00", L"B 100% & 山.MKV 01:02:05", L"link.URL"));
    EXPECT_EQ(TextOf(L"static_totalProgram"), L"共3个视频");
    EXPECT_EQ(IsShown(L"RightPanelLocalFrameControlbarClose"), business::UseHighQualityPlayer());
    Hover(L"list_item_btn_name");
    EXPECT_EQ(Rows().front(), L"> a.mp4 x");

    TakeRecords(L"BeginGetMediaInfo");
    ClickInRow(1, L"list_item_btn_name");
    EXPECT_THAT(Rows(), ElementsAre(L"a.mp4 100:00:00", L"> B 100% & 山.MKV 01:02:05", L"link.URL"));
    EXPECT_THAT(TakeRecords(L"BeginGetMediaInfo"), IsEmpty()) << "the folder is not read again";
    EXPECT_THAT(changes.values, ElementsAre(L"a.mp4", L"B 100% & 山.MKV"));
    // One minute into 3725 seconds, so a restart would show as a position below 60. The second
    // round also expects the click to resume a paused file.
    m_media->SeekToTime(60'000);
    for (const bool paused : {false, true}) {
        if (paused) m_media->Pause();
        ClickInRow(1, L"list_item_btn_name");
        EXPECT_TRUE(IsPlaying());
        EXPECT_GE(Second(), 60) << "a click on the file that plays does not begin it anew";
    }
    ClickInRow(2, L"list_item_btn_name");
    EXPECT_THAT(TakeRecords(L"OpenZelvan"),
                ElementsAre(testing::StartsWith(L"zelvan://sso/localvideo="), testing::StartsWith(L"zelvan://playlocal/file=")));

    Play(kFirst);
    EXPECT_FALSE(IsShown(L"local_watch_history"));
    EXPECT_TRUE(IsShown(L"RightPanelPXFrame"));
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"), Contains(testing::HasSubstr(L"|播放列表|exposure|")).Times(1));
}

TEST_IN_BOTH_PLAYERS(LocalListTest, GoesOnToTheNextFileOrLoops) {
    PlayAmongThree(L"a.mp4");
    Click(L"btn_PlayMode");
    EXPECT_TRUE(IsChecked(L"btn_PlayMode"));
    PlayToTheEnd();
    EXPECT_EQ(Playing(), L"a.mp4");

    Execute(CommandId::SingleLoop);  // the bar's button
    EXPECT_FALSE(IsChecked(L"btn_PlayMode"));
    // With b.mp4 removed, the end of a.mp4 must lead to c.mp4. That is the last row, so its end
    // stops playback instead of going round to a.mp4.
    ClickInRow(1, L"list_item_btn_delete");
    PlayToTheEnd();
    EXPECT_THAT(Rows(), ElementsAre(L"a.mp4 00:01:00", L"> c.mp4 00:01:00"));
    PlayToTheEnd();
    EXPECT_FALSE(IsPlaying());
    EXPECT_THAT(Rows(), ElementsAre(L"a.mp4 00:01:00", L"c.mp4 00:01:00"));
}

TEST_IN_BOTH_PLAYERS(LocalListTest, AFileWithoutAFolderIsListedAmongItsNeighbours) {
    for (const wchar_t* name : {L"a.mp4", L"b.mp4"}) Make(name);
    std::filesystem::current_path(NativePath(PathOf(L"")));
    Play(L"zelvan://playlocal/file=a.mp4");
    EXPECT_THAT(Rows(), ElementsAre(testing::StartsWith(L"> a.mp4"), testing::StartsWith(L"b.mp4")));
    ClickInRow(1, L"list_item_btn_name");
    EXPECT_EQ(Playing(), L"b.mp4");
}

TEST_F(LocalListTest, ShowsWhatPlaysInALongFolder) {
    // Fifty two-digit names keep text order and number order alike; 40.mp4 is the 31st, well below
    // the top rows.
    for (int file = 10; file < 60; ++file) Make(FormatText(L"%d.mp4", file));
    PlayFile(L"40.mp4");
    EXPECT_THAT(Rows(), testing::Contains(L"> 40.mp4 00:01:00"));
}

TEST_F(LocalListTest, RemovingRowsKeepsTheFiles) {
    PlayAmongThree(L"b.mp4");
    ClickInRow(0, L"list_item_btn_delete");
    EXPECT_THAT(Rows(), ElementsAre(L"> b.mp4 00:01:00", L"c.mp4 00:01:00"));
    // Row 0 is now b.mp4, which plays. Removing it stops playback, and c.mp4 does not start in its
    // place.
    ClickInRow(0, L"list_item_btn_delete");
    EXPECT_FALSE(IsPlaying());
    EXPECT_THAT(Rows(), ElementsAre(L"c.mp4 00:01:00"));

    PlayFile(L"a.mp4");
    for (const int answer : {VK_ESCAPE, VK_RETURN}) {
        EXPECT_EQ(Rows().size(), 3u);
        EXPECT_TRUE(IsPlaying());
        // The click on btn_Clear returns only when its question is answered, so the timer that
        // presses the key has to start first. Escape keeps the list, as the second round's checks
        // show; Return empties it.
        Helpers::Timer user;
        user.Start(100, [&] { Press(answer); });
        Click(L"btn_Clear");
    }
    EXPECT_FALSE(IsPlaying());
    EXPECT_EQ(TextOf(L"static_totalProgram"), L"共0个视频");
    for (const wchar_t* name : {L"a.mp4", L"b.mp4", L"c.mp4"}) EXPECT_TRUE(base::CheckFileExist(PathOf(name)));
}

TEST_F(LocalListTest, ARowWhoseFileIsGoneChangesNothingAndCanBeRemoved) {
    PlayAmongThree(L"b.mp4");
    Play((L"zelvan://playlocal/file=" + FromUtf8(NativePath(PathOf(L"a.mp4")))).c_str());
    DeleteFileW(PathOf(L"c.mp4"));
    Helpers::Timer user;
    user.Start(100, [&] {
        EXPECT_EQ(TextOf(L"staticContent"), L"无法播放：找不到文件 " + PathOf(L"c.mp4").Str()) << "no slashes";
        Press(VK_ESCAPE);
    });
    ClickInRow(2, L"list_item_btn_name");
    EXPECT_THAT(Rows(), ElementsAre(L"> a.mp4 00:01:00", L"b.mp4 00:01:00", L"c.mp4 00:01:00"));
    ClickInRow(2, L"list_item_btn_delete");
    EXPECT_THAT(Rows(), ElementsAre(L"> a.mp4 00:01:00", L"b.mp4 00:01:00"));
    EXPECT_TRUE(IsPlaying());
}

TEST_IN_BOTH_PLAYERS(LocalListTest, AFileThatIsGoneKeepsNobodyFromTheNextOne) {
    PlayAmongThree(L"a.mp4");
    DeleteFileW(PathOf(L"b.mp4"));
    Helpers::Timer user;
    user.Start(100, [this] { Press(VK_ESCAPE); });
    // The first Next runs into the missing b.mp4 and stays with a.mp4; the second steps over the
    // gap to c.mp4.
    Execute(CommandId::Next);  // nobody has noticed yet
    EXPECT_EQ(Playing(), L"a.mp4");
    Execute(CommandId::Next);
    Advance(300);
    EXPECT_EQ(Playing(), L"c.mp4");

    // b.mp4 has to exist again when a.mp4 is played, so that it is listed before it vanishes. This
    // time the end of a.mp4 must pass over it in one step.
    Make(L"b.mp4");
    PlayFile(L"a.mp4");
    DeleteFileW(PathOf(L"b.mp4"));
    PlayToTheEnd();
    EXPECT_EQ(Playing(), L"c.mp4");
}

TEST_IN_BOTH_PLAYERS(LocalListTest, AClickPlaysAFileThatWasStoppedWhileItLoaded) {
    Make(L"a.mp4");
    SetAnswer(L"LoadingMs", 3000);
    PlayFile(L"a.mp4");
    Execute(CommandId::Stop);
    EXPECT_THAT(Rows(), ElementsAre(testing::StartsWith(L"a.mp4")));
    ClickInRow(0, L"list_item_btn_name");
    Advance(3000);
    EXPECT_TRUE(IsPlaying());
}

TEST_IN_BOTH_PLAYERS(LocalListTest, TheQuestionWaitsForItsAnswerOrThePlayersEnd) {
    IOrvionModel& model = *m_client.model;
    // The question can end by its own button, by hiding the host, by closing or by destroying.
    // Destroy has to be last, because each earlier round is followed by another play on the same
    // model.
    const std::function<void()> ends[] = {[&] { Click(L"btn_cancel"); },
                                          [&] { model.SetHostHidden(TRUE), model.SetHostHidden(FALSE); }, [&] { model.Close(); },
                                          [&] { model.Destroy(); }};
    for (const auto& end : ends) {
        const HubEar closed(L"CloseModalWindow");
        PlayAmongThree(L"a.mp4");
        if (!IsFullScreen()) Execute(CommandId::FullScreen);
        Notify(L"ShowRightPanel", L"1");
        MoveOverVideo();
        Helpers::Timer user;
        user.Start(100, [&] {
            const HWND question = Standin::GetWindowOrder().front();
            EXPECT_EQ(NameOf(question), L"LocalPlayPanelClearConfirmDlg");
            // These controls lie outside the question, so the clicks must change nothing: it stays
            // in front while the full screen and the playback go on.
            for (const wchar_t* button : {L"btn_Clear", L"btnFullScreen", L"Btn_Play"}) Click(button);
            Advance(1000);
            EXPECT_EQ(Standin::GetWindowOrder().front(), question);
            EXPECT_TRUE(IsFullScreen() && IsPlaying() && IsShown(L"btn_Clear"));
            end();
        });
        Hover(L"btn_Clear");
        Click(L"btn_Clear");
        EXPECT_TRUE(IsAbsent(L"LocalPlayPanelClearConfirmDlg"));
        EXPECT_THAT(closed.values, ElementsAre(L"LocalPlayPanelClearConfirmDlg"));
    }
}

TEST_F(LocalListTest, BothButtonsAskForAFileAndPlayIt) {
    Make(L"other\\d.mp4");
    PlayAmongThree(L"a.mp4");
    Click(L"btn_AddProgram");  // cancelled
    Standin::AnswerDialog({.path = PathOf(L"other\\d.mp4").Str()});
    Click(L"btn_AddProgram");
    Advance(600);
    EXPECT_THAT(Rows(), ElementsAre(L"> d.mp4 00:01:00"));

    Execute(CommandId::Stop);
    Standin::AnswerDialog({.path = PathOf(L"c.mp4").Str()});
    Click(L"Btn_LocalVideoList");
    Advance(300);
    EXPECT_EQ(Playing(), L"c.mp4");
}

TEST_F(LocalListTest, AFileFromTheMessengerStandsAlone) {
    SetAnswer(L"GetSourceIsFromXJ", true);
    PlayAmongThree(L"b.mp4");
    EXPECT_THAT(Rows(), ElementsAre(L"> b.mp4 00:01:00"));
    EXPECT_EQ(TakeRecords(L"BeginGetMediaInfo").size(), 1u);
}

TEST_F(LocalListTest, FilesWithoutADurationLeaveTheListUsable) {
    Make(L"d.mp4", 7);
    // The request for b.mp4 gets no answer, yet d.mp4 behind it must have its duration within ten
    // seconds. Removing c.mp4 meanwhile moves d.mp4 from row 3 to row 2, and the result must land
    // there.
    Standin::SetMediaInfoTrouble(PathOf(L"a.mp4"), Standin::MediaInfoTrouble::Fails);
    Standin::SetMediaInfoTrouble(PathOf(L"b.mp4"), Standin::MediaInfoTrouble::NeverAnswers);
    PlayAmongThree(L"a.mp4");
    m_media->Pause();
    ClickInRow(2, L"list_item_btn_delete");
    Advance(10'000);
    EXPECT_THAT(Rows(), ElementsAre(L"> a.mp4 ", L"b.mp4 ", L"d.mp4 00:00:07"));
}

TEST_F(LocalListTest, AFolderMayVanishOrTheServiceBeMissing) {
    for (const wchar_t* name : {L"gone\\a.mp4", L"gone\\b.mp4"}) Make(name);
    m_client.Play((L"zelvan://sso/localvideo=" + PathOf(L"gone\\a.mp4")).Str());
    // Deleted right after the play, with no wait between: the names are already listed by then,
    // but the durations can no longer be read and stay blank.
    base::DeleteDirectory(PathOf(L"gone"));
    Advance(300);
    EXPECT_THAT(Rows(), ElementsAre(L"> a.mp4 ", L"b.mp4 "));
    Play(L"zelvan://sso/is_encode_video=1&localvideo=" + PathOf(L"never\\a.mp4"));
    EXPECT_THAT(Rows(), IsEmpty());

    SetAnswer(L"GetPlayerSdkService", false);
    PlayAmongThree(L"c.mp4");
    EXPECT_THAT(Rows(), ElementsAre(L"a.mp4 ", L"b.mp4 ", L"> c.mp4 "));
}

TEST_F(LocalListTest, AnOlderScanChangesNothingAndOutlivesThePlayer) {
    // Same name as the file in the outer folder, so a late result matched by name alone would
    // reach the wrong row.
    Make(L"other\\a.mp4", 5);
    Standin::SetMediaInfoTrouble(PathOf(L"a.mp4"), Standin::MediaInfoTrouble::NeverAnswers);
    PlayAmongThree(L"b.mp4");
    PlayFile(L"other\\a.mp4");
    // The file lasts five seconds and ten are about to pass; without the pause it would end.
    m_media->Pause();
    Advance(10'000);
    EXPECT_THAT(Rows(), ElementsAre(L"> a.mp4 00:00:05"));

    PlayFile(L"b.mp4");
    EXPECT_NE(Standin::GetAnswer(L"LocalPlayNext", CString()), L"");
    m_client.model->Destroy();
    EXPECT_EQ(Standin::GetAnswer(L"LocalPlayNext", CString()), L"");
    Advance(10'000);
}

TEST_F(LocalListTest, RescansAndTheEndMeetARunningWorker) {
    for (int number = 0; number < 200; ++number) Make(FormatText(L"%d\\%03d.mp4", number % 2, number));
    const auto untilSomeAreRead = [] {
        size_t asked = 0;
        // TakeRecords empties the list at each poll, so the counts are added up. Each folder holds
        // a hundred files, so after about five the next play or Destroy meets a scan still at
        // work.
        return Standin::PumpUntil([&] { return (asked += TakeRecords(L"BeginGetMediaInfo").size()) >= 5; });
    };
    Standin::ReleaseClock();
    for (const wchar_t* name : {L"0\\198.mp4", L"1\\001.mp4", L"0\\198.mp4"}) {
        m_client.Play((L"zelvan://sso/localvideo=" + PathOf(name)).Str());
        TakeRecords(L"BeginGetMediaInfo");
        EXPECT_TRUE(untilSomeAreRead());
    }
    m_client.model->Destroy();
    EXPECT_TRUE(Standin::PumpUntil([] { return !IsModuleHeld(); }));
}

TEST_F(LocalListTest, TheSecondPageAsksForTheFileAndReloadsOnceItHasLoaded) {
    SetAnswer(L"UrlWhiteList", L"zelvan.example");
    SetAnswer(L"WebLoadMs", 100);
    PlayAmongThree(L"a.mp4");
    CLocalRightPanelBrowser page;
    page.SetCurLocalProgramName(L"D:\\films\\海.mp4");
    page.Select(Find(L"LocalPanelContent"));
    // Asked for at once, while the first load still needs its 100 ms; the reload has to follow it,
    // which makes two reports.
    page.Refresh();
    Advance(500);
    EXPECT_TRUE(IsShown(L"RightPanelBrowserFrame"));
    EXPECT_FALSE(IsShown(L"local_watch_history"));
    EXPECT_THAT(TakeRecords(L"ReportItem"), Contains(testing::HasSubstr(L"cmd=297")).Times(2)) << "one for each load";

    const auto view = Standin::FindWebView(L"/activities/localplay.html");
    EXPECT_EQ(Printed(view->Call(L"CallHandler", L"getCurLocalVideo", L"")), L"海.mp4");
    EXPECT_EQ(Printed(view->Call(L"CallHandler", L"getCurLocalVideo")), L"none");
}

}  // namespace
