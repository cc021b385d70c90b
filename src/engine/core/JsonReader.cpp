#include "engine/core/JsonReader.h"

#include <fmt/ranges.h>

Described* JsonReader::Resolve(std::string_view reference, Fits)
{
    Fail(fmt::format("the reference {} can't stand here", reference));
}

void JsonReader::Fail(const std::string& what) const
{
    std::string place = source;
    if (!_places.empty())
        place += fmt::format("{}{}", place.empty() ? "" : ": ", fmt::join(_places, "."));
    throw JsonError(place.empty() ? what : place + ": " + what);
}
