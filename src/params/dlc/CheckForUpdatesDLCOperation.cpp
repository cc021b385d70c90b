/*
 * Decides whether remote catalogs have changed, first by the asset system's answer and, if that is
 * empty, by comparing hashes. CompareHashFiles reads the local hashes and requests the remote
 * ones; answers arrive in OnRequestCompleted, which stores, retries or gives up.
 * _requestOperations holds what is pending, and CheckAllOperationsAreFinished gives the verdict
 * once it is empty.
 */
#include "params/dlc/CheckForUpdatesDLCOperation.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace
{
// Counts the first request too, as ExecuteRequest raises RetryCount before sending: after the
// third failure it is 3 and no retry follows.
constexpr int maxAttempts = 3;
}

void CheckForUpdatesDLCOperation::OnOperationSucceeded(const AssetSystem::Catalogs& catalogs)
{
    if (!catalogs.empty())
        return BaseAssetSystemDLCOperation::OnOperationSucceeded(catalogs);
    if (!_context.CatalogInfos.empty())
        return CompareHashFiles();
    SetErrorMessage("Missing Catalog files. Please make sure you are using the correct configuration.");
    MarkOperationAsComplete(DLCOperationStatus::Failed, DLCManagerState::None);
}

DLCManagerState CheckForUpdatesDLCOperation::ProcessSuccessfulState(const AssetSystem::Catalogs&)
{
    // The asset system's answer isn't matched to catalogs: one changed catalog marks them all.
    for (auto& [fileName, info] : _context.CatalogInfos)
        info.IsUpdateAvailable = true;
    return DLCManagerState::UpdatesAvailable;
}

void CheckForUpdatesDLCOperation::CompareHashFiles()
{
    // If an answer came before ExecuteRequest returned, it could find nothing else pending and end
    // the operation while later catalogs still wait for their turn. The flag prevents that.
    _operationsAreBeingQueued = true;
    for (auto& [fileName, info] : _context.CatalogInfos)
    {
        info.ClearContent();
        if (!info.RemoteAddress.empty())
        {
            // Must be entered first, since ExecuteRequest looks it up with at.
            _requestOperations.try_emplace(info.RemoteAddress, RequestContainer{info});
            ExecuteRequest(info.RemoteAddress);
        }
        if (!info.LocalAddress.empty())
            info.LocalHash = Files::Read(info.LocalAddress).value_or("");
    }
    _operationsAreBeingQueued = false;
    CheckAllOperationsAreFinished();
}

void CheckForUpdatesDLCOperation::ExecuteRequest(const std::string& address)
{
    ++_requestOperations.at(address).RetryCount;
    // self keeps the operation alive while the request runs; this is needed for the private
    // method, as self points to the base class.
    _webRequest.ExecuteRequest(WebRequestMethod::Get, address)
        ->OnCompleted([this, self = shared_from_this()](const auto& request) { OnRequestCompleted(request.Result()); });
}

void CheckForUpdatesDLCOperation::OnRequestCompleted(const WebResponse& response)
{
    const RequestContainer& request = _requestOperations.at(response.RequestURL);
    if (response.Status >= 200 && response.Status < 400)
    {
        request.Info.RemoteHash = response.Text;
        if (response.Status >= 300)
            Log::Warning("Request redirected[{}]: {}", response.Status, response.FinalURL);
    }
    else if (request.RetryCount < maxAttempts)
        return ExecuteRequest(response.RequestURL);
    else
        _errorReport += fmt::format("Failed to get remote file with server status:\n - Retries: {}\n - Status:  {}\n"
                                    " - URL:     {}\n - Error:   {}\n",
                                    request.RetryCount, response.Status, response.RequestURL, response.Error);
    _requestOperations.erase(response.RequestURL);
    CheckAllOperationsAreFinished();
}

void CheckForUpdatesDLCOperation::CheckAllOperationsAreFinished()
{
    if (_operationsAreBeingQueued || !_requestOperations.empty())
        return;
    bool updatesFound = false;
    for (auto& [fileName, info] : _context.CatalogInfos)
    {
        if (info.ValidateHashes())
            continue;
        // Reached only for catalogs whose hashes don't validate. A missing remote hash or address
        // fails the whole check, even if an earlier catalog had an update.
        if (info.RemoteHash.empty() || info.RemoteAddress.empty())
        {
            SetErrorMessage(_errorReport + "Missing remote information: [" +
                            (info.RemoteHash.empty() ? "RemoteHash " : "") +
                            (info.RemoteAddress.empty() ? "RemoteAddress" : "") + "]");
            return MarkOperationAsComplete(DLCOperationStatus::Failed, DLCManagerState::None);
        }
        info.IsUpdateAvailable = updatesFound = true;
    }
    // Success with None means that the hashes showed no update.
    MarkOperationAsComplete(DLCOperationStatus::Success,
                            updatesFound ? DLCManagerState::UpdatesAvailable : DLCManagerState::None);
}
