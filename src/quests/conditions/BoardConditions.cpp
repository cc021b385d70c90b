// Conditions on what stands on the board, and what is selected there.

#include "frame/levels/SceneManifest.h"
#include "frame/time/GameTime.h"
#include "frame/util/StringUtils.h"
#include "items/kinds/Repairable.h"
#include "items/storage/StoredItemManager.h"
#include "quests/LevelItems.h"
#include "quests/conditions/TutorialCondition.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

#include <optional>

namespace
{
// True as soon as one item of one listed id counts. An empty list gives false, which
// NotHaveAnyItemsCondition turns into true.
bool IsAnyOnBoard(const std::vector<int>& itemIds, bool onlyReachable)
{
    // The lookup below takes items whether reachable or not; reach is judged here, and only when
    // asked for.
    const auto counts = [&](const BaseItemScript* item)
    { return !onlyReachable || LevelItems::IsInReachableSet(*item); };
    return std::ranges::any_of(itemIds,
                               [&](int id) { return std::ranges::any_of(LevelItems::WithId(id, false), counts); });
}

// False while no level is loaded or nothing is selected, so callers needn't check either.
bool IsSelectedItem(int itemId)
{
    return GameLevel::Current && GameLevel::Current->SelectedItem &&
           GameLevel::Current->SelectedItem->uniqueId == itemId;
}

/// What it waits for may come of a repair, or be built: then the find button leads to where somebody works on it.
class BuildingCondition : public TutorialCondition
{
private:
    // Null when there is no item to focus or it can't be repaired. Everything below then reports
    // no want, no status and no tap to wait for.
    const Repairable* Broken() const { return customItemToFocus ? customItemToFocus->Find<Repairable>() : nullptr; }
    std::shared_ptr<const RepairableState> RepairState() const
    {
        // The state is looked up by level, not taken from the item in the scene. Without a
        // levelToGoTo, the home level is meant.
        const SceneManifestEntry& level = levelToGoTo ? *levelToGoTo : SceneManifest::Instance().Home();
        return Broken() ? Broken()->StateOn(level.LevelIdentifier()) : nullptr;
    }
    Want Wants() const override
    {
        const auto state = RepairState();
        // Once the repair runs, its item is no longer wanted, so the want is empty. It is empty,
        // too, when there is no state at all.
        return state && !state->isRepairing
                   ? Want{Broken()->ActualRequiredItem(), Broken()->ActualRequiredItemCount(), customItemToFocus}
                   : Want();
    }
    /// None while nobody works on it.
    std::optional<TimeSpan> TimeLeft() const
    {
        const auto state = RepairState();
        // A repair that takes no time has nothing to count down, so it is treated like one that
        // isn't running.
        if (!state || !state->isRepairing || Broken()->RepairTimeSpan() == TimeSpan())
            return {};
        // May be zero or negative, which means finished. A repair of 10 minutes begun at 12:00
        // gives 6 minutes at 12:04 and -1 at 12:11.
        return state->repairStartTime + Broken()->RepairTimeSpan() - GameTime::Now();
    }
    std::string Status() const override
    {
        const auto left = TimeLeft();
        if (!left)
            return {};
        // Exactly zero already counts as ready. WaitsForTap draws the same line, so the text and
        // the tap agree.
        return *left > TimeSpan() ? Localized("Ready in {0}.", StringUtils::ToHMSString(*left))
                                  : Localized("It's ready: tap it!");
    }
    bool WaitsForTap() const override
    {
        const auto left = TimeLeft();
        // A finished repair on another level can't be tapped from here, so it doesn't count as
        // waiting.
        return left && *left <= TimeSpan() && !IsMeantElsewhere();
    }
};

/// So many are on the board, in the pantry, or in both together.
class HaveItemCondition : public BuildingCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Acquire {0} {1}.";

    Ref<BaseItemScript> itemPrefab;
    int requiredAmount = 1;
    bool onlyReachable = true;
    bool inStorage = false;
    bool either = false;

    // BuildingCondition describes no fields of its own, so TutorialCondition is named as the base.
    DESCRIBE(HaveItemCondition, (TutorialCondition), (itemPrefab, requiredAmount, onlyReachable, inStorage, either))

private:
    bool CheckConditions() override { return itemPrefab && InCorrectLevel() && Owned() >= requiredAmount; }
    // Neither flag counts the board, inStorage alone the pantry, and either counts both, whatever
    // inStorage says. With 2 in the pantry and 1 on the board, a requiredAmount of 3 is met only
    // with either. Reach narrows the board's share alone.
    int Owned() const
    {
        const int stored = inStorage || either ? LevelItems::Stored(itemPrefab) : 0;
        const int placed = !inStorage || either ? LevelItems::Count(itemPrefab, onlyReachable) : 0;
        return stored + placed;
    }
    // Capped, so owning 5 of 3 shows 3. Without a prefab or on the wrong level it is 0, in step
    // with CheckConditions.
    int Progress() override { return itemPrefab && InCorrectLevel() ? std::min(Owned(), requiredAmount) : 0; }
    int MaxProgress() const override { return requiredAmount; }

    BaseItemScript* RequiredItem() const { return itemPrefab; }
    BaseItemScript* ItemToPick() const override
    {
        // Only a condition on the pantry alone names its own item; where the board counts as well,
        // the base decides.
        return inStorage && !either ? itemPrefab.Get() : TutorialCondition::ItemToPick();
    }
    Sprite DefaultIcon() const override { return IconOf(itemPrefab); }
    BaseItemScript* DefaultItemToFocus() const override { return itemPrefab; }
    std::string DefaultDescription() const override
    {
        return Localized(kLocalizationKey_Default_Description, requiredAmount, ItemText(RequiredItem()));
    }
};
REGISTER_TYPE(HaveItemCondition)

/// None is on the board, or none in the pantry.
class NotHaveItemCondition : public TutorialCondition
{
public:
    int itemId = 0;
    Ref<BaseItemScript> itemPrefab; // goes before the id
    bool onlyReachable = true;
    bool inStorage = false;

    DESCRIBE(NotHaveItemCondition, (TutorialCondition), (itemId, itemPrefab, onlyReachable, inStorage))

private:
    bool CheckConditions() override
    {
        const int id = itemPrefab ? itemPrefab->uniqueId : itemId;
        GroundManager* ground = LevelItems::Ground();
        // Without ground nothing can be said to be missing, so the condition isn't met. This holds
        // for the pantry, too.
        if (!ground || !InCorrectLevel())
            return false;
        // The pantry has no reach, so onlyReachable plays no part here.
        if (inStorage)
            return AppInterface::StoredItemManager->GetCountOfItem(id) == 0;
        // What is carried over the fog is still there.
        return ground->GetCountOfItem(id, onlyReachable) == 0 &&
               std::ranges::none_of(ground->GetItemsWithId(id), &BaseItemScript::IsBeingDragged);
    }
};
REGISTER_TYPE(NotHaveItemCondition)

/// Too few are left for a merge: a lesson that asks for one is over.
class TooFewToMergeCondition : public TutorialCondition
{
public:
    Ref<BaseItemScript> itemPrefab;

    DESCRIBE(TooFewToMergeCondition, (TutorialCondition), (itemPrefab))

private:
    bool CheckConditions() override
    {
        // A dragged item still counts as at hand even if it is held outside the reachable set, so
        // lifting one for a merge doesn't end the lesson.
        const auto isAtHand = [](const BaseItemScript* item)
        { return item->IsBeingDragged() || LevelItems::IsInReachableSet(*item); };
        // The comparison is strict: exactly MinMergeCount items still allow a merge, and the
        // condition isn't met. None at all meets it.
        return itemPrefab && InCorrectLevel() && LevelItems::Ground() &&
               std::ranges::count_if(LevelItems::WithId(itemPrefab->uniqueId, false), isAtHand) <
                   GroundManager::MinMergeCount;
    }
};
REGISTER_TYPE(TooFewToMergeCondition)

class HaveOneOfItemsCondition : public BuildingCondition
{
public:
    std::vector<int> itemIds;
    bool onlyReachable = true;

    DESCRIBE(HaveOneOfItemsCondition, (TutorialCondition), (itemIds, onlyReachable))

private:
    // One item of any listed id is enough; the pantry isn't looked at.
    bool CheckConditions() override { return IsAnyOnBoard(itemIds, onlyReachable); }
};
REGISTER_TYPE(HaveOneOfItemsCondition)

class NotHaveAnyItemsCondition : public TutorialCondition
{
public:
    std::vector<int> itemIds;
    bool onlyReachable = true;

    DESCRIBE(NotHaveAnyItemsCondition, (TutorialCondition), (itemIds, onlyReachable))

private:
    bool CheckConditions() override { return !IsAnyOnBoard(itemIds, onlyReachable); }
};
REGISTER_TYPE(NotHaveAnyItemsCondition)

class SelectItemCondition : public TutorialCondition
{
public:
    int requiredItemID = -1;

    DESCRIBE(SelectItemCondition, (TutorialCondition), (requiredItemID))

private:
    bool CheckConditions() override { return IsSelectedItem(requiredItemID); }
};
REGISTER_TYPE(SelectItemCondition)

class SelectOneOfItemCondition : public TutorialCondition
{
public:
    std::vector<int> itemIDs;

    DESCRIBE(SelectOneOfItemCondition, (TutorialCondition), (itemIDs))

private:
    // The order of the ids doesn't matter, and an empty list is never met.
    bool CheckConditions() override { return std::ranges::any_of(itemIDs, IsSelectedItem); }
};
REGISTER_TYPE(SelectOneOfItemCondition)
}
