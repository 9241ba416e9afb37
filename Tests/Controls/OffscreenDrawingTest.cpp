/*
 * Writes files to the temporary folder and loads them: a real picture keeps its size, while an SVG
 * named .png, a removed file, a folder and an empty path yield no bitmap.
 */
#include "Src/Controls/OffscreenDrawing.h"

#include "Tests/SolidPicture.h"

#include <filesystem>
#include <fstream>

TEST(OffscreenDrawing, PictureFilesAreLoadedByTheirContent) {
    const std::filesystem::path file = std::filesystem::path(testing::TempDir()) / "drawing.png";
    // The temporary stream closes at the end of the statement, before the file is loaded.
    std::ofstream(file) << SolidPicture(0xFF00FF00, {40, 20});
    const std::shared_ptr<SkiaBitmap> bitmap = LoadPictureFile(file.wstring().c_str()).bitmap;
    ASSERT_TRUE(bitmap);
    EXPECT_EQ(bitmap->GetSize(), (SIZE{40, 20}));

    std::ofstream(file) << R"(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10"/>)";
    EXPECT_FALSE(LoadPictureFile(file.wstring().c_str()).bitmap);
    std::filesystem::remove(file);
    for (const std::wstring& path : {file.wstring(), file.parent_path().wstring(), std::wstring()})
        EXPECT_FALSE(LoadPictureFile(path.c_str()).bitmap);
}
