#include "params/dlc/remote/LevelCache.h"

#include <algorithm>
#include <mutex>

bool LevelCache::Has(const ContentCatalog::Level& level) const
{
    const Files::Path folder = FolderOf(level);
    return std::ranges::all_of(level.files,
                               [&](const ContentCatalog::File& file)
                               {
                                   const auto bytes = Files::Read(folder / file.path, file.size);
                                   return bytes && file.Is(*bytes);
                               });
}

void LevelCache::Store(const ContentCatalog::Level& level, const std::vector<std::string>& contents) const
{
    static std::mutex oneAtATime; // a download that was given up may still be here
    const std::scoped_lock guard(oneAtATime);

    const Files::Path folder = FolderOf(level), arriving = folder.parent_path() / "arriving";
    std::filesystem::remove_all(arriving);
    for (std::size_t i = 0; i < level.files.size(); ++i)
        Files::Write(arriving / level.files[i].path, contents[i]);
    std::filesystem::remove_all(folder);
    std::filesystem::rename(arriving, folder);

    std::error_code ignored; // what stays only takes room
    for (const auto& version : std::filesystem::directory_iterator(folder.parent_path(), ignored))
        if (version.path() != folder)
            std::filesystem::remove_all(version.path(), ignored);
}
