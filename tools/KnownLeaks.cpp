/// The leak checker leaves out what the libraries for fonts, scripts and messages keep until the process ends.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\nleak:libjavascriptcoregtk\nleak:libdbus";
}
