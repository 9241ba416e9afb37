/*
 * Opens pictures by their written paths and checks sizes, pixels and the list of what was missing.
 * A missing resource with a prefix gets a placeholder and is listed, while a plain path without a
 * usable file gives an empty picture.
 */
#include "Client/Corva/Corva.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Resources.h"
#include "Host/Examples/DataFolder.h"
#include "Windows/Files.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

TEST(Resources, LeadToTheirFilesHoweverTheyAreWritten) {
    // Prefix, slashes, case and extension differ, yet all five lead to a drawing of 64 x 28.
    for (const wchar_t* path :
         {L"platformres:ctrlbar_btn\\PlayerBtn_normal.svg", L"platformres:ctrlbar_btn\\\\PlayerBtn_normal.svg",
          L"PlatformRes:/ctrlbar_btn//playerbtn_NORMAL.svg", L"sysres:ctrlbar_btn/PlayerBtn_normal.png",
          L"@reelboxpluginres:ctrlbar_btn\\PlayerBtn_normal.gft"})
        EXPECT_EQ(OpenPicture(path)->GetSize(), (SIZE{64, 28})) << path;
    EXPECT_TRUE(GetMissingResources().empty());
}

TEST(Resources, MissingOnesHaveASizeAndAreToldOnce) {
    int lines = 0;
    Standin::SetLogReader([&](const std::wstring&) { ++lines; });
    for (const wchar_t* path :
         {L"platformres:no\\such.svg", L"platformres:ctrlbar_btn\\..\\..\\..\\CMakeLists.txt", L"platformres:"}) {
        const auto placeholder = OpenPicture(path);
        EXPECT_EQ(placeholder->GetSize(), (SIZE{24, 24})) << path;
        // The pixel in the middle, whose alpha of 153 is 60% of 255.
        EXPECT_EQ(placeholder->GetPixels({24, 24}).pixels[12 * 24 + 12] >> 24, 153u) << path;
        OpenPicture(path);
    }
    // The reader holds a reference to lines, so it must go before the test returns.
    Standin::SetLogReader(nullptr);
    EXPECT_EQ(lines, 3);
    // Names are listed without their prefix, in lower case and with forward slashes, and the ..
    // parts are left standing.
    EXPECT_EQ(GetMissingResources(), (std::vector<std::wstring>{L"", L"ctrlbar_btn/../../../cmakelists.txt", L"no/such.svg"}));
}

TEST(Resources, MissingFilesDrawNothing) {
    for (const wchar_t* path : {L"", L"/no/such.png", L"/"}) {
        EXPECT_EQ(OpenPicture(path)->GetSize(), SIZE{}) << path;
        EXPECT_TRUE(OpenPicture(path)->GetPixels({10, 10}).pixels.empty()) << path;
    }
}

TEST(Resources, ADownloadedFileIsNeverADrawing) {
    const DataFolder folder;
    const CString file = GetAppDataPath() + L"cover.svg";
    // A well-formed drawing of 20 x 10, so its content is no reason for the empty result. The
    // temporary stream closes the file before it is opened below.
    ASSERT_TRUE(std::ofstream(NativePath(file)) << R"(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10"/>)");
    EXPECT_EQ(OpenPicture(file)->GetSize(), SIZE{});
    EXPECT_TRUE(OpenPicture(file)->GetPixels({20, 10}).pixels.empty());
}

TEST(Resources, DrawingsAreSharpInEverySize) {
    const auto drawing = OpenPicture(L"platformres:ctrlbar_btn\\volume_slider\\bg.svg");
    const Picture& wide = drawing->GetPixels({280, 10});
    ASSERT_EQ(wide.width, 280);
    ASSERT_EQ(wide.height, 10);
    // Row 5 of a picture 280 wide. The bar covers 120 to 159 and has no blended column beside it.
    const uint32_t* middle = &wide.pixels[5 * 280];
    EXPECT_EQ(middle[119], 0u);
    EXPECT_EQ(middle[120], middle[159]);
    EXPECT_NE(middle[120], 0u);
    EXPECT_EQ(middle[160], 0u);
}

}  // namespace
