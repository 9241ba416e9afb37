/*
 * Loads pictures from a local server into elements of a small window and checks what is drawn and
 * who is told. Handlers note success or failure in m_arrivals while WaitFor pumps messages, and
 * the pixel in an element's middle tells which picture it shows, with grey for none.
 */
#include "Src/Include/Downloads/PictureSlot.h"

#include "Tests/Desktop.h"
#include "Tests/HttpServer.h"
#include "Tests/SolidPicture.h"

#include <future>

namespace {

constexpr ARGB kGrey = 0xFF808080, kRed = 0xFFFF0000, kGreen = 0xFF00FF00;

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .size = {60, 20}, .background = {.color = kGrey}, .children = {
        {.kind = Kind::Picture, .name = L"picture", .position = {0, 0}, .size = {20, 20}},
        {.kind = Kind::Button, .name = L"button", .position = {20, 0}, .size = {20, 20}},
        {.name = L"frame", .position = {40, 0}, .size = {20, 20}},
    }};
// clang-format on

class PictureSlotTest : public DesktopTest {
protected:
    PictureSlotTest() {
        m_server.Get("/green", [](const auto&, auto& response) { response.set_content(SolidPicture(kGreen), "image/png"); });
        // Keeps the red picture back until the test sets the promise, so that other loads can
        // overtake it.
        m_server.Get("/slow-red", [this](const auto&, auto& response) {
            m_redMayCome.get_future().wait();
            response.set_content(SolidPicture(kRed), "image/png");
        });
    }
    CString Url(const char* path) { return FromUtf8(m_server.Url(path)); }
    PictureSlot::Handler Note() {
        return [this](const CString& file) { m_arrivals.push_back(!file.IsEmpty()); };
    }
    bool WaitFor(size_t count) {
        return Standin::PumpUntil([&] { return m_arrivals.size() == count; });
    }

    // Stands before the server so that it is destroyed after it, since a handler of the server
    // waits on it.
    std::promise<void> m_redMayCome;
    HttpServer m_server;
    const CComPtr<IYWWnd> m_window = Show(kLayout, {100, 100});
    std::vector<bool> m_arrivals;
};

TEST_F(PictureSlotTest, ShowsThePictureOrItsFallbackInEveryKindOfElement) {
    for (const wchar_t* name : {L"picture", L"button", L"frame"}) {
        SCOPED_TRACE(ToUtf8(name));
        PictureSlot slot;
        m_arrivals.clear();
        // An empty address and a missing picture both count as failures, and the first note is not
        // lost when the same slot loads again.
        slot.Load(Find(name), L"", Note());
        slot.Load(Find(name), Url("/missing"), Note());
        ASSERT_TRUE(WaitFor(2));
        EXPECT_EQ(PixelAt(CenterOf(name)), kGrey);
        // The failed first address is not noted by itself; one note comes for the pair, and it is
        // a success.
        slot.Load(Find(name), Url("/missing-too"), Url("/green"), Note());
        ASSERT_TRUE(WaitFor(3));
        EXPECT_EQ(m_arrivals, (std::vector{false, false, true}));
        EXPECT_EQ(PixelAt(CenterOf(name)), kGreen);
    }
}

TEST_F(PictureSlotTest, OnlyTheLatestWishCounts) {
    PictureSlot overtaken, cancelled, waiting;
    overtaken.Load(Find(L"picture"), Url("/slow-red"), Note());
    cancelled.Load(Find(L"button"), Url("/slow-red"), Note());
    // This slot dies at the end of the statement, and its load with it: no note, no picture.
    PictureSlot().Load(Find(L"frame"), Url("/slow-red"), Note());
    // Without an element there is nothing to draw on, but the handler is still told.
    waiting.Load(nullptr, Url("/slow-red"), Note());
    overtaken.Load(Find(L"picture"), Url("/green"), Note());
    cancelled.Cancel();
    // The first note is the green picture's, as red is still held back. Once red may come, only
    // the waiting slot adds a note, which makes two.
    EXPECT_TRUE(WaitFor(1));
    m_redMayCome.set_value();
    EXPECT_TRUE(WaitFor(2));
    EXPECT_EQ(PixelAt(CenterOf(L"picture")), kGreen);
    EXPECT_EQ(PixelAt(CenterOf(L"button")), kGrey);
    EXPECT_EQ(PixelAt(CenterOf(L"frame")), kGrey);
}

}  // namespace
