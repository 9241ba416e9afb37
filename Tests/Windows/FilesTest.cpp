/*
 * Runs the Windows file functions against a real folder on the disk of the host. PathOf builds the
 * Windows paths, while Put and ContentOf write and read through standard streams, independent of
 * the functions under test. The fixture makes the folder before each test and removes it with its
 * contents afterwards. Further tests cover settings files, the folders of the user and libraries
 * that exist only by registration.
 */
#include "Windows/Files.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <gtest/gtest.h>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

class FilesTest : public testing::Test {
protected:
    FilesTest() { fs::create_directories(m_folder); }
    ~FilesTest() override { fs::remove_all(m_folder); }

    // Joins with two backslashes, so the tests also cover doubled separators.
    CString PathOf(const wchar_t* name) { return CString(FromUtf8(m_folder.native()).c_str()) + L"\\\\" + name; }
    CString Put(const wchar_t* name, const char* content) {
        std::ofstream(NativePath(PathOf(name))) << content;
        return PathOf(name);
    }
    static std::string ContentOf(const wchar_t* path) {
        std::ifstream file(NativePath(path));
        return {std::istreambuf_iterator(file), {}};
    }

private:
    fs::path m_folder = fs::temp_directory_path() / "files";
};

TEST_F(FilesTest, WritesMovesAndCopies) {
    const CString path = PathOf(L"片.part"), target = PathOf(L"片.jpg");
    HANDLE file = CreateFileW(path, GENERIC_WRITE, 0, nullptr, CREATE_ALWAYS, 0);
    DWORD written = 0;
    EXPECT_TRUE(WriteFile(file, "first try", 9, &written));
    EXPECT_EQ(written, 9u);
    // Without the cut at position 0 the shorter text would leave a rest behind it: "secondtry".
    EXPECT_TRUE(SetFilePointerEx(file, 0, nullptr, FILE_BEGIN));
    EXPECT_TRUE(SetEndOfFile(file));
    EXPECT_TRUE(WriteFile(file, "second", 6, &written));
    EXPECT_TRUE(CloseHandle(file));
    EXPECT_FALSE(CloseHandle(file));
    EXPECT_FALSE(WriteFile(file, "late", 4, &written));

    // OPEN_ALWAYS keeps the six bytes, so the mark written at position 6 lands behind them.
    file = CreateFileW(path, GENERIC_WRITE, 0, nullptr, OPEN_ALWAYS, 0);
    EXPECT_TRUE(SetFilePointerEx(file, 6, nullptr, FILE_BEGIN));
    EXPECT_TRUE(WriteFile(file, "!", 1, &written));
    CloseHandle(file);
    EXPECT_EQ(ContentOf(path), "second!");

    Put(L"片.jpg", "old");
    EXPECT_FALSE(MoveFileExW(path, target, 0));
    EXPECT_TRUE(MoveFileExW(path, target, MOVEFILE_REPLACE_EXISTING));
    EXPECT_EQ(GetFileAttributesW(path), INVALID_FILE_ATTRIBUTES);
    // The source has moved away; the failed copy must leave the target as it is.
    EXPECT_FALSE(CopyFileW(path, target, FALSE));
    EXPECT_EQ(ContentOf(target), "second!");
    EXPECT_TRUE(CopyFileW(target, path, TRUE));
    EXPECT_FALSE(CopyFileW(target, path, TRUE));
    EXPECT_TRUE(DeleteFileW(path));
    EXPECT_FALSE(DeleteFileW(path));
    EXPECT_EQ(GetFileAttributesW(PathOf(L"")), FILE_ATTRIBUTE_DIRECTORY);
    EXPECT_EQ(CreateFileW(PathOf(L"none\\a"), GENERIC_WRITE, 0, nullptr, CREATE_ALWAYS, 0), INVALID_HANDLE_VALUE);
}

TEST_F(FilesTest, NoticesAFullDisk) {
    const HANDLE full = CreateFileW(L"\\dev\\full", GENERIC_WRITE, 0, nullptr, OPEN_ALWAYS, 0);
    // Starts at 1 to show that a failed write sets the count to 0.
    DWORD written = 1;
    EXPECT_FALSE(WriteFile(full, "x", 1, &written));
    EXPECT_EQ(written, 0u);
    EXPECT_EQ(GetLastError(), static_cast<DWORD>(ENOSPC));
    CloseHandle(full);
}

TEST_F(FilesTest, ReadsNumbersFromSettings) {
    const CString file =
        Put(L"user.ini",
            "a=9\n[Other]\nTime=1\n[ PlayerCover ]\n[playercover]\r\n ThresholdTIME = 600 \r\nBad=x\nLess=-2\n[Last]\nNew=3");
    // 7 is the default and no value in the file, so it shows that no number was found. Time and
    // New stand in other sections, and the x of Bad is no number.
    const std::tuple<const wchar_t*, const wchar_t*, int> cases[] = {
        {L"PlayerCover", L"ThresholdTime", 600},
        {L"PlayerCover", L"Less", -2},
        {L"PlayerCover", L"Bad", 7},
        {L"PlayerCover", L"Time", 7},
        {L"PlayerCover", L"New", 7},
        {L"None", L"a", 7},
    };
    // The function returns a UINT, in which -2 wraps around; the cast brings it back.
    for (const auto& [section, key, expected] : cases)
        EXPECT_EQ(static_cast<int>(GetPrivateProfileIntW(section, key, 7, file)), expected) << ToUtf8(key);
    EXPECT_EQ(GetPrivateProfileIntW(L"a", L"b", 7, PathOf(L"none.ini")), 7u);
}

TEST_F(FilesTest, FindsTheUsersFolders) {
    // Both variables point into the test folder, so the real folders of the user stay out of it.
    setenv("HOME", NativePath(PathOf(L"home")).c_str(), 1);
    setenv("XDG_CONFIG_HOME", NativePath(PathOf(L"")).c_str(), 1);
    Put(L"user-dirs.dirs", "# mine\nXDG_PICTURES_DIR=\"$HOME/Bilder\"\n");
    wchar_t path[MAX_PATH];
    // The file user-dirs.dirs names no desktop, so the path falls back to Desktop below HOME, and
    // without CSIDL_FLAG_CREATE the folder is not made.
    EXPECT_EQ(SHGetFolderPathW(nullptr, CSIDL_DESKTOPDIRECTORY, nullptr, 0, path), S_OK);
    EXPECT_TRUE(std::wstring_view(path).ends_with(L"\\home\\Desktop")) << path;
    EXPECT_EQ(GetFileAttributesW(path), INVALID_FILE_ATTRIBUTES);
    EXPECT_EQ(SHGetFolderPathW(nullptr, CSIDL_MYPICTURES | CSIDL_FLAG_CREATE, nullptr, 0, path), S_OK);
    EXPECT_TRUE(std::wstring_view(path).ends_with(L"\\home\\Bilder")) << path;
    EXPECT_EQ(GetFileAttributesW(path), FILE_ATTRIBUTE_DIRECTORY);
}

TEST_F(FilesTest, ARegisteredLibraryIsAFileInTheProgramFolder) {
    Standin::SetProgramPath(L"C:\\Client\\client.exe");
    Standin::RegisterModule(L"Larder.dll", {}, {});
    // Nothing lies on the disk here: the answer comes from the registered name, whatever its case.
    EXPECT_EQ(GetFileAttributesW(L"C:\\Client\\\\larder.dll"), FILE_ATTRIBUTE_NORMAL);
    EXPECT_EQ(GetFileAttributesW(L"C:\\Elsewhere\\Larder.dll"), INVALID_FILE_ATTRIBUTES);
    Standin::UnregisterModule(L"Larder.dll");
    EXPECT_EQ(GetFileAttributesW(L"C:\\Client\\Larder.dll"), INVALID_FILE_ATTRIBUTES);
}

}  // namespace
