#include <cstdio>
#include <filesystem>

#include <gmock/gmock.h>

// Every test needs a process of its own, since the stand-ins keep what they were told until theirs ends. ./test sees to that;
// who runs this program directly names one test with --gtest_filter.
int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    // Tests run side by side, so each process has a folder of its own for temporary files.
    std::string folder = std::filesystem::temp_directory_path() / "orvion-tests-XXXXXX";
    if (!mkdtemp(folder.data())) return std::perror(folder.c_str()), EXIT_FAILURE;
    setenv("TMPDIR", folder.c_str(), 1);
    const int result = RUN_ALL_TESTS();
    std::error_code error;
    std::filesystem::remove_all(folder, error);
    return result;
}
