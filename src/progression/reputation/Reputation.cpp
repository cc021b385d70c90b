/*
 * Keeps its number in a stat, passes the stat's changes on as ValueChanged, and finds the title
 * that a number earns.
 */
#include "progression/reputation/Reputation.h"

#include "engine/core/Types.h"
#include "progression/stats/MutableValueStat.h"

REGISTER_TYPE(StringData)
REGISTER_TYPE(Reputation)

void Reputation::Initialize()
{
    // Removed first, so that a second Initialize doesn't make each change raise the event twice.
    reputationStat->RemoveValueChanged(this, &Reputation::StatChanged);
    reputationStat->AddValueChanged(this, &Reputation::StatChanged);
}

int Reputation::MutableValue() const
{
    return reputationStat->MutableValue();
}

void Reputation::SetMutableValue(int value)
{
    reputationStat->SetMutableValue(value);
}

StringData* Reputation::GetReputationTitle(int reputationValue) const
{
    StringData* title = nullptr;
    int floor = minValue;
    // Titles and thresholds pair up by index, and a surplus on either side is ignored. With a
    // minimum of 0 and thresholds 0, 10 and 50, a value of 30 earns the title at 10.
    for (std::size_t i = 0; i < std::min(reputationTitles.size(), reputationThresholds.size()); ++i)
        if (const int threshold = reputationThresholds[i]; reputationValue >= threshold && threshold >= floor)
        {
            floor = threshold;
            title = reputationTitles[i];
        }
    return title;
}

const std::map<std::string, int>& Reputation::ReputationTitleToThresholds() const
{
    // Built at the first call and then kept. Of two titles with the same text the first one
    // counts.
    if (_reputationTitleToThresholds.empty())
        for (std::size_t i = 0; i < std::min(reputationTitles.size(), reputationThresholds.size()); ++i)
            if (reputationTitles[i])
                _reputationTitleToThresholds.emplace(reputationTitles[i]->data, reputationThresholds[i]);
    return _reputationTitleToThresholds;
}
