/*
 * Lists the files of the save folder and the save assets as names with a function that loads each,
 * and judges whether a name may be given to a save. Both go through BelongsToAnother(), so a name
 * that the list would hide is also refused.
 */
#include "devtools/ManualSaves.h"

#include "engine/content/Content.h"
#include "frame/AppInterface.h"
#include "frame/save/ManualSaveAsset.h"
#include "frame/save/PersistenceManager.h"
#include "frame/save/SaveFiles.h"

namespace
{
bool BelongsToAnother(const std::string& name)
{
    return name.find("_LVL_") != name.npos || name.ends_with(".bak");
}

void LoadSaveFile(const std::string& file)
{
    PersistenceManager& saves = *AppInterface::PersistenceManager;
    if (file == saves.gameDataFile) // it is in its place already
        PersistenceManager::Reload();
    else
        saves.LoadManualSave(file);
}
}

std::vector<ManualSaves::Save> ManualSaves::All()
{
    std::vector<Save> saves;
    // With an error code the iterator does not throw for a missing folder but is at its end at
    // once, which leaves just the assets.
    std::error_code noFolderYet;
    const Files::Path folder = AppInterface::PersistenceManager->GameDataDirectoryPath();
    for (const auto& entry : std::filesystem::directory_iterator(folder, noFolderYet))
        if (const std::string file = entry.path().filename(); entry.is_regular_file() && !BelongsToAnother(file))
            saves.push_back({file, [file] { LoadSaveFile(file); }});
    // A directory is read in no set order. The assets are added after the sort and so stay behind
    // the files.
    std::ranges::sort(saves, {}, &Save::name);

    for (const ManualSaveAsset* asset : Content::AllAssets<ManualSaveAsset>("GameStates"))
        saves.push_back({asset->Name(), [asset] { AppInterface::PersistenceManager->LoadManualSave(*asset); }});
    return saves;
}

bool ManualSaves::MayBeNamed(const std::string& name)
{
    const PersistenceManager& saves = *AppInterface::PersistenceManager;
    const bool isTheGames =
        name == "reset" || name == saves.oldGameDataFile || name.starts_with(saves.gameDataFile + ".");
    return SaveFiles::IsPlainName(name) && !BelongsToAnother(name) && !isTheGames;
}
