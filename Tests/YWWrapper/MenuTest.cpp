/*
 * Opens popup menus through the wrapper and checks the name that comes back for a choice, for a
 * submenu's item and for a cancelled menu. TrackPopupMenu returns only when the menu has closed,
 * so the user's actions are posted beforehand and run while it waits.
 */
#include "Src/YWWrapper/QJYWMenuEx.h"
#include "Tests/Desktop.h"

namespace {

class MenuWrapperTest : public DesktopTest {
protected:
    // What the user does while the menu is open.
    CString Choose(std::function<void()> act) {
        // The submenu is declared first and so destroyed last, after the menu that was given its
        // address.
        CQJYWMenuEx speeds(nullptr), menu(nullptr, 150);
        speeds.AppendItem({.name = L"1.0", .checked = true});
        speeds.AppendItem({.name = L"2.0"});
        menu.AppendItem({.name = L"open", .text = L"打开文件"});
        menu.AppendItem({.name = L"share", .text = L"分享", .enabled = false});
        menu.AppendSeparator();
        menu.AppendItem({.name = L"speed", .text = L"倍速"}, &speeds);
        Standin::PostTask(std::move(act));
        return menu.TrackPopupMenu({100, 100});
    }
};

TEST_F(MenuWrapperTest, GivesTheChoice) {
    EXPECT_EQ(Choose([&] { Click(L"open"); }), L"open");
    EXPECT_EQ(Choose([&] {
                  Hover(L"speed");
                  Click(L"2.0");
              }),
              L"2.0");
    EXPECT_EQ(Choose([&] {
                  Click(L"share");
                  // A disabled item neither chooses nor closes, so Escape has to end the menu.
                  Press(VK_ESCAPE);
              }),
              L"");
}

TEST_F(MenuWrapperTest, LeavesNoWindowBehind) {
    const size_t before = Standin::GetWindowOrder().size();
    Choose([&] { Click(L"open"); });
    {
        const CQJYWMenuEx neverShown(nullptr);
    }
    EXPECT_EQ(Standin::GetWindowOrder().size(), before);
}

TEST_F(MenuWrapperTest, EndsWithItsParent) {
    const CComPtr<IYWWnd> player = Show({.kind = Kind::Window, .size = {400, 300}});
    CQJYWMenuEx menu(player);
    menu.AppendItem({.name = L"a name that stands for its text", .text = L""});
    Standin::PostTask([&] {
        // An empty text lets the name show, and the long name widens the menu.
        EXPECT_GT(Width(RectOf(L"a name that stands for its text")), 150);
        player->Destroy();
    });
    EXPECT_EQ(menu.TrackPopupMenu({100, 100}), L"");
}

}  // namespace
