/*
 * Gives DLCManager an object that owns a downloader, which in turn owns a factory, each held by
 * shared_ptr through an interface that has nothing but a virtual destructor.
 */
#pragma once

#include <functional>
#include <memory>
#include <queue>

// A queue for single files. Nothing is put into it: levels come through the asset system.

struct IDLCDownloadManager
{
    virtual ~IDLCDownloadManager() = default;
};

struct IItemDownloader
{
    virtual ~IItemDownloader() = default;
};

struct IDownloadOperationFactory
{
    virtual ~IDownloadOperationFactory() = default;
};

struct DownloadOperationFactory : IDownloadOperationFactory
{
};

enum class ItemDownloaderStatus
{
    Idle,
    Downloading,
    PendingDownloadsPaused
};

class ItemDownloader : public IItemDownloader
{
public:
    explicit ItemDownloader(std::shared_ptr<IDownloadOperationFactory> factory) : OperationFactory(std::move(factory))
    {
    }

    ItemDownloaderStatus Status = ItemDownloaderStatus::Idle;
    std::shared_ptr<IDownloadOperationFactory> OperationFactory;

private:
    std::queue<std::function<void()>> _downloadQueue;
};

class DLCDownloadManager : public IDLCDownloadManager
{
public:
    // Without a downloader, or with a null one, it builds its own ItemDownloader with a
    // DownloadOperationFactory; DLCManager::Initialize relies on this default.
    explicit DLCDownloadManager(std::shared_ptr<IItemDownloader> downloader = nullptr)
        : _downloader(downloader ? std::move(downloader)
                                 : std::make_shared<ItemDownloader>(std::make_shared<DownloadOperationFactory>()))
    {
    }

private:
    std::shared_ptr<IItemDownloader> _downloader;
};
