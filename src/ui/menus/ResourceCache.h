#pragma once

#include "engine/core/Ref.h"

#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

class SceneObject;

struct BadResourcePathException : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

class ILoadedResource
{
public:
    virtual ~ILoadedResource() = default;
    virtual const SceneObject* Resource() const = 0;
};

/// Window templates by resource path, with the live windows that were made from each.
class IResourceCache
{
public:
    virtual ~IResourceCache() = default;
    virtual bool IsResourceLoaded(const std::string& path) const = 0;
    /// Of a path that is loaded.
    virtual const ILoadedResource& operator[](const std::string& path) const = 0;
    /// Throws BadResourcePathException when there is no template at the path.
    virtual const ILoadedResource& LoadResource(const std::string& path) = 0;
    virtual bool IsInstanceRegistered(const SceneObject& object) const = 0;
    virtual void RegisterInstance(const std::string& path, SceneObject& object) = 0;
    virtual void DeregisterInstance(const SceneObject& object) = 0;
    /// Drops the templates from which no window lives.
    virtual void ClearUnusedResources() = 0;
};

class ResourceCache : public IResourceCache
{
public:
    static ResourceCache& DefaultInstance();

    bool IsResourceLoaded(const std::string& path) const override;
    const ILoadedResource& operator[](const std::string& path) const override;
    const ILoadedResource& LoadResource(const std::string& path) override;
    bool IsInstanceRegistered(const SceneObject& object) const override;
    void RegisterInstance(const std::string& path, SceneObject& object) override;
    void DeregisterInstance(const SceneObject& object) override;
    void ClearUnusedResources() override;

private:
    struct LoadedResource : ILoadedResource
    {
        const SceneObject* Resource() const override;

        Ref<SceneObject> resource;
        std::vector<Ref<SceneObject>> instances;
    };
    std::unordered_map<std::string, LoadedResource> _resources;
};
