#include <gtest/gtest.h>

/// The leak checker leaves out what the libraries for fonts and scripts keep until the process ends.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\nleak:libjavascriptcoregtk";
}

int main(int count, char** arguments)
{
    testing::InitGoogleTest(&count, arguments);
    return RUN_ALL_TESTS();
}
