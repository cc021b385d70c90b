#pragma once

#include "engine/scene/Component.h"

/// Whether the settings window tells about the device and its quality level.
class ToggleDeviceInfo : public Component
{
public:
    static void ToggleDeviceInfoSetting();
    void Toggle() { ToggleDeviceInfoSetting(); }

    DESCRIBE(ToggleDeviceInfo, (Component), (Toggle))
};
