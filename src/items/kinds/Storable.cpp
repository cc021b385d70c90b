/*
 * Lets a tap send an item into the pantry, and draws the player to it until then. While the item
 * can be reached, its effect is started once and a wait runs down, after which a tap hint appears.
 * Losing access or pantry room removes the hint and starts the wait anew. A tap stores the item
 * and raises Stored for whoever listens.
 */
#include "items/kinds/Storable.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(Storable)

void Storable::OnStart()
{
    _timeUntilHint = AppInterface::StoredItemManager->secondsToShowTapHint;
}

void Storable::OnFrame()
{
    const BaseItemScript& item = *BaseItem();
    if (!item.Level)
        return;
    const bool isInteractable = item.Level->Ground->IsPositionInteractable(item.GetGridPoint());
    if (isInteractable && !startedPulsing)
        Invite();

    // The wait is refilled on each such frame, so the hint comes only after a full, unbroken
    // stretch in which the item could be stored.
    if (!isInteractable || !AppInterface::StoredItemManager->HasRoomFor(item))
    {
        _timeUntilHint = AppInterface::StoredItemManager->secondsToShowTapHint;
        Destroy(_spawnedHint);
        _spawnedHint = nullptr;
    }
    else if (item.attachedTappyHand || _spawnedHint)
        return;
    else if (_timeUntilHint > 0)
        _timeUntilHint -= Clock::frameTime;
    else if (const SceneObject* hint = AppInterface::StoredItemManager->tapHintTemplate)
        _spawnedHint = &Instantiate(*hint, item.UIRoot ? item.UIRoot.Get() : &Object());
}

void Storable::Invite()
{
    startedPulsing = true;
    BaseItemRendererScript& view = *BaseItem()->Renderer();
    view.SpawnTappableEffect();
    if (enableScaling)
        view.StartPulsing();
}

void Storable::DidTapItemUi()
{
    BaseItemScript& item = *BaseItem();
    if (!AppInterface::StoredItemManager->HasRoomFor(item))
        return AppInterface::StoredItemManager->AskToOpenPantry();
    // A second tap would add the item twice. The flag is set after the check for room, so a tap
    // refused by a full pantry can be repeated.
    if (std::exchange(tapped, true))
        return;

    if (!collectMessage.empty())
        AppInterface::UIManager->SpawnScrollingLabelInWorld(StringExtensions::GetLocalizedString(collectMessage),
                                                            item.GetPosition());
    AppInterface::DooberManager->SpawnItemDooberToPantry(item.GetPosition(), item);
    AppInterface::StoredItemManager->AddItem(item);
    SoundManager::Play(&SoundManager::Collect);
    Stored.Raise(*this);
}
