#include "Client/Answers.h"
#include "Client/Keyway/Control.h"
#include "Tests/PlayerTest.h"

namespace {

TEST_F(PlayerTest, TellsTheStatisticsHowLongALoggedInUserWatches) {
    constexpr uint32_t kFiveMinutes = 300'000;
    const auto records = [] {
        std::vector<std::wstring> items = Standin::TakeRecords(L"ReportItem");
        std::erase_if(items, [](const std::wstring& item) { return !item.starts_with(L"9|vid=a0012&"); });
        return items.size();
    };
    Standin::LogIn({.vuid = L"u1"});
    Play(L"zelvan://sso/vid=a0012");
    Advance(kFiveMinutes);
    EXPECT_EQ(records(), 1u);
    m_client.model->Close();
    Advance(kFiveMinutes);
    EXPECT_EQ(records(), 0u);
}

}  // namespace
