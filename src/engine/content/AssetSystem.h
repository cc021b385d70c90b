#pragma once

#include "engine/core/Task.h"

#include "engine/content/SceneDownload.h"
#include "engine/core/PerGame.h"
#include <functional>
#include <string>
#include <vector>

/// Catalogs of content that is not part of the installed game. This one knows the installed content only, so that it
/// is always up to date; a remote one overrides what it can do.
class AssetSystem
{
public:
    using Catalogs = std::vector<std::string>;

    /// The one from which levels come.
    static inline PerGame<std::shared_ptr<AssetSystem>> Current;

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
    /// Never none: what can't begin has failed already.
    virtual std::shared_ptr<SceneDownload> DownloadScene(const std::string& downloadReference)
    {
        auto download = std::make_shared<SceneDownload>();
        download->Fail("No catalog knows " + downloadReference);
        return download;
    }

    /// Maps every location to the one that is really loaded.
    std::function<std::string(const std::string& location)> internalIdTransform;

protected:
    bool _hasResourceLocator = false;
};
