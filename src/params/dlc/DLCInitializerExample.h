/*
 * Offers DLC start-up as a component whose fields choose where content comes from; the chosen
 * ConfigurationType decides which of the other settings is read.
 */
#pragma once

#include "engine/scene/Component.h"
#include "params/dlc/DLCConfigs.h"

class DLCManager;

/// Brings remote content into service in a scene that has no start-up queue.
class DLCInitializerExample : public Component
{
public:
    enum class ConfigurationType
    {
        Local,
        RemoteHost,
        ZimbrelContentCloudDelivery,
        Embedded
    };
    DESCRIBE_NESTED_ENUM(ConfigurationType, Local, RemoteHost, ZimbrelContentCloudDelivery, Embedded)

    ConfigurationType _configType = ConfigurationType::Local;
    // When false, InitializeDLC has to be called from elsewhere.
    bool _initializeOnStart = false;
    std::string _customURL; // for RemoteHost
    ZimbrelCCDDLCConfigInfo _zimbrelContentCloudDeliveryInfo;

    void InitializeDLC();

    DESCRIBE(DLCInitializerExample, (Component),
             (_configType, _initializeOnStart, _customURL, _zimbrelContentCloudDeliveryInfo, InitializeDLC))

private:
    void OnStart() override;
    std::shared_ptr<IDLCConfig> CreateConfig() const;

    // Null until InitializeDLC has run; once set, it turns further calls away.
    std::shared_ptr<DLCManager> _manager;
};
