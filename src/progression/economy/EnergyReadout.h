#pragma once

#include "engine/scene/Component.h"

#include <vector>

class BaseItemScript;
class FadingPopup;
class Label;

namespace Purchasing
{
class MarketCategory;
struct MarketCategoryItem;
}

/// The player's energy on the HUD, and how long it takes until there is more.
class EnergyReadout : public Component
{
public:
    Ref<Label> energyTextReadout;
    Ref<Label> energyTimerReadout;
    Ref<SceneObject> energyTimerGo; // shown while energy comes back
    Ref<FadingPopup> outOfEnergyPopup;
    Ref<SceneObject> enabledIcon, disabledIcon;     // whether there is a market that sells energy
    Ref<Purchasing::MarketCategory> energyCategory; // its shelf
    std::vector<Ref<BaseItemScript>> energyPrefabs; // what gives it at a tap, the best first

    /// Says so, and leads to what gives some: on this land, or else in the market.
    void ShowOutOfEnergy();
    /// The same on the HUD; whoever lacks energy for something calls it.
    static void TellOutOfEnergy();

    DESCRIBE(EnergyReadout, (Component),
             (energyTextReadout, energyTimerReadout, energyTimerGo, outOfEnergyPopup, enabledIcon, disabledIcon,
              energyCategory, energyPrefabs, ShowOutOfEnergy))

private:
    void OnFrame() override;
    /// A gift, or else the best that is in stock and that the player can pay: `energyPrefabs` first.
    const Purchasing::MarketCategoryItem* BestOffer() const;

    int _shownEnergy = -1, _shownMaximum = -1;
};
