/*
 * Measures how long a large level takes to be saved, to be loaded, and to be saved while frames go
 * on. BigLevel writes 1,500 items into a folder of its own and removes it at the end; its figures
 * then work through the manager it holds. That manager is also the one in AppInterface, and Open
 * replaces both together.
 */
#include "Figures.h"

#include "backend/services/state/DataBase.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/Engine.h"
#include "engine/core/Files.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/save/ItemData.h"
#include "frame/save/PersistedHideable.h"
#include "frame/save/PersistenceManager.h"

namespace
{
/// A level of 1,500 items with three remembering components each.
class BigLevel
{
public:
    // The data folder has to be set before the manager and the database are opened, as both are
    // meant to work in it. The save at the end puts the level on the disk, so that there is
    // something to load.
    BigLevel()
    {
        Files::SetDataFolder(folder);
        Open();
        auto& items = save->ItemsForLevel("Home");
        gameState = DataBase::Open(QSConfigs::DBFilePath.Value());
        for (int id = 0; id < 1500; ++id)
        {
            auto item = std::make_shared<ItemData>();
            item->instanceID = id;
            // Three states for each item make 4,500 in all.
            for (const char* component : {"Harvestable", "Consumable", "BaseItemRendererScript"})
                item->componentData[component] = std::make_shared<PersistedHideableState>();
            items[id] = std::move(item);
        }
        save->SetLevelDirty("Home");
        save->DoSave();
        Engine::Step(0.01f);
    }
    ~BigLevel()
    {
        // The engine lets go of its objects before the folder under them is removed.
        Engine::Reset();
        std::filesystem::remove_all(folder);
    }

    // Starts again with a manager that has not yet seen any level. The reset destroys the previous
    // one, so both pointers have to be set anew, and references into its data are no longer valid.
    void Open()
    {
        Engine::Reset();
        save = &SceneObject::Create("Save").Add<PersistenceManager>();
        save->disableSaving = save->disableLoading = false;
        AppInterface::PersistenceManager = save;
    }

    Ref<PersistenceManager> save;

private:
    const Files::Path folder = std::filesystem::temp_directory_path() / "fenwoble-bench-save";
    std::shared_ptr<DataBase> gameState; // which a running game keeps open
};

/// Every record has changed.
const Figure save("save_level_ms",
                  []
                  {
                      BigLevel level;
                      return TimeOf(
                          [&]
                          {
                              // Marked anew before each save, as a level without changes would
                              // leave DoSave nothing to write.
                              level.save->SetLevelDirty("Home");
                              level.save->DoSave();
                          });
                  });

const Figure load("load_level_ms",
                  []
                  {
                      BigLevel level;
                      // Open runs before each round and isn't counted. Without it, the manager
                      // could answer from the items it already holds.
                      return TimeOf([&] { level.save->ItemsForLevel("Home"); }, [&] { level.Open(); });
                  });

/// What the player could feel of a save in the middle of the game.
const Figure frame("save_frame_ms",
                   []
                   {
                       BigLevel level;
                       // With no period to wait for, a save can become due in any step.
                       level.save->autoSavePeriod = 0;
                       Engine::Step(0.01f);
                       const auto prepare = [&]
                       {
                           // Saves what is still pending first, so each round starts from the same
                           // point. The version then grows by one "+", which makes the record
                           // differ from the one stored before.
                           level.save->DoSave();
                           level.save->GetLevelData("Home").savedGameDataVersion += "+";
                           level.save->LevelWasInitialized("Home");
                       };
                       // Two frames are counted as one piece of work, so the result is their sum.
                       const auto storeAndBeginToWrite = []
                       {
                           Engine::Step(0.01f);
                           Engine::Step(0.01f);
                       };
                       return TimeOf(storeAndBeginToWrite, prepare);
                   });
}
