/*
 * Declares the level that adds music, the game overlay and the unloading of transported items to
 * GameLevel.
 */
#pragma once

#include "world/GameLevel.h"

/// The town.
class HomeLevel : public GameLevel
{
public:
    void Setup() override;
    void LoadImmediateItems() override;
    void LoadPendingTransportedItems(float delay) override;

    DESCRIBE(HomeLevel, (GameLevel), ())

private:
    Routine UnloadLater(float delay);
};
