#pragma once

#include "engine/core/DateTime.h"

#include <glm/vec3.hpp>

/// Lengths of time as designers write them: hours, minutes, seconds.
constexpr TimeSpan FromHMS(const glm::ivec3& hms)
{
    return TimeSpan::FromSeconds((std::int64_t(hms.x) * 60 + hms.y) * 60 + hms.z);
}
