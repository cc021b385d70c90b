#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Sprite.h"

#include <glm/vec3.hpp>
#include <string>
#include <vector>

class BaseItemScript;

namespace Purchasing
{
/// What the player receives. Items and amounts go in pairs.
struct Reward
{
    static constexpr const char* kLocalizationKey_Gems = "Gems";
    static constexpr const char* kLocalizationKey_Coins = "Coins";
    static constexpr const char* kLocalizationKey_Energy = "Energy";
    static constexpr const char* kLocalizationKey_XP = "XP";

    int goldAmount = 0;
    int gemsAmount = 0;
    int energyAmount = 0;
    int expAmount = 0;
    std::vector<Ref<BaseItemScript>> items = {};
    std::vector<int> itemAmounts = {};

    BaseItemScript* ItemPrefab() const;
    int Quantity() const;
    std::string DisplayName() const; // a text key
    ::Sprite Icon() const;
    std::vector<Reward> SingleRewards() const;
    void Add(const Reward& other);

    /// Credits everything at once; what flies to the HUD afterwards is only show.
    void GrantContents(const glm::vec3& dooberSource, bool fromUI, bool moveCamera) const;
    void LogGranted(const std::string& source, BaseItemScript* fromItem) const;

    static void SpawnItem(BaseItemScript& item, int amount, const glm::vec3& position, bool fromUI, bool moveCamera,
                          bool doober);

    DESCRIBE(Reward, (),
             (goldAmount, gemsAmount, energyAmount, expAmount, items, itemAmounts, ItemPrefab, Quantity, DisplayName,
              Icon, SingleRewards))
};
}
