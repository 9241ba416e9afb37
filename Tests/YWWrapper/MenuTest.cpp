#include "Src/YWWrapper/QJYWMenuEx.h"
#include "Tests/Desktop.h"

namespace {

class MenuWrapperTest : public DesktopTest {
protected:
    // What the user does while the menu is open.
    CString Choose(std::function<void()> act) {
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
                  Press(VK_ESCAPE);
              }),
              L"");
}

}  // namespace
