/*
 * Switches a decoration's effects by the ground it stands on. OnCreated gathers the effects of the
 * object and has them switched off when the item is destroyed for good; OnStart then reads the
 * ground type once, and both the effects and the answer to a tap follow from it. In place it
 * cannot be dragged and ignores taps; on default ground a tap sends it to the pantry.
 */
#include "items/kinds/Decoration.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "progression/ProgressionWindows.h"
#include "progression/compendium/TrophyViewModel.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(DecorationState)
REGISTER_TYPE(Decoration)

void Decoration::OnCreated()
{
    _effects = Object().FindAll<IDecorationEffect>();
    BaseItem()->DestroyingPermanent.Add(this, &Decoration::SwitchOff);
}

void Decoration::OnStart()
{
    BaseItemScript& item = *BaseItem();
    if (item.Level)
        _groundType = item.Level->Ground->GetGroundType(item.GetGridPoint());
    const bool isInPlace = _groundType != GroundType::Default;
    SetEffectActive(isInPlace);
    if (isInPlace)
    {
        item.isDraggable = false;
        return;
    }
    item.placeableGroundTypes = _groundType;
    item.Renderer()->StartPulsing();
}

void Decoration::SetEffectActive(bool value)
{
    // Effects hear only of a change, so a second call with the same value neither reaches them nor
    // marks the state as changed.
    if (InternalState->isActive == value)
        return;
    InternalState->isActive = value;
    for (IDecorationEffect* effect : _effects)
        effect->SetEffectActive(value);
    NotifyStateChanged();
}

void Decoration::DidTapItemUi()
{
    if (_groundType != GroundType::Default)
        return;
    if (!isTrophy) // its celebration tells where it went
    {
        AppInterface::DooberManager->SpawnItemDooberToPantry(BaseItem()->GetPosition(), *BaseItem());
        SoundManager::Play(&SoundManager::Collect);
    }
    AppInterface::StoredItemManager->AddItem(*BaseItem());
    DefaultMenu* celebration = isTrophy ? ShowTrophyUnlockedMenu() : nullptr;
    // The merge chain menu waits for the celebration to close, so the two do not open on top of
    // each other.
    if (celebration && TrophyViewModel::Instance()->NextTrophyMax())
        celebration->Closed.Add(AppInterface::UIManager.Get(), [] { ShowTrophyMergeChainMenu(); });
}
