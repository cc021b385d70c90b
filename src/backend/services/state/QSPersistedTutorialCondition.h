#pragma once

#include "backend/services/state/IQSPersistedObject.h"

#include <nlohmann/json_fwd.hpp>

/// The count of a condition that counts what the player does. The game state keeps it under the condition's ID and
/// class, so two kinds of conditions on one object count apart.
///
///     class CookItemCondition : public TutorialCondition, public QSPersistedTutorialCondition
class QSPersistedTutorialCondition : public IQSPersistedObject
{
public:
    /// The condition's name and place among the steps, behind the ID of the quest that they belong to:
    /// "Soup_2 - MakeSoup_1". A step that is renamed or moved counts anew.
    std::string ID() const override;

protected:
    /// Read from the game state at the first look.
    int Amount() const;
    void ExecuteIncrementAmountDoAction(int amount);
    void ExecuteSetAmountDoAction(int amount);

private:
    std::string ConditionType() const;
    void Send(const char* action, nlohmann::ordered_json more) const;
    bool UpdateLatestState() const;

    mutable bool _isLoaded = false;
    mutable int _amount = 0;
};
