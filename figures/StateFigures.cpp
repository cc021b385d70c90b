/*
 * Measures the model of the game without its town: one action on the state, and the handing out of
 * ids. NewGame sets up the folder, the configuration, the state and the parameter tables in that
 * order, and a figure then starts the one manager it needs. All of this sits in globals and in the
 * engine's scene, so two such games can't exist side by side.
 */
#include "Figures.h"

#include "backend/services/state/DataManager.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/Engine.h"
#include "engine/core/Files.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/save/UniqueIDManager.h"
#include "params/GeneratedParameterDataLoader.h"
#include "params/ParameterAssetLoader.h"
#include "params/ParameterManager.h"
#include "progression/economy/CurrencyManager.h"

namespace
{
/// An offline game on an empty data folder.
class NewGame
{
public:
    NewGame()
    {
        // Comes first, so that whatever is opened below finds its files in this folder.
        Files::SetDataFolder(folder);
        QSConfigs::Initialize();
        QSConfigs::AppId = "fenwoble";
        QSConfigs::Version = "";
        QSConfigs::SetTemporaryUserId("device");
        AppInterface::DataManager = std::make_shared<DataManager>();
        AppInterface::DataManager->DoAction("InitializeGameStateAction", {{"currentTs", 1000}});

        // The tables are filled before they are published, so nobody meets them half loaded.
        const auto tables = std::make_shared<ParameterManager>();
        ParameterAssetLoaderProvider::CreateParameterAssetLoader()->LoadData(*tables, GeneratedParameterDataLoader());
        AppInterface::ParameterManager = tables;
    }
    ~NewGame()
    {
        Engine::Reset();
        std::filesystem::remove_all(folder);
    }

    // Adds the manager by its type description, which returns a more general component, hence the
    // cast. Initialize is called by hand, and only after the constructor above has prepared the
    // state and the tables. The reference holds until the game is destroyed, which resets the
    // engine.
    template<class Manager>
    Manager& Start() const
    {
        auto& manager = static_cast<Manager&>(SceneObject::Create("Manager").Add(TypeInfo::Of<Manager>()));
        manager.Initialize();
        return manager;
    }

private:
    const Files::Path folder = std::filesystem::temp_directory_path() / "fenwoble-figures-state";
};

// One ordinary action with all that hangs on it: the rule, the disk, the manager that mirrors the model.
const Figure
    action("action_ms",
           []
           {
               const NewGame game;
               game.Start<CurrencyManager>();
               // Each call asks for a new amount, 1, 2, 3 and so on, so the action always has a
               // change to make, store and report.
               int amount = 0;
               return TimeOf([&] { AppInterface::DataManager->DoAction("SetGoldAction", {{"amount", ++amount}}); });
           });

// The first visit of a level gives each of its items an id.
const Figure firstVisitIds("first_visit_ids_ms",
                           []
                           {
                               const NewGame game;
                               UniqueIDManager& ids = game.Start<UniqueIDManager>();
                               return TimeOf(
                                   [&]
                                   {
                                       // The result is the time for all 500 ids together, not for
                                       // one. The ids are not given back, so later rounds go on
                                       // from where the earlier ones stopped.
                                       for (int item = 0; item < 500; ++item)
                                           ids.GetUniqueID();
                                   });
                           });
}
