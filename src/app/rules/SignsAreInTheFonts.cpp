#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "engine/draw/Fonts.h"

#include <nlohmann/json.hpp>

void Rules::SignsAreInTheFonts(Mistakes& mistakes)
{
    for (const std::string& file : Content::ListFiles(""))
        if (file.ends_with(".json"))
            for (const std::string& sign : Fonts::MissingSigns(Content::ReadJsonFile(file).dump()))
                mistakes.AddLine(fmt::format("content/{}: the game's fonts lack {}", file, sign));
}
