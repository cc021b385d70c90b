/*
 * Looks up window templates by path and keeps each one together with the windows made from it, so
 * that a template can go once none of them is left. A path has to be loaded before a window is
 * registered under it or the entry is read: both use at(), which throws for an unknown path.
 */
#include "ui/menus/ResourceCache.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/core/PerGame.h"
#include "engine/scene/SceneObject.h"

ResourceCache& ResourceCache::DefaultInstance()
{
    static PerGame<ResourceCache> instance;
    return instance.Get();
}

const SceneObject* ResourceCache::LoadedResource::Resource() const
{
    return resource;
}

bool ResourceCache::IsResourceLoaded(const std::string& path) const
{
    const auto found = _resources.find(path);
    // An entry whose template is gone counts as not loaded. LoadResource then puts a new template
    // into the same entry, and the instances registered there stay.
    return found != _resources.end() && found->second.resource;
}

const ILoadedResource& ResourceCache::operator[](const std::string& path) const
{
    return _resources.at(path);
}

const ILoadedResource& ResourceCache::LoadResource(const std::string& path)
{
    SceneObject* resource = Content::FindTemplate(path);
    if (!resource)
        throw BadResourcePathException("Could not load any resources at given path: " + path);
    LoadedResource& loaded = _resources[path];
    loaded.resource = resource;
    return loaded;
}

bool ResourceCache::IsInstanceRegistered(const SceneObject& object) const
{
    return std::any_of(_resources.begin(), _resources.end(),
                       [&](const auto& entry)
                       {
                           const auto& instances = entry.second.instances;
                           return std::find(instances.begin(), instances.end(), &object) != instances.end();
                       });
}

void ResourceCache::RegisterInstance(const std::string& path, SceneObject& object)
{
    _resources.at(path).instances.emplace_back(&object);
}

void ResourceCache::DeregisterInstance(const SceneObject& object)
{
    for (auto& [path, loaded] : _resources)
        std::erase(loaded.instances, &object);
}

void ResourceCache::ClearUnusedResources()
{
    for (auto& [path, loaded] : _resources)
        if (std::erase_if(loaded.instances, [](const auto& instance) { return !instance; }))
            Log::Warning("Null references where found when clearing unused resources. Make sure to deregister an "
                         "instance before destroy them by calling MenuManager.RemoveMenu(menu, destroy=true)");
    // Runs after the null references are dropped, since they would keep an entry alive: with one
    // live and one null instance the entry stays, with two null ones it goes. A template that was
    // loaded but never registered an instance goes too.
    std::erase_if(_resources, [](const auto& entry) { return entry.second.instances.empty(); });
}
