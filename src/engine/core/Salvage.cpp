/*
 * Moves or copies unusable files to a free name beside the original, and remembers that something
 * was lost. The loss is kept twice: as a flag for this run and as an empty marker file for the
 * next, which RecallLoss turns back into the flag.
 */
#include "engine/core/Salvage.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace
{
// Tries save.json.unreadable, then save.json.unreadable-2 and so on. By symlink_status even a link
// that leads nowhere counts as taken.
std::filesystem::path FreeNameFor(const std::filesystem::path& file, const std::string& mark)
{
    std::filesystem::path name = file.string() + mark;
    for (int number = 2; std::filesystem::exists(std::filesystem::symlink_status(name)); ++number)
        name = fmt::format("{}{}-{}", file.string(), mark, number);
    return name;
}

Files::Path NoteOfLoss()
{
    return Files::DataFolder() / "begun-anew";
}
}

bool Salvage::SetAside(const std::filesystem::path& file, const std::string& mark)
{
    if (!std::filesystem::exists(file))
        return false;
    const std::filesystem::path aside = FreeNameFor(file, mark);
    std::filesystem::rename(file, aside);
    Log::Warning("{} can't be used. It is kept as {}.", file.string(), aside.filename().string());
    return true;
}

void Salvage::KeepCopy(const std::filesystem::path& file)
{
    std::filesystem::copy_file(file, FreeNameFor(file, ".unreadable"));
}

void Salvage::NoteLoss()
{
    // The exchange lets only the first of several threads write the marker.
    if (!hasLoss.exchange(true))
        Guarded("A loss can't be noted", [] { Files::Write(NoteOfLoss(), ""); });
}

void Salvage::ForgetLoss()
{
    std::error_code ignored;
    std::filesystem::remove(NoteOfLoss(), ignored);
}

void Salvage::RecallLoss()
{
    std::error_code ignored;
    hasLoss = std::filesystem::exists(NoteOfLoss(), ignored);
}
