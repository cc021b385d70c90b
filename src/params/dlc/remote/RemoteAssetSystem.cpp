/*
 * Serves levels by the catalog of a content host, and from the copy kept on disk until a new one
 * is fetched. Initialize loads that copy and drops its hash file if the two disagree;
 * UpdateCatalogs fetches, verifies and writes both on another thread, then replaces the catalog in
 * memory. DownloadScene looks a level up in whichever catalog is current and leaves unknown
 * references to the base class.
 */
#include "params/dlc/remote/RemoteAssetSystem.h"

#include "engine/core/CallThreads.h"
#include "engine/core/Log.h"
#include "params/dlc/DLCConstants.h"
#include "params/dlc/remote/ContentHost.h"
#include "params/dlc/remote/LevelDownload.h"

namespace
{
// The number is that of the format.
constexpr const char* catalogFile = "catalog_1.json";
constexpr const char* hashFile = "catalog_1.hash";
constexpr std::chrono::seconds timeForCatalog{15};

/// The hash is written last: until then the next start sees that there is something to fetch.
ContentCatalog FetchCatalog(const std::string& address, const std::string& hashAddress, const Files::Path& cache,
                            const std::stop_token& stop)
{
    const std::string hash = ContentHost::Fetch(hashAddress, {}, stop);
    const std::string text = ContentHost::Fetch(address, {.time = timeForCatalog}, stop);
    // Compared to the letter, so even a line break at the end of the hash file makes this fail.
    if (ContentCatalog::HashOf(text) != hash)
        throw std::runtime_error("The catalog is not the one that its hash file names");
    ContentCatalog catalog = ContentCatalog::Parse(text);
    Files::Write(cache / catalogFile, text);
    Files::Write(cache / hashFile, hash);
    return catalog;
}
}

// The transform turns the placeholder location into a real address; without one the location is
// returned as it is.
std::string RemoteAssetSystem::AddressOf(const std::string& file) const
{
    const std::string location = "DLC_PLACEHOLDER/" + EnumName(DLCPlatformUtility::CurrentPlatform) + "/" + file;
    return internalIdTransform ? internalIdTransform(location) : location;
}

Task<AssetSystem::Catalogs> RemoteAssetSystem::Initialize()
{
    if (internalIdTransform) // whoever listens there learns of the two hash files
    {
        AddressOf(hashFile);
        internalIdTransform((_cache / hashFile).string());
    }
    const std::string text = Files::Read(_cache / catalogFile).value_or("");
    if (!text.empty())
        Guarded("The kept catalog can't be read", [&] { _catalog = ContentCatalog::Parse(text); });
    std::error_code ignored;
    // A missing hash file counts as different too, and removing it again does no harm.
    if (Files::Read(_cache / hashFile) != ContentCatalog::HashOf(text))
        std::filesystem::remove(_cache / hashFile, ignored); // or a damaged catalog would pass for the newest
    return AssetSystem::Initialize();
}

Task<AssetSystem::Catalogs> RemoteAssetSystem::UpdateCatalogs()
{
    const Task<ContentCatalog> fetched;
    // The thread works on copies and leaves _catalog to the callback below.
    CallThreads::Run({}, [fetched, address = AddressOf(catalogFile), hashAddress = AddressOf(hashFile),
                          cache = _cache](std::stop_token stop)
                     { fetched.Run([&] { return FetchCatalog(address, hashAddress, cache, stop); }); });
    const Task<Catalogs> updated;
    // Holding self keeps the system alive until the fetch ends. It must be owned by a shared_ptr,
    // or shared_from_this throws.
    fetched.Then(
        [updated, self = shared_from_this()](const Task<ContentCatalog>& done)
        {
            updated.Run(
                [&]
                {
                    // When Result throws, nothing is assigned and the previous catalog stays in
                    // use.
                    self->_catalog = done.Result();
                    return Catalogs{catalogFile};
                });
        });
    return updated;
}

std::shared_ptr<SceneDownload> RemoteAssetSystem::DownloadScene(const std::string& downloadReference)
{
    const auto level = _catalog.levels.find(downloadReference);
    if (level == _catalog.levels.end())
        return AssetSystem::DownloadScene(downloadReference);
    std::vector<std::string> addresses;
    // In the order of the level's files, as Start expects. Files are addressed by their hash, so a
    // changed file gets a new address and equal files share one.
    for (const ContentCatalog::File& file : level->second.files)
        addresses.push_back(AddressOf("files/" + file.sha256));
    return LevelDownload::Start(level->second, addresses, LevelCache(Files::OwnFolder("Levels", _cache)));
}
