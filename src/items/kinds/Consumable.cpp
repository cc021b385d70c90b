/*
 * Keeps the saved state of a consumable, its countdown and the price shown above it. The public
 * fields describe the next use; NotifyStateChanged copies the amounts into the state and
 * StoreDrops copies the drops, so a change of drops needs StoreDrops first and NotifyStateChanged
 * after it. LoadState goes the other way. SetShowUI and RefillProgress keep the price and the
 * standalone bar in step with the uses.
 */
#include "items/kinds/Consumable.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "frame/time/GameTime.h"
#include "hud/overlays/UIScript.h"
#include "items/design/DesignWindow.h"
#include "items/info/InteractionCostUI.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/view/BaseItemRendererScript.h"
#include "ui/widgets/ClearProgressBar.h"
#include "world/GameLevel.h"

REGISTER_TYPE(ConsumableStage)
REGISTER_TYPE(ConsumableState)
REGISTER_TYPE(Consumable)

namespace
{
constexpr DateTime year2000 = DateTime::FromEpoch(946'684'800);

// Counting from 2000 keeps the value within a 32-bit int until 2068; 2^31 seconds are about 68
// years.
int SecondsSince2000()
{
    return int(GameTime::Now().ToEpoch() - year2000.ToEpoch());
}

}

// ---- State

void Consumable::LoadDefaultState()
{
    PersistedItemComponent::LoadDefaultState();
    _isNew = true;
    StoreDrops();
    NotifyStateChanged();
    ShowPreview();
}

void Consumable::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedItemComponent::LoadState(record);
    _isNew = false;
    const ConsumableState& state = *InternalState;
    itemsOnConsume.clear();
    // An id that no longer has a prefab is left out, and the other drops still load.
    for (const int id : state.dropItemIDs)
        if (BaseItemScript* item = ItemFactory::GetPrefabBaseItem(id))
            itemsOnConsume.emplace_back(item);
    // The amounts come from the state because a paid one is stored as 0; taking them from the
    // prefab would pay again after a reload.
    energyOnConsume = state.energyOnConsume;
    goldOnConsume = state.goldOnConsume;
    gemsOnConsume = state.gemsOnConsume;
    expOnConsume = state.expOnConsume;
    // The price isn't saved but follows from the number of uses; before the first use there is no
    // stage and the prefab's price stands.
    if (const ConsumableStage* stage = Stage())
        energyToConsume = stage->energyToConsume; // its drops are in the state, or what is left of them
    ShowPreview();
}

void Consumable::NotifyStateChanged()
{
    InternalState->energyOnConsume = energyOnConsume;
    InternalState->goldOnConsume = goldOnConsume;
    InternalState->gemsOnConsume = gemsOnConsume;
    InternalState->expOnConsume = expOnConsume;
    PersistedItemComponent::NotifyStateChanged();
}

const ConsumableStage* Consumable::Stage() const
{
    if (UsesSoFar() <= 0 || subsequentStages.empty())
        return nullptr;
    // With two stages, use count 1 gives index 0 and 2 gives index 1; a count of 5 is capped to 2
    // and gives index 1 again.
    return &subsequentStages[std::min(std::size_t(UsesSoFar()), subsequentStages.size()) - 1];
}

void Consumable::StoreDrops()
{
    InternalState->dropItemIDs.clear();
    for (const BaseItemScript* item : itemsOnConsume)
        if (item)
            InternalState->dropItemIDs.push_back(item->uniqueId);
}

void Consumable::SetItemsToDrop(const std::vector<BaseItemScript*>& items)
{
    itemsOnConsume.assign(items.begin(), items.end());
    StoreDrops();
    NotifyStateChanged();
    ShowPreview();
}

void Consumable::ShowPreview()
{
    if (!itemPreviewAttach || itemsOnConsume.empty() || !itemsOnConsume.front())
        return;
    DestroyChildren(*itemPreviewAttach);
    itemsOnConsume.front()->InstantiateModel(itemPreviewAttach);
    BaseItem()->Renderer()->TakePictures();
}

void Consumable::SetCountdown(int seconds)
{
    consumableCountdown = seconds;
    // The end is stored as a point in time, so nothing has to tick. With 30 seconds set at 1000 it
    // is 1030, and at 1010 there are 20 left. Once it has passed, the remainder is negative.
    consumableTimestamp = seconds + SecondsSince2000();
}

int Consumable::GetRemainingSeconds() const
{
    return consumableTimestamp - SecondsSince2000();
}

// ---- The price above it

void Consumable::OnEnabled()
{
    GameLevel::SelectedItemChanged.Add(this, &Consumable::SelectionChanged);
}

void Consumable::OnDisabled()
{
    GameLevel::SelectedItemChanged.Remove(this, &Consumable::SelectionChanged);
}

void Consumable::OnStart()
{
    if (useConsumeAnimation)
        _animator = Object().FindBelow<Animator>();
    if (!progressUIStandalone || !BaseItem()->UI())
        return;
    _progressUI = BaseItem()->UI()->ShowUI(*progressUIStandalone);
    RefillProgress();
    // SetShowUI ignores a call that changes nothing, so the flag is raised first; for a priced use
    // the next line then really sets the visibility of the bar.
    _isShowingUI = true;
    SetShowUI(false);
}

void Consumable::OnFrame()
{
    if (_isShowingUI && DesignWindow::IsDesignMode())
        SetShowUI(false);
}

void Consumable::SelectionChanged(BaseItemScript*, BaseItemScript* current)
{
    if (current != BaseItem())
        SetShowUI(false);
}

void Consumable::SetShowUI(bool show)
{
    if (show == _isShowingUI || energyToConsume == 0)
        return;
    const bool isShaded = BaseItem()->IsItemShaded();
    _isShowingUI = show && !isShaded;
    // The bar and the price take turns: the bar shows only while the price is hidden, the item
    // isn't shaded and at least one use is done.
    if (_progressUI)
        _progressUI->Object().SetActive(!isShaded && !show && UsesSoFar() > 0);
    UIScript* ui = BaseItem()->UI();
    if (_isShowingUI)
        ui->ShowEnergyCostUI(energyToConsume, 0, UsesLeft(), numberOfUses);
    else if (ui)
        ui->HideCostUI();
}

void Consumable::RefillProgress()
{
    if (_progressUI)
        _progressUI->SetFillAmount(UsesLeft(), numberOfUses);
    if (const UIScript* ui = BaseItem()->UI())
        if (InteractionCostUI* cost = ui->CostUIInstance())
            cost->PopulateEnergy(energyToConsume, 0, UsesLeft(), numberOfUses);
}
