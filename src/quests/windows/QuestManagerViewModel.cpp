/*
 * Keeps a sorted list of view models for the visible quests and turns what happens to them into
 * property notifications. The constructor takes in the current quests and then subscribes to the
 * manager, whose events add and remove entries. Changes within an entry arrive through a
 * subscription of its own. The selection is not stored in the object: it is looked up by the quest
 * name in the preferences each time it is asked for.
 */
#include "quests/windows/QuestManagerViewModel.h"

#include "engine/core/Preferences.h"
#include "quests/QuestManager.h"
#include "quests/windows/QuestViewModel.h"

REGISTER_TYPE(Quests::QuestManagerViewModel)

namespace
{
constexpr const char* selectedQuestKey = "SelectedQuestName";
}

namespace Quests
{
QuestManagerViewModel::QuestManagerViewModel(Managers::QuestManager& manager) : _manager(&manager)
{
    for (Quest* quest : manager.CurrentQuests())
        Add(*quest);
    _managerSubscriptions.push_back(manager.QuestActivated.Add([this](Quest& quest) { Add(quest); }));
    _managerSubscriptions.push_back(manager.QuestRemoved.Add([this](Quest& quest) { Remove(quest); }));
    _managerSubscriptions.push_back(
        manager.QuestCompleted.Add([this](Quest&) { RaisePropertyChanged("HasCompletedQuests"); }));
}

void QuestManagerViewModel::TearDown()
{
    _managerSubscriptions.clear();
    _questSubscriptions.clear();
    _activeQuests.clear();
}

// ---- The list

void QuestManagerViewModel::Add(Quest& quest)
{
    // Invisible quests are never listed, so the list, its unread and completed flags and the
    // selection all pass them over.
    if (quest.invisible)
        return;
    const Listed added = _activeQuests.emplace_back(QuestViewModel::Of(quest));
    // The subscription is filed under the entry's address, which lets Remove end this one alone.
    _questSubscriptions[added.get()] = added->AddPropertyChanged(
        [this](IObservable&, const PropertyChangedEventArgs& change) { QuestChanged(change); });
    SortQuests();
    RaisePropertiesChanged(QuestAddedOrRemovedProperties);
}

void QuestManagerViewModel::Remove(Quest& quest)
{
    // Nothing is found for a quest that was invisible when it was added, and then there is nothing
    // to announce.
    const Listed removed = GetQuestWithName(quest.Name());
    if (!removed)
        return;
    removed->TearDown();
    // The local pointer still owns the entry, so it outlives both its subscription and its place
    // in the list.
    _questSubscriptions.erase(removed.get());
    std::erase(_activeQuests, removed);
    RaisePropertiesChanged(QuestAddedOrRemovedProperties);
    // The stored name is left as it is. The selection changes because that name no longer finds
    // this entry.
    if (quest.Name() == SelectedQuestName())
        RaisePropertiesChanged(SelectedQuestProperties);
}

void QuestManagerViewModel::QuestChanged(const PropertyChangedEventArgs& change)
{
    if (change.MatchesProperty("IsUnread"))
        RaisePropertyChanged("HasUnreadQuests");
    if (change.MatchesProperty("IsCompleted"))
        RaisePropertyChanged("HasCompletedQuests");
}

void QuestManagerViewModel::SortQuests()
{
    // Greater on the pair puts the highest category first and, within it, the highest priority:
    // (2, 1) comes before (1, 9), and that before (1, 4).
    std::ranges::stable_sort(_activeQuests, std::greater(),
                             [](const Listed& listed)
                             { return std::pair(listed->Quest()->category, listed->Quest()->uiPriority); });
}

QuestManagerViewModel::Listed QuestManagerViewModel::GetQuestWithName(const std::string& name) const
{
    const auto found = std::ranges::find_if(_activeQuests, [&](const Listed& listed)
                                            { return listed->Quest() && listed->Quest()->Name() == name; });
    return found == _activeQuests.end() ? nullptr : *found;
}

QuestManagerViewModel::Listed QuestManagerViewModel::FirstCompletedQuest() const
{
    // The search follows the list's order, so of several completed quests the one sorted highest
    // is returned.
    const auto found = std::ranges::find_if(_activeQuests, &QuestViewModel::IsCompleted);
    return found == _activeQuests.end() ? nullptr : *found;
}

bool QuestManagerViewModel::HasUnreadQuests() const
{
    return std::ranges::any_of(_activeQuests, &QuestViewModel::IsUnread);
}

// ---- The selection

std::string QuestManagerViewModel::SelectedQuestName()
{
    return Preferences::GetText(selectedQuestKey);
}

void QuestManagerViewModel::SetSelectedQuest(Listed quest)
{
    const std::string name = quest && quest->Quest() ? quest->Quest()->Name() : std::string();
    if (name == SelectedQuestName())
        return;
    // This must be read before the preference is overwritten, because SelectedQuest looks up the
    // stored name. Both the old and the new entry are then told, as each has a selected state that
    // changes.
    const Listed previous = SelectedQuest();
    Preferences::Set(selectedQuestKey, name);
    RaisePropertiesChanged(SelectedQuestProperties);
    for (const Listed& changed : {previous, quest})
        if (changed)
            changed->RaisePropertyChanged("IsSelectedQuest");
}

ObjectRef QuestManagerViewModel::SelectedQuestObject() const
{
    return ObjectRef(SelectedQuest());
}

void QuestManagerViewModel::SetSelectedQuestObject(const ObjectRef& quest)
{
    SetSelectedQuest(quest.Share<QuestViewModel>());
}
}
