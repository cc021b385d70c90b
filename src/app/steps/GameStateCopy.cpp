#include "app/steps/GameStateCopy.h"

#include "app/steps/KeptIdentity.h"
#include "backend/services/identity/UserIDService.h"
#include "backend/services/state/Checkpoint.h"
#include "backend/services/state/DataBase.h"
#include "backend/services/state/PersistentDictionary.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Salvage.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/ExecutionStep.h"
#include "progression/economy/PlayerLevelManager.h"
#include "quests/QuestState.h"

namespace
{
/// None when the game or its rules would have to begin it anew.
template<class State>
std::optional<State> Usable(const std::string& model)
{
    try
    {
        const JsonData stored = AppInterface::DataManager->GetModel(model);
        if (!stored || std::ranges::any_of(stored.ToDict(), [](const auto& member) { return member.second.IsNull(); }))
            return {};
        if (const JsonData version = stored["ver"])
            version.ToValue<std::int64_t>();
        return stored.ToValue<State>();
    }
    catch (const JsonError&)
    {
        return {};
    }
}

/// Everything else may begin anew.
bool HasStory()
{
    const auto player = Usable<PlayerLevelState>("PlayerLevel");
    return player && player->currentLevel > 0 && Usable<Quests::QuestManagerState>("Quest");
}

bool IsOfThisPlayer(const std::string& copy)
{
    return PersistentDictionary(copy, "identity").Get("TemporaryID") == AppInterface::UserIDService->TemporaryID();
}

/// Writes down what the database holds now, on any thread. Does nothing without a story, or with another player's.
std::function<void()> CopyOfThisMoment()
{
    if (!AppInterface::DataManager || !HasStory() ||
        KeptIdentity(*AppInterface::UserIDService.Get()).IsStateElsewhere())
        return [] {};
    const std::string file = QSConfigs::DBFilePath.Value();
    return [file, content = DataBase::ContentOf(file)]
    { Guarded("The game state has no new copy", [&] { DataBase::KeepCopy(file, content); }); };
}
}

void GameStateCopy::Keep()
{
    if (AppInterface::PersistenceManager)
        AppInterface::PersistenceManager->FinishWriting(); // an older copy, perhaps
    CopyOfThisMoment()();
}

void GameStateCopy::TakeIfNeeded()
{
    const std::string file = QSConfigs::DBFilePath.Value(), copy = DataBase::CopyOf(file).filename().string();
    if (HasStory() || !std::filesystem::exists(DataBase::CopyOf(file)) || !IsOfThisPlayer(copy))
        return;
    AppInterface::DataManager->Dispose();
    DataBase::TakeCopy(file);
    PersistentDictionary(file, "PendingAction").Clear(); // they are on their way since long
    if (KeptIdentity kept(*AppInterface::UserIDService.Get()); kept.IsKnownToService())
        kept.NoteThatStateIsIncomplete(); // the service's is the newer one
    if (AppInterface::PersistenceManager)
        AppInterface::PersistenceManager->ReadAnew(); // the boards may be newer than the copy
    AppInterface::DataManager = std::make_shared<DataManager>();
    Salvage::NoteLoss();
}

namespace
{
/// Keeps the copy: at the end of a good start, then with the files of each save, and as the last one to hear of the
/// end.
class GameStateCopyStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::PersistenceManager->Writing.Add(this, [](auto& work) { work.push_back(CopyOfThisMoment()); });
        GameStateCopy::Keep();
    }

    DESCRIBE(GameStateCopyStep, (ExecutionStep), ())

private:
    void OnQuit() override
    {
        Checkpoint::Take();
        GameStateCopy::Keep();
    }
};
REGISTER_TYPE(GameStateCopyStep)
}
