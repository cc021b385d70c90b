/*
 * Draws what an action on a board object costs and which requirements still hold it back. The
 * Populate variants store their values in the same fields and end in PopulateLevel, which draws at
 * once and subscribes on its first call. After that, events only raise a flag, which OnLateFrame
 * turns into one UpdateUI. UpdateUI tests level, discovery and reputation, lets ShowPrice decide
 * whether the button works, and derives hints, background and readiness from both.
 */
#include "items/info/InteractionCostUI.h"

#include "devtools/DebugMenuScript.h"
#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Easing.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationRequirementElement.h"
#include "store/Reward.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/Localize_Text.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/ClearProgressBar.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(InteractionCostUI)

using Purchasing::CostType;

namespace
{
constexpr const char* firstExpedition = "Expedition1";
constexpr Color red{1, 0, 0, 1};
constexpr float bounceTime = 0.3f;

// This and SetText accept null, so callers can pass optional parts and Find results without
// checking them.
void SetSprite(Image* image, const Sprite& sprite)
{
    if (image)
        image->sprite = sprite;
}

void SetText(Label* label, const std::string& text)
{
    if (label)
        label->SetText(text);
}
}

void InteractionCostUI::OnCreated()
{
    OffscreenIndicatorUI::OnCreated();
    // With no price type, PopulateLevel can be used alone and ShowPrice leaves the price parts
    // untouched.
    _cost.costType = CostType::None;
    // The looks set in the template are remembered here, before any drawing changes them, so that
    // they can be restored once the price can be paid again.
    if (energyText)
        _energyTextColor = energyText->color;
    if (background)
        _backgroundColor = background->color;
    if (actionText)
    {
        // The label's initial text serves as the key that ShowAction translates, until
        // SetActionText replaces it.
        _actionTextString = actionText->text;
        _originalTextStyle = actionText->style;
    }
    if (fastGimmeButton)
        fastGimmeButton->onClick.Raised.Add(this, &InteractionCostUI::FastGimmeReward);
}

// ---- Filled by its owner

void InteractionCostUI::Populate(const Purchasing::StoreCost& cost, int level, int progress, int maxProgress,
                                 const Sprite& overrideIcon)
{
    _cost = cost;
    _progress = progress;
    _maxProgress = maxProgress;
    _overrideIcon = overrideIcon;
    // Comes last, because it draws from the fields above and picks its subscriptions by the cost
    // type.
    PopulateLevel(level);
}

void InteractionCostUI::PopulateItem(BaseItemScript& item, int quantity, int level, const Sprite& overrideIcon)
{
    // For a price in items, currencyCost holds the number of pieces and not an amount of money.
    Populate({.costType = CostType::Items, .currencyCost = quantity, .skuCost = {}, .itemCost = &item}, level, 0, 0,
             overrideIcon);
}

void InteractionCostUI::PopulateEnergy(int energy, int level, int progress, int maxProgress)
{
    Populate({.costType = CostType::Energy, .currencyCost = energy, .skuCost = {}, .itemCost = {}}, level, progress,
             maxProgress);
}

void InteractionCostUI::PopulateForemanCost(const Purchasing::StoreCost& cost, int level, int progress, int maxProgress)
{
    Populate(cost, level, progress, maxProgress);
}

void InteractionCostUI::PopulateLevel(int level)
{
    _levelMin = level;
    UpdateUI();
    // Handlers are added once, for the cost type held at that moment. A later call redraws without
    // subscribing twice.
    if (!std::exchange(_subscribed, true))
        Subscribe();
}

void InteractionCostUI::SetActionText(const std::string& text)
{
    // Kept as well as shown, because ShowItemPrice replaces the word during cooking and needs this
    // one to put back. The redraw below may replace it at once.
    _actionTextString = text;
    ShowAction(text);
    UpdateUI();
}

void InteractionCostUI::SetReputationRequirements(const std::vector<ReputationRequirement>& requirements)
{
    // Without the element the requirements aren't stored either, so they neither show nor block
    // anything.
    if (!reputationRequirementElement)
        return;
    if (auto* element = reputationRequirementElement->Find<ReputationRequirementElement>())
        element->PopulateWithRequirements(requirements);
    _reputationRequirements = requirements;
    UpdateUI();
    // Reputations are followed only for valid requirements.
    for (const ReputationRequirement& requirement : requirements)
        if (requirement.IsValid())
            requirement.RegisteredReputation()->ValueChanged.Add(this, &InteractionCostUI::SetNeedsUpdate);
}

void InteractionCostUI::SetDiscoveredItemRequirement(BaseItemScript* item)
{
    if (_discoveredItemRequired || !item)
        return;
    _discoveredItemRequired = item;
    SetSprite(discoveredItemIcon, item->Icon());
    std::string name = item->Name();
    // Lowercased so that "BlueRibbon" and "blueribbon" both match the search below. The parameter
    // is unsigned because std::tolower is undefined for negative char values.
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    Show(trophyLabel, name.find("ribbon") != std::string::npos);
    UpdateUI();
    AppInterface::CompendiumManager->ItemDiscovered.Add(this, &InteractionCostUI::ItemDiscovered);
}

// ---- What can change it

void InteractionCostUI::Subscribe()
{
    // Each price type listens to the one source that can change whether it is payable. IAP and
    // None have no such source here.
    if (_cost.costType == CostType::Gold || _cost.costType == CostType::Gems)
        AppInterface::CurrencyManager->AddPropertyChanged(this, &InteractionCostUI::SetNeedsUpdate);
    else if (_cost.costType == CostType::Energy)
        AppInterface::EnergyManager->EnergyChanged.Add(this, &InteractionCostUI::SetNeedsUpdate);
    else if (_cost.costType == CostType::Items)
        AppInterface::OrderStatusManager->StatusesChanged.Add(this, &InteractionCostUI::SetNeedsUpdate);
    // Fast mode affects only the grant button, which needs an item to grant.
    if (fastGimmeButton && _cost.itemCost)
        DebugMenuScript::FastModeUpdated.Add(this, &InteractionCostUI::SetNeedsUpdate);
    LocalizationManager::TextsChanged.Add(this, &InteractionCostUI::SetNeedsUpdate);
    if (_levelMin > 0)
        AppInterface::PlayerLevelManager->LeveledUp.Add(this, &InteractionCostUI::SetNeedsUpdate);
}

void InteractionCostUI::ItemDiscovered(int itemID)
{
    // Discoveries of other items don't cause a redraw.
    if (_discoveredItemRequired && _discoveredItemRequired->uniqueId == itemID)
        SetNeedsUpdate();
}

void InteractionCostUI::OnLateFrame()
{
    // Several changes in one frame lead to a single redraw. The flag is cleared first, so a change
    // raised during UpdateUI is kept for the next frame.
    if (std::exchange(_needsUIUpdate, false))
        UpdateUI();
    // Set ahead of the base class's step, so that it runs with this frame's readiness.
    OffscreenEnabled = _isReady && stayOnScreenWhenReady;
    OffscreenIndicatorUI::OnLateFrame();
    // Off the screen the background is hidden. Back on it, a ready piece gets it back, while one
    // that isn't ready keeps what UpdateUI chose.
    if (IsOffscreen())
        Show(background, false);
    else if (_isReady)
        Show(background, true);
}

// ---- Drawn

InteractionCostUI::Requirements InteractionCostUI::TestRequirements() const
{
    // What wasn't asked for counts as met: no item means discovered, and all_of over an empty list
    // is true. A piece with only a level is thus held back by the level alone.
    const bool discovered = !_discoveredItemRequired || _discoveredItemRequired->IsDiscovered();
    const bool reputation = std::all_of(_reputationRequirements.begin(), _reputationRequirements.end(),
                                        [](const auto& requirement) { return requirement.IsSatisfied(); });
    return {AppInterface::PlayerLevelManager->CurrentLevel() >= _levelMin, discovered, reputation};
}

void InteractionCostUI::UpdateUI()
{
    const Requirements met = TestRequirements();
    // Has to run before the button is read further down, because it sets `interactable` through
    // ShowWhetherPayable.
    ShowPrice(met);
    // Depends on the requirements and not on the price: a player who is short of gold can still
    // tap, though the button is disabled.
    Tappable = met.AreMet();

    // The default maxProgress of 0 means there is no progress to show.
    Show(bar, _maxProgress >= 1);
    if (bar && _maxProgress >= 1)
        bar->SetFillAmount(_progress, _maxProgress);
    if (_discoveredItemRequired)
        SetText(trophyLabel, StringExtensions::GetLocalizedString(_discoveredItemRequired->displayName));
    SetText(levelText, std::to_string(_levelMin));
    Show(reputationRequirementElement, !met.reputation && _reqVisible);
    // Also waits until that level is initialized. Before then an undiscovered item gives no hint,
    // and the level hint below stays hidden too.
    Show(discoveredItemReqObject,
         !met.discovered && _reqVisible && AppInterface::PersistenceManager->IsLevelInitialized(firstExpedition));
    // The level hint yields to the other two: if level and reputation are both missing, only the
    // reputation shows.
    Show(levelReqObject, _reqVisible && !met.level && met.discovered && met.reputation);
    Show(background, met.AreMet() && _cost.costType != CostType::None);
    Show(fastGimmeButton, _cost.itemCost && DebugMenuScript::Says(&DebugMenuScript::IsFastMode));

    const bool isInteractable = interactButton && interactButton->interactable;
    // Ready takes a button that is both interactable and active in the scene. OnLateFrame uses
    // this to decide whether to stay on the screen.
    _isReady = isInteractable && interactButton->Object().IsActiveInHierarchy();
    // Swapped only if both pictures are set; otherwise the button keeps its own.
    if (interactButton && originalButtonBgSprite && disabledButtonBgSprite)
        SetSprite(interactButton->Find<Image>(), isInteractable ? originalButtonBgSprite : disabledButtonBgSprite);
    if (actionText && !disableTextMaterialSwapping)
        actionText->style = isInteractable ? _originalTextStyle : disabledTextStyle;
}

void InteractionCostUI::ShowPrice(const Requirements& met)
{
    if (_cost.costType == CostType::None)
        return;
    if (_cost.costType == CostType::Items)
        return ShowItemPrice(met);

    // A store product counts as payable without asking CanAfford, and its price is shown as text
    // without an icon.
    const bool isProduct = _cost.costType == CostType::IAP;
    const bool canPay = isProduct || _cost.CanAfford();
    SetText(energyText, _cost.ToString());
    if (energyText)
        energyText->color = canPay ? _energyTextColor : red;
    const Sprite icon = _overrideIcon ? _overrideIcon : _cost.Icon();
    Show(energyIcon, !isProduct);
    SetSprite(energyIcon, icon);
    SetSprite(edgeArrowIcon ? edgeArrowIcon->Find<Image>() : nullptr, icon);
    Show(completeBadgeObject, false);
    ShowWhetherPayable(canPay);
}

void InteractionCostUI::ShowItemPrice(const Requirements& met)
{
    BaseItemScript* item = _cost.itemCost;
    if (!item)
        return;
    const int needed = _cost.currencyCost, inStock = item->StoredQuantity();
    const bool canPay = inStock >= needed;
    using enum OrderStatus;
    const OrderStatusInfo order = AppInterface::OrderStatusManager->GetOrderStatus(*item, needed);
    // FinishedCooking is included, so a finished dish still shows the cooking badge and can hide
    // the button's face.
    const bool isCooking = order.IsAnyOf(CookingMissingIngredient | Cooking | FinishedCooking);
    const bool canCook = order.IsAnyOf(CookMissingIngredient | ReadyToCook);
    const Sprite icon = _overrideIcon ? _overrideIcon : item->Icon();
    SetSprite(itemIcon, icon);
    SetSprite(edgeArrowIcon ? edgeArrowIcon->Find<Image>() : nullptr, icon);
    // Turned on from two pieces up and not turned off here, so for a single piece the label stays
    // as it was.
    if (needed >= 2)
        Show(itemText, true);
    // Only the stock is colored: with 1 of 3 in stock, the 1 is red and "/3" keeps the label's
    // color.
    SetText(itemText, fmt::format("<color={}>{}</color>/{}", canPay ? "#47b200" : "#cc0000", inStock, needed));
    Show(completeBadgeObject, met.AreMet() && canPay);
    Show(cookBadgeObject, canCook);
    Show(cookingBadgeObject, isCooking);
    // Finished is tested first, because isCooking is true for it as well and would give "Cooking".
    ShowAction(order.status == FinishedCooking ? "Ready!" : isCooking ? "Cooking" : _actionTextString);
    // An item that can be cooked keeps the button usable even when the stock is too small.
    ShowWhetherPayable(canPay || canCook);
    // Only the button's graphic is switched off; the button object and its `interactable` stay as
    // they are.
    if (auto* face = interactButton && hideButtonWhileCooking ? interactButton->Find<Graphic>() : nullptr)
        face->SetEnabled(!isCooking);
}

void InteractionCostUI::ShowAction(const std::string& key)
{
    SetText(actionText, StringExtensions::GetLocalizedString(key));
    // The component gets the key, not the translated text, so that it can translate again.
    if (localizedActionText)
        localizedActionText->SetLocalizationKey(key);
}

void InteractionCostUI::ShowWhetherPayable(bool canPay)
{
    // Pictures are swapped only if both are set; any other background is tinted instead.
    if (background && originalBgSprite && disabledBgSprite)
        SetSprite(background->Find<Image>(), canPay ? originalBgSprite : disabledBgSprite);
    else if (background)
        background->color = canPay ? _backgroundColor : disabledBackground;
    if (interactButton)
        interactButton->interactable = canPay;
}

void InteractionCostUI::FastGimmeReward()
{
    // Grants the full price regardless of stock: if 3 are needed and 1 is there, 3 more are given.
    // UpdateUI shows the button only when there is an item.
    const Purchasing::Reward price{.items = {_cost.itemCost}, .itemAmounts = {_cost.currencyCost}};
    price.GrantContents(Object().Position(), true, true);
}

void InteractionCostUI::BounceButton()
{
    if (!pressAnimation)
        return;
    // Stops a bounce that is still running, so that two routines don't set the scale of the same
    // object.
    _bounce.Stop();
    _bounce = Run(Bounce());
}

Routine InteractionCostUI::Bounce()
{
    for (float time = 0; time < bounceTime; time += Clock::frameTime)
    {
        // Starts at 0.8 and grows towards 1. OutBack overshoots its end, so the scale briefly
        // passes 1 before it settles.
        pressAnimation->SetLocalScale(glm::mix(0.8f, 1.f, Ease(Easing::OutBack, time / bounceTime)));
        co_await NextFrame();
    }
    // The loop ends without drawing the final step, so the exact size is set here.
    pressAnimation->SetLocalScale(1);
}
