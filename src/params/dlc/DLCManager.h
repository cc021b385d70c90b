#pragma once

#include "params/dlc/DLCOperationContext.h"
#include "params/dlc/IDLCManager.h"
#include "params/dlc/IWebRequest.h"

class AssetSystem;
class BaseAssetSystemDLCOperation;
struct IDLCDownloadManager;

/// Configures the asset system, looks whether remote content changed, and updates it. What isn't allowed in the current
/// state comes back as a failed operation.
class DLCManager : public IDLCManager, public std::enable_shared_from_this<DLCManager>
{
public:
    /// Hears every location that is loaded.
    std::function<void(const std::string& location)> AssetRequested;
    std::shared_ptr<IDLCDownloadManager> DownloadManager; // from Initialize on

    DLCManager(std::shared_ptr<AssetSystem> assetSystem, std::shared_ptr<IWebRequest> webRequest);
    ~DLCManager() override;

    DLCManagerState CurrentState() const { return _state; }
    const IDLCConfig* CurrentConfig() const override { return _config.get(); }

    DLCStateOperation Configure(std::shared_ptr<IDLCConfig> config) override;
    DLCStateOperation Initialize() override;
    DLCStateOperation CheckForUpdates();
    DLCStateOperation Update();

private:
    std::string TransformLocation(std::string location);
    DLCStateOperation VerifyRequiredStates(DLCManagerState required) const;
    void SetState(DLCManagerState state);
    void SetContentState(DLCManagerState upToDateOrNot);
    DLCStateOperation Start(std::shared_ptr<BaseAssetSystemDLCOperation>& running,
                            std::shared_ptr<BaseAssetSystemDLCOperation> operation, const char* failureText,
                            std::function<void(DLCManagerState result)> succeeded);

    std::shared_ptr<AssetSystem> _assetSystem;
    std::shared_ptr<IWebRequest> _webRequest;
    std::shared_ptr<IDLCConfig> _config;
    DLCOperationContext _context;
    DLCManagerState _state = DLCManagerState::None;
    std::shared_ptr<BaseAssetSystemDLCOperation> _initialization, _check, _update; // while they run
};
