/*
 * Opens the game state for the current player, fetches it first if it is elsewhere, and then
 * starts the managers that read it. SetUp is the main path: OpenGameState, perhaps a fetch,
 * BeginGameState, then the managers in batches with a frame between them. Beside it, session
 * events run through FollowSession, which either copies the new ids or saves and reloads the game.
 * Both paths share the temporary id of the open game, which tells whether the player has changed
 * meanwhile, and the hold on actions sent to the service.
 */
#include "app/steps/AccountGame.h"
#include "app/steps/GameStateCopy.h"
#include "app/steps/KeptIdentity.h"
#include "app/steps/VitalStep.h"
#include "backend/services/identity/UserIDService.h"
#include "backend/services/state/ChatClient.h"
#include "backend/services/state/ChatService.h"
#include "backend/services/state/DataManager.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Salvage.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/save/PersistenceManager.h"
#include "frame/save/UniqueIDManager.h"
#include "frame/startup/ExecutionStep.h"
#include "frame/startup/LifeCycleManager.h"
#include "frame/time/SessionManager.h"
#include "frame/time/VirtualTimeManager.h"
#include "hud/notifications/NotificationManager.h"
#include "items/rewards/DooberManager.h"
#include "items/rewards/MergeHelperManager.h"
#include "items/storage/ItemTransportManager.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/customers/idle/IdleCustomerManager.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/chests/RewardChestManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/gacha/GachaManager.h"
#include "progression/pets/PetManager.h"
#include "progression/reputation/ReputationManager.h"
#include "progression/stats/PlayerStatsManager.h"
#include "quests/QuestManager.h"
#include "quests/tutorial/TutorialManager.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "reports/analytics/AnalyticsManager.h"
#include "reports/attribution/GormSKAdNetworkManager.h"
#include "reports/feedback/HelpDeskManager.h"
#include "reports/feedback/RateOurAppManager.h"
#include "reports/notifications/LocalNotificationsManager.h"
#include "store/ads/AdsManager.h"
#include "store/market/MarketManager.h"
#include "store/packs/ValuePackManager.h"
#include "store/purchases/GormIAPManager.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
/// Opens the game state and brings up the managers that live on it, in three batches, so that the loading screen moves.
class QSSetupStep : public ExecutionStep, public IStartupStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override { return _isDoneLoading; }
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        // Set before the routine runs, since SetUp turns it true on leaving.
        _isDoneLoading = false;
        Run(SetUp());
    }

    DESCRIBE(QSSetupStep, (ExecutionStep), ())

private:
    Routine SetUp();
    void OpenGameState();
    void BeginGameState();
    void OpenPushChannel();
    void ConnectPushChannel();
    Routine HandOverGame();
    void RenewSession(const std::string& refusedToken);
    void HoldActionsIfNeeded();
    void FollowSession();
    void CopyUserIDs();
    Routine StartAnew();

    // Besides ending the step, it tells FollowSession whether SetUp still takes care of a game
    // that is elsewhere.
    bool _isDoneLoading = false;
    // Found on opening and asked again after the fetch. If it is still true then, the open state
    // counts as the service's game.
    bool _isStateElsewhere = false;
    std::string _temporaryID; // of the player whose game is open
};
REGISTER_TYPE(QSSetupStep)

/// One that fails is reported and leaves the others to the player.
template<class Manager>
void Start(Ref<Manager>& slot)
{
    // The slot is assigned only on success, so after an exception it keeps what it held, and users
    // of a manager have to reckon with null.
    Guarded("A manager could not start", [&] { slot = AppInterface::FindAndInitializeManager<Manager>(); });
}

Routine QSSetupStep::SetUp()
{
    // Start-up goes on whatever happens here.
    struct Completion
    {
        bool& isDone;
        // A destructor does it, so that an exception or an early return ends the step as well.
        ~Completion() { isDone = true; }
    } completion{_isDoneLoading};

    AppInterface::UIManager->UpdateLoadingScreen("Loading player data...");
    // The frame has to end before the blocking work, or the new message would not be drawn until
    // that is over.
    co_await EndOfFrame();
    // Managers built without a game state would have nothing to live on, so a failure stops here
    // instead of going on.
    if (!VitalStep::DoOrTell([this] { OpenGameState(); }))
        co_await VitalStep::StandStill();
    if (_isStateElsewhere)
    {
        // Comes before BeginGameState and the managers, which would otherwise read the state that
        // is about to be replaced.
        co_await AccountGame::Fetch();
        _isStateElsewhere = AccountGame::IsElsewhere(); // or the player has chosen this device's game
    }
    if (!VitalStep::DoOrTell([this] { BeginGameState(); }))
        co_await VitalStep::StandStill();
    Start(AppInterface::VirtualTimeManager);
    Start(AppInterface::SessionManager);
    Start(AppInterface::AnalyticsManager);
    // The manager may have failed to start, and then there is no event service to take from it.
    if (AppInterface::AnalyticsManager)
        AppInterface::AnalyticsEventService = AppInterface::AnalyticsManager->EventService;
    Start(AppInterface::PlayerLevelManager);
    Start(AppInterface::PlayerStatsManager);
    Start(AppInterface::EnergyManager);
    Start(AppInterface::StoredItemManager);
    Start(AppInterface::SceneTransitionManager);

    AppInterface::UIManager->UpdateLoadingScreen("Loading recipes...");
    co_await EndOfFrame();
    Start(AppInterface::OrderStatusManager);

    AppInterface::UIManager->UpdateLoadingScreen("Loading other goodies...");
    co_await EndOfFrame();
    // In this order:
    Start(AppInterface::GormSKAdNetworkManager);
    Start(AppInterface::CompendiumManager);
    Start(AppInterface::RecipeUnlockManager);
    Start(AppInterface::QuestManager);
    Start(AppInterface::TutorialManager);
    Start(AppInterface::RateOurAppManager);
    Start(AppInterface::AdsManager);
    Start(AppInterface::CreativeCookingManager);
    Start(AppInterface::CurrencyManager);
    Start(AppInterface::DailyLogInManager);
    Start(AppInterface::ItemTransportManager);
    Start(AppInterface::LevelUnlockManager);
    Start(AppInterface::NotificationManager);
    Start(AppInterface::SceneTransitionManager);
    Start(AppInterface::SoundManager);
    Start(AppInterface::UniqueIDManager);
    Start(AppInterface::GormIAPManager);
    Start(AppInterface::ValuePackManager);
    Start(AppInterface::MarketManager);
    Start(AppInterface::LocalNotificationsManager);
    Start(AppInterface::ReputationManager);
    Start(AppInterface::TimedEventManager);
    Start(AppInterface::DooberManager);
    Start(AppInterface::PetManager);
    Start(AppInterface::IdleCustomerManager);
    Start(AppInterface::MergeHelperManager);
    Start(AppInterface::HelpDeskManager);
    Start(AppInterface::GachaManager);
    Start(AppInterface::RewardChestManager);
    if (!_isStateElsewhere) // what has just been fetched is as good as it gets
        co_await AccountGame::FetchLostModels();
}

void QSSetupStep::OpenGameState()
{
    // Needs the identity service, the configuration and, for pausing and resuming, the life cycle
    // manager from earlier steps.
    OpenPushChannel();
    AppInterface::UserIDService->OnUserIDSessionChanged.Add(this, &QSSetupStep::FollowSession);
    QSConfigs::OnTokenRefused.Add(this, &QSSetupStep::RenewSession);
    // The mark falls back to the bare id, so the next start hands over the whole game again and
    // makes up for the actions that were dropped.
    QSConfigs::OnActionsGivenUp.Add(this, []
                                    { KeptIdentity(*AppInterface::UserIDService.Get()).NoteThatServiceMissesSome(); });

    const GameConfig& config = *AppInterface::Config;
    QSConfigs::AppId = config.MorvoAppId;
    QSConfigs::Version = config.QSModuleVersion;
    QSConfigs::DebugPort = config.QSDebugPort;
    QSConfigs::WaitDebugger = config.QSWaitDebugger;
    // The game state is found by the player's ids, so they are set before the DataManager is made.
    CopyUserIDs();
    AppInterface::DataManager = std::make_shared<DataManager>();
    GameStateCopy::TakeIfNeeded();
    _isStateElsewhere = AccountGame::IsElsewhere();
}

void QSSetupStep::BeginGameState()
{
    KeptIdentity kept(*AppInterface::UserIDService.Get());
    // Somebody else may have logged in during the fetch. The open state is still the former
    // player's then, and must not be marked with the new id.
    const bool isSamePlayer = _temporaryID == AppInterface::UserIDService->TemporaryID();
    if (isSamePlayer && _isStateElsewhere)
    {
        // What came from the service needs no handing over: for id "7" the mark becomes "7/known",
        // and the check further down starts no routine.
        kept.NoteThatServiceKnowsAll();
        // The choice between two games has been made. A login note left behind would make the
        // state count as elsewhere at the next start, too.
        kept.ForgetLogin();
    }
    else if (isSamePlayer)
        kept.NoteThatStateIsHere();
    // The mark and the login note have just changed, and the hold depends on them.
    HoldActionsIfNeeded();
    // Asked before InitializeGameState, so that the answer is about the state as it was opened. A
    // largest id above 0 shows that boards had been saved.
    if (PersistenceManager* save = AppInterface::PersistenceManager;
        save && save->LargestSavedId() > 0 && !AppInterface::DataManager->GetModel("UniqueID"))
        Salvage::NoteLoss(); // boards without their game state
    AppInterface::DataManager->InitializeGameState();
    // Runs beside the start, which does not wait for the answer. A game marked with the bare id
    // "7" goes through here at each start until the mark is "7/known".
    if (QSConfigs::UseServer() && !kept.IsKnownToService())
        Run(HandOverGame());
}

/// The service can give back only what it knows. Until it has taken the game, each start brings it anew.
Routine QSSetupStep::HandOverGame()
{
    const bool isTaken = co_await AppInterface::DataManager->HandOverGame();
    // The player may have changed while the service answered, and its yes was for the former one's
    // game. Without the mark, the next start tries again.
    if (!isTaken || _temporaryID != AppInterface::UserIDService->TemporaryID())
        co_return;
    KeptIdentity(*AppInterface::UserIDService.Get()).NoteThatServiceKnowsAll();
    GameStateCopy::Keep();
}

void QSSetupStep::OpenPushChannel()
{
    // The service lives on this step's object; AppInterface holds only a pointer to it.
    AppInterface::ChatService = &Object().Add<ChatService>();
    AppInterface::ChatService->Initialize(AppInterface::Config->ChatAppId, ChatClient::Make());
    AppInterface::UserIDService->OnUserIDSessionChanged.Add(this, &QSSetupStep::ConnectPushChannel);
    if (LifeCycleManager* lifeCycle = AppInterface::LifeCycleManager)
    {
        lifeCycle->OnResuming.Add(this, &QSSetupStep::ConnectPushChannel);
        // Resuming connects again, so the channel is open only while the game is in front.
        lifeCycle->OnBackgrounding.Add(this, [] { AppInterface::ChatService->DisconnectAsync(); });
    }
    // The events above tell only of later changes, so the first connection is made by hand.
    ConnectPushChannel();
}

void QSSetupStep::ConnectPushChannel()
{
    // The id is read anew at each call, so a session change connects as the player who is current
    // then.
    AppInterface::ChatService->ConnectAsync(AppInterface::UserIDService->UserID(false));
}

/// An account with an address is refused when it was opened on another device.
void QSSetupStep::RenewSession(const std::string& refusedToken)
{
    AppInterface::UserIDService->RenewSession(refusedToken);
    // The session may be invalid until the renewal succeeds, and actions have to wait for that.
    HoldActionsIfNeeded();
}

/// Until it is known how the player logs in again, or which game goes on then, the service hears of none.
void QSSetupStep::HoldActionsIfNeeded()
{
    const UserIDService& identity = *AppInterface::UserIDService.Get();
    // Without a user id nothing is held. With one, an invalid session or an open choice is enough
    // to hold, and a later call with neither lets go.
    QSConfigs::HoldsActions = identity.UserID(false) && (!identity.IsValidSession() || AccountGame::IsToBeChosen());
}

void QSSetupStep::FollowSession()
{
    UserIDService& identity = *AppInterface::UserIDService.Get();
    // The id copied last is compared with the current one, so this has to be asked before
    // CopyUserIDs overwrites it.
    const bool isAnother = identity.TemporaryID() != _temporaryID;
    // While loading, a game of the same player that is elsewhere is left to SetUp, which fetches
    // it; afterwards the managers are already built, and only a new start can exchange it.
    if (identity.IsValidSession() && (isAnother || (_isDoneLoading && AccountGame::IsElsewhere())))
        Run(StartAnew());
    else
        CopyUserIDs();
}

/// Somebody else has logged in, or was playing elsewhere. Every manager holds the numbers of the player before, so the
/// game stays that player's, and sends nothing, until it has started again.
Routine QSSetupStep::StartAnew()
{
    // A reload during the login would take the screen away from under the player.
    co_await Until([] { return !AccountGame::IsLoginOnScreen(); });
    // Saved before the reload, so that the former player's latest moves are not lost.
    if (AppInterface::PersistenceManager)
        AppInterface::PersistenceManager->DoSave();
    PersistenceManager::Reload();
}

void QSSetupStep::CopyUserIDs()
{
    // The step's own copy and the one in QSConfigs change together, so the id compared later is
    // the one the game state is used with.
    _temporaryID = AppInterface::UserIDService->TemporaryID();
    QSConfigs::SetTemporaryUserId(_temporaryID);
    QSConfigs::SetActualUserId(AppInterface::UserIDService->UserID(false));
    // A new user id or session can change the answer, so the hold is worked out again.
    HoldActionsIfNeeded();
}
}
