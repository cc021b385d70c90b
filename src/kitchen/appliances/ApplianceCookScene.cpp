// The show with which a cook begins. The ingredients have left the pantry already, and the timer runs.

#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "store/analytics/CustomEvents.h"
#include "ui/SoundManager.h"
#include "ui/menus/CinematicScope.h"
#include "world/CameraManager.h"

namespace
{
constexpr float PreIngredientsDelay = 0.25f, InterIngredientDelay = 0.5f, PostIngredientsDelay = 0.5f;
constexpr float IngredientDooberSize = 2.5f;

Routine ZoomOnAppliance(Ref<BaseItemScript> appliance, float zoom)
{
    if (CameraManager::instance)
        co_await CameraManager::instance->ZoomCameraOnItem(appliance, zoom);
}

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
    const CinematicScope cinematic;
    // LATER(kitchen): the assistant or the cook tosses them
    Routine toss = TossIngredients(recipe, nullptr, nullptr);
    co_await toss;
    co_await ZoomOnAppliance(BaseItem(), CookingZoomOutLevel());
    PlayUsageSound(usageSound);
}

/// Without somebody who tosses them they come from the pantry.
Routine ApplianceScript::TossIngredients(Recipe recipe, Ref<BaseItemScript> source, std::function<void()> beforeEach)
{
    co_await ZoomOnAppliance(BaseItem(), CookingZoomInLevel());
    co_await Seconds(PreIngredientsDelay);
    if (source)
        source->Renderer()->ResetRenderQuadsPosition(true);

    const auto inFlight = std::make_shared<int>(0);
    const auto landed = [inFlight, appliance = Ref<ApplianceScript>(this)]
    {
        --*inFlight;
        if (!appliance)
            return;
        appliance->BaseItem()->Renderer()->AnimateBounce();
        appliance->ReceivedIngredient.Raise();
    };
    DooberManager& pickups = *AppInterface::DooberManager;
    float delay = 0;
    for (const auto& [ingredient, count] : RecipeInfoExt::IngredientQuantities(recipe))
    {
        ++*inFlight;
        if (source)
        {
            beforeEach();
            pickups.SpawnTossedDoober(source->GetPosition(), &Object(), delay, IngredientDooberSize, landed,
                                      ingredient->Icon(), false, false);
        }
        else
            pickups.SpawnItemDooberFromPantry(&Object(), *ingredient, delay, landed);
        AnalyticsEventService::CustomEvents::LogItemSpent("ApplianceScript", ingredient, BaseItem(), count);
        delay += InterIngredientDelay;
    }
    while (*inFlight > 0)
        co_await NextFrame();
    co_await Seconds(PostIngredientsDelay);
}
