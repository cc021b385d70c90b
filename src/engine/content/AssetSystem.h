#pragma once

#include "engine/core/Task.h"

#include <functional>
#include <string>
#include <vector>

/// Catalogs of content that is not part of the installed game. This one knows the installed content only, so that it
/// is always up to date; a remote one overrides what it can do.
class AssetSystem
{
public:
    using Catalogs = std::vector<std::string>;

    virtual ~AssetSystem() = default;

    bool HasResourceLocator() const { return _hasResourceLocator; }
    virtual Task<Catalogs> Initialize()
    {
        _hasResourceLocator = true;
        return Task<Catalogs>::Done();
    }
    /// The catalogs that changed since they were cached.
    virtual Task<Catalogs> CheckForCatalogUpdates() { return Task<Catalogs>::Done(); }
    virtual Task<Catalogs> UpdateCatalogs() { return Task<Catalogs>::Done(); }

    /// Maps every location to the one that is really loaded.
    std::function<std::string(const std::string& location)> internalIdTransform;

protected:
    bool _hasResourceLocator = false;
};
