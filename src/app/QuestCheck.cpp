/*
 * Checks one quest file from its root downwards: rewards first, then registration, then steps,
 * then gifts. Each check ends in Fail, which throws, so Run stops at the first mistake and later
 * checks may rely on earlier ones. Item ids are looked up in ItemNames, which must be filled
 * before.
 */
#include "app/QuestCheck.h"

#include "app/ItemNames.h"
#include "engine/content/Content.h"
#include "quests/QuestsPrereqRegistry.h"
#include "quests/actions/CreateItems.h"
#include "quests/tutorial/TutorialStep.h"

namespace
{
bool IsRegistered(const Quests::Quest& quest)
{
    // Compares addresses, not names: the registry must refer to this very template. Without a
    // registry nothing counts as registered.
    const auto* registry = QuestsPrereqRegistry::Instance();
    return registry && std::ranges::find(registry->questsWithPrereqs, &quest, &Ref<Quests::Quest>::Get) !=
                           registry->questsWithPrereqs.end();
}
}

void QuestCheck::Run() const
{
    const SceneObject& root = Content::Template(_path);
    const auto* quest = root.Find<Quests::Quest>();
    if (!quest)
        Fail(root, "this is no quest, since it extends no @Story/Quest");
    if (quest->itemRewards.size() != quest->itemRewardCounts.size())
        Fail(root, "Quest: itemRewards wants one of itemRewardCounts for each");
    if ((quest->questPrereq || quest->itemPrereq) && !IsRegistered(*quest))
        Fail(root, "it comes by itself, so it must stand in QuestsPrereqRegistry.json");
    // Inactive children are not checked as steps, but the search for gifts below starts again from
    // the root.
    for (const SceneObject* step : root.Children())
        if (step->IsActive())
            CheckStep(*step);
    for (const CreateItems* gift : root.FindAllBelow<CreateItems>())
        CheckGift(*gift);
}

void QuestCheck::CheckStep(const SceneObject& step) const
{
    static const std::set<std::string> parts{"When", "Unless", "While", "Then"};
    if (!step.Find<IQuestStep>())
        Fail(step, "a step is a condition, or extends one of @Story/Steps");
    // A child with one of the four names still fails when its step is no TutorialStep.
    for (const SceneObject* part : step.Children())
        if (!step.Find<TutorialStep>() || !parts.contains(part->Name()))
            Fail(*part, "only scripted steps have parts: When, Unless, While and Then");
}

void QuestCheck::CheckGift(const CreateItems& gift) const
{
    for (const int id : gift.itemIDsToCreate)
        if (!_items.HasId(id))
            Fail(gift.Object(), fmt::format("CreateItems: no item has the uniqueId {}", id));
    // Places are matched to items by count: three ids want three locations, unless all goes to
    // storage.
    if (!gift.addToStorage && gift.itemLocations.size() != gift.itemIDsToCreate.size())
        Fail(gift.Object(), "CreateItems wants one of itemLocations for each item, or addToStorage");
}

void QuestCheck::Fail(const SceneObject& place, const std::string& what) const
{
    std::string where = place.ScenePath();
    where.pop_back();
    throw JsonError(fmt::format("content/{}.json: {}: {}", _path, where, what));
}
