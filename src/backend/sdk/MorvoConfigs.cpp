#include "backend/sdk/MorvoConfigs.h"

#include <mutex>

namespace
{
std::mutex settingsLock;
MorvoConfigs configs;
}

MorvoConfigs MorvoConfigs::Current()
{
    std::scoped_lock guard(settingsLock);
    return configs;
}

void MorvoConfigs::Change(const std::function<void(MorvoConfigs&)>& change)
{
    std::scoped_lock guard(settingsLock);
    change(configs);
}
