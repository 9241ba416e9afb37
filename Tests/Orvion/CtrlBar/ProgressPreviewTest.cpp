/*
 * Checks the tip over the seek slider: which thumbnail it shows for a moment, and when it shows
 * just the time, a failure note or nothing. The fixture plays a video with a given description of
 * its preview sheets, answers the requests for them with generated pictures and points at a second
 * on the slider. Format, sheet and cell are coded in a picture's colour, so a single pixel of the
 * tip tells which picture was chosen. Answers arrive after a delay in test time, which lets a test
 * look at the tip before, between and after them.
 */
#include "Client/LQ/Servers.h"
#include "Client/Streamhost/PlugInAdvertising.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"
#include "Tests/SolidPicture.h"

using Standin::SetAnswer;

namespace {

constexpr const wchar_t *kSlider = L"NewPlayerProgressSliderBar", *kTip = L"ZelvanCtrlWndProgressTips";
// In seconds. PointAt scales by it, so each video whose slider is pointed at must have this
// length.
constexpr int kDuration = 1000;

// Sheets of 3 x 2 pictures, one for each 50 seconds.
std::wstring Format(int id, const wchar_t* name) {
    // At 6 pictures of 50 seconds a sheet covers 300 seconds. Second 525 is picture 525 / 50 = 10,
    // which lies on the second sheet (10 / 6 = 1, counted from 1) in cell 10 % 6 = 4.
    return FormatText(LR"({"fmt":%d,"fn":"%s","cd":50,"c":3,"r":2,"url":"https://p.example/"})", id, name);
}
// The count is pasted in as text and not as a number, so that a test can also pass a string, a
// negative or a huge value.
std::wstring Description(const std::wstring& formats, const wchar_t* count = L"3") {
    return FormatText(LR"({"lnk":"L","pl2":[{"cnt":%s,"pd":[%s]}]})", count, formats);
}

// A picture tells what it is by its colour: red counts the format, green the sheet and blue the cell.
constexpr int kColorStep = 40;
// Each part is multiplied by 40 within its own byte, so values up to 6 fit (240) and do not spill
// into the next colour. Format 3, sheet 2, cell 4 becomes red 120, green 80, blue 160. The wide
// steps survive the losses of JPEG.
std::string MakeSheet(int format, int number) {
    constexpr int kCell = 32;
    Picture sheet{3 * kCell, 2 * kCell, {}};
    for (int y = 0; y < sheet.height; ++y)
        for (int x = 0; x < sheet.width; ++x)
            sheet.pixels.push_back(0xFF000000 | (format << 16 | number << 8 | (y / kCell * 3 + x / kCell)) * kColorStep);
    return EncodeJpeg(sheet, 95);
}

class ProgressPreviewTest : public BarTest {
protected:
    ProgressPreviewTest() {
        // A request must have the form L.f<format>.<sheet>.jpg/0, or the test fails. The delay
        // grows with the format, 100 ms for f1 and 300 ms for f3, so the coarse picture comes
        // first.
        Standin::Serve("https://p.example/", [this](const LQ::Request& request) -> Standin::ServerAnswer {
            int format = 0, number = 0;
            m_requests.push_back(request.url);
            EXPECT_EQ(std::sscanf(request.url.c_str(), "https://p.example/L.f%d.%d.jpg/0", &format, &number), 2);
            return {.body = MakeSheet(format, number), .delayMs = 100 * format};
        });
    }

    void PlayWith(const std::wstring& description) {
        // A new id for each play keeps one description from being taken for that of an earlier
        // video.
        const std::wstring vid = FormatText(L"v%d", ++m_plays);
        Standin::AddVideo({.vid = vid, .duration = kDuration, .info = {.previewPicInfo = description}});
        Play((L"zelvan://sso/vid=" + vid).c_str());
        MoveOverVideo();
    }
    // The slider's range starts and ends 10 pixels inside its rectangle. Multiplying before
    // dividing keeps the position exact to the pixel: on a slider 1020 wide, second 525 lies 10 +
    // 525 pixels from the left. The first hover, one pixel beside the target, makes sure that the
    // second is a movement.
    void PointAt(int second) {
        const RECT slider = RectOf(kSlider);
        const POINT point{slider.left + 10 + (Width(slider) - 20) * second / kDuration, CenterOf(kSlider).y};
        Hover(POINT{point.x - 1, point.y});
        Hover(point);
    }
    // "format sheet cell"
    std::string Thumbnail() {
        // Adding half a step rounds to the nearest value, so a red of 118 after compression still
        // counts as (118 + 20) / 40 = 3.
        const ARGB color = PixelAt(CenterOf(L"frmPreviewPic"));
        const auto count = [&](int shift) { return std::to_string(((color >> shift & 0xFF) + kColorStep / 2) / kColorStep); };
        return count(16) + ' ' + count(8) + ' ' + count(0);
    }

    std::vector<std::string> m_requests;
    int m_plays = 0;
};

TEST_IN_BOTH_PLAYERS(ProgressPreviewTest, ShowsTheMomentUnderThePointerInTheFinestFormatThatHasArrived) {
    PlayWith(Description(Format(40003, L"f3") + L',' + Format(40001, L"f1") + L',' + Format(40009, L"f9")));
    PointAt(525);
    EXPECT_TRUE(IsShown(L"frm_preview_loading"));
    // The seconds are cut off, since a pixel of the slider may stand for more than one of them.
    EXPECT_EQ(TextOf(L"staticSeekTime").substr(0, 6), L"00:08:");
    EXPECT_EQ(Width(RectOf(kTip)), 176);
    EXPECT_EQ(Height(RectOf(kTip)), 100);
    // At 150 ms f1 has arrived but not f3; 200 ms later the finer one has replaced it.
    Advance(150);
    EXPECT_FALSE(IsShown(L"frm_preview_loading"));
    EXPECT_EQ(Thumbnail(), "1 2 4");
    Advance(200);
    EXPECT_EQ(Thumbnail(), "3 2 4");
    PointAt(425);
    EXPECT_EQ(Thumbnail(), "3 2 2");
    // Second 425 lies on the same sheet as 525, so it needs no new request, and f9 is not asked
    // for at all.
    EXPECT_THAT(m_requests, ElementsAre("https://p.example/L.f1.2.jpg/0", "https://p.example/L.f3.2.jpg/0"));

    PointAt(625);
    PointAt(325);  // the sheet that was asked for meanwhile must not pass for this one
    Advance(400);
    EXPECT_EQ(Thumbnail(), "3 2 0");
    // Shown without waiting, because its sheet arrived during the 400 ms although another moment
    // was under the pointer.
    PointAt(625);
    EXPECT_EQ(Thumbnail(), "3 3 0");
}

TEST_F(ProgressPreviewTest, FailedSheetsShowANoteAndTheTime) {
    const std::string sheet = MakeSheet(1, 1);
    // These addresses also begin with the fixture's prefix, so the more specific entries must win
    // over it. One fails as a request, the other delivers a JPEG that breaks off after 500 bytes.
    Standin::Serve("https://p.example/L.lost", [](const LQ::Request&) { return Standin::ServerAnswer{.status = 404}; });
    Standin::Serve("https://p.example/L.cut", [&](const LQ::Request&) { return Standin::ServerAnswer{sheet.substr(0, 500)}; });
    PlayWith(Description(Format(40001, L"lost") + L',' + Format(40002, L"cut")));
    PointAt(125);
    Advance(100);
    EXPECT_TRUE(IsShown(L"frm_load_pic_fail"));
    EXPECT_FALSE(IsShown(L"frm_preview_loading"));
    EXPECT_TRUE(IsShown(L"staticSeekTime"));
    Standin::Serve("https://p.example/L.lost", [&](const LQ::Request&) { return Standin::ServerAnswer{sheet}; });
    Hover(kVideoPoint);
    PointAt(125);
    Advance(100);
    EXPECT_EQ(Thumbnail(), "1 1 2") << "the next look asks again";

    PlayWith(Description(Format(40001, L"f1") + L',' + Format(40002, L"lost")));
    PointAt(125);
    Advance(150);
    EXPECT_FALSE(IsShown(L"frm_load_pic_fail"));
    EXPECT_EQ(Thumbnail(), "1 1 2");
}

TEST_IN_BOTH_PLAYERS(ProgressPreviewTest, StaysOnTheScreenWhenThePlayerSticksOut) {
    PlayWith(Description(Format(40001, L"f1")));
    // Puts the slider's centre at x = 20. Second 500 of 1000 is that centre, so a tip 176 wide and
    // centred there would begin at 20 - 88 = -68; it has to be pushed back to 0.
    SetWindowPos(PlayerWindow(), nullptr, PlayerRect().left + 20 - CenterOf(kSlider).x, 100, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    PointAt(500);
    ASSERT_TRUE(IsShown(kTip));
    EXPECT_EQ(RectOf(kTip).left, 0);
}

TEST_IN_BOTH_PLAYERS(ProgressPreviewTest, GoesWithItsVideo) {
    PlayWith(Description(Format(40001, L"f1")));
    Standin::AddVideo({.vid = L"next", .duration = kDuration});
    PointAt(500);
    ASSERT_TRUE(IsShown(kTip));
    // The pointer stays on the slider, so the tip has to go because of the new video and not
    // because of the mouse.
    Play(L"zelvan://sso/vid=next");
    Advance(1000);
    EXPECT_FALSE(IsShown(kTip));
}

TEST_F(ProgressPreviewTest, UnusableDescriptionsLeaveTheTimeAlone) {
    const std::wstring good = Format(40001, L"f1");
    std::wstring many;
    // Puts 64 empty entries before the good format, which must not be reached even though the
    // count promises two billion.
    for (int count = 0; count < 64; ++count) many += L"{},";
    // Each entry breaks in its own way: no JSON, wrong types, a count that is no positive number,
    // no time per picture, a negative column count. In the last one 65536 * 65536 is 2 to the
    // 32nd, which becomes 0 in 32 bits and would slip past a check of the product.
    for (const std::wstring& description : std::vector<std::wstring>{
             L"", L"{", L"[1]", LR"({"pl2":[7]})", LR"({"pl2":{"cnt":1}})", Description(good, LR"("1")"),
             Description(good, L"-1"), Description(L"3,[],null"), Description(many + good, L"2000000000"),
             Description(LR"({"fmt":40001,"cd":0,"c":3,"r":2})"), Description(LR"({"fmt":40001,"cd":5,"c":-3,"r":2})"),
             Description(LR"({"fmt":40001,"cd":5,"c":65536,"r":65536})")}) {
        PlayWith(description);
        PointAt(500);
        // Without pictures the time stands in another element than the staticSeekTime used beside
        // a thumbnail.
        EXPECT_TRUE(IsShown(L"static_seek_time")) << description;
        EXPECT_FALSE(IsShown(L"frmPreviewPic")) << description;
    }
    Advance(100);
    EXPECT_THAT(m_requests, IsEmpty());
}

TEST_F(ProgressPreviewTest, InsertedAdvertisementsHaveNoTipAndNoPictures) {
    SetAnswer(L"Delivered/plug_in_advertising_repair_1/control_switch", 1);
    Standin::SetPlugInAds({{.start = 100, .length = 100}});
    PlayWith(Description(Format(40001, L"f1")));
    // The slider counts the advertisement, which lies at 100 to 200, but the pictures do not. The
    // time shown is 5 minutes and some seconds, while the thumbnail is that of 325 - 100 = 225,
    // picture 4 on the first sheet.
    PointAt(325);
    Advance(150);
    EXPECT_EQ(TextOf(L"staticSeekTime").substr(0, 6), L"00:05:");
    EXPECT_EQ(Thumbnail(), "1 1 4");
    PointAt(150);
    EXPECT_FALSE(IsShown(kTip));
}

TEST_F(ProgressPreviewTest, AnAdvertisersLogoStandsOverAThumbnail) {
    const CString logo = GetAppDataPath() + L"logo.png";
    SetAnswer(L"GetAdLogoPath", logo);
    // Leaves the slider first so that each call is a new look. The second point within the same
    // look must not be reported as another showing of the logo, which the count at the end relies
    // on.
    const auto showsLine = [&] {
        Hover(kVideoPoint);
        PointAt(500);
        PointAt(510);
        return IsShown(L"frmProgressAd");
    };
    PlayWith(Description(Format(40001, L"f1")));
    EXPECT_FALSE(showsLine());  // its file is missing

    base::CreateFileDirectory(logo);
    base::WriteFileToString(logo, SolidPicture(0xFF00FF00, {96, 48}));
    EXPECT_TRUE(showsLine());
    // The line adds 26 to the 100 of a tip without it, and the logo of 96 x 48 is drawn at half
    // its width.
    EXPECT_EQ(Height(RectOf(kTip)), 126);
    EXPECT_EQ(Width(RectOf(L"imageStaticAdLogo")), 48);
    EXPECT_EQ(PixelAt(CenterOf(L"imageStaticAdLogo")), 0xFF00FF00);
    EXPECT_FALSE(IsShown(L"imageStaticAdIcon"));
    SetAnswer(L"AD/showAdIcon", 1);
    EXPECT_TRUE(showsLine() && IsShown(L"imageStaticAdIcon"));

    PlayWith(L"");
    EXPECT_FALSE(showsLine());
    // Two looks had a logo to show. Those with a missing file or without a thumbnail do not count.
    EXPECT_EQ(TakeRecords(L"NotifyAdLogoShown").size(), 2u);
}

}  // namespace
