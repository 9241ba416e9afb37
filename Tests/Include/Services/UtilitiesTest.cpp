#include "Src/Include/Services/ClientConstants.h"
#include "Src/Include/Services/Configuration.h"
#include "Src/Include/Services/CubicBezier.h"
#include "Src/Include/Services/PathUtils.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Src/Include/Services/SystemVersion.h"
#include "Windows/Files.h"
#include "Windows/Process.h"
#include "Windows/Standin.h"
#include "Windows/Version.h"

#include <gtest/gtest.h>

namespace {

TEST(Utilities, PathsHaveSingleBackslashes) {
    // Each row holds the path, its normal form, and that form with a closing backslash. The double
    // backslash that opens a network path is reduced as well, and an empty path becomes a single
    // backslash.
    const std::tuple<const wchar_t*, const wchar_t*, const wchar_t*> cases[] = {
        {L"C:/a\\\\b///c\\\\\\\\d", L"C:\\a\\b\\c\\d", L"C:\\a\\b\\c\\d\\"},
        {L"\\\\server\\share\\", L"\\server\\share\\", L"\\server\\share\\"},
        {L"", L"", L"\\"},
    };
    for (const auto& [path, normal, folder] : cases) {
        CString text = path;
        NormalizePathSeparators(text);
        EXPECT_EQ(text, normal);
        AppendBackslash(text);
        EXPECT_EQ(text, folder);
    }
}

TEST(Utilities, ASystemThatHidesItsVersionIsKnownByItsKernelFile) {
    const std::wstring kernel = GetSystemDirectoryW() + L"\\ntoskrnl.exe";
    Standin::SetWindowsVersion(0, 0, 0);
    EXPECT_FALSE(IsVistaOrLater()) << "the file has no version";
    // The high word is the major version and the low word the minor one: 0x00050002 is 5.2, below
    // Vista's 6.0, and 0x00060001 is 6.1.
    Standin::SetFileVersion(kernel, 0x00050002, 0x0ECE0000);
    EXPECT_FALSE(IsVistaOrLater());
    Standin::SetFileVersion(kernel, 0x00060001, 0x1DB10000);
    EXPECT_TRUE(IsVistaOrLater());
    // The file still says 6.1, so a false answer proves that it is not consulted when the system
    // gives a version.
    Standin::SetWindowsVersion(5, 1, 2600);
    EXPECT_FALSE(IsVistaOrLater()) << "what the system tells counts first";
}

TEST(Utilities, TheUserCanAddToWhatIsDeliveredButNotOverwriteIt) {
    Standin::SetAnswer(L"Delivered/Deployment/WebDomain", L"delivered");
    Standin::SetAnswer(L"Delivered/AD/showAdIcon", 1);
    WriteConfigString(L"Deployment", L"WebDomain", L"own");
    WriteConfigInt(L"AD", L"showAdIcon", 0);
    WriteConfigInt(L"Common", L"UseOldReport", 1);
    EXPECT_EQ(GetDeploymentText(L"WebDomain"), L"delivered");
    // The user's 0 does not turn off a delivered 1, and a 1 from the user alone is enough, as the
    // next line shows. For texts the delivered one wins.
    EXPECT_TRUE(IsOnInEitherStore(L"AD", L"showAdIcon"));
    EXPECT_TRUE(IsOnInEitherStore(L"Common", L"UseOldReport"));
}

TEST(Utilities, TimingCurvesGoThroughTheirPoints) {
    struct Case {
        CubicBezier curve;
        double x, y;
    };
    // Outside 0 to 1 a curve goes on along its tangent. The first one starts with slope 1 / 0.19,
    // so -0.5 gives -0.5 / 0.19, and it ends level, so 1.5 gives 1. Where the first control point
    // lies on the start, the slope comes from the second: with 0, 0, 1, 1 it is 1, and -1 gives
    // -1.
    const Case cases[] = {
        {{0.19, 1, 0.22, 1}, -0.5, -0.5 / 0.19},
        {{0.19, 1, 0.22, 1}, 0, 0},
        {{0.19, 1, 0.22, 1}, 1, 1},
        {{0.19, 1, 0.22, 1}, 1.5, 1},
        {{0, 0, 1, 1}, 0.3, 0.3},
        {{0, 0, 1, 1}, -1, -1},
        {{0, 0, 1, 1}, 1.5, 1.5},
        {{0, 0, 0, 0}, 1.5, 1.5},
        {{0.42, 0, 0.58, 1}, 0.5, 0.5},
        {{0.25, 0.1, 0.25, 1}, 0.5, 0.802403},
        {{1, 0, 0, 1}, 0.5, 0.5},  // upright in the middle
    };
    for (const auto& [curve, x, y] : cases) EXPECT_NEAR(curve.Solve(x), y, 1e-5) << x;
    // The tolerance of 0.5 accepts anything from 0 to 1; what counts is that the search returns,
    // and with a number.
    EXPECT_NEAR(CubicBezier(1e9, 0, -1e9, 1).Solve(0.3), 0.5, 0.5) << "a wild curve still ends";
}

// Where another module looks for the table, or puts its own.
void** MapAddressOfTable() {
    const std::wstring name = L"{3E180BF6-4481-45EA-8E17-CEDCB6414907}_" + std::to_wstring(GetCurrentProcessId());
    // If a mapping of this name exists, the call opens it, so it does not matter who came first.
    // The view stays mapped because the caller reads and writes through the returned pointer.
    const HANDLE mapping = CreateFileMappingW(INVALID_HANDLE_VALUE, nullptr, PAGE_READWRITE, 0, sizeof(void*), name.c_str());
    return static_cast<void**>(MapViewOfFile(mapping, FILE_MAP_ALL_ACCESS, 0, 0, sizeof(void*)));
}

TEST(Utilities, AllModulesShareOneTableOfObjects) {
    void** const places = GetProcessObjectRegistry();
    ASSERT_NE(places, nullptr);
    void** const published = MapAddressOfTable();
    EXPECT_EQ(*published, places) << "a later module finds ours";

    // This array lives only as long as the test, so the real table is published again afterwards.
    void* ofAnotherModule[4]{};
    *published = ofAnotherModule;
    EXPECT_EQ(GetProcessObjectRegistry(), ofAnotherModule) << "and we find that of an earlier one";
    *published = places;
}

TEST(Utilities, TheClientsNamesAreKnown) {
    EXPECT_EQ(kTaskbarCreatedMessage, RegisterWindowMessageW(L"TaskbarCreated"));
    EXPECT_NE(kTaskbarCreatedMessage, kFullScreenMessage);
    EXPECT_STREQ(GetPlayerSettingPanelTitle(3), L"亮度");
    for (const int unknown : {5, -1}) EXPECT_STREQ(GetPlayerSettingPanelTitle(unknown), L"");
}

}  // namespace
