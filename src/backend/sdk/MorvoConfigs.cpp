#include "backend/sdk/MorvoConfigs.h"

#include <mutex>

namespace
{
std::mutex lock;
MorvoConfigs configs;
}

MorvoConfigs MorvoConfigs::Current()
{
    std::scoped_lock guard(lock);
    return configs;
}

void MorvoConfigs::Change(const std::function<void(MorvoConfigs&)>& change)
{
    std::scoped_lock guard(lock);
    change(configs);
}
