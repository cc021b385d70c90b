/*
 * Sends customers one at a time to a cell beside the spawner's item. Each frame first looks for a
 * customer named by a loaded state and then, if there is none, sends the next from the queue or,
 * past its end, one with a random dish. The lookup has to come first, or a second customer could
 * be sent while the saved one is still in the level. CurrentCustomer is the live reference, and
 * NotifyStateChanged copies it into the saved state as an ID.
 */
#include "kitchen/customers/CustomerSpawnerScript.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/KeepsFree.h"
#include "world/travel/SceneTransitionManager.h"

REGISTER_TYPE(CustomerInfo)
REGISTER_TYPE(CustomerSpawnerState)
REGISTER_TYPE(CustomerSpawnerScript)

void CustomerSpawnerScript::OnCreated()
{
    _randomChoiceRecipeInfos = WishChoice::RecipesOfSets(randomChoiceRecipeSetIdentifiers);
    KeepPlaceForCustomers();
}

/// Also while nobody is there, and with it what they would hide.
void CustomerSpawnerScript::KeepPlaceForCustomers()
{
    std::vector<CellRect>& cells = Object().Add<KeepsFree>().cells;
    cells.push_back({targetOffset, {1, 1}});
    // A look's own cells count from where the customer stands, so they are shifted: with an offset
    // of (-1, 0), a rectangle starting at (0, 1) is kept free from (-1, 1).
    for (const NPCTrader* look : customerTemplates)
        if (const auto* hidden = look->Find<KeepsFree>())
            for (const CellRect& rect : hidden->cells)
                cells.push_back({targetOffset + rect.min, rect.size});
}

// ---- State

void CustomerSpawnerScript::LoadDefaultState()
{
    PersistedItemComponent::LoadDefaultState();
    // Drops a search that an earlier load may have left waiting.
    _findCustomer = false;
    NotifyStateChanged();
}

void CustomerSpawnerScript::LoadState(const std::shared_ptr<StateRecord>& record)
{
    PersistedItemComponent::LoadState(record);
    // Only notes that there is somebody to find; IDs start at 0, and -1 stands for nobody.
    _findCustomer = InternalState->currentCustomerID >= 0;
    startLocation = {InternalState->startX, InternalState->startZ};
}

void CustomerSpawnerScript::NotifyStateChanged()
{
    // Must not run between loading and the search in OnFrame: CurrentCustomer is still empty then,
    // and -1 would replace the saved ID.
    InternalState->currentCustomerID = CurrentCustomer ? CurrentCustomer->instanceID : -1;
    InternalState->startX = startLocation.x;
    InternalState->startZ = startLocation.y;
    PersistedItemComponent::NotifyStateChanged();
}

// ---- Who is next

void CustomerSpawnerScript::OnFrame()
{
    if (!InternalState || !BaseItem()->Level)
        return;
    // One try for each load. If the ID leads to no customer, the spawner goes on to a new one.
    if (std::exchange(_findCustomer, false))
        FindSavedCustomer();
    if (!ShouldSpawnNextCustomer())
        return;
    CurrentCustomer = SpawnNextCustomer();
    // With nobody sent, the state is still stored once if it names an old customer, which resets
    // the ID to -1. After that, idle frames store nothing.
    if (CurrentCustomer || InternalState->currentCustomerID >= 0)
        NotifyStateChanged();
}

glm::ivec2 CustomerSpawnerScript::CustomerPlace() const
{
    return BaseItem()->GetGridPoint() + targetOffset;
}

void CustomerSpawnerScript::FindSavedCustomer()
{
    const auto* saved = BaseItem()->Level->Ground->ItemInstances().Get(InternalState->currentCustomerID);
    NPCTrader* customer = saved ? (*saved)->Find<NPCTrader>() : nullptr;
    if (!customer)
        return;
    CurrentCustomer = *saved;
    const glm::ivec2 place = CustomerPlace(); // a truck may come home to another one
    // If something else occupies the cell, the customer stays where it was.
    if (CurrentCustomer->GetGridPoint() != place && !BaseItem()->Level->Ground->GetItemInPosition(place))
        CurrentCustomer->SetGridPoint(place, true);
    customer->doorExitPoint = customer->doorExitPoint.value_or(startLocation);
}

bool CustomerSpawnerScript::ShouldSpawnNextCustomer() const
{
    // Nothing in this class empties CurrentCustomer when a customer leaves; the next one comes
    // once the reference reads as empty.
    return !CurrentCustomer && !AppInterface::SceneTransitionManager->IsTransitioning && !BaseItem()->IsItemShaded();
}

// An explicit list of rewards wins over the dish's multiplier, which only repeats the rewards the
// customer already has.
static void GiveWish(NPCTrader& customer, const CustomerInfo& entry)
{
    customer.SetGuaranteeRareReward(entry.guaranteeRareReward);
    if (entry.desiredItem)
        customer.SetDesiredItem(*entry.desiredItem);
    if (!entry.rewardsOverride.empty())
        customer.SetRewardItems(entry.rewardsOverride);
    else if (entry.desiredItem && entry.desiredItem->itemPayoutMultiplier >= 2)
    {
        // A multiplier of 3 turns rewards A, B into A, B, A, B, A, B. They are gathered in a
        // separate list because a vector can't insert its own range into itself.
        NPCTrader::Items repeated;
        for (int i = 0; i < entry.desiredItem->itemPayoutMultiplier; ++i)
            repeated.insert(repeated.end(), customer.rewardItems.begin(), customer.rewardItems.end());
        customer.SetRewardItems(repeated);
    }
}

BaseItemScript* CustomerSpawnerScript::SpawnNextCustomer()
{
    const GameLevel* level = BaseItem()->Level;
    const glm::ivec2 cell = CustomerPlace();
    // Checked before an entry is chosen, so a blocked cell uses up neither queue nor turn.
    if (!level || !level->Ground->IsAreaValid(cell) || level->Ground->GetItemInPosition(cell))
        return nullptr;
    const auto entry = NextEntry();
    BaseItemScript* item = entry ? level->Ground->AddItem(NextLook(*entry).BaseItem()->uniqueId, cell) : nullptr;
    if (!item)
        return nullptr;

    NPCTrader& customer = *item->Find<NPCTrader>();
    // The wish has to be in place before the walk ends and the bubble shows it.
    GiveWish(customer, *entry);
    customer.WalkIn(startLocation, moveTime);
    // Comes last, so that an entry whose item couldn't be added is tried again.
    AdvanceQueue(*entry);
    return item;
}

std::optional<CustomerInfo> CustomerSpawnerScript::NextEntry() const
{
    const auto index = std::size_t(InternalState->currentCustomerIndex);
    // With three entries, indices 0 to 2 read the queue and 3 onwards draw a random dish. An empty
    // queue is random from the start.
    return index < customerQueue.size() ? customerQueue[index] : GetRandomCustomerInfo();
}

const NPCTrader& CustomerSpawnerScript::NextLook(const CustomerInfo& entry)
{
    // At least 1, so that the remainder is defined without templates. Such a spawner needs a
    // templateOverride in every entry, since at() would throw.
    const std::size_t looks = std::max<std::size_t>(customerTemplates.size(), 1);
    std::size_t turn = std::size_t(InternalState->currentCustomerTemplateIndex) % looks; // it may have shrunk
    turn = NPCTrader::FirstAbsent(customerTemplates, turn);
    // Counts on from the look that was found, not from the turn: of three looks with turn 2, if 2
    // is in town and 0 isn't, 0 is taken and 1 is stored. The turn moves on for an entry with its
    // own template too.
    InternalState->currentCustomerTemplateIndex = int((turn + 1) % looks);
    return entry.templateOverride ? *entry.templateOverride : *customerTemplates.at(turn);
}

void CustomerSpawnerScript::AdvanceQueue(const CustomerInfo& entry)
{
    // With 3 recurrences the count goes to 1 and 2 and stays on the entry, and at 3 it moves on.
    // Zero or less still sends one customer.
    if (++InternalState->currentRecurrenceIndex < entry.recurrences)
        return;
    ++InternalState->currentCustomerIndex;
    InternalState->currentRecurrenceIndex = 0;
}

std::optional<CustomerInfo> CustomerSpawnerScript::GetRandomCustomerInfo() const
{
    const auto isKnown = [](const BaseItemScript& ingredient)
    { return ingredient.IsDiscovered() || WishChoice::MergesFromSomethingKnown(ingredient); };
    // Only the dish is filled in, so rewards stay the template's unless the dish multiplies them.
    // Without a dish there is no entry, and OnFrame asks again in the next frame.
    CustomerInfo entry;
    entry.desiredItem = WishChoice::PickDish(_randomChoiceRecipeInfos, isKnown, NPCTrader::IsWanted);
    return entry.desiredItem ? std::optional(entry) : std::nullopt;
}
