/*
 * Keeps one HUD button in step with one customer's wish. Events only mark the button stale and the
 * next frame rebuilds it, so several events in a frame cost one rebuild. UpdateStatus goes over
 * the recipes for the dish and leaves its findings in flags, from which UpdateText picks the words
 * and ButtonWasPressed the next step. Populate has to run before the first OnFrame, because a
 * button without a customer counts as over and destroys itself.
 */
#include "kitchen/customers/orders/CustomerRequestHudButton.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/ItemWindows.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"
#include "world/GoAndThen.h"
#include "world/GroundManager.h"

REGISTER_TYPE(CustomerRequestHudButton)

void CustomerRequestHudButton::Populate(NPCTrader& customer)
{
    // The icon is set only here; UpdateUI leaves it alone.
    iconImage->sprite = customer.desiredItem->Icon();
    _customer = &customer;
    UpdateUI();
}

void CustomerRequestHudButton::OnEnabled()
{
    GroundManager::StaticItemUpdated.Add(this, &CustomerRequestHudButton::MarkStale);
    AppInterface::OrderStatusManager->StatusesChanged.Add(this, &CustomerRequestHudButton::MarkStale);
    // The status is translated at the moment it is set, so changed texts need a rebuild too.
    LocalizationManager::TextsChanged.Add(this, &CustomerRequestHudButton::MarkStale);
    MarkStale();
}

void CustomerRequestHudButton::OnDisabled()
{
    GroundManager::StaticItemUpdated.RemoveAll(this);
    LocalizationManager::TextsChanged.RemoveAll(this);
    if (AppInterface::OrderStatusManager)
        AppInterface::OrderStatusManager->StatusesChanged.RemoveAll(this);
}

void CustomerRequestHudButton::OnFrame()
{
    if (IsOver())
        Destroy(&Object());
    else if (_isStale)
        UpdateUI();
}

bool CustomerRequestHudButton::IsOver() const
{
    return !_customer || _customer->IsServed();
}

void CustomerRequestHudButton::UpdateUI()
{
    _isStale = false;
    UpdateStatus();
    UpdateText();
}

// ---- How far it is

void CustomerRequestHudButton::UpdateStatus()
{
    // With a dish in store the other flags keep their old values, so whoever reads them has to ask
    // _canServe first.
    _canServe = _customer->desiredItem->HasAnyStored();
    if (_canServe)
        return;
    // Cleared together before the loop, because Consider weighs each recipe against what the
    // earlier ones left here.
    _isDoneCooking = _isCooking = _canCook = _isInUse = false;
    _missingItem = nullptr;
    _appliance = nullptr;
    for (const Recipe& recipe : _customer->desiredItem->ObtainingUsage()->GetCraftableFromRecipeInfos())
        if (!_isDoneCooking)
            Consider(recipe);
}

static bool Cooks(const ApplianceScript& appliance, const PryxParameters::RecipeInfo& recipe)
{
    // IsCooking goes first, as the recipe is dereferenced. A finished dish still counts: Consider
    // asks IsCookingReady only after this has said yes.
    return appliance.IsCooking() && appliance.CookingRecipeInfo()->Identifier() == recipe.Identifier();
}

/// One that is at the recipe already, or else the first that is free for it, or else one that is in use.
static ApplianceScript* FindApplianceFor(const PryxParameters::RecipeInfo& recipe)
{
    ApplianceScript* best = nullptr;
    // A free appliance replaces a busy one but not another free one: of busy, free, free the
    // second is taken.
    for (ApplianceScript* appliance : AppInterface::RecipeUnlockManager->GetUnlockedAppliances())
        if (Cooks(*appliance, recipe))
            return appliance;
        else if (appliance->HasRecipe(recipe) && (!best || (best->IsCooking() && !appliance->IsCooking())))
            best = appliance;
    return best;
}

void CustomerRequestHudButton::Consider(const Recipe& recipe)
{
    ApplianceScript* appliance = FindApplianceFor(recipe);
    if (!appliance)
    {
        const ApplianceScript* kind = AppInterface::OrderStatusManager->MainApplianceFor(recipe);
        if (!_missingItem && kind)
            _missingItem = kind->BaseItem();
    }
    else if (Cooks(*appliance, recipe))
    {
        // This overrules earlier recipes. _canCook or _isInUse may still be set from one of them,
        // but the appliance is now this one, so _isCooking has to be tested before both.
        _isCooking = true;
        _isDoneCooking = appliance->IsCookingReady();
        _appliance = appliance;
    }
    else if (!_canCook && !_isCooking)
    {
        // Of several recipes that are neither cooking nor ready to make, the last one that has an
        // appliance decides what is shown. A busy appliance rules out _canCook even when all
        // ingredients are there.
        _isInUse = appliance->IsCooking();
        const std::vector<BaseItemScript*> missing = ApplianceScript::MissingIngredients(recipe);
        _canCook = !_isInUse && missing.empty();
        _missingItem = missing.empty() ? nullptr : missing.front();
        _appliance = appliance;
        _recipeInfo = recipe;
    }
}

void CustomerRequestHudButton::UpdateText() const
{
    // The order matters, since several flags can be set at once. When none fits, the text and
    // colour stay as they were.
    if (_canServe)
        Say("READY TO SERVE!", ctaBg);
    else if (_isDoneCooking)
        Say("DONE COOKING!", ctaBg);
    else if (_isCooking)
        Say("COOKING!", defaultBg);
    else if (_canCook)
        Say("READY TO MAKE!", ctaBg);
    else if (_isInUse)
        Say("APPLIANCE IN USE", defaultBg);
    else if (_missingItem)
        Say(_missingItem->Find<ApplianceScript>() ? "MISSING APPLIANCE" : "MISSING INGREDIENT", disabledBg);
}

void CustomerRequestHudButton::Say(const char* text, const Color& color) const
{
    statusText->SetText(StringExtensions::GetLocalizedString(text));
    bg->color = color;
}

// ---- The next step

void CustomerRequestHudButton::ButtonWasPressed()
{
    if (!_customer)
        return;
    // Worked out anew, since the flags may be older than the latest event. The actions below
    // capture copies of the appliance and recipe, so a later update cannot change their target.
    UpdateStatus();
    if (_canServe)
        LookAtAndThen(*_customer->BaseItem());
    else if (_isCooking || _isInUse)
        LookAtAndThen(*_appliance->BaseItem(), [appliance = _appliance] { appliance->PointAtDish(); });
    else if (_canCook)
        LookAtAndThen(*_appliance->BaseItem(), [appliance = _appliance, recipe = *_recipeInfo]
                      { appliance->OpenMenuAndHighlightRecipe(recipe, false); });
    else if (_missingItem)
        ShowMissingItemWindow(*_missingItem);
}

void CustomerRequestHudButton::ShowOrder()
{
    if (_customer)
        _customer->ShowOrder();
}
