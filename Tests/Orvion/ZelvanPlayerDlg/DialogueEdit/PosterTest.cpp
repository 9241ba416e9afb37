// The poster, which has no tab: the editor's window is switched to it by hand.
#include "Client/Skia/Skia.h"
#include "Client/Streamhost/PlayControl.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditWindow.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Tests/Orvion/ZelvanPlayerDlg/DialogueEdit/QuoteTest.h"
#include "Tests/SolidPicture.h"

namespace {

using namespace Dialogue;

class QuotePosterTest : public QuoteTest {
protected:
    static constexpr ARGB kFrameColor = 0xFF3060A0, kOrange = 0xFFFF5C38;

    void OpenPoster() {
        Play(kVideo);
        ASSERT_TRUE(m_editor.Init());
        m_editor.ResetData();
        m_editor.Show();
        const auto frame = Util::Data::MakeQKBuffer(SolidPicture(kFrameColor, {320, 180}));
        CQJYWWindow::DispatchFrameCommand(m_editor.GetWnd(), FrameCommand::TakePicture, reinterpret_cast<WPARAM>(frame.Get()), 0);
        m_editor.SetDialogueInfo(MakeLines());
        const DialoguePosterPhotoInfo info{std::make_shared<std::vector<std::shared_ptr<DialoguePosterPhoto>>>()};
        for (int photo = 20; photo < 28; ++photo)
            info.photos->push_back(std::make_shared<DialoguePosterPhoto>(FormatText(L"https://q.test/still/%d", photo)));
        m_editor.SetPosterPhotoInfo(info);
        Advance(100);
        m_editor.SelectTab(Mode::Poster);
    }
    Texts Lines() {
        Texts lines;
        for (const auto& line : GetChildren(Find(L"PosterTextVector"))) lines.push_back(CQJYWStatic(line).GetText().Str());
        return lines;
    }
    // "points align colour shadow quote-mark" of the first line.
    std::wstring Style() {
        const auto line = Find<IYWStatic>(L"poster_single_text");
        CComPtr<IYWFont> font;
        double points = 0;
        int align = 0;
        DWORD color = 0;
        BOOL shadow = FALSE;
        line->GetFont(&font), line->GetTextAlign(&align), line->GetTextColor(&color);
        font->GetPointSize(&points), font->GetShadow(&shadow);
        const std::wstring mark = TextOf(L"Quota_Image");
        return FormatText(L"%d %d %X %d %s", static_cast<int>(points), align, color, shadow, mark.substr(mark.rfind(L'\\') + 1));
    }
    void ClickThumbnail(int inView) {
        const RECT strip = RectOf(L"scroll_pic_collection");
        Click(POINT{strip.left + inView * 90 + 35, strip.top + 40});
    }
    void Slide(Name slider, bool toEnd) {
        const RECT rect = RectOf(slider);
        Drag(CenterOf(slider), POINT{toEnd ? rect.right : rect.left, rect.top});
    }
    SIZE BoxSize() { return CQJYWElement<IYWFrame>(Find(L"PicWholeFrm")).GetSize(); }
    static std::wstring Clicked(const std::wstring& element) {
        return L"player|dialogue_photo|台词海报tab|" + element + L"|click|dialogue_photo";
    }

    CDialogueEditWindow m_editor{{.onClosed = [] {}, .onRetry = [] {}}};
};

TEST_F(QuotePosterTest, HoldsSixLinesBesidesTheOneWithoutASubtitle) {
    m_changeLines = [](DialogueInfoData& data) { (*data.items)[0]->text = kNoSubtitleText; };
    OpenPoster();
    EXPECT_FALSE(IsShown(L"Btn_Preview") || IsShown(L"JigsawFrame") || IsShown(L"Btn_generatePic"));
    m_editor.SelectTab(Mode::Jigsaw);
    for (const int line : {9, 2, 10, 1, 3, 7, 8}) Pick(line);
    m_editor.SelectTab(Mode::Poster);
    const Texts firstSix{L"台词1", L"台词2", L"台词3", L"台词5", L"台词7", L"台词8"};
    EXPECT_EQ(Lines(), firstSix);
    Pick(0);
    EXPECT_FALSE(IsShown(L"tips"));
    Pick(4);
    EXPECT_EQ(TextOf(L"tips"), L"最多可选6条字幕");
    EXPECT_EQ(Lines(), firstSix);

    for (const int line : {1, 2, 3, 5, 7, 8}) Pick(line);
    EXPECT_THAT(Lines(), IsEmpty());
    EXPECT_FALSE(IsShown(L"Quota_Image"));
}

TEST_F(QuotePosterTest, EveryStyleButtonChangesTheLinesOnce) {
    OpenPoster();
    const struct {
        const wchar_t *button, *report, *style;
    } clicks[] = {
        {L"btn_font_big", L"选择大字号", L"18 0 FFFFFFFF 0 white_large.svg"},
        {L"btn_font_orange", L"选择橙色", L"18 0 FFFF5C38 0 orange_large.svg"},
        {L"btn_font_center", L"选择居中对齐", L"18 1 FFFF5C38 0 orange_large.svg"},
        {L"btn_font_shadowy", L"选择有阴影", L"18 1 FFFF5C38 1 orange_large.svg"},
        {L"btn_font_small", L"选择小字号", L"12 1 FFFF5C38 1 orange_small.svg"},
        {L"btn_font_black", L"选择黑色", L"12 1 FF000000 1 black_small.svg"},
        {L"btn_font_right", L"选择右对齐", L"12 2 FF000000 1 black_small.svg"},
        {L"btn_font_middle", L"选择中字号", L"15 2 FF000000 1 black_medium.svg"},
        {L"btn_font_white", L"选择白色", L"15 2 FFFFFFFF 1 white_medium.svg"},
        {L"btn_font_shadowless", L"选择无阴影", L"15 2 FFFFFFFF 0 white_medium.svg"},
        {L"btn_font_left", L"选择左对齐", L"15 0 FFFFFFFF 0 white_medium.svg"},
    };
    EXPECT_THAT(Reports(), Contains(Clicked(L"点击台词海报tab")));
    for (const auto& [button, report, style] : clicks) {
        DoubleClick(button);
        EXPECT_THAT(Reports(), ElementsAre(Clicked(report)));
        EXPECT_EQ(Style(), style);
        EXPECT_EQ(RectOf(L"Quota_Image").right, RectOf(L"poster_single_text").left);
    }
}

TEST_F(QuotePosterTest, TheFontStepsDownWhileTheLinesAreTooTall) {
    m_changeLines = [](DialogueInfoData& data) {
        for (const Line& line : *data.items) line->text = std::wstring(16, L'山');
    };
    OpenPoster();
    Click(L"btn_font_big");
    m_editor.SelectTab(Mode::Jigsaw);
    for (const int line : {6, 7, 8, 9, 10}) Pick(line);
    EXPECT_THAT(Style(), testing::StartsWith(L"12"));
    for (const int line : {7, 8, 9, 10}) Pick(line);
    m_editor.SelectTab(Mode::Poster);
    EXPECT_THAT(Style(), testing::StartsWith(L"18"));
}

TEST_F(QuotePosterTest, TheStripChoosesThePictureAndItsSizeStartsAnew) {
    OpenPoster();
    EXPECT_EQ(BoxSize(), (SIZE{586, 330}));
    EXPECT_PRED2(IsNear, PixelAt(CenterOf(L"PicShowFrm")), kFrameColor);
    Slide(L"Frame_ImageSizeVolumeSliderBar", true);
    ClickThumbnail(0);
    EXPECT_EQ(TextOf(L"DialogueImageSizeValue"), L"150%");
    EXPECT_EQ(BoxSize(), (SIZE{879, 495}));
    EXPECT_THAT(Reports(),
                testing::AllOf(Contains(Clicked(L"调节图片大小")), testing::Not(Contains(Clicked(L"选择非默认海报")))));

    EXPECT_FALSE(IsShown(L"btn_more_left"));
    Click(L"btn_more_right");
    EXPECT_TRUE(IsShown(L"btn_more_left") && !IsShown(L"btn_more_right"));
    ClickThumbnail(5);
    EXPECT_THAT(Reports(), ElementsAre(Clicked(L"选择非默认海报")));
    EXPECT_EQ(TextOf(L"DialogueImageSizeValue"), L"100%");
    const RECT poster = RectOf(L"PicShowFrm");
    EXPECT_PRED2(IsNear, PixelAt({poster.right - 5, poster.bottom - 5}), BandColor(27));
    Click(L"btn_more_left");
    ClickThumbnail(1);
    EXPECT_PRED2(IsNear, PixelAt({poster.right - 5, poster.bottom - 5}), BandColor(20));
}

TEST_F(QuotePosterTest, ThePictureIsDraggedAsFarAsItCoversThePoster) {
    OpenPoster();
    const POINT middle = CenterOf(L"PicShowFrm");
    const RECT before = RectOf(L"PicWholeFrm");
    Hover(middle);
    EXPECT_EQ(RectOf(L"image_can_drag_tips_frm").left, middle.x + 10);
    Drag(middle, POINT{middle.x + 100, middle.y});
    EXPECT_FALSE(IsShown(L"image_can_drag_tips_frm"));
    for (const POINT uncovering : {POINT{middle.x + 29, middle.y}, POINT{middle.x - 5, middle.y + 1}}) Drag(middle, uncovering);
    EXPECT_EQ(RectOf(L"PicWholeFrm"), (RECT{before.left + 100, before.top, before.right + 100, before.bottom}));
}

TEST_F(QuotePosterTest, ThePictureIsThePosterAtTwiceItsSize) {
    OpenPoster();
    Pick(3);
    ClickThumbnail(1);
    for (const wchar_t* button : {L"btn_font_orange", L"btn_font_right", L"btn_font_big"}) Click(button);
    Slide(L"Frame_ImageSizeVolumeSliderBar", true);
    Click(L"Frame_BrightnessVolumeSliderBar");
    EXPECT_EQ(TextOf(L"DialogueImageBrightnessValue"), L"49%");
    const POINT middle = CenterOf(L"PicShowFrm");
    Drag(middle, POINT{middle.x, middle.y - 60});
    Generate(L"Btn_generatePic_Poster");

    EXPECT_TRUE(IsShown(L"sharedFrmPoster"));
    EXPECT_EQ(TextOf(L"LineTitleName"), L"台词海报");
    EXPECT_FALSE(IsShown(L"lines_style") || IsShown(L"frm_all_scroll") || IsShown(L"BrightnessSliderFrm"));
    const std::string file = ReadWholeFile(WorkingFile(L"DialoguePosterSharedPhoto.jpg"));
    ASSERT_EQ(m_uploads.size(), 1);
    EXPECT_EQ(m_uploads[0].url, "https://q.test/poster");
    EXPECT_TRUE(file.starts_with("\x89PNG") && m_uploads[0].body.find(file) == 137);
    EXPECT_THAT(Standin::TakeRecords(L"AddUploadedPicture"), ElementsAre(L"0|p.test/1.jpg|c1|a0012|col|0"));
    EXPECT_EQ(SkiaBitmap(ReadWholeFile(SavedFile(L"山 1_0分9秒_1.jpg"))).GetSize(), (SIZE{660, 660 + 114}));

    const SkiaBitmap picture(file);
    ASSERT_EQ(picture.GetSize(), (SIZE{660, 660}));
    const RECT poster = RectOf(L"PicShowFrm");
    for (int y = 5; y < 330; y += 20)
        EXPECT_PRED2(IsNear, PixelOf(picture, 20, 2 * y), PixelAt({poster.left + 10, poster.top + y})) << y;
    RECT text{660, 660, 0, 0};
    for (LONG y = 0; y < 660; ++y)
        for (LONG x = 0; x < 660; ++x)
            if (PixelOf(picture, x, y) == kOrange)
                text = {std::min(text.left, x), std::min(text.top, y), std::max(text.right, x), std::max(text.bottom, y)};
    EXPECT_NEAR(text.left, 2 * (RectOf(L"Quota_Image").left - poster.left), 4);
    EXPECT_NEAR(text.right, 2 * (RectOf(L"poster_single_text").right - poster.left), 6);

    Click(L"Btn_ReEdit_Poster");
    m_upload.status = 500;
    Generate(L"Btn_generatePic_Poster");
    EXPECT_TRUE(IsShown(L"PosterPicLoadErrTipFrm") && IsShown(L"lines_style") && IsShown(L"generateFrmPoster"));
}

}  // namespace
