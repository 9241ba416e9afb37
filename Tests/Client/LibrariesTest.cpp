/*
 * Checks three separate helpers: the host test for web addresses, the writing of profile files and
 * the length query for local media. The last two work on a real file at one shared temporary path,
 * which each test deletes at its end.
 */
#include "Client/Corva/PlayerSdk.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/Control.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Files.h"
#include "Windows/Standin.h"

#include <gtest/gtest.h>

namespace {

CString MakeTemporaryPath() {
    return FromUtf8(testing::TempDir() + "library");
}

TEST(WhiteListTest, OnlyTheHostCounts) {
    EXPECT_FALSE(business::CheckURLIsInWhiteList(L"https://video.example/")) << "the list starts empty";
    // The empty entry between the commas must not match every host, and the capital in the last
    // entry must not matter.
    Standin::SetAnswer(L"UrlWhiteList", L"video.example,,Pay.example");
    for (const wchar_t* url : {L"https://video.example", L"HTTP://A.VIDEO.example:8080/x?y", L"https://pay.example#a"})
        EXPECT_TRUE(business::CheckURLIsInWhiteList(url)) << ToUtf8(url);
    // Here the listed name is only the tail of a longer word, the front of another domain, or
    // outside the host: in the path, the query or before an @. A listed host under ftp is refused
    // as well.
    for (const wchar_t* url : {L"https://evilvideo.example/", L"https://video.example.evil/", L"https://evil/.video.example",
                               L"https://video.example@evil/", L"https://video.example:1@evil/", L"https://evil\\.video.example/",
                               L"https://evil?.video.example", L"ftp://video.example/", L"https://", L""})
        EXPECT_FALSE(business::CheckURLIsInWhiteList(url)) << ToUtf8(url);
}

TEST(ProfileTest, AWrittenValueReplacesOnlyItsOwnLine) {
    const CString file = MakeTemporaryPath();
    base::WriteFileToString(file, "; note\n[a]\nx=1\ny=2\n[b]\nx=3\n");
    WritePrivateProfileStringW(L"A", L"X", L"7", file);
    WritePrivateProfileStringW(L"c", L"z", L"8", file);
    // Section and key are found regardless of case, and the line takes the caller's spelling. The
    // x in [b] stays, and a missing section is added at the end.
    EXPECT_EQ(ReadWholeFile(file), "; note\n[a]\nX=7\ny=2\n[b]\nx=3\n[c]\nz=8\n");
    DeleteFileW(file);
}

TEST(PlayerSdkTest, TellsTheLengthOfAFileThatIsThere) {
    const CString file = MakeTemporaryPath();
    std::atomic<int64_t> length = 0;
    const auto ask = [&] {
        // An absent length becomes -1, distinct from the initial 0.
        return GetPlayerSdkService()->BeginGetMediaInfo(file, {}, [&](std::optional<int64_t> ms) { length = ms.value_or(-1); });
    };
    EXPECT_TRUE(FAILED(ask()));
    base::WriteFileToString(file, "film");
    Standin::AddVideo({.vid = file.Str(), .duration = 42});
    ASSERT_EQ(ask(), S_OK);
    // The duration is set in seconds and reported in milliseconds, and the answer comes only while
    // messages are pumped.
    EXPECT_TRUE(Standin::PumpUntil([&] { return length == 42'000; }));
    DeleteFileW(file);
}

}  // namespace
