/*
 * Checks that each story has a Quest, that its rewards and their counts pair up, and that a quest
 * with a prerequisite stands in the registry.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/scene/SceneObject.h"
#include "quests/QuestsPrereqRegistry.h"

namespace
{
bool IsRegistered(const Quests::Quest& quest)
{
    // Without a registry no quest counts as registered. Entries are compared by address, so it
    // must be the very same quest object, not an equal one.
    const auto* registry = QuestsPrereqRegistry::Instance();
    return registry && std::ranges::find(registry->questsWithPrereqs, &quest, &Ref<Quests::Quest>::Get) !=
                           registry->questsWithPrereqs.end();
}
}

void Rules::QuestsAreWhole(Mistakes& mistakes)
{
    for (const auto& [path, root] : ContentFiles::Stories())
    {
        const auto* quest = root->Find<Quests::Quest>();
        if (!quest)
        {
            mistakes.Add(path, *root, "this is no quest, since it extends no @Story/Quest");
            continue;
        }
        if (quest->itemRewards.size() != quest->itemRewardCounts.size())
            mistakes.Add(path, *root, "Quest: itemRewards wants one of itemRewardCounts for each");
        // Either prerequisite is enough to need the entry; a quest with neither needs none.
        if ((quest->questPrereq || quest->itemPrereq) && !IsRegistered(*quest))
            mistakes.Add(path, *root, "it comes by itself, so it must stand in QuestsPrereqRegistry.json");
    }
}
