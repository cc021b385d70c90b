// What the quest window's buttons do.

#include "quests/QuestManager.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "quests/windows/QuestStepViewModel.h"
#include "quests/windows/QuestViewModel.h"
#include "ui/SoundManager.h"
#include "ui/binding/PropertyRef.h"

namespace
{
// Passes a tap on to the bound step's FindAction.
class FindQuestStepAction : public Component
{
public:
    PropertyRef questStepProperty;

    void Activate()
    {
        // Played before the step is looked up, so a tap is heard even when no step is bound.
        SoundManager::Play(&SoundManager::MenuTap);
        if (const auto step = questStepProperty.GetValue<std::shared_ptr<Quests::QuestStepViewModel>>())
            step->FindAction();
    }

    DESCRIBE(FindQuestStepAction, (Component), (questStepProperty, Activate))
};
REGISTER_TYPE(FindQuestStepAction)

/// The player turns from one quest to another, and so has seen both.
class ReadQuestAction : public Component
{
public:
    PropertyRef questProperty;

    void Activate()
    {
        // Must run before the selection changes. Afterwards both entries would be the new quest,
        // and the one the player leaves would stay unread. Either may be null, as when nothing is
        // selected yet.
        for (const auto& quest : {AppInterface::QuestManager->ViewModel()->SelectedQuest(),
                                  questProperty.GetValue<std::shared_ptr<Quests::QuestViewModel>>()})
            if (quest)
                quest->SetIsUnread(false);
    }

    DESCRIBE(ReadQuestAction, (Component), (questProperty, Activate))
};
REGISTER_TYPE(ReadQuestAction)

class ClaimQuestAction : public Component
{
public:
    PropertyRef questProperty;

    void Activate()
    {
        // Claim checks for itself that the quest is completed, so a press on an unfinished one
        // changes nothing.
        if (const auto quest = questProperty.GetValue<std::shared_ptr<Quests::QuestViewModel>>())
            quest->Claim();
    }

    DESCRIBE(ClaimQuestAction, (Component), (questProperty, Activate))
};
REGISTER_TYPE(ClaimQuestAction)
}
