/*
 * Runs one asset system task per operation and turns its outcome into a status and a
 * DLCManagerState. CallExecuteOperation starts the task that the derived class supplies,
 * OnOperationComplete takes its result or exception, and both success and failure end in
 * MarkOperationAsComplete. An operation runs once; a second start throws.
 */
#include "params/dlc/AssetSystemDLCOperation.h"

#include "params/dlc/DLCOperationContext.h"

void BaseAssetSystemDLCOperation::CallExecuteOperation()
{
    if (Status() != DLCOperationStatus::None)
        throw std::logic_error("Operation already started");
    const std::optional<Handle> handle = ExecuteOperation();
    if (!handle)
        return MarkOperationAsComplete(DLCOperationStatus::Failed, DLCManagerState::None);
    SetStatus(DLCOperationStatus::InProgress);
    // For a pending task the captured pointer keeps the operation alive until the task ends;
    // shared_from_this needs a shared_ptr to own it already.
    if (handle->IsDone())
        OnOperationComplete(*handle);
    else
        handle->Then([self = shared_from_this()](const Handle& done) { self->OnOperationComplete(done); });
}

void BaseAssetSystemDLCOperation::OnOperationComplete(const Handle& handle)
{
    AssetSystem::Catalogs catalogs;
    try
    {
        catalogs = handle.Result();
    }
    catch (const std::exception& failure)
    {
        SetErrorMessage(failure.what());
        return MarkOperationAsComplete(DLCOperationStatus::Failed, DLCManagerState::None);
    }
    // Outside the try block, so an exception from here isn't recorded as a failed task.
    OnOperationSucceeded(catalogs);
}

void BaseAssetSystemDLCOperation::OnOperationSucceeded(const AssetSystem::Catalogs& catalogs)
{
    MarkOperationAsComplete(DLCOperationStatus::Success, ProcessSuccessfulState(catalogs));
}

void BaseAssetSystemDLCOperation::MarkOperationAsComplete(DLCOperationStatus status, DLCManagerState result)
{
    // Result and progress are stored before the status changes, and the base's completion comes
    // last.
    SetResult(result);
    SetProgress(1);
    SetStatus(status);
    MarkOperationAsComplete();
}

std::optional<BaseAssetSystemDLCOperation::Handle> InitializationDLCOperation::ExecuteOperation()
{
    if (!_assetSystem.HasResourceLocator())
        return _assetSystem.Initialize();
    SetErrorMessage("AssetSystem was initialized prior DLCManager.Initialize");
    return {};
}

std::optional<BaseAssetSystemDLCOperation::Handle> UpdateDLCOperation::ExecuteOperation()
{
    if (!_context.AreUpdatesAvailable())
        return {};
    return _assetSystem.UpdateCatalogs();
}
