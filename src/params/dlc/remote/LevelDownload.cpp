/*
 * Gets a level's files from the cache or the host, checks them and mounts their folder. Start
 * hands the work to a thread, where Bring does all of it and yields the folder through a Task; the
 * Task's callback then mounts it and sets the status. The thread shares only the counter of bytes
 * and the stop token with the download, so the download may be dropped at any time.
 */
#include "params/dlc/remote/LevelDownload.h"

#include "engine/content/Content.h"
#include "engine/core/CallThreads.h"
#include "engine/core/Task.h"
#include "params/dlc/remote/ContentHost.h"
#include "params/dlc/remote/LevelMeasure.h"
#include "params/dlc/remote/LevelRules.h"

namespace
{
/// It takes as long as it takes: who waits for it gives up when nothing arrives.
std::vector<std::string> FetchFiles(const ContentCatalog::Level& level, const std::vector<std::string>& addresses,
                                    std::atomic<std::size_t>& arrived, const std::stop_token& stop)
{
    std::vector<std::string> contents;
    for (std::size_t i = 0; i < level.files.size(); ++i)
    {
        const ContentCatalog::File& file = level.files[i];
        contents.push_back(
            ContentHost::Fetch(addresses[i], {file.size, {}}, stop, [&](std::size_t bytes) { arrived += bytes; }));
        if (!file.Is(contents.back()))
            throw std::runtime_error(file.path + " is not the file that the catalog names");
    }
    return contents;
}

Files::Path Bring(const ContentCatalog::Level& level, const std::vector<std::string>& addresses,
                  const LevelCache& cache, const LevelRules& rules, std::atomic<std::size_t>& arrived,
                  const std::stop_token& stop)
{
    level.RequireHarmless();
    const auto kept = cache.Read(level);
    // Kept files skip only the network; the checks below apply to them as well.
    const std::vector<std::string> contents = kept ? *kept : FetchFiles(level, addresses, arrived, stop);
    std::vector<Json> files;
    for (const std::string& text : contents)
        rules.Check(files.emplace_back(LevelRules::Parse(text)), level);
    LevelMeasure(level, files).Check();
    // Stored after every check, so that a refused level never gets into the cache.
    if (!kept)
        cache.Store(level, contents);
    return cache.FolderOf(level);
}
}

std::shared_ptr<SceneDownload> LevelDownload::Start(const ContentCatalog::Level& level,
                                                    const std::vector<std::string>& addresses, const LevelCache& cache)
{
    const auto download = std::make_shared<LevelDownload>();
    download->_size = level.Size();
    // Holds copies, since the caller's level and cache may be gone by the time NoteOpened runs.
    download->_forgetOlder = [cache, level] { cache.KeepOnly(level); };
    const Task<Files::Path> folder;
    // The rules are read here, on the caller's thread; the other one gets a copy.
    CallThreads::Run(download->_stop.get_token(),
                     [=, rules = LevelRules::Read(), arrived = download->_arrived](std::stop_token stop)
                     { folder.Run([&] { return Bring(level, addresses, cache, rules, *arrived, stop); }); });
    // Held weakly, so that waiting for the Task doesn't keep an unwanted download alive: once
    // dropped, it mounts nothing.
    folder.Then(
        [wanted = std::weak_ptr(download)](const Task<Files::Path>& done)
        {
            const auto self = wanted.lock();
            if (!self)
                return;
            try
            {
                // The folder is noted before Mount runs, so the destructor has it to unmount.
                Content::Mount(self->_mounted = done.Result());
                self->_status = Status::Succeeded;
            }
            catch (const std::exception& failure)
            {
                self->Fail(failure.what());
            }
        });
    return download;
}

LevelDownload::~LevelDownload()
{
    _stop.request_stop();
    Content::Unmount(_mounted);
}

void LevelDownload::NoteOpened()
{
    _forgetOlder();
}

float LevelDownload::PercentComplete() const
{
    // The added 1 keeps this below 1 until the folder is mounted, and an empty level from dividing
    // by zero: 300 of 300 bytes give 300/301. A kept level stays at 0 until it succeeds, as
    // nothing arrives.
    return _status == Status::Succeeded ? 1 : float(*_arrived) / float(_size + 1);
}
