#include "engine/platform/SystemInfo.h"

#include "engine/core/Files.h"

#include <SDL.h>
#include <charconv>

namespace
{
std::string FirstLine(const char* file)
{
    const std::string text = Files::Read(file, 4096).value_or("");
    return text.substr(0, text.find('\n'));
}

SystemInfo Ask()
{
    SystemInfo info;
    info.deviceModel = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    if (info.deviceModel.empty())
        info.deviceModel = "unknown";
    info.memoryMb = SDL_GetSystemRAM();
    const std::string kilohertz = FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq");
    std::from_chars(kilohertz.data(), kilohertz.data() + kilohertz.size(), info.processorMhz);
    info.processorMhz /= 1000;
    SDL_RendererInfo renderer{};
    if (SDL_GetRenderDriverInfo(0, &renderer) == 0)
        info.graphicsName = info.graphicsVersion = renderer.name;
    return info;
}
}

const SystemInfo& SystemInfo::Current()
{
    static const SystemInfo info = Ask();
    return info;
}
