#include "params/dlc/remote/LevelMeasure.h"

#include "engine/content/Content.h"

#include <nlohmann/json.hpp>

LevelMeasure::LevelMeasure(const ContentCatalog::Level& level, const std::vector<Json>& files)
{
    for (std::size_t i = 0; i < files.size(); ++i)
        _files[level.files[i].path] = &files[i];
}

void LevelMeasure::Check()
{
    constexpr double largest = 100'000; // the game's own expeditions make one or two thousand
    for (const auto& [path, json] : _files)
        if (SizeOfFile(path) > largest)
            throw std::runtime_error(path + " makes a level too large");
}

double LevelMeasure::SizeOfFile(const std::string& path)
{
    const auto [known, isNew] = _sizes.try_emplace(path, std::numeric_limits<double>::infinity());
    if (!isNew) // a file that extends itself has no end
        return known->second;
    const auto own = _files.find(path);
    const double size = SizeOf(own != _files.end() ? *own->second : Content::ReadJsonFile(path));
    return _sizes[path] = size;
}

double LevelMeasure::SizeOf(const Json& json)
{
    double size = 1;
    for (const auto& [key, value] : json.items())
        if (key == "extends")
            size += SizeOfFile(value.get<std::string>().substr(1) + ".json");
        else if (key == "count" && value.is_number()) // the pictures of an effect
            size += std::abs(value.get<double>());
        else if ((key == "size" || key == "blockingSize") && value.is_array() && value.size() == 2)
            size += std::abs(value[0].get<double>() * value[1].get<double>());
        else if (key == "rows") // a map; each letter is a cell with what stands there
            for (const Json& row : value)
                size += double(row.get_ref<const std::string&>().size());
        else if (value.is_structured() && key != "rect") // that one is measured in points of the screen
            size += SizeOf(value);
    return size;
}
