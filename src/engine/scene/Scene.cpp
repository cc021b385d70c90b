/*
 * Holds the loaded scenes and the one that takes new roots. Loading copies a template tree and
 * turns its top children into roots; unloading destroys them, except for kept roots, which first
 * move to a scene of their own at the front of the list. That scene is made when the first root
 * needs it.
 */
#include "engine/scene/Scene.h"

#include "engine/content/Content.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TreeCopy.h"

#include <algorithm>
#include <utility>

namespace
{
std::vector<std::unique_ptr<Scene>> scenes;
Scene* active = nullptr;
std::vector<Ref<SceneObject>> kept;
constexpr const char* sceneOfTheKept = "Kept";
}

Scene& Scene::Load(const std::string& name)
{
    // Looked up before a scene is added, so a template that can't be read leaves the list as it
    // was.
    const SceneObject* content = name.empty() ? nullptr : &Content::Template("Scenes/" + name);
    Scene& scene = *scenes.emplace_back(std::make_unique<Scene>());
    scene._name = name;
    active = &scene;
    if (!content)
        return scene;

    // One copy of the whole, so that references between the roots follow too.
    TreeCopy tree;
    SceneObject& whole = tree.Copy(*content);
    tree.FollowReferences();
    // The roots are taken out first, since deleting the whole would delete its children too.
    scene._roots = std::exchange(whole._children, {});
    delete &whole;
    for (SceneObject* root : scene._roots)
    {
        root->_parent = nullptr;
        root->_scene = &scene;
    }
    Lifecycle::Activate(std::vector(scene._roots));
    return scene;
}

Scene& Scene::LoadAlone(const std::string& name)
{
    // The scene of the kept stands at the front, so reaching it at the back means that no other is
    // left.
    while (!scenes.empty() && scenes.back()->_name != sceneOfTheKept)
        Unload(*scenes.back());
    return Load(name);
}

void Scene::Keep(SceneObject& root)
{
    kept.emplace_back(&root);
}

void Scene::HandOverKeptRoots()
{
    for (SceneObject* root : kept)
    {
        // Passes over roots that are gone or belong to another scene. The kept scene hands nothing
        // over, so unloading it destroys its roots.
        if (!root || _name == sceneOfTheKept || std::erase(_roots, root) == 0)
            continue;
        if (!Find(sceneOfTheKept))
            (*scenes.insert(scenes.begin(), std::make_unique<Scene>()))->_name = sceneOfTheKept;
        root->_scene = Find(sceneOfTheKept);
        root->_scene->_roots.push_back(root);
    }
}

void Scene::Unload(Scene& scene)
{
    scene.HandOverKeptRoots();
    while (!scene._roots.empty())
        DestroyNow(scene._roots.back());
    if (active == &scene)
        active = nullptr;
    std::erase_if(scenes, [&](const auto& loaded) { return loaded.get() == &scene; });
}

void Scene::UnloadAll()
{
    kept.clear();
    while (!scenes.empty())
        Unload(*scenes.back());
}

const std::vector<std::unique_ptr<Scene>>& Scene::Loaded()
{
    return scenes;
}

Scene* Scene::Find(std::string_view name)
{
    const auto found =
        std::find_if(scenes.begin(), scenes.end(), [&](const auto& scene) { return scene->_name == name; });
    return found == scenes.end() ? nullptr : found->get();
}

Scene& Scene::Active()
{
    // Unloading the active scene leaves none chosen; the last in the list then takes over, or a
    // new empty one.
    if (!active)
        active = scenes.empty() ? &Load("") : scenes.back().get();
    return *active;
}

void Scene::SetActive(Scene& scene)
{
    active = &scene;
}
