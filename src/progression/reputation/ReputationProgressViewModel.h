#pragma once

#include "engine/core/Event.h"
#include "engine/core/Sprite.h"

class Reputation;
class StringData;

/// A reputation as the player has seen it so far. What is shown runs after what is stored.
class ReputationProgressViewModel
{
public:
    /// From the last threshold that was passed to the next one.
    struct Band
    {
        float lower, upper;
        float Width() const { return upper - lower; }
    };

    explicit ReputationProgressViewModel(Reputation& reputation);

    float currentStatValue = 0;
    float lastSeenStatValue = 0;
    Ref<StringData> lastSeenReputationTitle;

    // Of the value that was seen last. Right on a threshold the title is the new one, the band still the old one.
    Band ProgressRange() const;
    float ProgressPercentage() const;
    StringData* ReputationTitle() const;

    bool NeedUpdate() const;
    bool IsOverflowed() const;
    const Sprite& IconSprite() const;

    /// Lets what is seen come nearer by a part of its band.
    void CatchUp(float partOfBand);
    void CleanUp() { _changes.End(); }

private:
    Ref<Reputation> _reputation;
    Subscription _changes;
};
