/*
 * Declares static functions that each return their list of TestMenuObject entries by value, so a
 * caller owns its copy.
 */
#pragma once

#include "devtools/testmenu/TestMenuObject.h"

#include <vector>

/// What the test menus list.
class TestMenuObjectsFactory
{
public:
    using Entries = std::vector<TestMenuObject>;

    static Entries MainTestMenuObjects();
    static Entries ParameterObjects();
    static Entries CrashTestMenuObjects();
    static Entries LocalizationTestMenuObjects();
};
