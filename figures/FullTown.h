/*
 * Brings up the real game, clears its fog and fills its town, as a fixture for figures that need a
 * crowded level. The constructor ends inside the level; after that, Leave and Enter have to
 * alternate, beginning with Leave. Both work on the global current level, so between them neither
 * Ground() nor an item of the old level may be used.
 */
#pragma once

#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/Engine.h"
#include "engine/scene/SceneSearch.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/TapToClear.h"

/// The real town: no fog left, and nearly every cell taken.
class FullTown
{
public:
    FullTown() : _game("PersistentScene")
    {
        Gallery::EnterTown(_game);
        for (TapToClear* cloud : Scene::FindAll<TapToClear>())
        {
            cloud->StopAreaBlockers();
            cloud->Object().SetActive(false);
        }
        const char* const kinds[] = {"Tomato", "Twig", "Nest", "Pebble", "Egg", "Spoon", "Coin", "FlowerPot"};
        std::vector<BaseItemScript*> added;
        // The eight kinds take turns until AddItem returns null, which ends the loop.
        while (BaseItemScript* item = Ground().AddItem(
                   ItemFactory::GetPrefabBaseItemByName(kinds[added.size() % std::size(kinds)])->uniqueId))
            added.push_back(item);
        // Takes the last items away again, from at(size - 1) back to at(size - 30), so there is
        // room for what a figure adds. With fewer than 30 added, at() throws.
        for (std::size_t i = 1; i <= cellsToMoveIn; ++i)
            Ground().RemoveItem(*added.at(added.size() - i));
        _game.Wait(1);
    }

    DrivenGame& Game() { return _game; }
    static GroundManager& Ground() { return *GameLevel::Current->Ground; }

    /// Out of the level, then into it again.
    static void Leave()
    {
        GameLevel::Current->NotifyExit();
        GameLevel::Current->TearDown();
        Scene::Unload(*Scene::Find("Home"));
    }
    static void Enter()
    {
        for (const SceneObject* root : Scene::Load("Home").Roots())
            if (auto* level = root->Find<GameLevel>())
                GameLevel::Current = level;
        // The current level must already be the new one here, since the calls go through that
        // pointer.
        GameLevel::Current->Setup();
        GameLevel::Current->NotifyEnter();
        Engine::Step(0.016f);
    }

private:
    static constexpr std::size_t cellsToMoveIn = 30;

    DrivenGame _game;
};
