/*
 * Gathers facts about the machine from Linux's /proc and /sys, SDL, uname and the renderer.
 * Current asks on its first call and returns the same stored answer from then on. A source that
 * can't be read leaves a plain value such as "unknown", 0 or an empty text.
 */
#include "engine/platform/SystemInfo.h"

#include "engine/core/Files.h"
#include "engine/draw/Renderer.h"

#include <SDL.h>
#include <charconv>
#include <fstream>
#include <sys/utsname.h>

namespace
{
std::string FirstLine(const char* file)
{
    const std::string text = Files::Read(file, 4096).value_or("");
    return text.substr(0, text.find('\n'));
}

std::string ProcessorType()
{
    std::ifstream lines("/proc/cpuinfo");
    for (std::string line; std::getline(lines, line);)
        if (const std::size_t colon = line.find(": "); line.starts_with("model name") && colon != line.npos)
            return line.substr(colon + 2);
    return "unknown";
}

SystemInfo Ask()
{
    SystemInfo info;
    info.deviceModel = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    if (info.deviceModel.empty())
        info.deviceModel = "unknown";
    info.memoryMb = SDL_GetSystemRAM();
    const std::string kilohertz = FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq");
    // Writes nothing if the text is empty, so the speed stays 0. A text of 3600000 ends as 3600
    // MHz.
    std::from_chars(kilohertz.data(), kilohertz.data() + kilohertz.size(), info.processorMhz);
    info.processorMhz /= 1000;
    info.graphicsName = Renderer::CardName();
    info.graphicsVersion = Renderer::Name();
    // Bytes become mebibytes: 8589934592 >> 20 is 8192. An empty text gives 0.
    info.graphicsMemoryMb = int(std::atoll(FirstLine("/sys/class/drm/card0/device/mem_info_vram_total").c_str()) >> 20);
    info.processorType = ProcessorType();
    info.processorCount = SDL_GetCPUCount();
    if (utsname system{}; uname(&system) == 0)
    {
        info.deviceName = system.nodename;
        info.operatingSystem = std::string(system.sysname) + " " + system.release;
    }
    return info;
}
}

const SystemInfo& SystemInfo::Current()
{
    static const SystemInfo info = Ask();
    return info;
}
