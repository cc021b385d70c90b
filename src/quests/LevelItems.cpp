/*
 * Answers questions about the items of the current level by passing them to its ground, the
 * pantry, the guests and the camera. The ground is looked up anew in each call, so nothing here
 * outlives a change of level. Without a ground, the lookups that need it give an empty list, zero,
 * null or false.
 */
#include "quests/LevelItems.h"

#include "items/model/ItemComponent.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GoAndThen.h"
#include "world/GroundManager.h"

GroundManager* LevelItems::Ground()
{
    return GameLevel::Current ? GameLevel::Current->Ground.Get() : nullptr;
}

BaseItemScript* LevelItems::Of(const ItemComponent* part)
{
    return part ? part->BaseItem() : nullptr;
}

bool LevelItems::Fits(const BaseItemScript* wanted, const BaseItemScript* item)
{
    // With a wish, a missing item doesn't fit. Ids are compared, not pointers, so a template
    // matches its placed copies.
    return !wanted || (item && item->uniqueId == wanted->uniqueId);
}

LevelItems::Items LevelItems::All()
{
    return Ground() ? Ground()->GetAllItems() : Items();
}

LevelItems::Items LevelItems::WithId(int id, bool onlyReachable)
{
    return Ground() ? Ground()->GetItemsWithId(id, onlyReachable) : Items();
}

int LevelItems::Count(const BaseItemScript* kind, bool onlyReachable)
{
    return kind && Ground() ? Ground()->GetCountOfItem(kind->uniqueId, onlyReachable) : 0;
}

int LevelItems::Stored(const BaseItemScript* kind)
{
    // Needs no ground, so the pantry is counted between levels too.
    return kind ? AppInterface::StoredItemManager->GetCountOfItem(kind->uniqueId) : 0;
}

BaseItemScript* LevelItems::First(const BaseItemScript* kind, bool onlyReachable)
{
    return kind && Ground() ? Ground()->FirstInSight(WithId(kind->uniqueId, onlyReachable)) : nullptr;
}

/// How near the wish is. Whose ingredients lie about comes just after one whose dish can be cooked at once.
static int Ease(const NPCTrader& guest)
{
    // An ingredient without an item counts as not at hand, so its recipe can't begin.
    const auto isAtHand = [](const ItemQuantity& part)
    { return part.Item && LevelItems::Owned(part.Item) >= part.Count; };
    const OrderStatusInfo wish = AppInterface::OrderStatusManager->GetOrderStatus(guest);
    // The recipe is read only when ingredients are missing; the first test guards the second.
    const bool canBegin = wish.status == OrderStatus::MissingIngredient &&
                          std::ranges::all_of(RecipeInfoExt::IngredientQuantities(*wish.recipeInfo), isAtHand);
    // Guest takes the largest number, so this depends on the order of the values in OrderStatus.
    // Lifting a wish to one below ReadyToCook changes its rank only, not its status.
    return canBegin ? int(OrderStatus::ReadyToCook) - 1 : int(wish.status);
}

BaseItemScript* LevelItems::Guest(const std::function<bool(const NPCTrader&)>& test)
{
    const NPCTrader* found = nullptr;
    // The strict comparison keeps the earlier of two equal guests. The test comes before Ease, so
    // the costlier count of ingredients is made only for guests that pass it.
    for (const NPCTrader* guest : NPCTrader::Customers())
        if (guest && !guest->IsServed() && (!test || test(*guest)) && (!found || Ease(*guest) > Ease(*found)))
            found = guest;
    return found ? found->BaseItem() : nullptr;
}

BaseItemScript* LevelItems::Nearest(const Items& items, const glm::vec3& point)
{
    const auto distance = [&](const BaseItemScript* item) { return glm::distance(item->GetPosition(), point); };
    // The minimum of an empty range is undefined, hence the test first.
    return items.empty() ? nullptr : std::ranges::min(items, {}, distance);
}

bool LevelItems::IsInReachableSet(const BaseItemScript& item)
{
    return Ground() && Ground()->ReachableNodes().Contains(item.GetGridPoint());
}

glm::vec3 LevelItems::CameraPosition()
{
    // Without a camera the origin is returned, which a caller can't tell from a real position.
    return Camera::Main() ? Camera::Main()->Object().Position() : glm::vec3(0);
}

void LevelItems::Show(const BaseItemScript* item)
{
    if (item)
        LookAtAndThen(*item);
}

void LevelItems::Show(const glm::vec3& point)
{
    constexpr float secondsToShow = 0.5f;
    if (CameraManager::instance)
        CameraManager::instance->MoveCameraToLocation(point, secondsToShow);
}
