// For developers: a town as it is when the builder has come to a certain task.
#include "engine/scene/SceneSearch.h"
#include "engine/view/Camera.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "kitchen/workers/builder/Foreman.h"
#include "world/FirstPlaced.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/TapToClear.h"

namespace
{
/// What is opened at the end of these tasks must stand somewhere.
void PlaceWhatOpens(int group, const std::vector<std::string>& comingAnyway)
{
    // Works through the task table for one group. A task's opening item is left out if the name is
    // empty, if one of the skipped repairs will bring it anyway, if no such kind exists or if one
    // already stands. That last check also makes a second call for the same group harmless.
    GroundManager& ground = *GameLevel::Current->Ground;
    // Without a main camera the search for room starts at the world's origin.
    const glm::ivec2 middle =
        GridUtil::ToGridPoint(Camera::Main() ? Camera::Main()->Object().Position() : glm::vec3(0));
    for (const ForemanTasks::Task& task : ForemanTasks::All())
    {
        const std::string name = task.GrandOpeningVisualsParent();
        if (task.Group() != group || name.empty() || std::ranges::count(comingAnyway, name))
            continue;
        const BaseItemScript* kind = ItemFactory::GetPrefabBaseItemByName(name);
        if (!kind || ground.GetCountOfItem(kind->uniqueId) > 0)
            continue;
        if (const auto cell = ground.GetFreePositionForItemNearPosition(
                middle, kind->gridSize, kind->placeableGroundTypes, GroundManager::NoItem, kind->uniqueId))
            ground.AddItem(kind->uniqueId, cell);
    }
}

Routine ClearAllFog()
{
    // The search comes after the wait, so it finds the clouds that exist at the end of the frame,
    // not at the call.
    co_await EndOfFrame();
    for (TapToClear* cloud : Scene::FindAll<TapToClear>())
        cloud->DEBUG_TryForceFinishDestroy();
}
}

void Foreman::DEBUG_SkipToTask(const ForemanTasks::Task& task)
{
    // With A and B in group 1 and C and D in group 2, a skip to C collects groups 1, 1, 2 and
    // repairs A and B. C's result is noted, though C itself stays broken. If no task bears the
    // name, the loop never breaks and everything that is found gets repaired.
    std::vector<int> groups;
    std::vector<Ref<Repairable>> skipped;
    std::vector<std::string> results; // of the repairs themselves, which are not to be there twice
    for (const ForemanTasks::Task& earlier : ForemanTasks::All())
    {
        groups.push_back(earlier.Group());
        const BaseItemScript* kind = ItemFactory::GetPrefabBaseItemByName(earlier.Identifier());
        Repairable* broken = kind ? FirstPlaced<Repairable>(*kind, false) : nullptr;
        if (broken && broken->repairedItem)
            results.push_back(broken->repairedItem->Name());
        if (earlier.Identifier() == task.Identifier())
            break;
        if (broken)
            skipped.emplace_back(broken);
    }
    for (const int group : groups)
        PlaceWhatOpens(group, results);
    for (Repairable* broken : skipped)
        broken->BeginRepair();
    UpdateNextRepairable(true, true);
    Run(ClearAllFog());
}
