#pragma once

#include "params/dlc/AssetSystemDLCOperation.h"
#include "params/dlc/DLCOperationContext.h"
#include "params/dlc/IWebRequest.h"

#include <map>

/// Has any remote catalog changed since this device cached it? Where the asset system sees nothing new, the hash files
/// of the known catalogs are compared.
class CheckForUpdatesDLCOperation final : public BaseAssetSystemDLCOperation
{
public:
    CheckForUpdatesDLCOperation(AssetSystem& assetSystem, DLCOperationContext& context, IWebRequest& webRequest)
        : BaseAssetSystemDLCOperation(assetSystem), _context(context), _webRequest(webRequest)
    {
    }

private:
    struct RequestContainer
    {
        DLCCatalogInfo& Info;
        int RetryCount = 0;
    };

    std::optional<Handle> ExecuteOperation() override { return _assetSystem.CheckForCatalogUpdates(); }
    void OnOperationSucceeded(const AssetSystem::Catalogs& catalogs) override;
    DLCManagerState ProcessSuccessfulState(const AssetSystem::Catalogs& catalogs) override;

    void CompareHashFiles();
    void ExecuteRequest(const std::string& address);
    void OnRequestCompleted(const WebResponse& response);
    void CheckAllOperationsAreFinished();

    DLCOperationContext& _context;
    IWebRequest& _webRequest;
    std::map<std::string, RequestContainer> _requestOperations; // those still pending, by remote address
    bool _operationsAreBeingQueued = false;
    std::string _errorReport;
};
