/*
 * Gives the operations on the asset system a shared life cycle, with derived classes filling in
 * the steps. ExecuteOperation supplies the task and ProcessSuccessfulState names the state that
 * its success means. A class that needs more work after the task overrides OnOperationSucceeded
 * and must then complete the operation itself.
 */
#pragma once

#include "engine/content/AssetSystem.h"
#include "params/dlc/IDLCManager.h"

#include <optional>

/// An operation that waits for the asset system.
class BaseAssetSystemDLCOperation : public DLCOperation<DLCManagerState>,
                                    public std::enable_shared_from_this<BaseAssetSystemDLCOperation>
{
public:
    // Keeps a reference, so the asset system must outlive the operation.
    explicit BaseAssetSystemDLCOperation(AssetSystem& assetSystem) : _assetSystem(assetSystem) {}

    void CallExecuteOperation();

protected:
    using Handle = Task<AssetSystem::Catalogs>;

    /// None when it can't start; the error message may say why.
    virtual std::optional<Handle> ExecuteOperation() = 0;
    virtual DLCManagerState ProcessSuccessfulState(const AssetSystem::Catalogs& catalogs) = 0;
    virtual void OnOperationSucceeded(const AssetSystem::Catalogs& catalogs);

    using DLCOperation::MarkOperationAsComplete;
    // This overload would hide the base's version without arguments, hence the using declaration
    // above.
    void MarkOperationAsComplete(DLCOperationStatus status, DLCManagerState result);

    AssetSystem& _assetSystem;

private:
    void OnOperationComplete(const Handle& handle);
};

class InitializationDLCOperation final : public BaseAssetSystemDLCOperation
{
public:
    using BaseAssetSystemDLCOperation::BaseAssetSystemDLCOperation;

private:
    // Fails when the asset system already has a resource locator.
    std::optional<Handle> ExecuteOperation() override;
    DLCManagerState ProcessSuccessfulState(const AssetSystem::Catalogs&) override
    {
        return DLCManagerState::Initialized;
    }
};

class DLCOperationContext;

class UpdateDLCOperation final : public BaseAssetSystemDLCOperation
{
public:
    UpdateDLCOperation(AssetSystem& assetSystem, const DLCOperationContext& context)
        : BaseAssetSystemDLCOperation(assetSystem), _context(context)
    {
    }

private:
    // Fails without an error message when the context knows of no updates.
    std::optional<Handle> ExecuteOperation() override;
    DLCManagerState ProcessSuccessfulState(const AssetSystem::Catalogs&) override { return DLCManagerState::UpToDate; }

    const DLCOperationContext& _context;
};
