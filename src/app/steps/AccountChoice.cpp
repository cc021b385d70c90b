#include "app/steps/AccountChoice.h"

#include "app/steps/KeptIdentity.h"
#include "app/steps/VitalStep.h"
#include "backend/services/identity/UserIDService.h"
#include "backend/services/state/DataManager.h"
#include "backend/services/state/DataStore.h"
#include "backend/services/state/DataTable.h"
#include "backend/services/state/PendingAction.h"
#include "backend/services/state/QSConfigs.h"
#include "engine/core/Salvage.h"
#include "engine/ui/Button.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "quests/QuestState.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/QuestionWindow.h"

using Quests::QuestManagerState;

namespace
{
template<class State>
State StateIn(const JsonData& models, const std::string& name)
{
    for (const JsonData& model : models.ToListEnumerable())
        if (const JsonData data = model["data"]; data && DataStore::GetModelName(model["model"].ToText()) == name)
            return data.ToValue<State>();
    return {};
}

bool IsFurther(const QuestManagerState& story, const QuestManagerState& other)
{
    const auto isPast = [&](const std::string& quest) { return std::ranges::count(other.pastQuests, quest) > 0; };
    const auto isBehind = [&](const auto& current)
    {
        const auto* there = other.currentQuestStates.Get(current.first);
        return current.second.currentStep > (there ? there->currentStep : 0) && !isPast(current.first);
    };
    return !std::ranges::all_of(story.pastQuests, isPast) || std::ranges::any_of(story.currentQuestStates, isBehind);
}

/// Everybody whose story is stored here has played on these boards. Where they have come further, this story would ask
/// for what can't happen any more.
bool AreBoardsFurther(const QuestManagerState& story)
{
    bool areFurther = false;
    for (const JsonData& known : AppInterface::DataManager->ModelsOfAll("Quest"))
        Guarded("A stored story can't be read",
                [&] { areFurther |= IsFurther(known.ToValue<QuestManagerState>(), story); });
    return areFurther;
}

/// Each start queues actions of its own, which nobody would miss.
bool IsPlay(const PendingAction& action)
{
    const auto deeds = {"PlayerGainExperienceAction", "CompleteQuestStepAction", "SetGemsAction"};
    return QSConfigs::ConvertToActualUserId(action.Source) == QSConfigs::UserId() &&
           std::ranges::count(deeds, action.Action) > 0;
}

/// Something on this device would be lost if the account's game came.
bool HasUnknownPlay()
{
    const KeptIdentity kept(*AppInterface::UserIDService.Get());
    const auto unsent = DataTable<PendingAction>(QSConfigs::DBFilePath.Value(), "PendingAction").List();
    return kept.IsKnownOnlyHere() || (kept.IsKnownToService() && std::ranges::any_of(unsent, IsPlay));
}

/// True for this device's game.
Task<bool> AskForThisDevice(int accountsLevel)
{
    const Task<bool> answer;
    const int levelHere =
        AppInterface::DataManager->GetModel<PlayerLevelState>("PlayerLevel").value_or(PlayerLevelState()).currentLevel;
    const std::string question = StringExtensions::GetLocalizedString(
        "Your account's game is at level {0}. This device's is at level {1}, and your account doesn't know all of it. "
        "The one that you choose takes the place of the other.",
        accountsLevel, levelHere);
    QuestionWindow* window = AppInterface::UIManager->ShowQuestionWindow(
        "Which game goes on?", question, [answer] { answer.Complete(false); }, [answer] { answer.Complete(true); },
        true);
    window->NameAnswers("The account's", "This device's");
    window->noButton->spends = true; // it replaces a game, too
    return answer;
}

/// Who regrets the answer finds the other game in a file.
void KeepAside(const std::string& name, const std::string& game)
{
    const Files::Path file = Files::DataFolder() / name;
    Files::Write(file, game, true);
    Salvage::SetAside(file, ".replaced");
}

/// What waits to be sent belongs to a game that doesn't go on, or comes with the whole of it.
void ForgetUnsent()
{
    AppInterface::DataManager->Dispose();
    PersistentDictionary(QSConfigs::DBFilePath.Value(), "PendingAction").Clear();
    AppInterface::DataManager = std::make_shared<DataManager>();
}

/// The old town is kept as a whole, boards and game state, and the next start finds an empty device.
Routine BeginNewTown()
{
    const Task<> isTold;
    AppInterface::UIManager->ShowAlertWindow(
        "A new town",
        StringExtensions::GetLocalizedString("Your account's game hasn't come as far as the town on this device, so it "
                                             "begins with a new town. The old one is kept in {0}.",
                                             Files::DataFolder().string()),
        [isTold] { isTold.Complete(); }, true);
    co_await isTold;
    AppInterface::DataManager->Dispose();
    if (!VitalStep::DoOrTell([] { AppInterface::PersistenceManager->SetAside(); }))
        co_await VitalStep::StandStill();
    PersistenceManager::Reload();
    co_await VitalStep::StandStill();
}
}

Routine AccountChoice::Make(JsonData models)
{
    const bool isAsked = HasUnknownPlay();
    bool isThisDevice = false;
    if (isAsked)
        isThisDevice = co_await AskForThisDevice(StateIn<PlayerLevelState>(models, "PlayerLevel").currentLevel);
    if (!isThisDevice && AreBoardsFurther(StateIn<QuestManagerState>(models, "Quest")))
        co_await BeginNewTown();

    const auto letGo = [&]
    {
        if (isThisDevice)
        {
            KeepAside("AccountGame.json", models.ToJson());
            KeptIdentity kept(*AppInterface::UserIDService.Get());
            kept.NoteThatServiceMissesSome();
            kept.ForgetLogin();
        }
        else if (isAsked)
            KeepAside("DeviceGame.db", DataBase::ContentOf(QSConfigs::DBFilePath.Value()));
        ForgetUnsent();
    };
    if (!VitalStep::DoOrTell(letGo))
        co_await VitalStep::StandStill();
}
