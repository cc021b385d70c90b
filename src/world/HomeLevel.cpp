#include "world/HomeLevel.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(HomeLevel)

void HomeLevel::Setup()
{
    PlayMusic();
    if (AppInterface::UIManager)
        AppInterface::UIManager->ShowGameOverlayWindow();
    GameLevel::Setup();
}

// LATER(items): LoadImmediateItems, which unloads the assistant cooks that were carried here

void HomeLevel::LoadPendingTransportedItems(float delay)
{
    Run(UnloadLater(delay));
}

Routine HomeLevel::UnloadLater(float delay)
{
    co_await Seconds(delay);
    IsWaitingToTransportItems = false;
    // LATER(items): unload what was carried here, when somebody waited for it
}
