#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

/// Files of the player's disk and of the game's own folder.
class Files
{
public:
    using Path = std::filesystem::path;

    /// Where everything is kept that outlives the process: ~/.local/share/fenwoble, or what `SetDataFolder` said.
    static const Path& DataFolder();
    static void SetDataFolder(Path folder);
    /// The folder of this name in the data folder. A link on the way there is removed: a town may come from a stranger,
    /// and a link in it lead to the player's other files. Throws when it can't be removed.
    static Path OwnFolder(const Path& name, Path above = DataFolder());

    /// None when the file can't be read or is larger than `limit`.
    static std::optional<std::string> Read(const Path& file, std::uintmax_t limit = 256u << 20);

    /// Writes beside the file, flushes and renames: the file is the old one or the new one, never half of it.
    /// `secret` files can be read by their owner alone. Throws std::system_error.
    static void Write(const Path& file, std::string_view content, bool secret = false);

    static std::int64_t FreeMegabytes(const Path& folder);
};
