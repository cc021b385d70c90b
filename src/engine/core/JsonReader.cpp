#include "engine/core/JsonReader.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

Json JsonReader::Parse(std::string_view text)
{
    constexpr int maxDepth = 200;
    try
    {
        return Json::parse(text,
                           [](int depth, Json::parse_event_t, const Json&)
                           {
                               if (depth > maxDepth)
                                   throw JsonError("The document is nested too deeply");
                               return true;
                           });
    }
    catch (const Json::exception& failure)
    {
        throw JsonError(failure.what());
    }
}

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
