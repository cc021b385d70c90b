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

    static const SystemInfo& Current();
};
