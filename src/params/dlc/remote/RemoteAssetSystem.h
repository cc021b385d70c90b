#pragma once

#include "engine/content/AssetSystem.h"
#include "engine/core/Files.h"
#include "params/dlc/remote/ContentCatalog.h"

/// Levels from a content host. It keeps the host's catalog and the levels that were visited, so that they can be played
/// without a network. Whether the catalog has changed is told by its hash file, which the manager compares.
class RemoteAssetSystem : public AssetSystem, public std::enable_shared_from_this<RemoteAssetSystem>
{
public:
    Task<Catalogs> Initialize() override;
    Task<Catalogs> UpdateCatalogs() override;
    std::shared_ptr<SceneDownload> DownloadScene(const std::string& downloadReference) override;

private:
    std::string AddressOf(const std::string& file) const;

    Files::Path _cache = Files::OwnFolder("Downloads");
    ContentCatalog _catalog;
};
