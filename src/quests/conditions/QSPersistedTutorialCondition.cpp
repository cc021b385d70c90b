/*
 * Keeps a condition's count in the game state and a copy of it in the object. Writes go as actions
 * through Send, which then reads the state back, so the copy follows what the state holds. Reads
 * load the copy at the first look and create a record if there is none.
 */
#include "quests/conditions/QSPersistedTutorialCondition.h"

#include "backend/services/state/DataManager.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "quests/Quest.h"

std::string SavedConditionID(const TutorialCondition& condition)
{
    const SceneObject& object = condition.Object();
    const SceneObject* parent = object.Parent();
    const auto* quest = parent ? parent->Find<Quests::Quest>() : nullptr;
    // The place counts from -1 on: saves are keyed by it.
    return fmt::format("{}{}_{}", quest ? quest->ID() + "_" : "", object.Name(), object.SiblingIndex() - 1);
}

std::string QSPersistedTutorialCondition::ConditionType() const
{
    // This is part of the save key, so a class with another short name finds no earlier count.
    return TypeInfo::Of(*this).shortName;
}

int QSPersistedTutorialCondition::Amount() const
{
    // The flag is set before the load, so this runs once however it ends.
    if (!std::exchange(_isLoaded, true) && !UpdateLatestState())
        ExecuteInitializeTutorialConditionDoAction();
    return _amount;
}

std::optional<int> QSPersistedTutorialCondition::SavedAmount() const
{
    return UpdateLatestState() ? std::optional(_amount) : std::nullopt;
}

void QSPersistedTutorialCondition::ExecuteInitializeTutorialConditionDoAction() const
{
    Send("InitializeTutorialConditionAction", Json::object());
}

void QSPersistedTutorialCondition::ExecuteIncrementAmountDoAction(int amount)
{
    Send("IncrementAmountForTutorialConditionAction", {{"amount", amount}});
}

void QSPersistedTutorialCondition::ExecuteSetAmountDoAction(int amount)
{
    // Amount() loads first, so the comparison is with the kept count and an unchanged one sends no
    // action.
    if (amount != Amount())
        Send("SetAmountForTutorialConditionAction", {{"amount", amount}});
}

void QSPersistedTutorialCondition::Send(const char* action, Json more) const
{
    Json input{{"conditionID", ID()}, {"conditionType", ConditionType()}};
    input.update(more);
    if (AppInterface::DataManager)
        AppInterface::DataManager->DoAction(action, input);
    UpdateLatestState();
}

bool QSPersistedTutorialCondition::UpdateLatestState() const
{
    if (!AppInterface::DataManager)
        return false;
    try
    {
        JsonData state = AppInterface::DataManager->GetModel("TutorialCondition");
        // The walk goes by states, ID and class, and stops at the first key that is missing. The
        // old copy then stays and the result is false.
        for (const std::string& key : {std::string("states"), ID(), ConditionType()})
            if (state)
                state = state[key];
        if (state)
            _amount = state["amount"].ToValue<int>();
        return bool(state);
    }
    catch (const JsonError& damage)
    {
        // A damaged model is begun anew and reported as no record.
        AppInterface::DataManager->BeginAnew("TutorialCondition", damage);
        return false;
    }
}
