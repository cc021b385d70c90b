/*
 * Keeps each version of a level in its own folder and compares every file with the catalog when
 * reading it back. Store fills a side folder and renames it last, so a write that breaks off
 * leaves nothing under the version's name. Store and KeepOnly share one mutex, since both delete
 * folders.
 */
#include "params/dlc/remote/LevelCache.h"

#include <mutex>

namespace
{
std::mutex oneAtATime; // a download that was given up may still be here
}

std::optional<std::vector<std::string>> LevelCache::Read(const ContentCatalog::Level& level) const
{
    const Files::Path folder = FolderOf(level);
    std::vector<std::string> contents;
    for (const ContentCatalog::File& file : level.files)
    {
        auto bytes = Files::Read(folder / file.path, file.size);
        if (!bytes || !file.Is(*bytes))
            return std::nullopt;
        contents.push_back(std::move(*bytes));
    }
    return contents;
}

void LevelCache::Store(const ContentCatalog::Level& level, const std::vector<std::string>& contents) const
{
    const std::scoped_lock guard(oneAtATime);
    const Files::Path folder = FolderOf(level), arriving = folder.parent_path() / "arriving";
    // Files left by a store that broke off would otherwise be renamed along with the new ones.
    std::filesystem::remove_all(arriving);
    for (std::size_t i = 0; i < level.files.size(); ++i)
        Files::Write(arriving / level.files[i].path, contents[i]);
    std::filesystem::remove_all(folder);
    std::filesystem::rename(arriving, folder);
}

void LevelCache::KeepOnly(const ContentCatalog::Level& level) const
{
    const std::scoped_lock guard(oneAtATime);
    const Files::Path folder = FolderOf(level);
    std::error_code ignored; // what stays only takes room
    // This would take "arriving" too, hence the lock.
    for (const auto& version : std::filesystem::directory_iterator(folder.parent_path(), ignored))
        if (version.path() != folder)
            std::filesystem::remove_all(version.path(), ignored);
}
