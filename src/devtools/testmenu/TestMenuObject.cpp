/*
 * Runs an entry's action after logging its name, or logs an error without one.
 */
#include "devtools/testmenu/TestMenuObject.h"

#include "engine/core/Log.h"

void TestMenuObject::ExecuteTest() const
{
    if (!IsExecutableTest())
        return Log::Error("TestMenuObject {} is not executable.", Name());
    Log::Warning("Invoking test code named: {}.", Name());
    _testAction();
}
