/// The leak checker leaves out what the libraries for fonts, scripts and messages keep until the process ends, and says
/// nothing of it.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\nleak:libjavascriptcoregtk\nleak:libdbus";
}

extern "C" const char* __lsan_default_options()
{
    return "print_suppressions=0";
}

/// Libraries stay loaded: what a closed one has left would be nobody's, and reported without a name.
extern "C" int dlclose(void*)
{
    return 0;
}
