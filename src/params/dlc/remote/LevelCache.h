#pragma once

#include "engine/core/Files.h"
#include "params/dlc/remote/ContentCatalog.h"

/// The levels that have been downloaded, one folder for each: whole, or not there. For any thread.
class LevelCache
{
public:
    explicit LevelCache(Files::Path folder) : _folder(std::move(folder)) {}

    Files::Path FolderOf(const ContentCatalog::Level& level) const
    {
        return Files::OwnFolder(level.reference, _folder) / level.Version();
    }
    /// None unless this version is there, and every file as the catalog says.
    std::optional<std::vector<std::string>> Read(const ContentCatalog::Level& level) const;
    /// `contents` stand beside the level's files.
    void Store(const ContentCatalog::Level& level, const std::vector<std::string>& contents) const;
    /// The level's other versions go. Until this one has been opened, one of them may be the last that can be.
    void KeepOnly(const ContentCatalog::Level& level) const;

private:
    Files::Path _folder;
};
