// How three items become one. The rule is done within the frame of the drop; what follows is for the eye.

#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Easing.h"
#include "frame/AppInterface.h"
#include "hud/overlays/UIScript.h"
#include "items/kinds/ConsumeOnMerge.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberManager.h"
#include "items/rewards/MergeBonusManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/pets/PetParams.h"
#include "progression/stats/PlayerStatsManager.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/SoundManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/PlayersView.h"

namespace
{
// resultDelay counts from the start of the flight, not from its end, so the two constants overlap.
constexpr float flightTime = 0.25f;
constexpr float resultDelay = 0.5f; // the flight, and a breath before the result shows

/// A merged item's picture flies to the others, and together they are squeezed to the size at which the result begins.
Routine FlyTogether(Ref<SceneObject> model, glm::vec3 point, float delay)
{
    if (delay > 0)
        co_await Seconds(delay);
    // Read after the wait, so that the flight starts from where the picture is by then.
    const glm::vec3 start = model->Position(), size = model->LocalScale();
    for (float time = 0; time < flightTime; time += Clock::frameTime)
    {
        model->SetPosition(glm::mix(start, point, Ease(Easing::InQuad, time / flightTime)));
        co_await NextFrame();
    }
    // The loop stops short of the goal: with frames of 0.1 s it last draws at 0.2 of 0.25 s. This
    // covers what is left.
    model->SetPosition(point);
    // What the flight leaves of the delay goes to the squeeze, 0.5 - 0.25 = 0.25 s, so the
    // pictures vanish about when the result pops up.
    constexpr float rest = resultDelay - flightTime;
    for (float time = 0; time < rest; time += Clock::frameTime)
    {
        model->SetLocalScale(size * glm::mix(1.f, 0.4f, Ease(Easing::InBack, time / rest)));
        co_await NextFrame();
    }
    Destroy(model);
}

Routine BurstIntoStars(glm::vec3 point, float delay)
{
    co_await Seconds(delay);
    for (const char* effect : {"Effects/MergeRing", "Effects/MergeStars"})
        Instantiate(Content::Template(effect)).SetPosition(point + glm::vec3(0, 0.4f, 0));
}

/// An item too many flies along and comes back.
void ComeAlong(BaseItemScript& item, const glm::vec3& point, float delay)
{
    if (item.UI())
        item.UI()->ShowSelectionUI(false);
    BaseItemRendererScript& view = *item.Renderer();
    view.ResetRenderQuadsPosition(true);
    // Only the view travels, the item keeps its cell. With a delay of 0 it flies until 0.25 s,
    // waits with the others until 0.5 s and then sets out for home.
    view.LerpViewToPointOverTime(point, flightTime, false, false, delay);
    view.LerpViewFromPointOverTime(point, flightTime, false, delay + resultDelay);
}
}

bool BaseItemScript::TryToMerge(glm::ivec2 cell)
{
    // The group is gathered around the target cell before the item moves there, so a failed try
    // changes nothing.
    std::vector<BaseItemScript*> group;
    Ground()->GetSameNearbyObjects(cell, uniqueId, group, true, true);
    // MergeItems takes kind and place from the front and sends surplus items home from the back,
    // so this item must come first. Erasing it beforehand keeps it from counting twice.
    std::erase(group, this);
    group.insert(group.begin(), this);
    if (group.size() < GroundManager::MinMergeCount)
        return false;

    SetGridPoint(cell, true);
    MergeItems(std::move(group), 0);
    return true;
}

// Gives back the delay unchanged when nothing was merged, otherwise one that is 0.5 s longer. The
// first item must stand on a level.
float BaseItemScript::MergeItems(std::vector<BaseItemScript*> items, float delay)
{
    if (items.size() < GroundManager::MinMergeCount)
        return delay;
    GameLevel& level = *items.front()->Level;
    // Level, point and prefab are fetched now because the items are destroyed below. Next kind and
    // payout come from the prefab for the same reason.
    const glm::vec3 point = items.front()->GetPosition();
    BaseItemScript& prefab = *ItemFactory::GetPrefabBaseItem(items.front()->uniqueId);
    BaseItemScript* result = prefab.nextMergeItem;
    const auto* payout = result ? nullptr : prefab.Find<ConsumeOnMerge>();
    if (!result && !payout)
        return delay;

    // Surplus items drop out until the count divides evenly: with a minimum of three, seven items
    // send one home and six give two results. A payout with canConsumeSingleton keeps them all, so
    // four items are used up for one result.
    const bool takesAll = payout && payout->canConsumeSingleton;
    for (; !takesAll && items.size() % GroundManager::MinMergeCount; items.pop_back())
        ComeAlong(*items.back(), point, delay);
    const int results = int(items.size()) / GroundManager::MinMergeCount;

    SoundManager::Play(&SoundManager::Whoosh, 1, delay);
    // The items leave the ground here, before the results look for a free cell. Only their
    // detached models live on for the flight.
    for (BaseItemScript* item : items)
        level.Run(FlyTogether(item->DetachModelAndDestroy(nullptr, true), point, delay));

    delay += resultDelay;
    SoundManager::Play(&SoundManager::MergeSuccess, 1, delay);
    level.Run(BurstIntoStars(point, delay));
    // A payout is consumed right away, once per result; a new item gets the delay for its view.
    for (int i = 0; i < results; ++i)
        result ? CreateMergeResult(*result, point, delay) : payout->Consume(point);
    AppInterface::DooberManager->SpawnExpDoobers(point, delay,
                                                 results * AppInterface::PlayerLevelManager->ExpPerMerge());
    // A payout leaves no item to name, so event, statistics and log are for merges that make one.
    if (!result)
        return delay;
    ItemsMerged.Raise(prefab, *result, results, point);
    // Counted once for the whole group, however many results it gave.
    const int merges = AppInterface::PlayerStatsManager->MergeItem();
    AnalyticsEventService::CustomEvents::LogItemGained("Merge", &prefab, result, results, merges);
    return delay;
}

void BaseItemScript::CreateMergeResult(BaseItemScript& prefab, const glm::vec3& point, float delay)
{
    // What a placeholder stands for may be drawn by lot: draw once, so that the cell fits what comes.
    const BaseItemScript* kind = ItemFactory::GetRealItem(&prefab);
    if (!kind)
        return;
    // A pet is welcomed instead of placed, so it needs no cell.
    if (const auto* pet = kind->Find<PetParams>())
        return pet->Welcome(point);
    GameLevel& level = *GameLevel::Current;
    const auto cell = level.Ground->GetFreePositionForItemNearPosition(GridUtil::ToGridPoint(point), kind->gridSize,
                                                                       kind->placeableGroundTypes);
    const auto* appliance = kind->Find<ApplianceScript>();
    if (appliance)
        appliance->Celebrate("Merge");
    // With no room the result goes to the level's overflow, recorded as the kind drawn above.
    if (!cell)
    {
        level.AddItemToOverflowWithDoober(::ItemData::Create(kind->uniqueId, {0, 0}, false), point, delay);
        return;
    }
    BaseItemScript* item = level.Ground->AddItem(kind->uniqueId, cell);
    if (!item)
        return;
    if (appliance)
        BringIntoSight(item->GetPosition());
    // The item already stands on the ground; the delay holds back only its view.
    item->Renderer()->LerpViewFromPointOverTime(point, flightTime, false, delay, true);
    item->Renderer()->PopUp(delay);
    if (level.MergeBonusManager)
        level.MergeBonusManager->RollFor(*item);
}
