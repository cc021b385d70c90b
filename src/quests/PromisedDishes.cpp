/*
 * Works out how many of a dish are spoken for and puts a question before giving away too many.
 * Promises come from the current quests, then the quests that follow them, then the repairs in
 * sight, and are kept by the kind of who gets the dish. The first promise for a kind stands and
 * later ones don't replace it, so the order of collecting matters. Give drops the taker's own
 * promise and weighs the rest against the stock.
 */
#include "quests/PromisedDishes.h"

#include "items/kinds/Repairable.h"
#include "quests/LevelItems.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/tutorial/TutorialManager.h"
#include "ui/menus/UIManager.h"

namespace
{
struct Promise
{
    int count = 0;
    std::string purpose;
};
using Promises = std::map<int, Promise>; // by the kind of who gets it

void AddTask(Promises& promises, const TutorialCondition& task, const BaseItemScript& dish, int remaining)
{
    // A meal of 2 with 3 still to go promises 6. A task that doesn't feed anyone with this dish
    // names no eater and adds nothing.
    const TutorialCondition::Meal meal = task.FeedsWith(dish);
    if (meal.eater && remaining > 0)
        promises.try_emplace(meal.eater->uniqueId, meal.count * remaining, task.Description());
}

/// What the player has been asked to cook is kept for the one who gets it, in this quest or in the one behind it.
void AddQuest(Promises& promises, const Quests::Quest& quest, const BaseItemScript& dish)
{
    // This is -1 when no counted condition is left. Then no step can count as having asked, and
    // the quest adds nothing.
    const int next = quest.GetNextCondition();
    bool wasAskedFor = false;
    for (int step = 0; step < quest.StepCount(); ++step)
        if (TutorialCondition* task = quest.CountedCondition(step))
        {
            wasAskedFor |= step <= next && task->AsksToCook(dish);
            // The next condition counts in any case, later ones only if the dish was asked for up
            // to then. With next at 2 and the cooking asked for in step 1, a feeding task in step
            // 3 is kept for as well.
            if (step == next || (step > next && wasAskedFor))
                AddTask(promises, *task, dish, task->MaxProgress() - task->Progress());
        }
    if (!wasAskedFor)
        return;
    // These quests come after this one, so their tasks are read from the child objects and count
    // in full, without taking off progress.
    for (const Quests::Quest* followUp : quest.questsOnComplete)
        for (const SceneObject* step : followUp->Object().Children())
            if (const auto* task = step->Find<TutorialCondition>())
                AddTask(promises, *task, dish, task->MaxProgress());
}

void AddRepairsInSight(Promises& promises, const BaseItemScript& dish)
{
    // A repair that is blocked by the foreman or still shaded makes no claim on the dish.
    for (const BaseItemScript* item : LevelItems::All())
        if (const auto* broken = item->Find<Repairable>();
            broken && broken->WaitsFor(dish) && !broken->IsBlockedByForeman() && !item->IsItemShaded())
            promises.try_emplace(item->uniqueId, broken->ActualRequiredItemCount(),
                                 StringExtensions::GetLocalizedString(
                                     "Repair {0} with {1}", StringExtensions::GetLocalizedString(item->displayName),
                                     StringExtensions::GetLocalizedString(dish.displayName)));
}

Promises PromisesOf(const BaseItemScript& dish)
{
    Promises promises;
    // With no promises, Give goes ahead without a question.
    if (const TutorialManager* lessons = AppInterface::TutorialManager; lessons && !lessons->IsCompleted())
        return promises; // Gorm asks for a served guest, whatever has come out of the fog by then
    if (const Managers::QuestManager* quests = AppInterface::QuestManager)
        for (const Quests::Quest* quest : quests->CurrentQuests())
            AddQuest(promises, *quest, dish);
    AddRepairsInSight(promises, dish);
    return promises;
}
}

void PromisedDishes::Give(const BaseItemScript& dish, int count, const BaseItemScript* taker,
                          const std::function<void()>& give)
{
    Promises promises = PromisesOf(dish);
    // What the taker is owed is no reason to hold the dish back from it.
    if (taker)
        promises.erase(taker->uniqueId);
    int promised = 0;
    for (const auto& [eater, promise] : promises)
        promised += promise.count;
    // With 5 stored and 1 given, 4 promised dishes are still covered, but 5 are not. The test for
    // zero matters when the stock is short: 0 - 1 >= 0 would fail and ask about nothing.
    if (promised == 0 || dish.StoredQuantity() - count >= promised)
        return give();

    const std::string name =
        fmt::format("{} {}", dish.SpriteTag(), StringExtensions::GetLocalizedString(dish.displayName));
    // The list can't be empty here, as the sum would have been 0. Of several promises, only the
    // one with the lowest id is named.
    AppInterface::UIManager->ShowQuestionWindow(
        "Give it away?",
        StringExtensions::GetLocalizedString("{0} is still needed:\n{1}", name, promises.begin()->second.purpose), give,
        {});
}
