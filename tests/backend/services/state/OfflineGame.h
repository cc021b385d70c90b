#pragma once

#include "backend/services/state/DataManager.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/Engine.h"
#include "engine/core/Files.h"
#include "frame/AppInterface.h"

#include <gtest/gtest.h>

/// A new player without a network: the game state lives in an empty data folder of its own. For the tests of every
/// manager that mirrors a model.
class OfflineGame : public testing::Test
{
protected:
    OfflineGame()
    {
        Files::SetDataFolder(folder);
        Start();
    }
    ~OfflineGame() override
    {
        Engine::Reset();
        std::filesystem::remove_all(folder);
    }

    static void Start()
    {
        QSConfigs::Initialize();
        QSConfigs::AppId = "fenwoble";
        QSConfigs::Version = "";
        QSConfigs::SetTemporaryUserId("device");
        AppInterface::DataManager = std::make_shared<DataManager>();
        Do("InitializeGameStateAction", {{"currentTs", 1000}});
    }
    /// Ends the game and starts it again with what it has stored.
    static void Restart()
    {
        Engine::Reset();
        Start();
    }

    static void Do(const std::string& action, const Json& input = Json::object())
    {
        AppInterface::DataManager->DoAction(action, input);
    }
    static JsonData Model(const std::string& name) { return AppInterface::DataManager->GetModel(name); }

    const Files::Path folder = std::filesystem::temp_directory_path() / fmt::format("fenwoble-game-{}", getpid());
};
