/*
 * Creates and removes the pieces of interface that belong to one object: selection, price and
 * timer. All go through ShowUI, which either attaches a piece to the object in the world or puts
 * it under the shared screen parent and lets it track the object. Taps on tracked pieces come back
 * through TapAction to the object's BaseItemTappableUI. Selection, price and timer each have one
 * slot, which is filled when empty and emptied on hiding.
 */
#include "hud/overlays/UIScript.h"

#include "frame/AppInterface.h"
#include "hud/overlays/ProgressTimerUI.h"
#include "items/info/InteractionCostUI.h"
#include "items/model/BaseItemScript.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/view/BaseItemSelectionUIScript.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(UIScript)

SceneObject& UIScript::ShowUI(const SceneObject& uiPrefab, SceneObject* attach)
{
    const auto* item = Find<BaseItemScript>();
    // Without a given place, an item's UIRoot is preferred, and the object itself is the last
    // resort.
    if (!attach)
        attach = item && item->UIRoot ? item->UIRoot.Get() : &Object();
    const bool isOnScreen = uiPrefab.Find<ScreenSpaceItemUI>();
    if (!isOnScreen)
    {
        SceneObject& shown = Instantiate(uiPrefab, attach);
        shown.SetLocalPosition(glm::vec3(0));
        return shown;
    }
    SceneObject& shown = Instantiate(uiPrefab, AppInterface::UIManager->screenSpaceItemUIParent);
    auto* piece = shown.Find<ScreenSpaceItemUI>();
    // The piece doesn't live under this object, so its callback checks that the host still exists.
    piece->SetupTracking(attach,
                         [host = Ref<UIScript>(this)]
                         {
                             if (host)
                                 host->TapAction();
                         });
    // Drops pieces that have been destroyed since, so that showing and hiding over and over
    // doesn't grow the list.
    std::erase_if(_screenSpaceUIs, [](const auto& other) { return !other; });
    _screenSpaceUIs.emplace_back(piece);
    return shown;
}

// Screen pieces hang under the shared parent and wouldn't go with this object, so they are
// destroyed by hand.
void UIScript::OnDestroyed()
{
    for (const Ref<ScreenSpaceItemUI>& piece : _screenSpaceUIs)
        if (piece)
            Destroy(&piece->Object());
}

void UIScript::TapAction()
{
    if (auto* tappable = Find<BaseItemTappableUI>())
        tappable->DidTapItemUi();
}

void UIScript::ShowSelectionUI(bool isTrue)
{
    // Asking twice for the same state makes no second piece.
    if (isTrue && !_selection && baseItemSelectionUI)
        _selection = &ShowUI(*baseItemSelectionUI, &Object());
    else if (!isTrue)
        Destroy(std::exchange(_selection, nullptr));
}

// ---- Prices

InteractionCostUI* UIScript::MakeCostUI()
{
    // Null also when a price is already shown, so the callers below fill in a fresh one only. To
    // show a different price, HideCostUI must come first.
    if (_cost || !interactionCostUI)
        return nullptr;
    _cost = &ShowUI(*interactionCostUI);
    return CostUIInstance();
}

void UIScript::ShowEnergyCostUI(int energy, int level, int progress, int maxProgress)
{
    if (InteractionCostUI* made = MakeCostUI())
        made->PopulateEnergy(energy, level, progress, maxProgress);
}

void UIScript::ShowCostUI(const Purchasing::StoreCost& cost, int level)
{
    if (InteractionCostUI* made = MakeCostUI())
        made->Populate(cost, level);
}

void UIScript::ShowItemCostUI(BaseItemScript& item, int amount, int level, const Sprite& overrideIcon)
{
    if (InteractionCostUI* made = MakeCostUI())
        made->PopulateItem(item, amount, level, overrideIcon);
}

void UIScript::ShowForemanCostUI(const Purchasing::StoreCost& cost, int level, int progress, int maxProgress)
{
    if (InteractionCostUI* made = MakeCostUI())
        made->PopulateForemanCost(cost, level, progress, maxProgress);
}

void UIScript::HideCostUI()
{
    Destroy(std::exchange(_cost, nullptr));
}

// ---- The timer

void UIScript::ShowProgressUI(bool isTrue, IProgressSource* progressSource, BaseItemScript* shownItem,
                              const std::string& uniqueProgressNamePrefix, const Sprite& shownItemIconOverride)
{
    // The slot is emptied before the object is destroyed, so ProgressTimerUIInstance gives null
    // from then on.
    if (!isTrue)
        Destroy(std::exchange(_progressTimer, nullptr));
    else if (ProgressTimerUI* shown = ProgressTimerUIInstance())
    {
        // A timer already shown takes just a new item or icon; the source and the name prefix
        // passed in are not applied to it. With neither item nor icon it keeps its look.
        if (shownItem || shownItemIconOverride)
            shown->UpdateUIWithItem(shownItem, shownItemIconOverride);
    }
    else if (baseItemProgressUI)
    {
        _progressTimer = &ShowUI(*baseItemProgressUI);
        ProgressTimerUIInstance()->Populate(progressSource, shownItem, uniqueProgressNamePrefix, shownItemIconOverride);
    }
}

BaseItemSelectionUIScript* UIScript::SelectionUIInstance() const
{
    return _selection ? _selection->Find<BaseItemSelectionUIScript>() : nullptr;
}

ProgressTimerUI* UIScript::ProgressTimerUIInstance() const
{
    return _progressTimer ? _progressTimer->Find<ProgressTimerUI>() : nullptr;
}

InteractionCostUI* UIScript::CostUIInstance() const
{
    return _cost ? _cost->Find<InteractionCostUI>() : nullptr;
}
