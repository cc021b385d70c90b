/*
 * Brings a test into a level by the same steps each time: a scene of that name that is still open
 * is unloaded, then the level is loaded, made current, set up, stepped once and told that it has
 * been entered.
 */
#include "world/ShippedLevel.h"

#include "engine/content/Content.h"
#include "engine/scene/Scene.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "world/GameLevel.h"
#include "world/travel/SceneTransitionManager.h"

ShippedLevel::ShippedLevel()
{
    Instantiate(Content::Template("World/LevelCamera"));
}

void ShippedLevel::Enter(SceneManifestEntry& entry)
{
    if (Scene* open = Scene::Find(entry.sceneName))
        Scene::Unload(*open);
    AppInterface::SceneTransitionManager->CurrentScene = &entry;
    level = Scene::Load(entry.sceneName).Roots().front()->Find<GameLevel>();
    GameLevel::Current = level;
    level->Setup();
    Engine::Step(0.02f);
    level->NotifyEnter();
}

void ShippedLevel::EnterAnew(SceneManifestEntry& entry)
{
    // Emptied before Enter, which sets the level up from the save.
    AppInterface::PersistenceManager->GetLevelData(entry.LevelIdentifier()) = {};
    Enter(entry);
}
