/*
 * Parses a three-part time text by splitting it and converting each part.
 */
#include "params/ParameterDataUtil.h"

#include "params/ParameterText.h"

bool ParameterDataUtil::TryParseTimeHmsVector3Int(std::string_view value, glm::ivec3& output, char delim)
{
    output = glm::ivec3(0);
    const auto parts = ParameterText::Split(value, delim);
    if (parts.size() != 3)
        return false;
    // Filled apart from output, so that "1:30:x" leaves zero there and not (1, 30, 0).
    glm::ivec3 time;
    for (int i = 0; i < 3; ++i)
    {
        const auto number = ParameterText::ToInt(parts[std::size_t(i)]);
        if (!number || *number < 0)
            return false;
        time[i] = *number;
    }
    output = time;
    return true;
}
