/*
 * Turns a row of the pet level table into values that the game works with: the wait for a gift,
 * and the drops that may lie in it.
 */
#include "progression/pets/PetLevelInfoExt.h"

#include "engine/core/Hms.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "params/ParameterText.h"

TimeSpan PetLevelInfoExt::RewardTime(const PryxParameters::PetLevelInfo& level)
{
    return FromHMS({level.RewardHours(), level.RewardMinutes(), level.RewardSeconds()});
}

std::vector<RandomDropData> PetLevelInfoExt::GetRandomDropData(const PryxParameters::PetLevelInfo& level)
{
    std::vector<RandomDropData> drops;
    for (const auto& [name, text] : level.RewardDict())
    {
        // The text "1-3-50" gives at least 1, at most 3 and a chance of 0.5. With fewer than three
        // pieces nothing is parsed, all three values stay empty, and the check below throws before
        // a half-read drop can get into the list.
        const auto pieces = ParameterText::Split(text, '-');
        const auto least = pieces.size() < 3 ? std::nullopt : ParameterText::ToInt(pieces[0]);
        const auto most = pieces.size() < 3 ? std::nullopt : ParameterText::ToInt(pieces[1]);
        const auto percent = pieces.size() < 3 ? std::nullopt : ParameterText::ToDecimal(pieces[2]);
        if (!least || !most || !percent)
            throw std::invalid_argument(
                fmt::format("'{}:{}' is no drop, as {} wants it", name, text, level.Identifier()));
        drops.push_back({.item = ItemFactory::GetPrefabBaseItemByName(name),
                         .minCount = *least,
                         .maxCount = *most,
                         .chanceToDrop = Stats::StatRef::WithConst(*percent / 100)});
    }
    return drops;
}
