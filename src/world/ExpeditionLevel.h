#pragma once

#include "world/GameLevel.h"

/// A place to travel to. What the player gathered is put together for the next visit, and some of it comes home.
class ExpeditionLevel : public GameLevel
{
public:
    bool consolidateItems = false;
    glm::ivec2 consolidatePosition{0};

    LevelType Type() const override { return LevelType::EXPEDITION; }
    void Setup() override;
    void NotifyExit() override;

    DESCRIBE(ExpeditionLevel, (GameLevel), (consolidateItems, consolidatePosition))

private:
    void ConsolidateItems();
};
