#pragma once

#include "progression/stats/StatRef.h"

#include "backend/services/state/IQSPersistedObject.h"
#include "engine/content/DataAsset.h"

#include <glm/vec3.hpp>
#include <string>

namespace Stats
{
class ModifierStackStat;

enum class MathOperation
{
    Add,
    Subtract,
    Multiply,
    Divide
};
DESCRIBE_ENUM(MathOperation, Add, Subtract, Multiply, Divide)

/// Changes the stats that list it, for as long as it is active. The game state keeps how many times it is.
class StatModifier final : public DataAsset, public IQSPersistedObject
{
public:
    static constexpr std::string_view Prefix = "STATMOD_"; // every modifier's name begins with it
    static constexpr const char* kLocalizationKey_Label_Text = "{0} {1}!";

    StatRef value;
    MathOperation operation = MathOperation::Add;
    bool defaultActive = false;
    bool repeatByActiveCount = false; // else active twice is as good as once

    Event<> ValueChanged;
    Ref<ModifierStackStat> Owner; // the stat whose name it shows

    std::string ID() const override { return Name(); }
    int ActiveCount() const;
    void SetActiveCount(int count);

    float Modify(float input) const;
    float ScaledValue(int activeCount) const;

    // What players read: "x125%", "+5", "+5 Storage!"
    std::string ValuePercentString(int activeCount) const;
    std::string ModifierStringWithoutDescription(int activeCount) const;
    std::string ModifierString(int activeCount) const;

    /// Tells the player when it got stronger. Gives the delay for the next label at the same place.
    float SetActiveCountAndSpawnEffectLabelIfChanged(int newActiveCount, const glm::vec3& position, float delay);
    void SpawnEffectLabel(const glm::vec3& position, float delay) const;

    DESCRIBE(StatModifier, (DataAsset), (value, operation, defaultActive, repeatByActiveCount, ActiveCount))

private:
    void EnsureLoaded() const;

    mutable int _activeCount = 0;
    mutable bool _isLoaded = false;
};
}
