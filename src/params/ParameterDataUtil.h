#pragma once

#include <glm/vec3.hpp>
#include <string_view>

class ParameterDataUtil
{
public:
    /// "1:30:00" to (1, 30, 0). False and zero for anything but three numbers that are not negative.
    static bool TryParseTimeHmsVector3Int(std::string_view value, glm::ivec3& output, char delim = ':');
};
