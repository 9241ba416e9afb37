// The rules that every popup of the bars gets from its row.
#include "Src/Orvion/CtrlBar/BarPopups.h"

#include "Src/YWWrapper/QJYWWindow.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

namespace {

// clang-format off
constexpr ElementLayout kBar{
    .kind = Kind::Popup, .size = {400, 40}, .children = {
        {.kind = Kind::Button, .name = L"share", .position = {0, 0}, .size = {40, 40}},
        {.kind = Kind::Button, .name = L"format", .position = {200, 0}, .size = {40, 40}},
    }};
constexpr ElementLayout kSharePopup{.kind = Kind::Popup, .name = L"sharePopup", .size = {100, 80}};
constexpr ElementLayout kFormatPopup{.kind = Kind::Popup, .name = L"formatPopup", .size = {100, 80}};

constexpr BarPopupRow kShareRow{
    .command = CommandId::Share, .side = BarSide::Top, .button = L"share", .hoverMs = 500, .state = nullptr, .report = L"分享"};
constexpr BarPopupRow kFormatRow{
    .command = CommandId::Definition, .button = L"format", .gap = 10, .standsOnProgress = true, .watchedByBar = true,
    .report = L"hover清晰度", .actionId = 177, .topics = {.open = L"Over", .leave = L"Out"}};
// clang-format on

struct Popup final : BarPopup, CQJYWWindow {
    Popup(BarPopups& popups, const BarPopupRow& row, const ElementLayout& itsLayout) : BarPopup(popups, row), layout(itsLayout) {}
    CQJYWWindow* PreparePopup(const BarPopupAnchor&) override {
        return isReady && (m_pWnd || CreateFromLayout(nullptr, layout)) ? this : nullptr;
    }
    void OnAnswer() {
        isReady = true;
        OpenPopupIfStillWanted();
    }
    void Resize(LONG width) {
        SetSize(width, 80);
        PlacePopupAgain();
    }
    const ElementLayout& layout;
    bool isReady = true;
};

class BarPopupsTest : public DesktopTest {
protected:
    BarPopups& WithBars() {
        for (const BarSide side : {BarSide::Top, BarSide::Bottom}) m_popups.SetBar(side, m_bar);
        return m_popups;
    }
    const CComPtr<IYWWnd> m_bar = Show(kBar, {300, 300});
    std::optional<LONG> m_progressTop;
    BarPopups m_popups{ZV_GetMainMediaCtrl(), [this] { return m_progressTop; }};
    Popup m_share{WithBars(), kShareRow, kSharePopup}, m_format{m_popups, kFormatRow, kFormatPopup};
};

TEST_F(BarPopupsTest, OpensBelowAfterThePointerHasRested) {
    Hover(L"share");
    Advance(400);
    Hover(kVideoPoint);
    Advance(1000);
    EXPECT_TRUE(IsAbsent(L"sharePopup"));

    Hover(L"share");
    Advance(500);
    EXPECT_EQ(RectOf(L"sharePopup"), (RECT{270, 340, 370, 420}));
    EXPECT_TRUE(m_popups.KeepsBarShown(BarSide::Top));
    EXPECT_FALSE(m_popups.KeepsBarShown(BarSide::Bottom));
    Hover(L"sharePopup");
    Advance(1000);
    Hover(L"share");
    Advance(1000);
    Hover(kVideoPoint);
    EXPECT_TRUE(IsShown(L"sharePopup"));
    Advance(200);
    EXPECT_FALSE(IsShown(L"sharePopup"));
    EXPECT_THAT(TakeRecords(L"ReportClickExposure"),
                ElementsAre(L"player|player_normalmode|top_ctrl|分享|click|player_normalmode"));
    EXPECT_THAT(TakeRecords(L"SetPopupState"), IsEmpty());
}

TEST_F(BarPopupsTest, OpensAboveAndClosesTheOther) {
    m_popups.Open(CommandId::Share);
    Hover(L"format");
    EXPECT_TRUE(IsShown(L"sharePopup")) << "the pointer may only pass";
    Advance(150);
    EXPECT_FALSE(IsShown(L"sharePopup"));
    EXPECT_EQ(RectOf(L"formatPopup"), (RECT{470, 210, 570, 290}));
    EXPECT_THAT(TakeRecords(L"ReportItem"), ElementsAre(L"2|cmd=190&actionid=177"));
    m_format.Resize(200);
    EXPECT_EQ(RectOf(L"formatPopup").left, 420);
    Hover(kVideoPoint);
    EXPECT_FALSE(m_popups.IsOpen(CommandId::Definition)) << "without waiting for the watch";
    EXPECT_THAT(TakeRecords(L"SetPopupState"), ElementsAre(L"PopWnd|1", L"PopWnd|0"));
}

TEST_F(BarPopupsTest, StaysOnTheScreenWhereverAPagePoints) {
    const RECT screen = Standin::GetDesktopRect();
    for (const wchar_t* rect :
         {L"0,0,20,20", L"1900,1070,1940,1100,5", L"-2147483648,2147483647,2147483647,99999999999", L"a,b,c,"}) {
        SCOPED_TRACE(ToUtf8(rect));
        NotifyHub(L"Over", rect);
        const RECT popup = RectOf(L"formatPopup");
        EXPECT_TRUE(popup.left >= 0 && popup.top >= 0 && popup.right <= screen.right && popup.bottom <= screen.bottom);
        Hover(kVideoPoint);
        NotifyHub(L"Out");
        EXPECT_FALSE(IsShown(L"formatPopup"));
    }
}

TEST_F(BarPopupsTest, StandsOnTheHighQualityPagesSeekSliderOnceThatIsKnown) {
    Standin::SetAnswer(L"UseHighQualityPlayer", true);
    m_popups.OpenAt(CommandId::Definition, {500, 600, 540, 640});
    EXPECT_EQ(RectOf(L"formatPopup").bottom, 590);
    for (const std::optional<LONG> told : {std::optional<LONG>(550), std::optional<LONG>()}) {
        m_progressTop = told;
        NotifyHub(L"PlayerProgressReady");
        EXPECT_EQ(RectOf(L"formatPopup").bottom, 550);
    }
}

TEST_F(BarPopupsTest, APopupMayComeLateAndEndItsWindowItself) {
    for (const bool stays : {false, true}) {
        m_format.isReady = false;
        Hover(L"format");
        if (!stays) Hover(kVideoPoint);
        m_format.OnAnswer();
        EXPECT_EQ(m_popups.IsOpen(CommandId::Definition), stays);
    }
    m_format.DestroyWindow();
    Advance(200);
    EXPECT_FALSE(m_popups.KeepsBarShown(BarSide::Bottom));
}

TEST_F(BarPopupsTest, EverythingGoesWithThePlayer) {
    struct Bubble final : BarCompanion {
        using BarCompanion::BarCompanion;
        bool KeepsBarShown(BarSide) const override { return shown; }
        void OnBarPopupOpened() override { shown = false; }
        void OnBarPopupsHidden(BarSide) override { shown = false; }
        bool shown = true;
    } bubble(m_popups);
    EXPECT_TRUE(m_popups.KeepsBarShown(BarSide::Bottom));
    Hover(L"format");
    EXPECT_FALSE(std::exchange(bubble.shown, true));
    m_popups.SetOnScreen(false);
    NotifyHub(L"Over", L"500,600,540,640");
    EXPECT_FALSE(IsShown(L"formatPopup"));
    EXPECT_FALSE(bubble.shown);
}

}  // namespace
