#pragma once

#include "engine/content/SceneDownload.h"
#include "params/dlc/remote/LevelCache.h"

#include <atomic>
#include <functional>
#include <memory>
#include <stop_token>

/// Brings a level into the cache unless it is there, and shows it to the game's content.
class LevelDownload : public SceneDownload
{
public:
    /// `addresses` stand beside the level's files.
    static std::shared_ptr<SceneDownload> Start(const ContentCatalog::Level& level,
                                                const std::vector<std::string>& addresses, const LevelCache& cache);
    ~LevelDownload() override;

    float PercentComplete() const override;
    void NoteOpened() override;

private:
    Files::Path _mounted;
    std::function<void()> _forgetOlder; // versions of the level
    std::size_t _size = 0;
    std::shared_ptr<std::atomic<std::size_t>> _arrived = std::make_shared<std::atomic<std::size_t>>(0);
    std::stop_source _stop;
};
