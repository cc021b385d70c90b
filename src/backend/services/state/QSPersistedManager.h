#pragma once

#include "backend/services/state/DataManager.h"
#include "frame/AppInterface.h"
#include "ui/binding/ObservableComponent.h"

/// A manager that mirrors one model of the game state. It never writes the model: it sends an action and reads back
/// what the action has made of it. T is a described record with the names of the model's members; the manager's header
/// may leave it declared. DESCRIBE names the nearest base without a parameter:
///
///     struct PlayerLevelState;
///     class PlayerLevelManager : public QSPersistedManager<PlayerLevelState>
///         DESCRIBE(PlayerLevelManager, (ObservableComponent), (CurrentLevel))
template<class T>
class QSPersistedManager : public ObservableComponent, public IManager, public IDataObserver
{
public:
    using StateType = T;

    /// A class that does more here calls this first.
    void Initialize() override
    {
        _state = nullptr;
        UpdateLatestState();
        if (AppInterface::DataManager)
            AppInterface::DataManager->AddDataObserver(this, StateModelName(), Key());
    }

    void DidUpdateModel(const std::string&, const Json&, const JsonData& data) final
    {
        if (!data || !ShouldAutoUpdateState())
            return;
        const auto old = _state;
        Adopt(data);
        const auto now = _state; // whoever hears of the change may cause the next one
        DidUpdateState(StateOrDefault(old), StateOrDefault(now));
    }

protected:
    virtual std::string StateModelName() const = 0;
    /// None is the player's own model.
    virtual Json Key() const { return {}; }
    /// Tells of a change that came by itself or by an action.
    virtual void DidUpdateState(const T&, const T&) {}
    /// False: the state only changes when this manager reads it back, so that `DidUpdateState` is never called.
    virtual bool ShouldAutoUpdateState() const { return true; }

    /// A T as it is made while there is no model yet.
    const T& InternalState() const { return StateOrDefault(_state); }
    bool HasState() const { return _state != nullptr; }

    /// Runs an action on this manager's model. The state is the new one when it returns; of a game that is
    /// quitting it stays the last one.
    void DoAction(const std::string& action, const Json& input = Json::object())
    {
        if (AppInterface::DataManager)
            AppInterface::DataManager->DoAction(action, input);
        if (!ShouldAutoUpdateState())
            UpdateLatestState();
    }
    void UpdateLatestState()
    {
        if (!AppInterface::DataManager)
            return;
        try
        {
            Adopt(AppInterface::DataManager->GetModel(StateModelName(), Key()));
        }
        catch (const JsonError& damage)
        {
            AppInterface::DataManager->BeginAnew(StateModelName(), damage, Key());
            Adopt(AppInterface::DataManager->GetModel(StateModelName(), Key()));
        }
    }

private:
    static const T& StateOrDefault(const std::shared_ptr<const T>& state)
    {
        static const T none{};
        return state ? *state : none;
    }
    void Adopt(const JsonData& data)
    {
        if (data)
            _state = std::make_shared<const T>(data.ToValue<T>());
    }

    std::shared_ptr<const T> _state;
};
