#include "Logged.h"
#include "app/ContentCheck.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/draw/SpriteArt.h"
#include "engine/scene/SceneObject.h"
#include "frame/levels/SceneManifest.h"
#include "items/kinds/Decoration.h"
#include "items/kinds/Harvestable.h"
#include "items/model/BaseItemRegistry.h"
#include "items/model/BaseItemScript.h"
#include "items/model/DummyItem.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "progression/pets/PetParams.h"
#include "quests/Quest.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/tutorial/TutorialStep.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <fstream>

namespace
{
/// Everything that designers write, as the game reads it.
class ContentTest : public testing::Test
{
protected:
    ~ContentTest() override { Engine::Reset(); }

    static void ReadItems()
    {
        SceneObject::Create("Registry").Add<BaseItemRegistry>();
        EXPECT_FALSE(ItemFactory::SetupFactory(false));
    }

    Logged logged;
};
}

TEST_F(ContentTest, EveryFileReads)
{
    for (const std::string& mistake : ContentCheck::Mistakes())
        ADD_FAILURE() << mistake;
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(ContentTest, AQuestsMistakeIsToldBeforeTheGameBegins)
{
    const auto gift = [](const std::string& fields)
    {
        return R"("extends": "@Story/Steps/Gorm", "children": { "Then": { "components": [{ "CreateItems": {)" + fields +
               "} }] } }";
    };
    const struct
    {
        std::string quest, step, mistake;
    } cases[] = {
        {R"("questPrereq": "@Quests/OpenTheStall")", "", "TheFeast: it comes by itself, so it must stand in"},
        {R"("itemRewards": ["@Items/Egg"])", "", "TheFeast: Quest: itemRewards wants one of itemRewardCounts for each"},
        {"", R"("extends": "@Story/Steps/Gorm", "children": { "then": {} })", "Step/then: only scripted steps have"},
        {"", R"("components": ["EnteredFarmCondition"], "children": { "Then": {} })", "Step/Then: only scripted"},
        {"", R"("components": ["GiveCurrency"])", "Step: a step is a condition"},
        {"", gift(R"("itemIDsToCreate": [21012])"), "Step/Then: CreateItems wants one of itemLocations"},
        {"", gift(R"("itemIDsToCreate": [7], "addToStorage": true)"), "no item has the uniqueId 7"}};
    for (const auto& [quest, step, mistake] : cases)
    {
        SCOPED_TRACE(mistake);
        const Json file = Json::parse(R"({ "components": [{ "Quest": {)" + quest + "} }]" +
                                      (step.empty() ? "" : R"(, "children": { "Step": {)" + step + "} }") + "}");
        TemplateReader::Read("Quests/TheFeast", "TheFeast", file);
        EXPECT_THAT(ContentCheck::Run, testing::ThrowsMessage<JsonError>(testing::HasSubstr(mistake)));
    }
}

TEST_F(ContentTest, WhatAnObjectMissesInItsFieldsIsToldWithItsPlace)
{
    const auto level = [](const std::string& map)
    {
        return R"({ "components": ["GameLevel"], "children": { "Land": { "components": [{ "LandMap": { "rows": [" ", " "] } }] },
                    "Things": { "components": [{ "ItemMap": { "rows": )" +
               map + " } }] } } }";
    };
    const std::pair<std::string, const char*> cases[]{
        {level(R"([" "])"), "Odd/Things/ItemMap: there are 1 rows, and 2 of the land"},
        {level(R"(["", "  T"])"), "Odd/Things/ItemMap: 'T' at cell 2, 0 has no meaning"},
        {R"({ "PurchasablePack": { "items": ["@Items/Egg"] } })",
         "Odd.json: PurchasablePack: items wants one of itemAmounts for each"}};
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "odd";
    std::filesystem::create_directories(folder);
    for (const auto& [file, mistake] : cases)
    {
        std::ofstream(folder / "Odd.json") << file;
        Content::Mount(folder);
        EXPECT_THAT([] { Content::Find("Odd"); }, testing::ThrowsMessage<JsonError>(testing::HasSubstr(mistake)));
        Content::Unmount(folder);
    }
}

TEST_F(ContentTest, AnAssetThatFailsIsNotKeptHalfRead)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "half-read";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "HalfRead.json") << R"({ "SceneManifestEntry": { "displayName": "Cove", "sceneNam": "" } })";
    Content::Mount(folder);
    for (int time = 0; time < 2; ++time)
        EXPECT_THROW(Content::Find("HalfRead"), JsonError);
    Content::Unmount(folder);
}

TEST_F(ContentTest, EveryItemHasAnIdANameAndAPicture)
{
    ReadItems();
    EXPECT_GT(ItemFactory::AllItemPrefabs().size(), 90u);
    for (const auto& [id, item] : ItemFactory::AllItemPrefabs())
    {
        SCOPED_TRACE(item->Name());
        EXPECT_GT(id, 0);
        EXPECT_FALSE(item->displayName.empty());
        EXPECT_TRUE(item->Find<DummyItem>() || SpriteArt::Exists(item->Icon())); // a dummy asks a town for its picture
        EXPECT_TRUE(item->ObtainingUsage());
    }
    EXPECT_EQ(logged.Text(), "");
}

TEST_F(ContentTest, EveryPictureOfTheStoryExists)
{
    ReadItems();
    for (const std::string& path : Content::List("Quests"))
    {
        const SceneObject& root = Content::Template(path);
        std::vector<Sprite> sprites{root.Find<Quests::Quest>()->icon};
        for (const TutorialCondition* condition : root.FindAllBelow<TutorialCondition>())
            sprites.push_back(condition->customIcon);
        for (const TutorialStep* step : root.FindAllBelow<TutorialStep>())
            sprites.insert(sprites.end(), {step->portraitSprite, step->dialogueFeaturedSprite});
        for (const Sprite& sprite : sprites)
            EXPECT_TRUE(!sprite || SpriteArt::Exists(sprite)) << path << ": " << sprite.name;
    }
}

TEST_F(ContentTest, EveryChainEnds)
{
    ReadItems();
    for (const auto& [id, item] : ItemFactory::AllItemPrefabs())
    {
        std::set<const BaseItemScript*> chain;
        for (const BaseItemScript* next = item; next; next = next->nextMergeItem)
            ASSERT_TRUE(chain.insert(next).second) << item->Name() << " merges into itself";
        EXPECT_TRUE(item->isDraggable || !item->nextMergeItem) << item->Name() << " can't be brought together";
    }
}

TEST_F(ContentTest, WhatIsMergedOrWonOnAJourneyGetsHomeAndATrophyStays)
{
    ReadItems();
    std::set<const BaseItemScript*> found;
    for (const auto& [id, item] : ItemFactory::AllItemPrefabs())
        found.insert(item->nextMergeItem);
    for (const char* folder : {"Competitions", "Events", "Quests", "Store/Offers", "Store/Packs"})
        for (const std::string& path : Content::List(folder))
        {
            const Json file = Content::ReadJsonFile(path + ".json").flatten();
            for (const auto& [place, value] : file.items())
                if (place.find("/items/") != place.npos || place.find("/itemRewards/") != place.npos)
                    found.insert(Content::Template(value.get<std::string>().substr(1)).Find<BaseItemScript>());
        }
    found.erase(nullptr);
    EXPECT_GT(found.size(), 40u);
    for (const BaseItemScript* item : found)
    {
        const bool isCarried = (item->isDraggable && item->isTransportable) || item->instantTransport;
        EXPECT_TRUE(isCarried || StoredItemManager::GoesToPantry(*item) || item->Find<PetParams>() ||
                    item->Find<DummyItem>())
            << item->Name() << " never comes home";
        const auto* decoration = item->Find<Decoration>();
        EXPECT_FALSE(decoration && decoration->isTrophy && item->isSafeToDelete) << item->Name() << " is won once";
    }
}

TEST_F(ContentTest, TablesNameItemsThatExist)
{
    ReadItems();
    const Json tables = Content::ReadJsonFile("Tables/Parameter.json");
    const auto expectItem = [](std::string name)
    {
        name = name.substr(0, name.find(':')); // "Tomato:2"
        EXPECT_TRUE(name.empty() || ItemFactory::GetPrefabBaseItemByName(name)) << name;
    };
    for (const Json& recipe : tables["recipe_info"])
    {
        for (const char* list : {"ingredients", "yields", "required_discovered_items", "bonus_items"})
            for (const Json& entry : recipe.value(list, Json::array()))
                expectItem(entry.get<std::string>());
        expectItem(recipe.value("rare_reward", ""));
        expectItem(recipe.value("trophy_reward", ""));
    }
    for (const Json& task : tables["foreman_task_info"])
        expectItem(task["identifier"].get<std::string>());
    for (const Json& chain : tables["compendium_info"])
        expectItem(chain["root_item"].get<std::string>());
}

/// A task counts only from when its turn has come. Who has done it a moment before must find it done, or do it again
/// within minutes.
TEST_F(ContentTest, NoTaskWaitsForWhatHappensOnce)
{
    ReadItems();
    const auto growsBack = [](const Json& task)
    {
        const auto& producer = Content::Template(task.at("producerToHarvest").get<std::string>().substr(1));
        const glm::ivec3 time = producer.Find<Harvestable>()->productionTimeHMS;
        return time.x == 0 && time.y <= 5;
    };
    const auto always = [](const Json&) { return true; };
    const auto has = [](const char* field) { return [field](const Json& task) { return task.contains(field); }; };
    const std::map<std::string, std::function<bool(const Json&)>> isDoneOrPossibleAgain{
        {"CookItemCondition", [](const Json& task)
         { return task.value("includeExisting", false) && task.value("stopAction", "") == "CollectItem"; }},
        {"HarvestItemsCondition", growsBack},
        {"TradeWithNPCCondition",
         [](const Json& task) { return task.contains("onlyCustomers") || task.contains("includeExisting"); }},
        {"ClearAreaBlockerCondition", has("requiredUniqueName")},
        {"ClearConsumablesCondition", has("skipIfNoItem")},
        {"MergeChainCondition", has("countsAhead")}, // it may be used at once
        {"PurchasePackCondition", has("otherValidPacks")},
        {"ClaimEventRewardCondition", has("includeExisting")},
        {"CollectQuestTutorialCondition", has("includeAlreadyCompleted")},
        {"CollectStorableItemCondition", always}, // the board is full of them
        {"ClaimCompendiumItemCondition", always}, // met when none is left
        {"StartCreativeCookingDishCondition", always},
        {"OpenWindowCondition", always},
        {"CatchFlyerCondition", always}, // it comes back
        {"WaitSecondsCondition", always}};
    const std::set<std::string> lookAtWhatIs{
        "HaveItemCondition",     "HaveOneOfItemsCondition",  "NotHaveItemCondition", "DailyChestCollectedCondition",
        "HaveChargeCondition",   "CollectCurrencyCondition", "StatValueCondition",   "UpgradeStatCondition",
        "PetGrownCondition",     "ReputationTitleCondition", "EnteredFarmCondition", "EnteredExpeditionCondition",
        "TooFewToMergeCondition"};
    for (const std::string& quest : Content::List("Quests/"))
    {
        const Json file = Content::ReadJsonFile(quest + ".json");
        for (const auto& [step, task] : file.at("children").items())
        {
            const std::string kindOfStep = task.value("extends", "@Story/Steps/Fog");
            const bool isScripted = kindOfStep != "@Story/Steps/Fog" && kindOfStep != "@Story/Steps/Level";
            for (const Json& component : task.value("components", Json::array()))
            {
                if (!component.is_object() || isScripted)
                    continue;
                const std::string kind = component.begin().key();
                SCOPED_TRACE(quest + ", " + step + ": " + kind);
                if (lookAtWhatIs.contains(kind))
                    continue;
                ASSERT_TRUE(isDoneOrPossibleAgain.contains(kind));
                EXPECT_TRUE(isDoneOrPossibleAgain.at(kind)(component.begin().value()));
            }
        }
    }
}

TEST_F(ContentTest, ALessonTakesTheViewToWhatItsHandPointsAt)
{
    std::vector<std::string> stories = Content::List("Quests/");
    stories.emplace_back("Story/Tutorial");
    int lessons = 0;
    for (const std::string& story : stories)
    {
        const Json file = Content::ReadJsonFile(story + ".json");
        for (const auto& [name, step] : file.at("children").items())
            if (const std::string text = step.dump(); text.find("targetItemClass") != std::string::npos)
            {
                ++lessons;
                EXPECT_THAT(text, testing::HasSubstr("ToLookAt")) << story << ", " << name; // also after a restart
            }
    }
    EXPECT_GT(lessons, 10);
}
