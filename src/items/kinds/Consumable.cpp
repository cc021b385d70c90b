#include "items/kinds/Consumable.h"

#include "devtools/DebugMenuScript.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "frame/util/Common.h"
#include "hud/overlays/UIScript.h"
#include "items/design/DesignWindow.h"
#include "items/info/InteractionCostUI.h"
#include "items/kinds/Decoration.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/workers/Gorm.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/EnergyReadout.h"
#include "store/Reward.h"
#include "store/analytics/CustomEvents.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ClearProgressBar.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(ConsumableStage)
REGISTER_TYPE(ConsumableState)
REGISTER_TYPE(Consumable)

namespace
{
constexpr DateTime year2000 = DateTime::FromEpoch(946'684'800);
constexpr float dropInterval = 0.3f, slideTime = 0.25f, cookStepTime = 0.15f, tappableEffectTime = 5;

int SecondsSince2000()
{
    return int(GameTime::Now().ToEpoch() - year2000.ToEpoch());
}

bool IsDecoration(const BaseItemScript* item)
{
    return item && item->Find<Decoration>();
}

AudioClip SoundManager::*ClipOf(Consumable::ConsumeSound sound)
{
    switch (sound)
    {
    case Consumable::ConsumeSound::HarvestBush:
        return &SoundManager::HarvestBush;
    case Consumable::ConsumeSound::ChopTree:
        return &SoundManager::ChopTree;
    case Consumable::ConsumeSound::SmashRock:
        return &SoundManager::SmashRock;
    default:
        return &SoundManager::Collect;
    }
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
    for (const int id : state.dropItemIDs)
        if (BaseItemScript* item = ItemFactory::GetPrefabBaseItem(id))
            itemsOnConsume.emplace_back(item);
    energyOnConsume = state.energyOnConsume;
    goldOnConsume = state.goldOnConsume;
    gemsOnConsume = state.gemsOnConsume;
    expOnConsume = state.expOnConsume;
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
}

void Consumable::SetCountdown(int seconds)
{
    consumableCountdown = seconds;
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

// ---- A use

void Consumable::DidTapItemUi()
{
    BaseItemScript& item = *BaseItem();
    item.Level->SetSelectedItem(&item);
    if (InternalState->readyToCollect)
    {
        InternalState->readyToCollect = false;
        Collect();
        item.UI()->ShowProgressUI(false);
        NotifyStateChanged();
        return;
    }
    if (_isConsuming)
        return;
    if (DebugMenuScript::Says(&DebugMenuScript::IsFastMode))
        return DoConsumeFastMode();
    if (energyToConsume > 0 && !_isShowingUI)
        return SetShowUI(true);

    std::string reason, localizedReason;
    if (CanConsume(&reason, &localizedReason))
        DoConsume();
    else
        ExplainRefusal(reason, localizedReason);
}

void Consumable::ExplainRefusal(const std::string& reason, const std::string& localizedReason) const
{
    if (energyToConsume > 0 && reason == kLocalizationKey_Consume_Fail_Reason_4)
        return AppInterface::StoredItemManager->AskToOpenPantry();
    if (reason == kLocalizationKey_Consume_Fail_Reason_1)
        return EnergyReadout::TellOutOfEnergy();
    AppInterface::UIManager->SpawnFadingAlertLabel(localizedReason);
}

bool Consumable::CanConsume(std::string* reason, std::string* localizedReason) const
{
    const auto refuse = [&](const char* key, const std::vector<Value>& details = {})
    {
        if (reason)
            *reason = key;
        if (localizedReason)
            *localizedReason = StringExtensions::GetLocalizedString(key, details);
        return false;
    };
    if (_isConsuming)
        return false;
    if (AppInterface::EnergyManager->CurrentEnergy() < energyToConsume)
        return refuse(kLocalizationKey_Consume_Fail_Reason_1);
    if (energyToConsume == 0 && numberOfUses == 1)
    {
        if (!itemsOnConsume.empty() && !HasRoomForAnyDrop())
            return refuse(kLocalizationKey_Consume_Fail_Reason_2);
    }
    else if (!itemsOnConsume.empty())
    {
        std::vector<BaseItemScript*> decorations;
        std::copy_if(itemsOnConsume.begin(), itemsOnConsume.end(), std::back_inserter(decorations), IsDecoration);
        const int missing =
            int(itemsOnConsume.size() - decorations.size()) - BaseItem()->Level->Ground->GetNumFreeSpaces();
        if (missing > 0)
            return refuse(kLocalizationKey_Consume_Fail_Reason_3, {Value(missing)});
        if (!AppInterface::StoredItemManager->HasRoomForAllItems(decorations))
            return refuse(kLocalizationKey_Consume_Fail_Reason_4);
    }
    if (const int seconds = GetRemainingSeconds(); seconds > 0)
        return refuse(kLocalizationKey_Consume_Fail_Reason_5, {Value(fmt::format("{}.0", seconds))});
    return true;
}

bool Consumable::HasRoomForAnyDrop() const
{
    return std::any_of(itemsOnConsume.begin(), itemsOnConsume.end(),
                       [&](const BaseItemScript* item)
                       { return item && (IsDecoration(item) || BaseItem()->FreeCellNearby(*item, item->uniqueId)); });
}

void Consumable::DoConsume()
{
    SpendEnergy();
    if (useConsumeAnimation)
        Run(OpenWithAnimation());
    else if (!useGormToConsume || !HandToCook())
        Collect();
}

void Consumable::DoConsumeFastMode()
{
    while (UsesLeft() > 0 && AppInterface::EnergyManager->CurrentEnergy() >= energyToConsume)
    {
        const int left = UsesLeft();
        if (left == 1)
            SetShowUI(false);
        SpendEnergy();
        Collect();
        if (UsesLeft() == left) // its drops found no room
            return;
    }
}

bool Consumable::HandToCook()
{
    Gorm* cook = Gorm::Instance();
    if (!cook || !cook->CellToWorkOn(*BaseItem()))
        return false;
    if (InteractionCostUI* cost = BaseItem()->UI()->CostUIInstance())
        cost->BounceButton();
    _isConsuming = true;
    const auto finishAtOnce = [self = Ref(this), cook]
    {
        cook->StopAction();
        if (self)
            self->FinishUse();
    };
    cook->StartActionCoroutine(LetCookWork(this, cook), finishAtOnce);
    return true;
}

Routine Consumable::LetCookWork(Ref<Consumable> self, Ref<Gorm> cook)
{
    BaseItemScript& worker = *cook->BaseItem();
    const Ref<BaseItemScript> item = self->BaseItem();
    const auto stepTo = [&worker](glm::ivec2 cell)
    {
        const glm::vec3 from = worker.GetPosition();
        worker.SetGridPoint(cell, true);
        worker.Renderer()->LerpViewFromPointOverTime(from, cookStepTime, true);
    };
    stepTo(cook->CellToWorkOn(*item).value_or(worker.GetGridPoint()));
    cook->Face(*item);
    cook->StartAction();
    co_await Seconds(self->gormConsumeTime);

    cook->StopAction();
    cook->ActionCoroutineFinished();
    worker.Renderer()->ResetRenderQuadsPosition(true);
    if (!self || !item->Level)
        co_return;
    const glm::ivec2 cell = item->GetGridPoint();
    self->FinishUse();
    if (!item->Level && worker.IsPositionValid(cell) && !worker.Level->Ground->GetItemInPosition(cell))
        stepTo(cell);
}

void Consumable::FinishUse()
{
    if (BaseItem()->Level)
        Collect();
    _isConsuming = false;
}

void Consumable::SpendEnergy() const
{
    if (energyToConsume == 0)
        return;
    AppInterface::EnergyManager->ConsumeEnergy(energyToConsume);
    AnalyticsEventService::CustomEvents::LogCurrencySpent("Consumable", BaseItem(), Common::energyCurrency,
                                                          energyToConsume);
}

Routine Consumable::OpenWithAnimation()
{
    _isConsuming = true;
    if (_animator)
        _animator->Fire(consumeAnimation);
    co_await Seconds(consumeAnimationTime);
    FinishUse();
}

void Consumable::Collect()
{
    const bool hasDroppedEverything = DropRewards();
    if (consumeSound != ConsumeSound::None)
        SoundManager::Play(ClipOf(consumeSound));
    if (!hasDroppedEverything)
        return;

    if (++InternalState->usesSoFar >= numberOfUses)
    {
        if (BaseItem()->IsSelected())
            BaseItem()->Level->SetSelectedItem(nullptr);
        BaseItem()->DestroySelf(true, true);
        return;
    }
    if (const ConsumableStage* stage = Stage())
    {
        energyToConsume = stage->energyToConsume;
        itemsOnConsume = stage->itemsOnConsume;
        StoreDrops();
    }
    NotifyStateChanged();
    _isConsuming = false;
    RefillProgress();
    BaseItem()->Renderer()->AnimateBounce();
}

bool Consumable::DropRewards()
{
    Purchasing::Reward reward;
    reward.goldAmount = std::exchange(goldOnConsume, 0);
    reward.gemsAmount = std::exchange(gemsOnConsume, 0);
    reward.energyAmount = std::exchange(energyOnConsume, 0);
    reward.expAmount = std::exchange(expOnConsume, 0);
    reward.GrantContents(BaseItem()->GetPosition(), false, true);
    reward.LogGranted("Consumable", BaseItem());

    float delay = 0;
    std::vector<Ref<BaseItemScript>> left;
    for (const Ref<BaseItemScript>& drop : std::exchange(itemsOnConsume, {}))
        if (BaseItemScript* item = ItemFactory::GetRealItem(drop); !item || Drop(*item, delay))
            delay += dropInterval;
        else
            left.push_back(drop);

    itemsOnConsume = std::move(left);
    const bool hasDroppedEverything = itemsOnConsume.empty();
    if (hasDroppedEverything)
        Cleared.Raise(*this);
    else
        StoreDrops();
    NotifyStateChanged();
    return hasDroppedEverything;
}

bool Consumable::Drop(BaseItemScript& kind, float delay)
{
    BaseItemScript& item = *BaseItem();
    if (IsDecoration(&kind))
    {
        if (!AppInterface::StoredItemManager->HasRoomFor(kind))
            return false;
        AppInterface::DooberManager->SpawnItemDooberToPantry(item.GetPosition(), kind, delay);
        AppInterface::StoredItemManager->AddItemID(kind.uniqueId, 1);
        return true;
    }

    const BaseItemScript* dropped = item.PlaceNearby(kind);
    if (!dropped)
        return false;
    BaseItemRendererScript& view = *dropped->Renderer();
    view.SpawnTappableEffect(tappableEffectTime);
    if (spawnItemDoobers)
        view.FlyIn(item.GetPosition(), delay);
    else
        view.LerpViewFromPointOverTime(item.GetPosition(), slideTime);
    return true;
}
