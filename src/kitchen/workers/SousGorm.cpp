/*
 * Keeps one signature dish on offer above the cook and acts on a tap. OnStart finds the truck and
 * subscribes to pantry, fog and appliance events, which lead back to UpdateReadyItem or renew the
 * truck. ChooseOffer picks the dish, and the cooked flag decides whether a tap gives it to the
 * builder or opens the truck's menu. While a dish is being served, _isServing freezes the offer
 * and blocks further taps.
 */
#include "kitchen/workers/SousGorm.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "hud/overlays/UIScript.h"
#include "items/info/InteractionCostUI.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/workers/builder/Foreman.h"
#include "quests/StillNeeded.h"
#include "ui/binding/StringExtensions.h"
#include "world/FirstPlaced.h"
#include "world/GameLevel.h"
#include "world/GoAndThen.h"
#include "world/land/AreaBlocker.h"

REGISTER_TYPE(SousGorm)

ApplianceScript* SousGorm::TruckInstance() const
{
    return _truck;
}

BaseItemScript* SousGorm::ReadyItem() const
{
    return _readyItem;
}

void SousGorm::OnStart()
{
    // Without a level nothing is looked up or subscribed; _truck stays null, so CanInteract stays
    // false.
    if (!BaseItem()->Level)
        return;
    _truck = FirstPlaced<ApplianceScript>(*truckTemplate->BaseItem(), true);
    UpdateReadyItem();
    // UpdateReadyItem is virtual, so for a Gorm these events run his override, though the base
    // method is named here.
    AppInterface::StoredItemManager->ItemAdded.Add(this, &SousGorm::UpdateReadyItem);
    AppInterface::StoredItemManager->ItemRemoved.Add(this, &SousGorm::UpdateReadyItem);
    AreaBlocker::StaticStoppedBlocking.Add(this, &SousGorm::FogLifted);
    ApplianceScript::Created.Add(this, &SousGorm::ApplianceCreated);
}

void SousGorm::ApplianceCreated(ApplianceScript& appliance)
{
    if (appliance.BaseItem()->uniqueId == truckTemplate->BaseItem()->uniqueId)
        _truck = &appliance;
}

void SousGorm::FogLifted()
{
    // The truck may not have been found at the start, so the search is repeated as long as there
    // is none.
    if (!_truck && BaseItem()->Level)
        _truck = FirstPlaced<ApplianceScript>(*truckTemplate->BaseItem(), true);
    UpdateReadyItem();
}

// ---- The offer

void SousGorm::UpdateReadyItem()
{
    UIScript& ui = *BaseItem()->UI();
    // The early return also skips ChooseOffer, so _readyItem stays the same dish through the waits
    // of the serving routine.
    if (_isServing)
        return ui.HideCostUI();
    const BaseItemScript* before = _readyItem;
    ChooseOffer();
    // The bubble is hidden only when the dish changes. If the same dish has just been cooked, it
    // stays and its text goes from "Make" to "Give".
    if (_readyItem != before)
        ui.HideCostUI();
    if (!_readyItem)
        return;
    ui.ShowItemCostUI(*_readyItem, 1);
    if (InteractionCostUI* bubble = ui.CostUIInstance())
        bubble->SetActionText(_readyItemIsCooked ? "Give" : "Make");
}

// A dish in the pantry beats one that could be cooked, and ends the search. Say the first
// signature dish can be made and the second is stored: the first is noted, then the second
// replaces it. If none is stored, the last one that is undiscovered and has its ingredients wins.
// On an expedition or in the fog there is no offer.
void SousGorm::ChooseOffer()
{
    _readyItem = nullptr;
    _readyItemIsCooked = false;
    if (!BaseItem()->Level || BaseItem()->Level->Type() == LevelType::EXPEDITION || BaseItem()->IsItemShaded())
        return;
    for (const PryxParameters::RecipeInfo& recipe : truckTemplate->RecipeInfos())
        if (RecipeInfoExt::IsSignatureDish(recipe))
        {
            BaseItemScript& dish = *RecipeInfoExt::MainYieldQuantity(recipe).Item;
            _readyItemIsCooked = dish.HasAnyStored();
            if (_readyItemIsCooked || (RecipeInfoExt::HasIngredients(recipe) && !dish.IsDiscovered()))
                _readyItem = &dish;
            if (_readyItemIsCooked)
                return;
        }
}

// ---- A tap

void SousGorm::DidTapItemUi()
{
    if (!CanInteract())
        return;
    // A cooked dish goes to the builder. One still to be made only shows the way: the view goes to
    // the truck, and the menu opens there with the recipe highlighted.
    if (_readyItemIsCooked)
        OfferToBuilder();
    else if (const auto recipe = _truck->GetRecipeInfo(*_readyItem))
        LookAtAndThen(*_truck->BaseItem(),
                      [truck = _truck, recipe] { truck->OpenMenuAndHighlightRecipe(*recipe, false); });
}

void SousGorm::OfferToBuilder()
{
    const Foreman* builder = Foreman::Instance();
    if (!builder)
        return;
    const auto serve = [self = Ref(this)]
    {
        // Time may pass before this is called, so the cook, the offer and its cooked state are all
        // checked again.
        if (self && self->CanInteract() && self->_readyItemIsCooked)
            self->Run(self->CRT_AnimateServeToForeman());
    };
    const std::string name = StringExtensions::GetLocalizedString(builder->BaseItem()->displayName);
    StillNeeded::GiveAway(*_readyItem, 1, nullptr, serve,
                          StringExtensions::GetLocalizedString(
                              "{0} eats it and pays nothing.\nA guest would pay for it.", name));
}

Routine SousGorm::CRT_AnimateServeToForeman()
{
    const Ref<Foreman> builder = Foreman::Instance();
    // Leaving before _isServing is set matters: set without a builder, it would never be cleared
    // and would block the cook for good.
    if (!builder)
        co_return;
    _isServing = true;
    BaseItem()->UI()->HideCostUI();
    // This starts the builder's own scene and doesn't wait for it; the dish leaves the pantry
    // there, not here.
    builder->AnimateServeSignatureDish(*this, *_readyItem);
    AppInterface::DooberManager->SpawnItemDooberFromPantry(&Object(), *_readyItem);
    co_await Seconds(DooberManager::DooberTravelTime);

    // The builder may have gone during the wait. Then the second flight is skipped, but _isServing
    // is still cleared below.
    if (builder)
    {
        AppInterface::DooberManager->SpawnDoober(Object().Position(), &builder->Object(), 0,
                                                 DooberManager::ItemDooberSize, {}, _readyItem->Icon(), false, false);
        co_await Seconds(builder->workTime);
    }
    _isServing = false;
    // If the dish is still stored, the refresh is left to the ItemRemoved subscription made in
    // OnStart.
    if (!_readyItem->HasAnyStored()) // a guest was faster, and the builder takes none
        UpdateReadyItem();
}
