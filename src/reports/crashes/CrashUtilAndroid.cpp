/*
 * Ends or freezes the process on purpose: by a write through a null pointer, by exceptions that
 * leave a thread, or by a sleep without end.
 */
#include "reports/crashes/CrashUtilAndroid.h"

#include "engine/core/Log.h"

#include <thread>
#include <vector>

// The game catches what is thrown in its frames. Nobody does on another thread.

void CrashUtilAndroid::InvokeNativeNullDereference()
{
    // The pointer itself is volatile too, so the compiler can't foresee the null and drop the
    // write.
    volatile int* volatile nowhere = nullptr;
    *nowhere = 0;
}

void CrashUtilAndroid::InvokeNativeException()
{
    // An exception that leaves a thread's function calls std::terminate, so join doesn't come
    // back.
    std::thread([] { throw std::runtime_error("This is a native test exception."); }).join();
}

void CrashUtilAndroid::InvokePlatformOutOfBounds()
{
    std::thread([] { std::vector<int>().at(0) = 0; }).join();
}

void CrashUtilAndroid::InvokePlatformANR()
{
    Log::Warning("Triggering a report that the game does not respond can take more than 30 seconds.");
    InfiniteLoop();
}

void CrashUtilAndroid::InfiniteLoop()
{
    while (true)
        std::this_thread::sleep_for(std::chrono::seconds(1));
}
