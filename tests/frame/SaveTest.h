/*
 * Gives the save tests a small engine with a real save manager, and an item whose position is easy
 * to change and look up. The fixture points the data folder at a temporary one and starts a
 * manager there. A restart resets the engine but leaves the folder, so whatever a test finds
 * afterwards was read from disk.
 */
#pragma once

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/core/Files.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/save/ItemData.h"
#include "frame/save/PersistedObjectBase.h"
#include "frame/save/PersistenceManager.h"

#include <gtest/gtest.h>

namespace SaveTests
{
/// As far as the save is concerned, an item of a board.
class Thing : public PersistedObjectBase<ItemData>
{
public:
    std::string ID() const override { return std::to_string(InternalState->instanceID); }
    PersistedObjectRegistrationMode RegistrationMode() const override
    {
        return PersistedObjectRegistrationMode::Manual;
    }

    ItemData& Record() { return *InternalState; }

    // The record gets its id before AddItem, because ID() reads it from there. A manager must
    // already be set in AppInterface.
    static Thing& Place(const std::string& level, int id)
    {
        Thing& thing = SceneObject::Create("Thing").Add<Thing>();
        thing.InternalState = std::make_shared<ItemData>();
        thing.InternalState->instanceID = id;
        AppInterface::PersistenceManager->AddItem(level, thing);
        return thing;
    }
    // Writing through Record() changes the same data but gives no notice of the change.
    void Move(int x)
    {
        InternalState->positionX = x;
        NotifyStateChanged();
    }

    DESCRIBE(Thing, (ObservableComponent), ())
};

/// A game that has nothing but its save.
class SaveTest : public testing::Test
{
protected:
    void SetUp() override
    {
        Files::SetDataFolder(folder);
        Start();
    }
    void TearDown() override
    {
        Engine::Reset();
        std::filesystem::remove_all(folder);
    }

    static void Start()
    {
        save = &SceneObject::Create("Save").Add<PersistenceManager>();
        save->disableSaving = save->disableLoading = false;
        save->Initialize();
        AppInterface::PersistenceManager = save;
    }
    /// The game ends, and what it has not written is lost.
    static void Restart()
    {
        Engine::Reset();
        Start();
    }
    static void Frames(float seconds)
    {
        for (float passed = 0; passed < seconds; passed += 0.1f)
            Engine::Step(0.1f);
    }

    Files::Path File(const std::string& name) const { return folder / "GameData" / name; }
    std::string Read(const std::string& name) const { return Files::Read(File(name)).value_or(""); }
    void Write(const std::string& name, const std::string& text) const { Files::Write(File(name), text); }

    static inline Ref<PersistenceManager> save;
    // The process id keeps test programs that run at once apart; tests within one process share
    // the folder, which is why TearDown removes it.
    const Files::Path folder = std::filesystem::temp_directory_path() / fmt::format("fenwoble-save-{}", getpid());
};
}
