#pragma once

#include "items/model/PersistedItemComponent.h"
#include "kitchen/customers/WishChoice.h"

#include <glm/vec2.hpp>

class NPCTrader;

/// One entry of a spawner's queue. What it leaves out stays as the customer's template has it.
struct CustomerInfo
{
    Ref<NPCTrader> templateOverride;
    std::string textOverride; // a note for designers
    Ref<BaseItemScript> desiredItem;
    int recurrences = 1; // so many customers in a row
    std::vector<Ref<BaseItemScript>> rewardsOverride;
    bool guaranteeRareReward = false;

    DESCRIBE(CustomerInfo, (),
             (templateOverride, textOverride, desiredItem, recurrences, rewardsOverride, guaranteeRareReward))
};

class CustomerSpawnerState : public StateRecord
{
public:
    std::int64_t currentCustomerID = -1;
    int currentCustomerIndex = 0;   // in the queue
    int currentRecurrenceIndex = 0; // customers that this entry has sent
    int currentCustomerTemplateIndex = 0;
    int startX = 0, startZ = 0;

    DESCRIBE(CustomerSpawnerState, (StateRecord),
             (currentCustomerID, currentCustomerIndex, currentRecurrenceIndex, currentCustomerTemplateIndex, startX,
              startZ))
};

/// Keeps one customer beside its item: first those of its queue, then without end others who want what can be cooked.
class CustomerSpawnerScript : public PersistedItemComponent<CustomerSpawnerState>
{
public:
    glm::ivec2 startLocation{0};                   // where they walk in from
    glm::ivec2 targetOffset{-1, 0};                // where they stand, from the item's cell
    std::vector<Ref<NPCTrader>> customerTemplates; // they take turns
    std::vector<CustomerInfo> customerQueue;
    std::vector<std::string> randomChoiceRecipeSetIdentifiers;
    float moveTime = 1;

    Ref<BaseItemScript> CurrentCustomer;

    virtual bool ShouldSpawnNextCustomer() const;
    /// None, and nothing changes, when the customer's cell is taken or there is nothing to wish for.
    BaseItemScript* SpawnNextCustomer();
    std::optional<CustomerInfo> GetRandomCustomerInfo() const;

    using PersistedItemComponent::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& record) override;
    void LoadDefaultState() override;
    void NotifyStateChanged() override;

    DESCRIBE(CustomerSpawnerScript, (ItemComponent),
             (startLocation, targetOffset, customerTemplates, customerQueue, randomChoiceRecipeSetIdentifiers,
              moveTime))

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void KeepPlaceForCustomers();
    glm::ivec2 CustomerPlace() const;
    void FindSavedCustomer();
    std::optional<CustomerInfo> NextEntry() const;
    const NPCTrader& NextLook(const CustomerInfo& entry);
    void AdvanceQueue(const CustomerInfo& entry);

    WishChoice::Recipes _randomChoiceRecipeInfos;
    bool _findCustomer = false; // the saved one, once the whole level stands
};
