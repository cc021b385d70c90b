/*
 * Flips a stored preference between 0 and 1; a value other than 0 counts as on.
 */
#include "devtools/ToggleDeviceInfo.h"

#include "engine/core/Preferences.h"
#include "engine/core/Types.h"

REGISTER_TYPE(ToggleDeviceInfo)

void ToggleDeviceInfo::ToggleDeviceInfoSetting()
{
    constexpr const char* key = "TV/Settings/ShowDeviceInfo";
    Preferences::Set(key, Preferences::GetInt(key) == 0 ? 1 : 0);
}
