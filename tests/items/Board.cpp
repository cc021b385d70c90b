/*
 * Builds a small working level for tests, on top of a save made for the purpose. The constructor
 * opens the save, then the interface and the managers, and finally lays an 8 by 8 level. Lay
 * starts from empty level data while Return keeps it, and both go through Enter, which replaces
 * the level object. The remaining helpers act through the level's GroundManager or the items' own
 * drag handlers, so the game's rules apply to what they do.
 */
#include "items/Board.h"

#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "frame/save/UniqueIDManager.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemRegistry.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/storage/ItemTransportManager.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "params/ParameterLocalizationHandler.h"
#include "progression/compendium/CompendiumManager.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
/// {0} is the width, {1} the depth.
constexpr const char* levelFile = R"({{
  "components": [{{ "GameLevel": {{ "ItemsContainer": "@./Items", "ClusterObject": "@./Land", "overflowBubble": "@./Bubble" }} }}],
  "children": {{
    "Grid": {{ "components": [{{ "GroundManager": {{ "nodeBounds": {{ "min": [0, 0], "size": [{0}, {1}] }} }} }}] }},
    "Land": {{ "children": {{ "Clearing": {{
      "components": [{{ "LandCluster": {{ "areasObject": "@./Areas" }} }}],
      "children": {{ "Areas": {{ "children": {{
        "Meadow": {{ "components": [{{ "UnlockArea": {{ "areaSize": [{0}, {1}], "autoReachabilityStart": true }} }}] }}
      }} }} }}
    }} }} }},
    "Items": {{}},
    "Bubble": {{ "components": ["ItemOverflowBubble"] }}
  }}
}})";
}

Board::Board()
{
    now = 1'700'000'000;
    // Each key is its own translation, so no language has to be loaded.
    ParameterLocalizationHandler::GlobalTranslateStringDelegate = [](const std::string& key) { return key; };
    SceneObject::Create("Registry").Add<BaseItemRegistry>();
    AppInterface::PersistenceManager = &SceneObject::Create("Save").Add<PersistenceManager>();
    // Has to come before Lay, which asks the PersistenceManager for level data.
    OpenSave();
    AppInterface::SceneTransitionManager = static_cast<SceneTransitionManager*>(
        &SceneObject::Create("Travel").Add(TypeInfo::Of<SceneTransitionManager>()));
    // Lay clears the level data named "Home", which goes with this scene.
    AppInterface::SceneTransitionManager->CurrentScene = &Content::Asset<SceneManifestEntry>("Levels/Home");
    AppInterface::UIManager = Instantiate(Content::Template("UI/Interface")).Find<UIManager>();
    AppInterface::UIManager->Initialize();
    Open(AppInterface::UniqueIDManager);
    Open(AppInterface::StoredItemManager);
    Open(AppInterface::OrderStatusManager);
    Open(AppInterface::CompendiumManager);
    Open(AppInterface::RecipeUnlockManager);
    Open(AppInterface::DooberManager);
    Open(AppInterface::ItemTransportManager).barrelTemplate = Kind("Barrel").Find<Consumable>();
    Lay(8, 8);
}

void Board::OpenSave() const
{
    // Without an old save it would throw the game state away, which is open already.
    const std::string old = R"({ "$type": "GameData", "savedGameDataVersion": ")" FENWOBLE_VERSION R"(" })";
    // The file must be in place before the load below. Its version is the build's own, pasted in
    // by the preprocessor.
    Files::Write(folder / "GameData/SaveGameNew.dat", old);
    AppInterface::PersistenceManager->disableLoading = false;
    AppInterface::PersistenceManager->LoadOrCreateDataIfNecessary();
}

void Board::Lay(int width, int depth)
{
    // Otherwise Enter would start from the data of the level before.
    AppInterface::PersistenceManager->GetLevelData("Home") = {};
    _size = {width, depth};
    Enter();
}

void Board::Return()
{
    // The old level hears of the exit while it still exists, as Enter destroys it.
    level->NotifyExit();
    Enter();
}

void Board::Enter()
{
    // There is no level yet when the constructor gets here. Later the old one is destroyed at
    // once, so that two never stand side by side.
    if (level)
        DestroyNow(&level->Object());
    // Formatting turns the doubled braces of levelFile into single ones and gives the ground and
    // the meadow the same size.
    const std::string file = fmt::format(levelFile, _size.x, _size.y);
    level = Instantiate(TemplateReader::Read("Tests/Level", "Level", Json::parse(file))).Find<GameLevel>();
    // Set ahead of Setup and NotifyEnter, so that code run by them finds the new level as the
    // current one.
    GameLevel::Current = level;
    level->Setup();
    level->NotifyEnter();
}

BaseItemScript& Board::Kind(const std::string& name)
{
    // The name must be that of a registered item, as the result is dereferenced unchecked.
    return *ItemFactory::GetPrefabBaseItemByName(name);
}

BaseItemScript& Board::Place(const std::string& name, glm::ivec2 cell)
{
    // The cell has to be one where AddItem can put the item, for the same reason.
    return *Ground().AddItem(Kind(name).uniqueId, cell);
}

void Board::Fill(const std::string& name, int count)
{
    // A count beyond the number of cells fills the board and stops: Fill with 100 on 8 by 8 places
    // 64.
    for (const glm::ivec2 cell : Ground().nodeBounds)
        if (count-- > 0)
            Place(name, cell);
}

void Board::Drop(BaseItemScript& item, glm::ivec2 cell)
{
    item.OnItemDragStart();
    // One move straight to the target. gridSize lets an item wider than a cell be centred over all
    // the cells it covers.
    item.OnItemDrag(GridUtil::ToCenter(cell, item.gridSize));
    item.OnItemDragStop();
}

BaseItemScript* Board::At(glm::ivec2 cell) const
{
    return Ground().GetItemInPosition(cell);
}

int Board::Count(const std::string& name) const
{
    return Ground().GetCountOfItem(Kind(name).uniqueId);
}

int Board::InBubble() const
{
    return int(level->overflowBubble->StoredItems().size());
}

int Board::Everything() const
{
    // An item that moves from the board to the bubble leaves this sum unchanged.
    return int(Ground().ItemInstances().size()) + InBubble();
}

GroundManager& Board::Ground() const
{
    return *level->Ground;
}

void Board::Pass(float seconds)
{
    // Time is rounded up to whole frames: 0.12 seconds take three, which is 0.15, and 0 takes
    // none.
    constexpr float frame = 0.05f;
    for (float passed = 0; passed < seconds; passed += frame)
        Engine::Step(frame);
}
