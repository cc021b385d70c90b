/*
 * Offers the visible quests and the selected one to bindings, as a list with flags derived from
 * it. The list follows the manager's events by itself, while the selection is changed through its
 * setters. The flags are worked out from the list on each call, so they can't fall out of step
 * with it; bindings learn of a change through the two property groups.
 */
#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Value.h"
#include "ui/binding/ObservableObjectBase.h"

#include <map>

namespace Managers
{
class QuestManager;
}

namespace Quests
{
class Quest;
class QuestViewModel;

/// The quests that the player sees, and the one that is selected. That one is remembered on this device.
class QuestManagerViewModel : public ObservableObjectBase
{
public:
    using Listed = std::shared_ptr<QuestViewModel>;

    // Both names stand for one selection, typed and untyped, so they are announced together.
    static inline const std::vector<std::string_view> SelectedQuestProperties{"SelectedQuest", "SelectedQuestObject"};
    // What depends on the list's contents, announced whenever an entry is added or removed.
    static inline const std::vector<std::string_view> QuestAddedOrRemovedProperties{
        "ActiveQuests", "HasUnreadQuests", "HasCompletedQuests", "HasAnyQuests"};

    explicit QuestManagerViewModel(Managers::QuestManager& manager);
    void TearDown();

    Managers::QuestManager* Manager() const { return _manager; }
    /// Events first and the story last; within those, the highest priority first.
    const std::vector<Listed>& ActiveQuests() const { return _activeQuests; }
    // Reorders in place and raises no notification itself.
    void SortQuests();
    Listed GetQuestWithName(const std::string& name) const;
    Listed FirstCompletedQuest() const;

    bool HasAnyQuests() const { return !_activeQuests.empty(); }
    bool HasUnreadQuests() const;
    bool HasCompletedQuests() const { return FirstCompletedQuest() != nullptr; }

    static std::string SelectedQuestName();
    // Null when no listed quest has the stored name, for example after it was removed.
    Listed SelectedQuest() const { return GetQuestWithName(SelectedQuestName()); }
    void SetSelectedQuest(Listed quest);
    ObjectRef SelectedQuestObject() const;
    void SetSelectedQuestObject(const ObjectRef& quest);

    DESCRIBE(QuestManagerViewModel, (ObservableObjectBase),
             (Manager, ActiveQuests, HasAnyQuests, HasUnreadQuests, HasCompletedQuests, SelectedQuestName,
              SelectedQuest, SetSelectedQuest, SelectedQuestObject, SetSelectedQuestObject, SortQuests))

private:
    void Add(Quest& quest);
    void Remove(Quest& quest);
    void QuestChanged(const PropertyChangedEventArgs& change);

    Ref<Managers::QuestManager> _manager;
    std::vector<Listed> _activeQuests;
    std::vector<Subscription> _managerSubscriptions;
    // Holds one subscription for each listed entry, so an entry that leaves the list has to leave
    // here too.
    std::map<const QuestViewModel*, Subscription> _questSubscriptions;
};
}
