/*
 * Starts the town's music and overlay ahead of the common level set-up, and hands waiting
 * transported items to the transport manager, either at once or after a delay.
 */
#include "world/HomeLevel.h"

#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "items/storage/ItemTransportManager.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(HomeLevel)

void HomeLevel::Setup()
{
    PlayMusic();
    if (AppInterface::UIManager)
        AppInterface::UIManager->ShowGameOverlayWindow();
    GameLevel::Setup();
}

void HomeLevel::LoadImmediateItems()
{
    if (IsWaitingToTransportItems)
        AppInterface::ItemTransportManager->LoadImmediateItems();
}

void HomeLevel::LoadPendingTransportedItems(float delay)
{
    Run(UnloadLater(delay));
}

Routine HomeLevel::UnloadLater(float delay)
{
    co_await Seconds(delay);
    // The flag is read after the wait and cleared in the same step, so of several pending calls
    // only the first loads the items. LoadImmediateItems leaves the flag set.
    if (std::exchange(IsWaitingToTransportItems, false))
        AppInterface::ItemTransportManager->LoadItems();
}
