#pragma once

#include "engine/scene/Component.h"

class BaseItemScript;

enum class RewardChestSize
{
    SMALL,
    MEDIUM,
    LARGE
};
DESCRIBE_ENUM(RewardChestSize, SMALL, MEDIUM, LARGE)

/// Makes a chest count among those that the player owns, for as long as it stands on a board.
class RewardChestProperties : public Component
{
public:
    RewardChestSize size = RewardChestSize::SMALL;
    Ref<BaseItemScript> baseItem;

    DESCRIBE(RewardChestProperties, (Component), (size, baseItem))

private:
    void OnStart() override;
    void OnDestroyed() override;
};
