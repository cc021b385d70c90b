/*
 * Applies one arithmetic step to a stat's value, depending on how many times the modifier is
 * active. The count is fetched from PlayerStatsManager on first use and kept here; setting it
 * stores the new count and raises ValueChanged, which the stacks listing this modifier pass on.
 * Modify does the arithmetic, and the string methods describe the same scaled value to players.
 * Until the manager exists, the default count applies and changes are dropped.
 */
#include "progression/stats/StatModifier.h"

#include "engine/core/Rounding.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "progression/stats/ModifierStackStat.h"
#include "progression/stats/PlayerStatsManager.h"
#include "ui/binding/LocalizationUtils.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

#include <cmath>
#include <stdexcept>

REGISTER_TYPE(Stats::StatModifier)

using namespace Stats;

namespace
{
constexpr float timeBetweenLabels = 0.25f;

const char* OperationString(MathOperation operation)
{
    switch (operation)
    {
    case MathOperation::Add:
        return "+";
    case MathOperation::Subtract:
        return "-";
    case MathOperation::Multiply:
        return "x";
    case MathOperation::Divide:
        return "/";
    }
    throw std::out_of_range("There is no such operation on stats");
}
}

void StatModifier::EnsureLoaded() const
{
    if (_isLoaded || !AppInterface::PlayerStatsManager)
        return;
    // Marked as loaded before the event, because listeners may ask for the count and come back
    // here.
    _isLoaded = true;
    _activeCount = AppInterface::PlayerStatsManager->GetStatModifier(ID(), defaultActive);
    ValueChanged.Raise();
}

int StatModifier::ActiveCount() const
{
    EnsureLoaded();
    return _isLoaded ? _activeCount : int(defaultActive);
}

void StatModifier::SetActiveCount(int count)
{
    if (count < 0)
    {
        Log::Error("Invalid active count {} sent to stat modifier.", count);
        // A negative count is logged and then treated as switching the modifier off.
        count = 0;
    }
    // ActiveCount() has to come before the flag is tested, since it may do the loading.
    if (count == ActiveCount() || !_isLoaded)
        return;
    AppInterface::PlayerStatsManager->SetStatModifier(ID(), count);
    _activeCount = AppInterface::PlayerStatsManager->GetStatModifier(ID(), 0);
    ValueChanged.Raise();
}

float StatModifier::Modify(float input) const
{
    const int count = ActiveCount();
    // Needed because ScaledValue ignores the count when the modifier does not repeat, and would
    // apply the full value even at 0.
    if (count == 0)
        return input;
    const float operand = ScaledValue(count);
    switch (operation)
    {
    case MathOperation::Add:
        return input + operand;
    case MathOperation::Subtract:
        return input - operand;
    case MathOperation::Multiply:
        return input * operand;
    case MathOperation::Divide:
        return input / operand;
    }
    throw std::out_of_range("There is no such operation on stats");
}

float StatModifier::ScaledValue(int activeCount) const
{
    if (!repeatByActiveCount)
        return value.Value();
    const bool isSum = operation == MathOperation::Add || operation == MathOperation::Subtract;
    // Repeating matches applying the step that many times. A value of 1.5 active 3 times adds 4.5
    // in a sum, but multiplies or divides by 1.5 to the power of 3, which is 3.375.
    return isSum ? value.Value() * float(activeCount) : std::pow(value.Value(), float(activeCount));
}

std::string StatModifier::ValuePercentString(int activeCount) const
{
    // A factor of 1.25 reads as 125%.
    return StringExtensions::GetLocalizedString("{0}%", ToNearest(ScaledValue(activeCount) * 100));
}

std::string StatModifier::ModifierStringWithoutDescription(int activeCount) const
{
    // Owner is set when a stack loads. Without one the plain number is shown, and ModifierString
    // leaves the description empty.
    if (Owner && Owner->isPercent)
        return OperationString(operation) + ValuePercentString(activeCount);
    return StringExtensions::GetLocalizedString("{0}{1}", OperationString(operation), ScaledValue(activeCount));
}

std::string StatModifier::ModifierString(int activeCount) const
{
    const std::string description = Owner ? StringExtensions::GetLocalizedString(Owner->displayName) : "";
    return StringExtensions::GetLocalizedString(kLocalizationKey_Label_Text,
                                                ModifierStringWithoutDescription(activeCount), description);
}

float StatModifier::SetActiveCountAndSpawnEffectLabelIfChanged(int newActiveCount, const glm::vec3& position,
                                                               float delay)
{
    const int oldActiveCount = ActiveCount();
    if (newActiveCount == oldActiveCount)
        return delay;
    SetActiveCount(newActiveCount);
    // Going from 0 to 1 counts as stronger, from 1 to 2 only if the modifier repeats. A drop
    // changes the count without a label.
    const bool gotStronger = newActiveCount > oldActiveCount && (oldActiveCount == 0 || repeatByActiveCount);
    if (!gotStronger)
        return delay;
    SpawnEffectLabel(position, delay);
    // Passing the result on to the next call spaces the labels out: starting at 0 they appear at
    // 0, 0.25 and 0.5.
    return delay + timeBetweenLabels;
}

void StatModifier::SpawnEffectLabel(const glm::vec3& position, float delay) const
{
    // The text describes a single activation, whatever the count is now.
    const std::string text = LocalizationUtils::ToUpperWithLocale(ModifierString(1));
    AppInterface::UIManager->SpawnScrollingLabelInWorld(text, position, false, delay);
}
