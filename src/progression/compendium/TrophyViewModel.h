#pragma once

#include "ui/binding/ObservableObjectBase.h"

#include <memory>

class BaseItemScript;

/// Each chain of ribbons ends in a trophy. The next one to earn is the first that has not been discovered.
class TrophyViewModel : public ObservableObjectBase
{
public:
    static const std::shared_ptr<TrophyViewModel>& Instance();

    /// The first ribbon of the chain that leads to the next trophy; none when all are earned.
    BaseItemScript* NextRibbon() const;
    // Either may be none.
    Ref<BaseItemScript> NextTrophyMax() const;
    Ref<BaseItemScript> MaxUnlockedTrophy() const;
    /// What is merged on the way to the next trophy.
    std::vector<Ref<BaseItemScript>> CurrentTrophyMergeChain() const;

    DESCRIBE(TrophyViewModel, (ObservableObjectBase), (NextTrophyMax, MaxUnlockedTrophy, CurrentTrophyMergeChain))
};
