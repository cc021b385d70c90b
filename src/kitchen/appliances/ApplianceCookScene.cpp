// The show with which a cook begins. The ingredients have left the pantry already, and the timer runs.

#include "hud/CinematicMode.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/workers/Gorm.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/SoundManager.h"
#include "world/CameraManager.h"
#include "world/FirstPlaced.h"
#include "world/PlayersView.h"

namespace
{
constexpr float PreIngredientsDelay = 0.25f, InterIngredientDelay = 0.5f, PostIngredientsDelay = 0.5f;
constexpr float IngredientDooberSize = 2.5f;

void PlayUsageSound(UsageSound sound)
{
    switch (sound)
    {
    case UsageSound::Frying:
        return SoundManager::Play(&SoundManager::FryingSound);
    case UsageSound::Construction:
        return SoundManager::Play(&SoundManager::ApplianceSound);
    case UsageSound::SowingSeeds:
        return SoundManager::Play(&SoundManager::SowingSeeds);
    case UsageSound::None:
        return;
    }
}
}

float ApplianceScript::CookingZoomInLevel()
{
    return CameraManager::instance ? CameraManager::instance->cookingZoomInLevel : -1;
}

float ApplianceScript::CookingZoomOutLevel()
{
    return CameraManager::instance ? CameraManager::instance->cookingZoomOutLevel : -1;
}

Routine ApplianceScript::PlayCookScene(Recipe recipe)
{
    // Both are locals of the routine and so last through all its waits, until the sound at the
    // end.
    const CinematicScope cinematic;
    const PlayersZoom zoom;
    Routine toss = TossIngredients(recipe, CallCook());
    co_await toss;
    co_await CameraManager::ZoomCameraOnItem(BaseItem(), CookingZoomOutLevel());
    zoom.GiveBack(*BaseItem());
    PlayUsageSound(usageSound);
}

/// The appliance's own assistant, or else the cook, who steps up to it. None when nobody can come.
SousGorm* ApplianceScript::CallCook() const
{
    Gorm* cook = Gorm::Instance();
    SousGorm* assistant = sousGormTemplate ? FirstPlaced<SousGorm>(*sousGormTemplate->BaseItem(), true) : nullptr;
    // The assistant found may be the cook's own item, which is told by the id. In that case the
    // way below applies, which also moves him to the appliance.
    if (assistant && !(cook && cook->BaseItem()->uniqueId == assistant->BaseItem()->uniqueId))
        return assistant;
    // Without a cook, or without a cell for him to work on, the result is null and TossIngredients
    // turns to the pantry.
    const auto cell = cook ? cook->CellToWorkOn(*BaseItem()) : std::nullopt;
    if (!cell)
        return nullptr;
    cook->BaseItem()->SetGridPoint(*cell, true);
    return cook;
}

/// Without somebody who tosses them they come from the pantry.
Routine ApplianceScript::TossIngredients(Recipe recipe, Ref<SousGorm> cook)
{
    co_await CameraManager::ZoomCameraOnItem(BaseItem(), CookingZoomInLevel());
    co_await Seconds(PreIngredientsDelay);
    // The model may be away from its item on some move, so it is brought back before the tossing
    // starts.
    if (cook)
        cook->BaseItem()->Renderer()->ResetRenderQuadsPosition(true);

    // Shared with the callbacks, which can outlive this routine and still need a valid counter.
    const auto inFlight = std::make_shared<int>(0);
    const auto landed = [inFlight, appliance = Ref<ApplianceScript>(this)]
    {
        // Counted down before the check, so the number stays right even when the appliance is
        // gone.
        --*inFlight;
        if (!appliance)
            return;
        appliance->BaseItem()->Renderer()->AnimateBounce();
        appliance->ReceivedIngredient.Raise();
    };
    DooberManager& pickups = *AppInterface::DooberManager;
    SceneObject* const pan = cookingVfx ? cookingVfx.Get() : &Object();
    float delay = 0;
    // One icon flies for each entry whatever its count; the count goes only into the report.
    for (const auto& [ingredient, count] : RecipeInfoExt::IngredientQuantities(recipe))
    {
        // Counted before the icon is spawned, so that the number cannot fall below zero however
        // soon it lands.
        ++*inFlight;
        if (cook)
        {
            cook->TossIngredient();
            pickups.SpawnTossedDoober(cook->Object().Position(), pan, delay, IngredientDooberSize, landed,
                                      ingredient->Icon(), false, false);
        }
        else
            pickups.SpawnItemDooberFromPantry(pan, *ingredient, delay, landed);
        AnalyticsEventService::CustomEvents::LogItemSpent("ApplianceScript", ingredient, BaseItem(), count);
        // The loop never waits, so all icons are ordered in one go and the delay alone spaces
        // them: three start after 0, 0.5 and 1 s.
        delay += InterIngredientDelay;
    }
    // The scene goes on only when the last icon has landed, however long the flights take.
    while (*inFlight > 0)
        co_await NextFrame();
    co_await Seconds(PostIngredientsDelay);
    // The cast gives null for an assistant that is no Gorm and also when nobody came, so only a
    // Gorm is told that the action is over.
    if (auto* chef = dynamic_cast<Gorm*>(cook.Get()))
        chef->ActionCoroutineFinished();
}
