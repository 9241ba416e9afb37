/*
 * Works a slider with mouse, wheel and finger and checks two things: the pixels it paints and the
 * events it raises. The fixture shows it in a window at double scale, and Log turns the events
 * into one line of text, in their order. Take returns that line and empties it, so each
 * expectation covers just what happened since the last one.
 */
#include "Client/YW/Framework.h"
#include "Src/Controls/QJYWSliderBar.h"
#include "Tests/Desktop.h"
#include "Windows/Text.h"

namespace {

// The slider is 528 wide: with the thumb of 28, progress runs from 14 to 514.
constexpr ElementLayout kLayout{.kind = Kind::Popup,
                                .name = L"Window",
                                .size = {600, 100},
                                .background = {.color = 0xFF2E2E36},
                                .children = {{.name = L"Bar", .position = {36, 40}, .size = {528, 32}}}};

constexpr SliderTextures kTextures{.background = L"platformres:progress_slider\\bg.png",
                                   .progress = L"platformres:progress_slider\\progress.svg",
                                   .bufferProgress = L"platformres:progress_slider\\bufferprogress.png",
                                   .thumbNormal = L"platformres:progress_slider\\thumb_normal.svg",
                                   .thumbOver = L"platformres:progress_slider\\thumb_hover.svg",
                                   .thumbDown = L"platformres:progress_slider\\thumb_down.svg"};

// Writes the slider's events down.
class Log final : public IUnknownImpl<IYWEventListener> {
public:
    explicit Log(IYWElement* slider) {
        // Relies on the event numbers being consecutive from SLIDERBAR_PROGRESS to
        // SLIDERBAR_DOTLEAVE.
        for (LONG event = SLIDERBAR_PROGRESS; event <= SLIDERBAR_DOTLEAVE; ++event) slider->AddEventListener(event, this);
    }
    HRESULT OnEvent(LONG event, IUnknown*, IQKData* data) override {
        const auto value = [&](const wchar_t* name) {
            // Stays -1 when an event brings no data.
            int result = -1;
            if (data) data->GetInt(name, &result);
            return result;
        };
        switch (event) {
            case SLIDERBAR_PROGRESS: text += FormatText(L"progress %d, ", value(L"SliderBar_Progress")); break;
            case SLIDERBAR_HOVER: text += FormatText(L"hover %d, ", value(L"SliderBar_SeekProgress")); break;
            case SLIDERBAR_DRAGSTARTED: text += L"start, "; break;
            case SLIDERBAR_DRAGENDED: text += L"end, "; break;
            case SLIDERBAR_MOUSEENTER: text += L"enter, "; break;
            case SLIDERBAR_MOUSELEAVE: text += L"leave, "; break;
            case SLIDERBAR_WHEEL: text += FormatText(L"wheel %d, ", value(L"SliderBar_MouseWheel_ZDelta")); break;
            case SLIDERBAR_DOTENTER: text += FormatText(L"dot %d enter, ", value(L"SliderBar_DotBtnIndex")); break;
            case SLIDERBAR_DOTCLICK: text += FormatText(L"dot %d click, ", value(L"SliderBar_DotBtnIndex")); break;
            case SLIDERBAR_DOTLEAVE: text += FormatText(L"dot %d leave, ", value(L"SliderBar_DotBtnIndex")); break;
        }
        return S_OK;
    }
    std::wstring Take() { return std::exchange(text, {}); }

private:
    std::wstring text;
};

class SliderBarTest : public DesktopTest {
protected:
    SliderBarTest() {
        Standin::SetMonitors({{.area = {0, 0, 1920, 1080}, .work = {0, 0, 1920, 1040}, .scale = 2}});
        Show(kLayout, {100, 100});
        EXPECT_TRUE(slider.Create(Find(L"Bar"), kTextures));
        slider.SetName(L"Slider");
        slider.SetMode(1);
        // Makes one step of progress one pixel: the track of 500 units is 1000 pixels wide at
        // scale 2. At(0) is x = 100 + 2 * 50 = 200.
        slider.SetTotalProgress(1000);
        Standin::PumpMessages();
        // Attached last, so that events from the setup do not show up in the first expectation.
        log = MakeCounted<Log>(slider.Get());
    }

    // The middle of the track there, in pixels.
    POINT At(int progress) { return {100 + 2 * (36 + 14) + progress, 100 + 2 * (40 + 16)}; }
    ARGB ColorAt(int progress) { return PixelAt(At(progress)); }

    CQJYWSliderBar slider;
    CComPtr<Log> log;
};

TEST_F(SliderBarTest, PaintsItsParts) {
    const ARGB kPlayed = 0xFFFF5C38, kSegment = 0xFFFFC24D, kDot = 0xFFFFFFFF;
    slider.SetBufferProgress(600);
    slider.SetProgress(300);
    EXPECT_EQ(ColorAt(100), kPlayed);
    // Three zones are told apart: 100 is played, 500 is only buffered and 900 is neither.
    const ARGB buffered = ColorAt(500), rest = ColorAt(900);
    EXPECT_NE(buffered, kPlayed);
    EXPECT_NE(buffered, rest);

    slider.AddSegment(800, 950);
    slider.AddSegment(940, 980);  // touches the first
    EXPECT_EQ(ColorAt(900), rest) << "segments are hidden at first";
    slider.SetShowSegments(true);
    EXPECT_EQ(ColorAt(900), kSegment);
    // 970 lies only in the second segment, which overlaps the first between 940 and 950 and is not
    // shown.
    EXPECT_NE(ColorAt(970), kSegment);
    EXPECT_NE(ColorAt(500), buffered) << "what lies outside the segments is darkened";

    slider.ClearSegments();
    EXPECT_EQ(ColorAt(500), buffered) << "without segments nothing stays dark";

    slider.AddDotButton(700);
    EXPECT_EQ(ColorAt(702), kDot);
    slider.ClearDotButtons();
    EXPECT_NE(ColorAt(702), kDot);
}

TEST_F(SliderBarTest, ReportsEachStepOfADragOnce) {
    Hover(At(250));
    EXPECT_EQ(log->Take(), L"enter, hover 250, ");
    Standin::SendMouse(WM_LBUTTONDOWN, At(250));
    EXPECT_EQ(log->Take(), L"start, progress 250, ");
    Hover(POINT{At(500).x, At(500).y - 100});
    EXPECT_EQ(log->Take(), L"hover 500, progress 500, ") << "at any height";
    // The new value is stored at once, but the thumb does not go there while the drag lasts.
    slider.SetProgress(10);  // the play goes on meanwhile
    int progress = 0;
    slider.Get()->GetProgress(&progress);
    EXPECT_EQ(progress, 10);
    slider.SetBufferProgress(20);
    EXPECT_EQ(ColorAt(500), 0xFFFFFFFFu) << "the thumb stays under the pointer";
    // Far past the right end, the value is held at the total of 1000.
    Hover(At(2000));
    EXPECT_EQ(log->Take(), L"hover 1000, progress 1000, ");
    // The button is released outside the slider, so the end of the drag is followed by the leave
    // that was held back until then.
    Standin::SendMouse(WM_LBUTTONUP, At(2000));
    Standin::PumpMessages();
    EXPECT_EQ(log->Take(), L"end, hover -1, leave, ");
    slider.SetProgress(10);
    // With the drag over, the same call does move the thumb.
    EXPECT_EQ(ColorAt(10), 0xFFFFFFFFu);

    // One notch of the wheel towards the user is -120.
    Wheel(At(500), -1);
    EXPECT_EQ(log->Take(), L"enter, hover 500, wheel -120, ");
}

TEST_F(SliderBarTest, FollowsAFinger) {
    enum { kBegin = 1, kMove = 2, kEnd = 4 };
    const auto pan = [&](POINT point, INT_PTR flags) {
        // The message carries layout units while At gives pixels, so the point is halved at this
        // scale.
        Util::YW::DPI::UnscalePOINT(point);
        tagBaseArg message{.id = YWM_POINTERDRAG, .arg = {0, point.x, point.y, 0, 0, flags}};
        Util::YW::DispatchFrameMsg(slider.Get(), &message);
        return log->Take();
    };
    EXPECT_EQ(pan(At(200), kBegin), L"start, progress 200, ");
    EXPECT_EQ(pan(At(400), kMove), L"hover 400, progress 400, ");
    EXPECT_EQ(pan(At(400), kEnd), L"end, ");
    EXPECT_EQ(pan(At(60), kBegin), L"start, progress 60, end, ") << "near the ends every step counts as an end";
    EXPECT_EQ(pan(At(700), kMove), L"hover 700, progress 700, end, ");
}

TEST_F(SliderBarTest, DotsAreButtons) {
    slider.AddDotButton(400);
    // Dots are numbered in the order they were added, so this one is 1.
    slider.AddDotButton(430);
    Hover(At(402));
    EXPECT_EQ(log->Take(), L"enter, dot 0 enter, ");
    EXPECT_TRUE(slider.HasHoveredDotButton());
    Hover(At(432));
    // The old dot is left before the new one is entered, with no hover of the track in between.
    EXPECT_EQ(log->Take(), L"dot 0 leave, dot 1 enter, ");
    Click(At(432));
    EXPECT_EQ(log->Take(), L"dot 1 click, ") << "no drag begins on a dot";

    // The thumb stays at the end of the buffered part, so the drag can end on a dot.
    slider.Get()->SetBufferBoundary(TRUE);
    slider.SetBufferProgress(100);
    // The pointer reaches 402 but progress stops at 100, the end of the buffer. The release then
    // happens over dot 0, whose click comes before the end of the drag.
    Drag(At(50), At(402));
    EXPECT_EQ(log->Take(), L"dot 1 leave, hover 50, start, progress 50, hover 402, progress 100, dot 0 click, end, ");
    Hover(At(600));
    EXPECT_EQ(log->Take(), L"hover 600, ");

    Hover(At(402));
    POINT aboveTheTrack = At(402);
    // 24 pixels are 12 units, so the pointer is still within the slider's height of 32. This move
    // alone reports no leave; the press that follows does, and begins a drag at 402.
    aboveTheTrack.y -= 24;
    Hover(aboveTheTrack);
    EXPECT_EQ(log->Take(), L"dot 0 enter, ");
    // Lifts the boundary set above, which would otherwise stop the next drag at 100.
    slider.SetBufferProgress(1000);
    Drag(aboveTheTrack, At(600));
    EXPECT_EQ(log->Take(), L"dot 0 leave, start, progress 402, hover 600, progress 600, end, ") << "no dot holds a drag up";
}

TEST_F(SliderBarTest, WithoutALengthTheThumbWaitsAtTheLeft) {
    slider.AddDotButton(400);
    slider.SetProgress(500);
    // With a total of 0 no position can be worked out: the thumb stands at the start, and the dot
    // is neither painted nor found by the mouse.
    slider.SetTotalProgress(0);
    EXPECT_EQ(ColorAt(0), 0xFFFFFFFFu);
    EXPECT_NE(ColorAt(402), 0xFFFFFFFFu);
    Click(At(402));
    EXPECT_FALSE(slider.HasHoveredDotButton());
}

TEST_F(SliderBarTest, ADragEndsWhenTheSliderIsDisabled) {
    Standin::SendMouse(WM_LBUTTONDOWN, At(250));
    // Drops the events of the press, so that the next expectation sees only what disabling causes.
    log->Take();
    slider.Enable(false);
    EXPECT_EQ(log->Take(), L"end, ");
    Click(At(500));
    EXPECT_EQ(log->Take().find(L"progress"), std::wstring::npos);
}

TEST_F(SliderBarTest, DisabledItKeepsItsLookAndTheMouse) {
    slider.SetProgress(300);
    const ARGB played = ColorAt(100);
    slider.Enable(false);
    EXPECT_FALSE(slider.IsEnabled());
    EXPECT_EQ(ColorAt(100), played);
    Click(At(500));
    Wheel(At(500), 1);
    Hover(POINT{0, 0});
    // Click and wheel leave no trace, but entering and leaving are still reported.
    EXPECT_EQ(log->Take(), L"enter, leave, ");
}

TEST_F(SliderBarTest, TheUpperCornersOfADotBelongToIt) {
    slider.AddDotButton(400);
    Hover(At(402));
    log->Take();
    const POINT corner{At(400).x - 8, At(400).y - 12};  // of the grown dot, outside its circle
    // Moves the pointer without a mouse message, so the refresh itself has to find the dot from
    // the cursor position.
    SetCursorPos(corner.x, corner.y);
    slider.RefreshDotButtonHover();
    EXPECT_TRUE(slider.HasHoveredDotButton());
}

TEST_F(SliderBarTest, IsSetUpByItsBags) {
    // Frees the place in the bar for the slider made here.
    slider.Remove();
    const CComPtr<IQKSliderBar> made = new CQKSliderBar;
    // Creation without a bag fails but does not spoil the object: the second call below succeeds
    // on it.
    EXPECT_EQ(made->Create(Find(L"Bar"), nullptr), E_FAIL);
    CComPtr<IQKData> bag;
    Util::Data::CreateQKData(&bag);
    bag->SetString(L"SliderBar_Progress_Texture", kTextures.progress);
    bag->SetString(L"name", L"Made");
    bag->SetInt(L"progress", 5);
    bag->SetInt(L"totalProgress", 10);
    EXPECT_EQ(made->Create(Find(L"Bar"), bag), S_OK);
    EXPECT_EQ(made->ApplyMetadata(bag), S_OK);
    // Gives this slider the same width as the fixture's, so that At and ColorAt hold for it too.
    made->SetFillParent(TRUE);
    EXPECT_TRUE(IsShown(L"Made"));
    // 5 of 10 is the middle of the track, step 500 of At, so 450 is played and 550 is not.
    EXPECT_EQ(ColorAt(450), 0xFFFF5C38);
    EXPECT_NE(ColorAt(550), 0xFFFF5C38);
}

}  // namespace
