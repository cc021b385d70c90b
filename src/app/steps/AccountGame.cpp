/*
 * Finds out whether the account's models must come from the service and holds the start until they
 * have come. Fetch waits in turn for running sends, for the models the choice needs, and for the
 * fetches themselves, all on one shared patience. A request that fails or takes too long is told
 * to the player, and the routine then stands still instead of going on. FetchLostModels marks the
 * kept state as incomplete first, so that the usual test can call for a reload.
 */
#include "app/steps/AccountGame.h"

#include "app/steps/AccountChoice.h"
#include "app/steps/KeptIdentity.h"
#include "app/steps/VitalStep.h"
#include "backend/services/identity/UserIDService.h"
#include "backend/services/identity/windows/UserLoginMenu.h"
#include "backend/services/state/DataManager.h"
#include "backend/services/state/DataStore.h"
#include "engine/core/Clock.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"

bool AccountGame::IsElsewhere()
{
    UserIDService& account = *AppInterface::UserIDService.Get();
    // An account that only this device knows begins anew with its town: the old story could not go on.
    return KeptIdentity(account).IsStateElsewhere() &&
           (account.IsAccountLinked() || AppInterface::PersistenceManager->LargestSavedId() > 0);
}

bool AccountGame::IsToBeChosen()
{
    return KeptIdentity(*AppInterface::UserIDService.Get()).IsToBeChosen();
}

Routine AccountGame::Fetch()
{
    constexpr const char* advice = "The game of this account can't be loaded. Please try again later.";
    // One budget for the three waits below: if the sends take 10 seconds, 20 are left for both
    // requests together. Once it is used up, a request that isn't done at its first check is given
    // up at once.
    float patience = 30; // seconds, not counting those that the player takes to log in
    const auto isGivenUp = [&] { return (patience -= IsLoginOnScreen() ? 0 : Clock::realFrameTime) < 0; };
    while (AppInterface::DataManager->IsSending() && !IsToBeChosen() && !isGivenUp())
        co_await NextFrame();
    if (IsToBeChosen())
    {
        const Task<JsonData> models = AppInterface::DataManager->AskForModelsAsync();
        while (!models.IsDone() && !isGivenUp())
            co_await NextFrame();
        models.Cancel(); // one that has ended keeps its result
        // Result throws here if the request failed or was cancelled, so the second call below only
        // reads a result known to be good.
        if (!VitalStep::DoOrTell([&] { models.Result(); }, advice))
            co_await VitalStep::StandStill();
        co_await AccountChoice::Make(models.Result());
        // The choice may have fallen on this device's game, and then there is nothing to fetch.
        if (!IsElsewhere())
            co_return;
    }
    const std::vector<Task<>> fetches = AppInterface::DataManager->FetchModelsAsync();
    while (!std::ranges::all_of(fetches, &Task<>::IsDone) && !isGivenUp())
        co_await NextFrame();
    const auto checkFetches = [&]
    {
        for (const Task<>& fetch : fetches)
        {
            fetch.Cancel();
            fetch.Result();
        }
    };
    if (!VitalStep::DoOrTell(checkFetches, advice))
        co_await VitalStep::StandStill();
}

Routine AccountGame::FetchLostModels()
{
    if (!DataStore::HasLostModel())
        co_return;
    KeptIdentity kept(*AppInterface::UserIDService.Get());
    if (!kept.IsKnownToService())
        co_return;
    kept.NoteThatStateIsIncomplete();
    // Even after the note this can be false: an account that isn't linked, with no saved id above
    // 0, has no town to lose and goes on.
    if (!IsElsewhere())
        co_return;
    PersistenceManager::Reload();
    co_await VitalStep::StandStill();
}

bool AccountGame::IsLoginOnScreen()
{
    for (const MenuManager* stack : {AppInterface::UIManager->SystemStack(), AppInterface::UIManager->NormalStack()})
        for (const IMenu* menu : stack->MenuStack())
            if (dynamic_cast<const UserLoginMenu*>(menu) || dynamic_cast<const QuestionWindow*>(menu))
                return true;
    return false;
}
