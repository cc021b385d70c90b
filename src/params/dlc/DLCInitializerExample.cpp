/*
 * Starts DLC from a scene component: it installs a RemoteAssetSystem, puts a DLCManager on top,
 * and has that configured and initialized from the component's fields. InitializeDLC runs from
 * OnStart if the flag says so, or by a call from elsewhere, and returns early once there is a
 * manager. State changes and the outcome go to the log.
 */
#include "params/dlc/DLCInitializerExample.h"

#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "params/dlc/DLCConfigFactory.h"
#include "params/dlc/DLCManager.h"
#include "params/dlc/WebRequestWrapper.h"
#include "params/dlc/remote/RemoteAssetSystem.h"

REGISTER_TYPE(DLCInitializerExample)

void DLCInitializerExample::OnStart()
{
    if (_initializeOnStart)
        InitializeDLC();
}

void DLCInitializerExample::InitializeDLC()
{
    if (_manager)
        return;
    // Comes before the manager, which is handed this very asset system and sets its location
    // transform.
    AssetSystem::Current = std::make_shared<RemoteAssetSystem>();
    _manager = std::make_shared<DLCManager>(*AssetSystem::Current, std::make_shared<WebRequestWrapper>());
    // Added before Configure so that the first change is heard too. With Local the log shows 1,
    // then after a successful start 1 + 2 + 8 = 11 and Ready!; a remote configuration stops at 3,
    // as no update check is started here.
    _manager->StateChanged.Add(this,
                               [](DLCManagerState state)
                               {
                                   Log::Info("DLC Manager State: {}", int(state));
                                   if (Has(state, DLCManagerState::UpToDate))
                                       Log::Info("Ready!");
                               });
    _manager->Configure(CreateConfig());
    _manager->Initialize()->OnCompleted(
        [](const auto& initialization)
        {
            if (initialization.Status() == DLCOperationStatus::Failed)
                Log::Error("Initialization Failed");
            else
                Log::Info("Initialization Complete");
        });
}

std::shared_ptr<IDLCConfig> DLCInitializerExample::CreateConfig() const
{
    switch (_configType)
    {
    case ConfigurationType::Local:
        return std::make_shared<LocalDLCConfig>();
    case ConfigurationType::RemoteHost:
        return std::make_shared<RemoteDLCConfig>(_customURL);
    case ConfigurationType::ZimbrelContentCloudDelivery:
        return std::make_shared<ZimbrelCCDDLCConfig>(_zimbrelContentCloudDeliveryInfo);
    case ConfigurationType::Embedded:
        return DLCConfigFactory::LoadEmbeddedConfiguration(ContentHostServices::GoogleCloudStorage);
    }
    // Reached only if the field holds a number outside the enum.
    throw std::logic_error("Unhandled Configuration Type");
}
