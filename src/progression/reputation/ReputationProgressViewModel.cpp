/*
 * Holds two values of one reputation: the current one, which follows the stat's event at once, and
 * the last seen one, which CatchUp draws after it. Bar and title are worked out from the last seen
 * value, so they change as the animation passes and not when the stat does.
 */
#include "progression/reputation/ReputationProgressViewModel.h"

#include "engine/core/Rounding.h"
#include "progression/reputation/Reputation.h"

#include <algorithm>

ReputationProgressViewModel::ReputationProgressViewModel(Reputation& reputation) : _reputation(&reputation)
{
    _changes = reputation.ValueChanged.Add([this] { currentStatValue = float(_reputation->MutableValue()); });
    // Both start out equal, so nothing is animated for a value that was there from the beginning.
    lastSeenStatValue = currentStatValue = float(reputation.MutableValue());
    lastSeenReputationTitle = ReputationTitle();
}

ReputationProgressViewModel::Band ReputationProgressViewModel::ProgressRange() const
{
    // Narrows the whole range to the thresholds around the last seen value. With a range of 0 to
    // 100, thresholds 0, 10 and 50 and a value of 30, the band is 10 to 50 and the bar half full.
    // A value of exactly 50 still belongs to that band and fills it.
    Band band{float(_reputation->minValue), float(_reputation->maxValue)};
    for (const int threshold : _reputation->reputationThresholds)
    {
        const float at = float(threshold);
        if (threshold == _reputation->minValue || (at > band.lower && lastSeenStatValue > at))
            band.lower = at;
        else if (at < band.upper && lastSeenStatValue <= at)
            band.upper = at;
    }
    return band;
}

float ReputationProgressViewModel::ProgressPercentage() const
{
    const Band band = ProgressRange();
    return band.Width() > 0 ? (lastSeenStatValue - band.lower) / band.Width() : 1;
}

StringData* ReputationProgressViewModel::ReputationTitle() const
{
    // Rounded, so 49.6 already earns the title at 50.
    return _reputation->GetReputationTitle(ToNearest(lastSeenStatValue));
}

bool ReputationProgressViewModel::NeedUpdate() const
{
    // The tolerance grows with the values, as a float's precision does: near 1000 a difference of
    // up to 0.001 counts as none.
    const float larger = std::max(std::abs(currentStatValue), std::abs(lastSeenStatValue));
    return std::abs(currentStatValue - lastSeenStatValue) > larger * 1e-6f;
}

bool ReputationProgressViewModel::IsOverflowed() const
{
    return currentStatValue >= float(_reputation->maxValue);
}

const Sprite& ReputationProgressViewModel::IconSprite() const
{
    return _reputation->iconSprite;
}

void ReputationProgressViewModel::CatchUp(float partOfBand)
{
    // Above a last threshold that is also the maximum there is no band left to fill.
    const float width = ProgressRange().Width();
    // A part of 0.1 in a band 40 wide is a step of 4. From 30 the value goes to 34 on its way to
    // 100, but lands exactly on a goal of 32; falling works the same way.
    const float step = std::max(0.f, partOfBand * width);
    if (width <= 0 || (step == 0 && IsOverflowed()))
        lastSeenStatValue = currentStatValue;
    else
        lastSeenStatValue = std::clamp(currentStatValue, lastSeenStatValue - step, lastSeenStatValue + step);
}
