/*
 * Moves a flyer in a straight line until its lifetime is over, and answers a tap. A plain flyer
 * sets its items on free ground one after the other and is destroyed once all are placed. The ad
 * flyer opens the choice of rewards instead, and passes along a callback that destroys it.
 */
#include "store/ads/FlyerScript.h"

#include "engine/core/Clock.h"
#include "items/model/BaseItemScript.h"
#include "items/view/BaseItemRendererScript.h"
#include "store/StoreWindows.h"
#include "store/ads/GormRewardedAds.h"
#include "store/market/MarketManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

REGISTER_TYPE(FlyerScript)
REGISTER_TYPE(FlyerAdScript)

void FlyerScript::OnFrame()
{
    Object().SetPosition(Object().Position() + glm::vec3(flySpeedX, 0, flySpeedZ) * Clock::frameTime);
    lifetimeCounter += Clock::frameTime;
    if (lifetimeCounter >= lifetime)
        Destroy(&Object());
}

void FlyerScript::DidTapItemUi()
{
    constexpr float fallTime = 0.45f;
    GroundManager& ground = *GameLevel::Current->Ground;
    // Counts down the member itself, so that a tap which ran out of room can be repeated later: of
    // 3 items with 1 placed, the next tap tries the other 2.
    for (; numToSpawn > 0; --numToSpawn)
    {
        // Searched anew for each item, since the one just added takes up ground.
        const auto cell = ground.GetFreePositionForItemNearPosition(
            GridUtil::ToGridPoint(Object().Position()), spawnedItem->gridSize, spawnedItem->placeableGroundTypes);
        BaseItemScript* dropped = cell ? ground.AddItem(spawnedItem->uniqueId, cell) : nullptr;
        if (!dropped)
            return AppInterface::UIManager->SpawnFadingAlertLabel(
                StringExtensions::GetLocalizedString(kLocalizationKey_Label_Text));
        dropped->Renderer()->LerpViewFromPointOverTime(Object().Position(), fallTime);
        BringIntoSight(dropped->GetPosition()); // the kite flies high above the land on which it falls
    }
    Emptied.Raise(*this);
    SoundManager::Play(&SoundManager::Whoosh);
    Destroy(&Object());
}

/// It stays away while its choice would be empty.
void FlyerAdScript::OnStart()
{
    if (!MarketManager::IsOpen() ||
        !GormRewardedAds::IsRewardedVideoPlacementAvailable(GormRewardedAds::PlacementFlyer))
        Destroy(&Object());
}

void FlyerAdScript::DidTapItemUi()
{
    // The flyer's lifetime runs on while the popup is open, so it is held by a Ref.
    ShowAdRewardSelectionPopup([flyer = Ref(&Object())] { Destroy(flyer.Get()); });
}
