/*
 * Turns what the player does into event points. While the event listens, its handlers multiply a
 * configured rate by the size of the deed and pass the raw value to GainPoints, which converts it
 * with PointsFor, credits the manager and spawns the doobers. The event keeps no score itself; it
 * only remembers whether it listens. ToDict describes it for the state actions.
 */
#include "progression/events/TimedEvent.h"

#include "engine/core/Rounding.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "progression/events/EventProgression.h"
#include "progression/events/TimedEventManager.h"
#include "store/ValuePackPresentation.h"
#include "world/land/TapToClear.h"

REGISTER_TYPE(TimedEvent)

int TimedEvent::ActiveDurationInSeconds() const
{
    return ToNearest(daysActive * float(SecondsPerDay));
}

int TimedEvent::TotalDurationInSeconds() const
{
    return ToNearest((daysActive + daysInactive) * float(SecondsPerDay));
}

int TimedEvent::GetTierUnlocked(int points) const
{
    return progression->GetTierUnlocked(points);
}

int TimedEvent::PointsFor(float rawPoints) const
{
    // Comes before the table, which would otherwise give its first award for nothing at all.
    if (rawPoints <= 0)
        return 0;
    int points = ToNearest(rawPoints);
    // With inputs 10, 20, 50 and awards 1, 3, 8, a raw 15 passes the first row and stops at the
    // second, for 3 points. A raw 90 runs off the end and keeps the last award, 8. If either list
    // is empty the rounded raw value stands.
    for (std::size_t i = 0; useTiers && i < std::min(tierInputs.size(), tiersAndPointValues.size()); ++i)
    {
        points = tiersAndPointValues[i];
        if (float(tierInputs[i]) >= rawPoints)
            break;
    }
    return points;
}

int TimedEvent::ClampPackLevel(int level) const
{
    // The inner max keeps the upper bound from dropping below 0 when there are no packs. The
    // result is then 0 though no such pack exists, so callers must check for an empty list
    // themselves.
    return std::clamp(level, 0, std::max(0, int(valuePacks.size()) - 1));
}

Json TimedEvent::ToDict() const
{
    Json packs = Json::array(), stages = Json::array();
    // Neither the packs nor the progression are checked for null here;
    // TimedEventManager::CheckRotation removes such entries beforehand.
    for (const auto& pack : valuePacks)
        packs.push_back({{"name", pack->Name()}});
    for (const auto& stage : progression->stages)
        stages.push_back({{"requiredPoints", stage.requiredPoints}});
    return {{"name", Name()},
            {"daysActive", ToWhole(daysActive)},
            {"daysInactive", ToWhole(daysInactive)},
            {"valuePacks", packs},
            {"progression", {{"stages", stages}}}};
}

void TimedEvent::SetListening(bool listening)
{
    // A repeated call with the same value does nothing, so no handler is registered twice.
    if (std::exchange(_listening, listening) == listening)
        return;
    if (!listening)
    {
        NPCTrader::TradeMade.RemoveAll(this);
        Consumable::Cleared.RemoveAll(this);
        TapToClear::SpentToClear.RemoveAll(this);
        BaseItemScript::ItemsMerged.RemoveAll(this);
        return;
    }
    // The rates are read only at this moment. One that is raised from 0 while the event listens
    // has no effect until listening is turned off and on again.
    if (pointsPerItemRewardGold > 0)
        NPCTrader::TradeMade.Add(this, &TimedEvent::OnTradeMade);
    if (pointsPerEnergyToClear > 0)
    {
        Consumable::Cleared.Add(this, &TimedEvent::OnCleared);
        TapToClear::SpentToClear.Add(this, &TimedEvent::OnSpentToClear);
    }
    if (pointsPerMerge > 0)
        BaseItemScript::ItemsMerged.Add(this, &TimedEvent::OnItemsMerged);
}

void TimedEvent::OnTradeMade(NPCTrader& customer)
{
    const auto& recipes = AppInterface::OrderStatusManager->RecipesToMakeItems();
    // A customer without a desired item takes the same way out as an item without a recipe: no
    // points.
    const auto recipe = customer.desiredItem ? recipes.find(customer.desiredItem->uniqueId) : recipes.end();
    if (recipe != recipes.end() && recipe->second)
        GainPoints(pointsPerItemRewardGold * float(recipe->second->BaseGoldReward()), customer.Object().Position(),
                   customer.BaseItem(), {}, EventType::CookItem);
}

void TimedEvent::OnItemsMerged(BaseItemScript&, BaseItemScript& result, int count, const glm::vec3& position)
{
    GainPoints(pointsPerMerge * float(count), position, &result, {}, EventType::MergeItems);
}

void TimedEvent::OnCleared(Consumable& obstacle)
{
    GainPoints(pointsPerEnergyToClear * float(obstacle.energyToConsume), obstacle.Object().Position(),
               obstacle.BaseItem(), {}, EventType::EnergyClear);
}

void TimedEvent::OnSpentToClear(TapToClear& cloud)
{
    // Clouds that cost another currency earn nothing. There is no item to report, so the cloud's
    // name goes along as the description.
    if (cloud.costToClear.costType == Purchasing::CostType::Energy)
        GainPoints(pointsPerEnergyToClear * float(cloud.costToClear.currencyCost), cloud.Object().Position(), nullptr,
                   cloud.displayName, EventType::EnergyClear);
}

void TimedEvent::GainPoints(float raw, const glm::vec3& position, const BaseItemScript* item, const std::string& desc,
                            EventType type)
{
    const int points = PointsFor(raw);
    // Small deeds can round away: without a table, a rate of 0.1 on 3 energy is 0.3, which gives 0
    // points and no doobers.
    if (points < 1)
        return;
    AppInterface::TimedEventManager->AddPoints(points, item, desc, type);
    AppInterface::DooberManager->SpawnEventPointDoobers(position, 0, points);
}
