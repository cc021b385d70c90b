#include <gtest/gtest.h>
#include <unistd.h>

int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);

    // Process numbers come round again: no test may find the town that a killed one has left, nor the player's own.
    std::string ownFolder = std::filesystem::temp_directory_path() / "fenwoble-tests-XXXXXX";
    if (!mkdtemp(ownFolder.data()))
        return std::perror(ownFolder.c_str()), EXIT_FAILURE;
    setenv("TMPDIR", ownFolder.c_str(), true);
    setenv("XDG_DATA_HOME", (ownFolder + "/data").c_str(), true);

    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(ownFolder, ignored);
    return result;
}
