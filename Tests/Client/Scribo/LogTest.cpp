/*
 * Checks that each log entry reaches the reader as one line with its level and source position.
 */
#include "Client/Scribo/Log.h"

#include "Client/Fundus/Assert.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

TEST(Log, AnEntryIsOneLineWithItsPlace) {
    std::vector<std::string> lines;
    Standin::SetLogReader([&](const std::wstring& line) { lines.push_back(ToUtf8(line)); });
    // Holds the number of the line that follows, so the LogInfo call must stay directly below.
    const std::string line = std::to_string(__LINE__ + 1);
    LogInfo(L"[{}] plays {}", L"片名", 3);
    // The carriage return and the line feed each become a space, so the text cannot start an entry
    // of its own.
    LogError(L"a page sent %s", L"x\r\n00:00:00.000 error forged");
    QK_FAIL(L"count > 0");
    Standin::SetLogReader(nullptr);
    LogInfo(L"nobody reads");
    EXPECT_THAT(lines,
                ElementsAre(EndsWith(" info LogTest.cpp:" + line + " [片名] plays 3"),
                            EndsWith(" a page sent x  00:00:00.000 error forged"), HasSubstr("count > 0 does not hold at ")));
}

}  // namespace
