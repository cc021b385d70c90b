/*
 * Moves DLC through Configure, Initialize, CheckForUpdates and Update, with the flags in _state
 * deciding what is allowed. Start runs the longer operations, each held in its own slot so that
 * the same kind can't run twice at a time, and their success sets the next state. Alongside, the
 * asset system passes locations through TransformLocation, which fills in the base address and
 * records catalogs in _context; the check and the update are given that context.
 */
#include "params/dlc/DLCManager.h"

#include "engine/content/AssetSystem.h"
#include "engine/core/Log.h"
#include "params/dlc/CheckForUpdatesDLCOperation.h"
#include "params/dlc/DLCDownloadManager.h"

#include <boost/algorithm/string/replace.hpp>

namespace
{
// The operation has already ended, so a handler added by the caller runs at once.
DLCStateOperation Refused(const char* reason)
{
    return DLCOperationFactory::CreateFailedOperationWithErrorMessage(reason, DLCManagerState::None);
}
}

DLCManager::DLCManager(std::shared_ptr<AssetSystem> assetSystem, std::shared_ptr<IWebRequest> webRequest)
    : _assetSystem(std::move(assetSystem)), _webRequest(std::move(webRequest))
{
}

DLCManager::~DLCManager()
{
    // The function holds a bare pointer to this manager, and the asset system may live longer.
    _assetSystem->internalIdTransform = nullptr;
}

DLCStateOperation DLCManager::Configure(std::shared_ptr<IDLCConfig> config)
{
    if (!config)
        throw std::invalid_argument("Configuration cannot be null");
    _config = std::move(config);
    _assetSystem->internalIdTransform = [this](const std::string& location) { return TransformLocation(location); };
    SetState(_state | DLCManagerState::Configured);
    return DLCOperationFactory::CreateSuccessOperation(DLCManagerState::Configured);
}

DLCStateOperation DLCManager::Initialize()
{
    if (auto refused = VerifyRequiredStates(DLCManagerState::Configured))
        return refused;
    if (Has(_state, DLCManagerState::Initialized))
        return Refused("DLC Manager can only be initialized once");
    if (_initialization)
        return Refused("Initialization operation is already being executed");
    DownloadManager = std::make_shared<DLCDownloadManager>();
    return Start(_initialization, std::make_shared<InitializationDLCOperation>(*_assetSystem),
                 " Initialization Failed:\n",
                 [this](DLCManagerState)
                 {
                     const bool local = _config->Mode() == DLCMode::Local;
                     // Local content has no updates to wait for: 1 | 2 | 8 = 11, against 1 | 2 = 3
                     // for remote content, which needs CheckForUpdates next.
                     SetState(_state | DLCManagerState::Initialized |
                              (local ? DLCManagerState::UpToDate : DLCManagerState::None));
                 });
}

DLCStateOperation DLCManager::CheckForUpdates()
{
    if (auto refused = VerifyRequiredStates(DLCManagerState::Configured | DLCManagerState::Initialized))
        return refused;
    if (_config->Mode() == DLCMode::Local)
        return DLCOperationFactory::CreateSuccessOperation(DLCManagerState::None);
    if (_check)
        return Refused("Check for updates operation is already being executed");
    return Start(_check, std::make_shared<CheckForUpdatesDLCOperation>(*_assetSystem, _context, *_webRequest),
                 " Check For Updates Failed: ",
                 [this](DLCManagerState result) {
                     // A success with any result but UpdatesAvailable counts as up to date.
                     SetContentState(result == DLCManagerState::UpdatesAvailable ? result : DLCManagerState::UpToDate);
                 });
}

DLCStateOperation DLCManager::Update()
{
    if (auto refused = VerifyRequiredStates(DLCManagerState::Configured | DLCManagerState::Initialized |
                                            DLCManagerState::UpdatesAvailable))
        return refused;
    if (_update)
        return Refused("Update operation is already being executed");
    return Start(_update, std::make_shared<UpdateDLCOperation>(*_assetSystem, _context),
                 " Update Failed: ", [this](DLCManagerState) { SetContentState(DLCManagerState::UpToDate); });
}

DLCStateOperation DLCManager::Start(std::shared_ptr<BaseAssetSystemDLCOperation>& running,
                                    std::shared_ptr<BaseAssetSystemDLCOperation> operation, const char* failureText,
                                    std::function<void(DLCManagerState result)> succeeded)
{
    // Stored before the operation starts, since it may end inside CallExecuteOperation; set later,
    // the slot would stay taken.
    running = operation;
    // running refers to a member, so self keeps the manager alive until the end; the manager must
    // therefore be owned by a shared_ptr. This handler is added before the caller gets the
    // operation, so handlers the caller adds find the new state.
    operation->OnCompleted(
        [self = shared_from_this(), &running, failureText,
         succeeded = std::move(succeeded)](const DLCOperation<DLCManagerState>& ended)
        {
            // Frees the slot before succeeded raises StateChanged, so a listener may start the
            // same kind of operation again; keep holds the ended one until this handler returns.
            const auto keep = std::exchange(running, nullptr);
            if (ended.Status() == DLCOperationStatus::Failed)
                Log::Error("AssetSystem{}{}", failureText, ended.ErrorMessage());
            else
                succeeded(ended.Result());
        });
    operation->CallExecuteOperation();
    return operation;
}

DLCStateOperation DLCManager::VerifyRequiredStates(DLCManagerState required) const
{
    // Has is true if any bit matches, so each flag is tested by itself.
    const auto lacks = [&](DLCManagerState part) { return Has(required, part) && !Has(_state, part); };
    if (lacks(DLCManagerState::Configured))
        return Refused("DLC Manager hasn't been configured yet");
    if (lacks(DLCManagerState::Initialized))
        return Refused("DLC Manager hasn't been initialized yet");
    if (lacks(DLCManagerState::UpdatesAvailable))
        return Refused("There are no updates available");
    return nullptr;
}

void DLCManager::SetState(DLCManagerState state)
{
    if (state == _state)
        return;
    // Stored first so that listeners who ask CurrentState get the new value.
    _state = state;
    StateChanged.Raise(state);
}

void DLCManager::SetContentState(DLCManagerState upToDateOrNot)
{
    // Built anew rather than added, so UpdatesAvailable and UpToDate exclude each other: after an
    // update 7 becomes 11, not 15.
    SetState(DLCManagerState::Configured | DLCManagerState::Initialized | upToDateOrNot);
}

std::string DLCManager::TransformLocation(std::string location)
{
    // Done first: listeners and InspectResource need the final address, as its http prefix marks a
    // catalog as remote.
    boost::replace_all(location, "DLC_PLACEHOLDER", _config->FullBaseURI());
    if (AssetRequested)
        AssetRequested(location);
    _context.InspectResource(location);
    return location;
}
