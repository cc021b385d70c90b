/*
 * Reads the kernel's page counts for this process and turns them into bytes; if they can't be
 * read, all stay zero.
 */
#include "engine/platform/MemoryUse.h"

#include <fstream>
#include <unistd.h>

MemoryUse MemoryUse::Now()
{
    std::int64_t size = 0, resident = 0, shared = 0, code = 0, libraries = 0, data = 0;
    std::ifstream("/proc/self/statm") >> size >> resident >> shared >> code >> libraries >> data;
    const std::int64_t page = sysconf(_SC_PAGESIZE);
    return {.used = (resident - shared) * page, .reserved = data * page, .total = resident * page};
}
