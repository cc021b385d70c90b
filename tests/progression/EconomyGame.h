/*
 * Runs the economy managers on real tables against a clock that the test owns. The constructor
 * sets the clock and clears the preferences before any manager starts, and tests then move time
 * with Wait.
 */
#pragma once

#include "backend/services/state/OfflineGame.h"
#include "engine/core/Clock.h"
#include "engine/core/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "frame/time/VirtualTimeManager.h"
#include "params/GeneratedParameterDataLoader.h"
#include "params/ParameterAssetLoader.h"
#include "params/ParameterManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/stats/PlayerStatsManager.h"

/// A new player with the real rules and tables, and the managers of what is earned and spent.
class EconomyGame : public OfflineGame
{
protected:
    EconomyGame()
    {
        Clock::utcSource = [this] { return DateTime::FromEpoch(now); };
        Preferences::Clear();
        OpenManagers();
    }
    // The clock source holds this object's address, so it has to go before the object does.
    ~EconomyGame() override { Clock::utcSource = nullptr; }

    // The tables come first, so that managers find them when they initialize.
    void OpenManagers()
    {
        const auto tables = std::make_shared<ParameterManager>();
        ParameterAssetLoaderProvider::CreateParameterAssetLoader()->LoadData(*tables, GeneratedParameterDataLoader());
        AppInterface::ParameterManager = tables;

        Open(AppInterface::VirtualTimeManager);
        Open(AppInterface::PlayerLevelManager);
        Open(AppInterface::PlayerStatsManager);
        Open(AppInterface::EnergyManager);
        Open(AppInterface::CurrencyManager);
    }

    template<class T>
    static T& Open(Ref<T>& slot)
    {
        // The slot is filled before Initialize runs, so code called from there can already reach
        // the manager through AppInterface.
        slot = static_cast<T*>(&SceneObject::Create("Manager").Add(TypeInfo::Of<T>()));
        static_cast<IManager&>(*slot).Initialize();
        return *slot;
    }

    /// Lets game time pass in one frame.
    void Wait(int seconds)
    {
        now += seconds;
        Engine::Step(float(seconds));
    }

    // Seconds since the epoch. Changing it directly moves the clock without running a frame.
    std::int64_t now = 1000;
};
