/*
 * Shows the state of the daily chest in town and hands it out on a tap. Each frame switches the
 * objects and the pulse by whether the chest is unlocked and ready. A tap on a ready chest puts a
 * real item on the ground, fills it with the reward of the day and only then notes the collection;
 * a tap before that opens the window with the days.
 */
#include "progression/chests/DailyLogInWorldViewScript.h"

#include "engine/ui/LastPress.h"
#include "engine/view/Animator.h"
#include "frame/AppInterface.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/ProgressionWindows.h"
#include "progression/chests/DailyLogInManager.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

REGISTER_TYPE(DailyLogInWorldViewScript)

namespace
{
constexpr glm::vec3 landingOffset{3, 0, 0};
constexpr float slideSeconds = 0.45f, pulseSeconds = 3;
}

void DailyLogInWorldViewScript::OnFrame()
{
    const bool isUnlocked = DailyLogInManager::IsUnlocked();
    // The manager is asked only once the unlocking holds, as IsUnlocked is false while the game
    // starts.
    const bool isReady = isUnlocked && AppInterface::DailyLogInManager->ReadyToCollect();
    Show(clickableObject, isUnlocked);
    Show(idleProgressTimer, isUnlocked);
    Show(ChestObject, isReady);
    Show(badgeObject, isReady);
    animator->SetFlag(pulseAnimationBool, isReady);
}

void DailyLogInWorldViewScript::DidTapDailyLogIn()
{
    DailyLogInManager& daily = *AppInterface::DailyLogInManager;
    if (!daily.ReadyToCollect())
    {
        if (!LastPress::IsSecondClick()) // a window would hide the chest that the first half has taken
            ShowDailyLogInWindow();
        return;
    }

    // Placing comes before everything that can't be taken back. If it fails, the player gets a
    // message and the day stays uncollected.
    BaseItemScript* chest = PlaceChest();
    if (!chest)
        return AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString(Consumable::kLocalizationKey_Consume_Fail_Reason_2));

    if (const auto* sound = Find<AudioSource>(); sound && AppInterface::SoundManager)
        AppInterface::SoundManager->PlaySound(sound->clip, false, sound->volume);
    animator->Fire(collectAnimationTrigger);
    chest->Renderer()->LerpViewFromPointOverTime(ChestObject->Position(), slideSeconds);
    chest->Renderer()->StartPulsing(pulseSeconds); // somebody may stand before it
    BringIntoSight(chest->GetPosition());
    // Today's reward is the one after the collected days, so it is asked for before
    // CollectDayReward. A day without a reward leaves the contents of the chest as they are.
    if (BaseItemScript* reward = daily.GetRewardForToday())
        chest->Find<Consumable>()->SetItemsToDrop({reward});
    AnalyticsEventService::CustomEvents::LogItemGained("DailyLogInWorldViewScript", nullptr, chest, 1);
    daily.CollectDayReward();
}

BaseItemScript* DailyLogInWorldViewScript::PlaceChest() const
{
    // The template gives the size and the ground types that the search for a free cell needs.
    const BaseItemScript* kind = ItemFactory::GetPrefabBaseItem(ChestItemID);
    if (!kind)
        return nullptr;
    GroundManager& ground = *GameLevel::Current->Ground;
    // Without a cell near by, any will do.
    return ground.AddItem(ChestItemID, ground.GetFreePositionForItemNearPosition(
                                           GridUtil::ToGridPoint(ChestObject->Position() + landingOffset),
                                           kind->gridSize, kind->placeableGroundTypes));
}
