#include <gtest/gtest.h>
#include <unistd.h>

/// The leak checker leaves out what the libraries for fonts and scripts keep until the process ends.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\nleak:libjavascriptcoregtk";
}

int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);
    const std::filesystem::path notThePlayers =
        std::filesystem::temp_directory_path() / fmt::format("fenwoble-tests-{}", getpid());
    setenv("XDG_DATA_HOME", notThePlayers.c_str(), true);
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(notThePlayers);
    return result;
}
