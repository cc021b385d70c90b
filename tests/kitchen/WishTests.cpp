// The story waits for guests again and again. Whatever they may wish for by then, it can be had.
#include "engine/content/Content.h"
#include "items/Board.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/ItemFactory.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "store/MarketCategory.h"

namespace
{
// Reads the content files once, before the test runs: the quests, what is sold each day and the
// scraps of cooking. The test then asks Told() for quest fields, AddQuestsBefore() for the story
// so far and WhatIsMissing() for one dish at a time.
class Wishes : public Board
{
protected:
    using Names = std::set<std::string>;

    Wishes()
    {
        // The key begins with '@' so that it equals the references in the quest files, which
        // Told() leaves as they stand.
        for (const std::string& path : Content::List("Quests"))
            quests['@' + path] = Content::ReadJsonFile(path + ".json").flatten();
        const auto& goods = Content::Asset<Purchasing::MarketCategory>("Store/Market/Goods");
        for (const Purchasing::MarketCategoryItem& offer : goods.items)
            if (offer.alwaysAvailable && !offer.canCostGems && !offer.requiredDiscoveredItem)
                sold.insert(offer.ItemPrefab()->Name());
        EXPECT_LE(int(sold.size()), goods.maxItemsAvailable) << "Goods.json has no room for what it always sells";
        // Scraps count from any appliance there is, whether or not the player owns it by then.
        for (const auto& [id, kind] : ItemFactory::AllItemPrefabs())
            if (const auto* stove = kind->Find<ApplianceScript>(); stove && stove->kitchenScrapItem)
                leftOver.insert(stove->kitchenScrapItem->Name());
    }

    /// What a quest's file says wherever a field of this name stands. Items go by their plain names.
    Names Told(const std::string& quest, const std::string& field) const
    {
        Names told;
        // Places look like /itemRewards/0. The slashes make only a whole step match, even the last
        // one: "/itemRewards/0/" holds "/itemRewards/", while "/itemRewardsText/" does not.
        for (const auto& [place, value] : quests.at(quest).items())
            if ((place + '/').find('/' + field + '/') != place.npos)
            {
                const std::string text = value.is_string() ? value.get<std::string>() : value.dump();
                // A number is taken for an item's id and must belong to a prefab, because the
                // result is used unchecked. The seven characters cut off are "@Items/", so
                // "@Items/Crab" becomes "Crab".
                told.insert(value.is_number()             ? ItemFactory::GetPrefabBaseItem(value.get<int>())->Name()
                            : text.starts_with("@Items/") ? text.substr(7)
                                                          : text);
            }
        return told;
    }
    // Follows the story backwards. A quest comes before this one if it starts it on completion, is
    // its prerequisite or rewards an item that assigns it.
    void AddQuestsBefore(const std::string& quest, Names& before) const
    {
        // insert() stands last, so only related quests are added. A quest already in the set isn't
        // followed again, which also stops circles.
        for (const auto& [other, file] : quests)
            if ((Told(other, "questsOnComplete").contains(quest) || Told(quest, "questPrereq").contains(other) ||
                 GivesWhatBegins(other, quest)) &&
                before.insert(other).second)
                AddQuestsBefore(other, before);
    }
    bool GivesWhatBegins(const std::string& other, const std::string& quest) const
    {
        const auto begins = [&](const std::string& item)
        {
            // The search below relies on dump() writing no space after the colon.
            const std::string text = Content::ReadJsonFile("Items/" + item + ".json").dump();
            return text.find("\"questToAssign\":\"" + quest) != text.npos;
        };
        return std::ranges::any_of(Told(other, "itemRewards"), begins);
    }

    /// On the board, where it merges: what is bought or won goes into the pantry.
    static bool Grows(const BaseItemScript& item, const Names& given)
    {
        const ObtainingAndUsageInfo& from = *item.ObtainingUsage();
        // A producer flagged isSafeToDelete doesn't count even when given. Otherwise a lesser item
        // that grows is enough. Nothing remembers the items already seen, so merge chains must not
        // run in a circle.
        return std::ranges::any_of(from.HarvestableFrom, [&](const BaseItemScript* producer)
                                   { return given.contains(producer->Name()) && !producer->isSafeToDelete; }) ||
               std::ranges::any_of(from.MergeableFrom,
                                   [&](const BaseItemScript* lesser) { return Grows(*lesser, given); });
    }
    /// The item itself, or the part of it that can't be had; empty when all can.
    std::string WhatIsMissing(const BaseItemScript& item, const Names& given) const
    {
        // Only an item without a recipe is looked up as goods, scraps or harvest. One with recipes
        // is judged by the ingredients of the first recipe alone, up to the first that is missing.
        const auto recipes = item.ObtainingUsage()->GetCraftableFromRecipeInfos();
        if (recipes.empty())
            return sold.contains(item.Name()) || leftOver.contains(item.Name()) || Grows(item, given) ? ""
                                                                                                      : item.Name();
        for (const ItemQuantity& part : RecipeInfoExt::BaseItemIngredients(recipes.front()))
            if (const std::string missing = WhatIsMissing(*part.Item, given); !missing.empty())
                return missing;
        return "";
    }

    std::map<std::string, Json> quests; // each as a list of places and values
    Names sold;                         // every day, for gold
    Names leftOver;                     // by whatever is cooked
};
}

TEST_F(Wishes, CanBeMetWhereverTheStoryWaitsForGuests)
{
    int waiting = 0;
    // emplace() keeps the first entry for a key, so a missing item is reported once, with the
    // first quest and recipe that met it. Dishes that can be had share the key "", which is erased
    // before the report.
    std::map<std::string, std::string> missing; // with who misses it
    for (const auto& [quest, file] : quests)
    {
        if (Told(quest, "onlyCustomers").empty())
            continue;
        ++waiting;
        // The guests of FoodTruck count for each waiting quest; other counters join when an
        // earlier quest names them.
        Names before, given, counters{"FoodTruck"};
        AddQuestsBefore(quest, before);
        for (const std::string& earlier : before)
        {
            given.merge(Told(earlier, "itemRewards"));
            given.merge(Told(earlier, "itemIDsToCreate"));
            counters.merge(Told(earlier, "itemPrefab"));
        }
        for (const std::string& counter : counters)
            if (const auto* guests = Kind(counter).Find<CustomerSpawnerScript>())
                for (const auto& recipe : WishChoice::RecipesOfSets(guests->randomChoiceRecipeSetIdentifiers))
                    missing.emplace(WhatIsMissing(*RecipeInfoExt::MainYieldQuantity(recipe).Item, given),
                                    fmt::format("{} may wish for {}", quest, recipe.Identifier()));
    }
    missing.erase("");
    for (const auto& [item, who] : missing)
        ADD_FAILURE() << fmt::format("The guests of {0}. Sell {1} in Store/Market/Goods.json, always and for gold, or "
                                     "let an earlier quest give what {1} grows on.",
                                     who, item);
    // Without this floor the test would pass with nothing checked if onlyCustomers were no longer
    // found in the files.
    EXPECT_GE(waiting, 4);
    for (const std::string& item : sold)
        EXPECT_FALSE(Kind(item).ObtainingUsage()->additionalObtainingText.empty())
            << item << " is always sold; additionalObtainingText of its ObtainingAndUsageInfo says so";
}
