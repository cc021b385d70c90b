#pragma once

#include "backend/services/state/IQSPersistedObject.h"
#include "quests/conditions/ListeningCondition.h"

/// The condition's name and place among its siblings, behind the ID of the quest whose step it is:
/// "Soup_2 - MakeSoup_1". A condition that is renamed or moved begins anew.
std::string SavedConditionID(const TutorialCondition& condition);

/// A condition that counts what the player does. The game state keeps the count under the condition's ID and class, so
/// two kinds of conditions on one object count apart.
class QSPersistedTutorialCondition : public ListeningCondition, public IQSPersistedObject
{
public:
    std::string ID() const override { return SavedConditionID(*this); }
    int Progress() override { return Amount(); }

protected:
    bool IsMet() const override { return Amount() >= MaxProgress(); }

    /// Read from the game state at the first look.
    int Amount() const;
    /// None before the first count was kept.
    std::optional<int> SavedAmount() const;
    void ExecuteIncrementAmountDoAction(int amount);
    void ExecuteSetAmountDoAction(int amount);

private:
    std::string ConditionType() const;
    void ExecuteInitializeTutorialConditionDoAction() const;
    void Send(const char* action, Json more) const;
    bool UpdateLatestState() const;

    mutable bool _isLoaded = false;
    mutable int _amount = 0;
};
