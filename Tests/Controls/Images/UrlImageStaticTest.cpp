/*
 * Checks a control that downloads its picture, with the answers served by the test itself. The
 * constructor sets up a good, a slow, a broken and a missing picture; MiddleAfter then moves the
 * clock on, lets the control settle and reads its middle pixel.
 */
#include "Client/LQ/Servers.h"
#include "Src/Controls/Images/Pictures.h"
#include "Tests/Controls/Images/PictureTest.h"

namespace {

class UrlImageStaticTest : public PictureTest<IYWUrlImageStatic> {
protected:
    UrlImageStaticTest() {
        const auto serve = [](const std::string& name, Standin::ServerAnswer answer) {
            // The answer is captured by value because the handler runs long after this call.
            Standin::Serve("https://pictures.example/" + name, [=](const LQ::Request&) { return answer; });
        };
        serve("green", {StripesPicture({100, 100}, {kGreen})});
        serve("slow", {.body = StripesPicture({100, 100}, {kBlue}), .delayMs = 500});
        serve("broken", {"<html>"});
        serve("missing", {.status = 404});
        MakeControl();
    }

    ARGB MiddleAfter(uint32_t ms) {
        Advance(ms);
        Settle();
        return PixelAt({150, 100});
    }
    bool HasImagePath() {
        CComBSTR path;
        control->GetImagePath(&path);
        return !path.IsEmpty();
    }
};

TEST_F(UrlImageStaticTest, TheDefaultPictureShowsUntilTheDownloadIsThereAndWhenItFails) {
    control->SetDefaultImage(Stripes({30, 20}, {kRed}).c_str());
    control->SetUrl(L"https://pictures.example/missing");
    EXPECT_EQ(MiddleAfter(1000), kRed);
    EXPECT_FALSE(HasImagePath());
    control->SetUrl(L"https://pictures.example/green");
    // No time has passed, so the download is still under way and the default picture stands in.
    EXPECT_EQ(MiddleAfter(0), kRed);
    EXPECT_EQ(MiddleAfter(100), kGreen);
    // The square picture does not fill the wide control, so the background shows at its side.
    EXPECT_EQ(PixelAt({20, 100}), kGrey);
    EXPECT_TRUE(HasImagePath());
    control->SetUrl(L"https://pictures.example/broken");
    EXPECT_EQ(MiddleAfter(100), kRed);
}

TEST_F(UrlImageStaticTest, AnAnswerForAnOlderAddressIsIgnored) {
    for (const auto& [newer, color] : {std::pair{L"", kGrey}, {L"https://pictures.example/green", kGreen}}) {
        MakeControl();
        // The color makes the slow address different in each round. After 1000 ms its answer, due
        // after 500, has had time to arrive and must not replace the newer address's result.
        control->SetUrl((L"https://pictures.example/slow" + std::to_wstring(color)).c_str());
        control->SetUrl(newer);
        EXPECT_EQ(MiddleAfter(1000), color);
    }
}

TEST_F(UrlImageStaticTest, TakesTheSizeOfItsPictureOnRequest) {
    control->SetDefaultImage(Stripes({30, 20}, {kRed}).c_str());
    control->SetSizeMode(1);
    Settle();
    EXPECT_EQ(ControlSize(), (SIZE{30, 20}));
    control->SetUrl(L"https://pictures.example/green");
    MiddleAfter(100);
    EXPECT_EQ(ControlSize(), (SIZE{100, 100}));
    EXPECT_EQ(PixelAt({99, 99}), kGreen);
    // Leaving the mode brings back the size from before, not that of the picture.
    control->SetSizeMode(0);
    EXPECT_EQ(ControlSize(), (SIZE{300, 200}));
}

}  // namespace
