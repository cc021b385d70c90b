/*
 * Runs the game on a data folder that stays when the game closes, so a test can close it, change
 * files and open it again. Opening only starts the game, while founding also enters the town; the
 * counting helpers need a game that is running.
 */
#pragma once

#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/core/Files.h"
#include "engine/draw/Renderer.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

#include <unistd.h>

/// The whole game in a folder that outlives it.
class KeptTown : public testing::Test
{
protected:
    ~KeptTown() override
    {
        game.reset();
        std::error_code failure; // a call that was under way may close the database meanwhile
        // Tries again only if a file vanished during the removal and the folder is still there.
        // Other errors end the loop.
        do
            std::filesystem::remove_all(folder, failure);
        while (failure == std::errc::no_such_file_or_directory && std::filesystem::exists(folder));
    }

    void Open()
    {
        game.reset();
        game.emplace(Launch{.dataFolder = folder});
        Renderer::Close();
        game->Wait(2);
    }
    void Found()
    {
        Open();
        Gallery::EnterTown(*game);
    }

    static BaseItemScript& Kind(const std::string& name) { return *ItemFactory::GetPrefabBaseItemByName(name); }
    static int OnBoard(const std::string& name)
    {
        return GameLevel::Current->Ground->GetCountOfItem(Kind(name).uniqueId, true);
    }
    static int InPantry(const std::string& name)
    {
        return AppInterface::StoredItemManager->GetCountOfItem(Kind(name).uniqueId);
    }

    // The process ID keeps tests that run side by side apart. Tests in one process share the path,
    // so each must leave it removed.
    Files::Path folder = std::filesystem::temp_directory_path() / fmt::format("fenwoble-town-{}", getpid());
    std::optional<DrivenGame> game;
};
