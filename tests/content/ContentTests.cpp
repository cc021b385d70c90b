/*
 * Feeds small broken files to the content reader and expects a JsonError. Each test writes a file
 * into a temporary folder, mounts that folder, looks the asset up by its file name and unmounts
 * the folder again. One test looks at the wording and place in the message, the other at what a
 * failed read leaves behind.
 */
#include "Logged.h"
#include "app/rules/ContentCheck.h"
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

TEST_F(ContentTest, WhatAnObjectMissesInItsFieldsIsToldWithItsPlace)
{
    const auto level = [](const std::string& map)
    {
        return R"({ "components": ["GameLevel"], "children": { "Land": { "components": [{ "LandMap": { "rows": [" ", " "] } }] },
                    "Things": { "components": [{ "ItemMap": { "rows": )" +
               map + " } }] } } }";
    };
    // The first map has one row where the land has two. In the second, the T stands third in the
    // first row, which the message counts from zero as cell 2, 0.
    const std::pair<std::string, const char*> cases[]{
        {level(R"([" "])"), "Odd/Things/ItemMap: there are 1 rows, and 2 of the land"},
        {level(R"(["", "  T"])"), "Odd/Things/ItemMap: 'T' at cell 2, 0 has no meaning"},
        {R"({ "PurchasablePack": { "items": ["@Items/Egg"] } })",
         "Odd.json: PurchasablePack: items wants one of itemAmounts for each"}};
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "odd";
    std::filesystem::create_directories(folder);
    for (const auto& [file, mistake] : cases)
    {
        // The stream is a temporary, so the file is closed and complete before the folder is
        // mounted.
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
    // The second round is the point: had the first failure left a half-filled asset in the cache,
    // Find would return it instead of throwing again.
    for (int time = 0; time < 2; ++time)
        EXPECT_THROW(Content::Find("HalfRead"), JsonError);
    Content::Unmount(folder);
}
