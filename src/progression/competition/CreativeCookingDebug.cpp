// What the developer menu does to a competition.

#include "frame/time/GameTime.h"
#include "items/storage/StoredItemManager.h"
#include "progression/competition/CookingCompetition.h"
#include "progression/competition/CreativeCookingManager.h"

using namespace CreativeCooking;
using Managers::CreativeCookingManager;

void CreativeCookingManager::DEBUG_NextCompetition()
{
    // Wraps round at the end of the rotation: with 3 competitions, index 2 is followed by 0.
    if (CurrentCompetition())
        StartCompetition((InternalState().currentCompetition + 1) % int(competitions.size()), GameTime::Now());
}

void CreativeCookingManager::DEBUG_ResetProgress()
{
    if (!CurrentCompetition())
        return;
    for (int tier = 0; tier < int(_tiers.size()); ++tier)
        SetAt("DebugSetCurrentPrizeTierClaimedAtAction", tier, false);
    SetCleanCompetitionState(*CurrentCompetition(), GameTime::Now());
    // Raised after the claims and the dish states have been reset, so listeners don't read a
    // half-finished reset.
    RaiseEverythingChanged();
}

void CreativeCookingManager::DEBUG_AddPoints(int points)
{
    if (!CurrentCompetition() || !HasDishState(0))
        return;
    // The points go on top of the first dish's high score, which is enough to move the sum that
    // the prize ladder uses. The check above makes sure that this dish has a saved state to write
    // to.
    SetAt("DebugSetCCDSDishPointsAction", 0, DishHighScore(0) + points);
    RaiseEverythingChanged();
}

void CreativeCookingManager::DEBUG_ZeroPoints()
{
    if (!CurrentCompetition())
        return;
    // Runs over the saved dish states, not the dish list, and ends at the first index without one.
    for (int dish = 0; HasDishState(dish); ++dish)
        SetAt("DebugSetCCDSDishPointsAction", dish, 0);
    RaiseEverythingChanged();
}

void CreativeCookingManager::DEBUG_GiveAllIngredients()
{
    // A set, so an ingredient that several categories accept is handed out once: 5 pieces, not 10.
    std::set<int> ids;
    for (const auto& dish : _dishes)
        for (const auto& category : dish->Dish->ingredientCategories)
            for (const auto& ingredient : category->validIngredients)
                ids.insert(ingredient->uniqueId);
    for (const int id : ids)
        AppInterface::StoredItemManager->AddItemID(id, 5);
}
