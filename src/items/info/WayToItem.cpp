/*
 * Finds a next step towards an item and leads the player to it. Helpers gather candidates on the
 * current level, Effort ranks them, and the ground picks one among the equally easy. Go then
 * travels to the choice and puts a pointing hand on it. Show tries cooking, sources here, the
 * market and other levels in that order, while the narrower entry points reuse the same helpers
 * for a single kind of step.
 */
#include "items/info/WayToItem.h"

#include "engine/core/PerGame.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Repairable.h"
#include "items/kinds/Storable.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/ItemTransportManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "quests/hints/TappyHand.h"
#include "store/StoreWindows.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GoAndThen.h"
#include "world/GroundManager.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/TravelWindows.h"

namespace
{
using Items = std::vector<BaseItemScript*>;

// The list is empty while there is no current level, so code that holds an item from here can use
// GameLevel::Current without checking it again.
Items InReach(const BaseItemScript& kind)
{
    return GameLevel::Current ? GameLevel::Current->Ground->GetItemsWithId(kind.uniqueId, true) : Items();
}

/// What can be had at once comes first, then what costs something, then what still grows.
int Effort(const BaseItemScript* source)
{
    // Charges decide for a producer, 0 with some ready and 2 with none. What is neither a producer
    // nor a free container scores 1, and that includes a plain item that just lies there.
    if (const auto* producer = source->Find<Harvestable>())
        return producer->ChargesReadyToCollect() > 0 ? 0 : 2;
    const auto* container = source->Find<Consumable>();
    return container && container->energyToConsume <= 0 ? 0 : 1;
}

BaseItemScript* Easiest(Items sources)
{
    // The minimum of an empty range is undefined, so this check has to come first.
    if (sources.empty())
        return nullptr;
    // With efforts 2, 1 and 1 the least is 1: the producer that still grows is dropped, and the
    // ground chooses between the other two.
    const int least = std::ranges::min(sources | std::views::transform(Effort));
    std::erase_if(sources, [least](const BaseItemScript* source) { return Effort(source) > least; });
    return GameLevel::Current->Ground->FirstInSight(sources);
}

/// The truck packs several of a kind into a barrel, which shows them.
Items BarrelsOf(const BaseItemScript& kind)
{
    // All barrels share one id whatever they hold, so they are fetched by the template's id and
    // then sorted out by their first packed item.
    Items barrels = InReach(*AppInterface::ItemTransportManager->barrelTemplate->BaseItem());
    std::erase_if(barrels,
                  [&](const BaseItemScript* barrel)
                  {
                      const auto& packed = barrel->Find<Consumable>()->itemsOnConsume;
                      return packed.empty() || packed.front()->uniqueId != kind.uniqueId;
                  });
    return barrels;
}

BaseItemScript* LyingHere(const BaseItemScript& kind)
{
    // Only a storable kind counts as lying here; for any other the answer is null, even when one
    // stands on the level.
    return kind.Find<Storable>() ? Easiest(InReach(kind)) : nullptr;
}

BaseItemScript* GiverOf(const BaseItemScript& kind)
{
    // Barrels and the listed sources go into one list, so they compete by effort and no group has
    // precedence.
    Items givers = BarrelsOf(kind);
    const ObtainingAndUsageInfo& info = *kind.ObtainingUsage();
    for (const auto* sources : {&info.HarvestableFrom, &info.CollectableFrom, &info.RepairableFrom})
        for (const BaseItemScript* source : *sources)
            std::ranges::copy(InReach(*source), std::back_inserter(givers));
    // Only when nothing gives the item directly does the search go one step back, to the producers
    // of the containers that hold it.
    if (givers.empty()) // the surf washes up what it is in
        for (const BaseItemScript* container : info.CollectableFrom)
            for (const BaseItemScript* producer : container->ObtainingUsage()->HarvestableFrom)
                std::ranges::copy(InReach(*producer), std::back_inserter(givers));
    return Easiest(std::move(givers));
}

/// One of those that lie closest together, or none when they are too few.
BaseItemScript* PieceOfMerge(const BaseItemScript& kind)
{
    const Items pieces = GroundManager::ClosestTogether(InReach(kind));
    return pieces.empty() ? nullptr : pieces.front();
}

/// It, or what gives it, lies on that level.
bool IsFoundOn(const std::string& level, const BaseItemScript& kind)
{
    // The level isn't loaded, so its saved items are compared by template id with the kind itself
    // and its producers. Containers that would give it are not looked for.
    std::set<int> wanted{kind.uniqueId};
    for (const BaseItemScript* producer : kind.ObtainingUsage()->HarvestableFrom)
        wanted.insert(producer->uniqueId);
    return std::ranges::any_of(AppInterface::PersistenceManager->ItemsForLevel(level),
                               [&](const auto& item) { return wanted.contains(item.second->templateID); });
}

// The first match in the order of the manifest wins; locked levels and the current one are passed
// over.
const SceneManifestEntry* OtherLevelWith(const BaseItemScript& kind)
{
    for (const SceneManifestEntry* level : SceneManifest::Instance().entries)
        if (const std::string& name = level->LevelIdentifier();
            AppInterface::LevelUnlockManager->IsLevelUnlocked(name) &&
            !(GameLevel::Current && GameLevel::Current->LevelIdentifier() == name) && IsFoundOn(name, kind))
            return level;
    return nullptr;
}

bool IsOnSale(const BaseItemScript& kind)
{
    if (!MarketManager::IsOpen())
        return false;
    // Only a remaining amount of exactly 0 rules an offer out, and offers without an item or
    // prefab are skipped.
    for (const auto& [category, offers] : AppInterface::MarketManager->AvailableItemsPerCategory())
        for (const AvailableItemInfo& offer : offers)
            if (const BaseItemScript* goods = offer.Item() ? offer.Item()->ItemPrefab() : nullptr;
                goods && goods->uniqueId == kind.uniqueId && offer.amountRemaining != 0)
                return true;
    return false;
}

/// Three of them merge into the next, and so on up to what was asked for.
void ExplainMerge(const BaseItemScript& piece, int kindId)
{
    std::vector<std::string> merges;
    // When A merges into B and B into C, and C was asked for, a piece A gives "3 A = B, 3 B = C".
    // The walk also ends where a chain has no next stage.
    for (const BaseItemScript* stage = &piece; stage->uniqueId != kindId && stage->nextMergeItem;
         stage = stage->nextMergeItem)
        merges.push_back(fmt::format("3 {} = {}", stage->SpriteTag(), stage->nextMergeItem->SpriteTag()));
    AppInterface::UIManager->SpawnFadingAlertLabel(
        StringExtensions::GetLocalizedString("Merge {0}", fmt::format("{}", fmt::join(merges, ", "))));
}

void Go(BaseItemScript& source, const BaseItemScript& kind)
{
    // The walk up the merge chain tells pieces from givers: result stays set only if the kind
    // comes later in the chain of the source. For a producer outside that chain it ends as null,
    // and the hand then points at a single item.
    const BaseItemScript* result = source.nextMergeItem;
    while (result && result->uniqueId != kind.uniqueId)
        result = result->nextMergeItem;
    // The id of the kind is copied, so the callback doesn't depend on the kind that was passed in.
    GoAndThen(source,
              [&source, isPiece = bool(result), kindId = kind.uniqueId]
              {
                  // One hand is shared by all calls within a game, which is why the previous one
                  // is destroyed before a new one is put down.
                  static PerGame<Ref<SceneObject>> hand;
                  if (isPiece)
                      ExplainMerge(source, kindId);
                  DestroyNow(*hand); // the player has asked for something else meanwhile
                  *hand = isPiece ? TappyHand::PutOnPieces(source) : TappyHand::PutOn(source);
              });
}
}

bool WayToItem::ShowPieces(const BaseItemScript& kind)
{
    const bool isUsedWhereItStands = kind.Find<Harvestable>();
    if (const SceneManifestEntry* level = isUsedWhereItStands ? OtherLevelWith(kind) : nullptr)
        return ShowWayToLevel(level->LevelIdentifier()), true;
    // The last stage of a chain is skipped, being the goal, and the rest are tried backwards. For
    // a chain A, B, C that means B before A, so the fewest merges remain. A chain must have at
    // least one stage, or the step past rbegin is invalid.
    for (const auto& chain : kind.ObtainingUsage()->MergeFromChains())
        for (auto stage = std::next(chain.rbegin()); stage != chain.rend(); ++stage)
            if (BaseItemScript* piece = PieceOfMerge(**stage))
                return Go(*piece, kind), true;
    return false;
}

BaseItemScript* WayToItem::SourceHere(const BaseItemScript& kind)
{
    if (BaseItemScript* lying = LyingHere(kind))
        return lying;
    if (BaseItemScript* giver = GiverOf(kind))
        return giver;
    // At each stage pieces that can be merged now come before something that gives that stage, and
    // a stage nearer to the goal comes before an earlier one.
    for (const auto& chain : kind.ObtainingUsage()->MergeFromChains())
        for (auto stage = std::next(chain.rbegin()); stage != chain.rend(); ++stage)
            if (BaseItemScript* piece = PieceOfMerge(**stage))
                return piece;
            else if (BaseItemScript* giver = GiverOf(**stage))
                return giver;
    return nullptr;
}

bool WayToItem::ShowAtHand(const BaseItemScript& kind)
{
    BaseItemScript* source = LyingHere(kind);
    if (!source)
        source = GiverOf(kind);
    // The item itself is exempt from the effort test, because a plain one scores 1 and would
    // otherwise be refused. A giver must score 0: ready to collect, or free to open.
    if (!source || (source->uniqueId != kind.uniqueId && Effort(source) > 0))
        return false;
    Go(*source, kind);
    return true;
}

bool WayToItem::ShowProducer(const BaseItemScript& kind)
{
    // Other kinds get an empty list and so return false before the level is used.
    const Items placed = kind.Find<Harvestable>() || kind.Find<Consumable>() ? InReach(kind) : Items();
    if (placed.empty())
        return false;
    Go(*GameLevel::Current->Ground->FirstInSight(placed), kind);
    return true;
}

bool WayToItem::ShowOffer(const BaseItemScript& kind)
{
    // The offer is checked before any window closes, so a false result leaves the screen as it
    // was.
    if (!IsOnSale(kind))
        return false;
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    if (MarketWindow* market = ShowShopWindow())
        market->ShowPointerToItem(kind);
    return true;
}

bool WayToItem::Show(const BaseItemScript& kind)
{
    const OrderStatusInfo dish = AppInterface::OrderStatusManager->GetCookStatus(kind);
    // An appliance index of 0 or more means that the dish is on an appliance already, and this
    // comes before all searching.
    if (dish.applianceInstance >= 0)
    {
        AppInterface::UIManager->CloseAllNonOverlayWindows();
        OrderStatusInfo::GoToAppliance(dish, false);
        return true;
    }
    if (BaseItemScript* source = SourceHere(kind))
        return Go(*source, kind), true;
    if (ShowOffer(kind))
        return true;
    const SceneManifestEntry* level = OtherLevelWith(kind);
    if (level)
        ShowWayToLevel(level->LevelIdentifier());
    return level;
}
