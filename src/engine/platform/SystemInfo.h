#pragma once

#include <string>

/// Whose rules for quality hold. A desktop is one of many makes, and so is told by those of Android.
enum class RuntimePlatform
{
    Android,
    iOS
};

/// What the game runs on.
struct SystemInfo
{
    RuntimePlatform platform = RuntimePlatform::Android;
    std::string deviceModel;
    int memoryMb = 0;
    int processorMhz = 0;
    std::string graphicsName;    // "Adreno (TM) 540"
    std::string graphicsVersion; // "OpenGL ES 3.2"
    int shaderLevel = 0;         // 35 for shader model 3.5; 0 when shaders play no part

    std::string deviceName; // in its network
    std::string operatingSystem;
    std::string processorType;
    int processorCount = 0;
    int graphicsMemoryMb = 0; // 0 where the driver doesn't tell

    static const SystemInfo& Current();
};
