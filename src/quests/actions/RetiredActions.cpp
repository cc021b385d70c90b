// Content may still name these. They do nothing.

#include "engine/core/Types.h"
#include "quests/actions/SpawnedEffect.h"

namespace
{
// TakeEffect isn't overridden, so the base's empty one runs; the object still goes with its first
// frame.
class IncreaseTowerLimit : public SpawnedEffect
{
public:
    int towerLimitIncrease = 0;

    DESCRIBE(IncreaseTowerLimit, (Component), (towerLimitIncrease))
};
REGISTER_TYPE(IncreaseTowerLimit)

class SetClusterLocked : public SpawnedEffect
{
public:
    bool shouldLock = false;

    DESCRIBE(SetClusterLocked, (Component), (shouldLock))
};
REGISTER_TYPE(SetClusterLocked)

class AddIdleValue : public SpawnedEffect
{
public:
    float valueAmount = 0;

    DESCRIBE(AddIdleValue, (Component), (valueAmount))
};
REGISTER_TYPE(AddIdleValue)

class HighlightExpeditionButtonUntilClicked : public Component
{
public:
    // Derives from Component directly, so unlike the others here it doesn't destroy its own
    // object. It has neither fields nor an Activate to call.
    DESCRIBE(HighlightExpeditionButtonUntilClicked, (Component), ())
};
REGISTER_TYPE(HighlightExpeditionButtonUntilClicked)
}
