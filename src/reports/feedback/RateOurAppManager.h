#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/DateTime.h"

namespace Quests
{
class Quest;
}

struct RateOurAppState
{
    bool rated = false; // or has chosen to write to us
    std::int64_t lastAskedTs = 0;

    DESCRIBE(RateOurAppState, (), (rated, lastAskedTs))
};

/// Asks after certain quests whether the player has fun. Who does is led to the review, which stands on the same
/// object; who doesn't may write to us. While it is disabled, no quest brings the question.
class RateOurAppManager : public QSPersistedManager<RateOurAppState>
{
public:
    std::string feedbackAddress; // without one nobody is asked to write

    bool Rated() const { return InternalState().rated; }
    DateTime LastAskedTime() const;

    void Initialize() override;
    /// Unless the player has rated, was asked lately or has lost a save.
    void RateOurAppIfNeeded();
    void RateOurApp();

    DESCRIBE(RateOurAppManager, (ObservableComponent), (feedbackAddress, RateOurAppIfNeeded, RateOurApp))

private:
    std::string StateModelName() const override { return "RateOurApp"; }

    void QuestCollected(Quests::Quest& quest);
    Routine Review();
    void AskForFeedback();
    void SendFeedback();

    std::vector<std::string> QuestsTriggeringRate;
};
