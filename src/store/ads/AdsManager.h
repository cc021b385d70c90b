#pragma once

#include "engine/scene/Component.h"
#include "frame/IManager.h"

class IVideoService;

/// Holds the video service, which stands on the same object, and the names under which it knows the game.
class AdsManager : public Component, public IManager
{
public:
    std::string iOSGameId, androidGameId;
    bool enablePerPlacementMode = false;

    bool IsInitialized = false;

    IVideoService* Videos() const { return _videos; }

    void Initialize() override;
    void OnInitializationComplete() { IsInitialized = true; }
    static void OnInitializationFailed(const std::string& error, const std::string& message);

    DESCRIBE(AdsManager, (Component), (iOSGameId, androidGameId, enablePerPlacementMode))

private:
    Ref<IVideoService> _videos;
};
