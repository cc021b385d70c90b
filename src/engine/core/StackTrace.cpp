/*
 * Turns return addresses into readable lines, for the current stack or for the latest throw. The
 * second works by defining __cxa_throw itself, which notes the stack per thread before the real
 * one unwinds it.
 */
#include "engine/core/StackTrace.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>
#include <memory>

namespace
{
constexpr int maxDepth = 24;
thread_local void* thrownFrom[maxDepth];
thread_local int thrownDepth = 0;

std::string Describe(void* const* frames, int count, int skip)
{
    std::string text;
    for (int i = skip; i < count; ++i)
    {
        // Frames without a symbol name are left out, and so is the throw function itself.
        Dl_info info{};
        if (!dladdr(frames[i], &info) || !info.dli_sname || std::string_view(info.dli_sname) == "__cxa_throw")
            continue;
        // The demangler allocates with malloc, hence std::free. It returns null for a name it
        // can't read, which is then shown raw.
        std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, nullptr),
                                                    std::free);
        text += fmt::format("    at {}\n", name ? name.get() : info.dli_sname);
    }
    return text;
}
}

std::string CurrentStack()
{
    void* frames[maxDepth];
    return Describe(frames, backtrace(frames, maxDepth), 2);
}

std::string StackOfLastThrow()
{
    return Describe(thrownFrom, thrownDepth, 1);
}

// Stands in front of the runtime's own function, notes the stack and passes the throw on.
extern "C" [[noreturn]] void NoteAndThrow(void* object, void* type, void (*destructor)(void*)) asm("__cxa_throw");
// A bare rethrow doesn't pass here, so the stack of the original throw stays noted.
void NoteAndThrow(void* object, void* type, void (*destructor)(void*))
{
    thrownDepth = backtrace(thrownFrom, maxDepth);
    using Throw = void (*)(void*, void*, void (*)(void*));
    // RTLD_NEXT finds the definition after this one; an ordinary lookup could lead back here and
    // never end.
    static const auto throwOn = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
    throwOn(object, type, destructor);
    __builtin_unreachable();
}
