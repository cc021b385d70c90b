// What a step of the story does with windows, and what the quest window's buttons do.

#include "kitchen/appliances/ApplianceScript.h"
#include "quests/LevelItems.h"
#include "quests/QuestManager.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "quests/windows/QuestStepViewModel.h"
#include "quests/windows/QuestViewModel.h"
#include "ui/SoundManager.h"
#include "ui/binding/PropertyRef.h"
#include "ui/menus/UIManager.h"
#include "world/GoAndThen.h"

class CloseWindows : public Component
{
public:
    void Activate() { AppInterface::UIManager->CloseAllNonOverlayWindows(); }

    DESCRIBE(CloseWindows, (Component), (Activate))
};
REGISTER_TYPE(CloseWindows)

/// Shows the first of these that the level has. An appliance opens its menu.
class CloseWindowsAndFindItemAction : public Component
{
public:
    std::vector<Ref<BaseItemScript>> itemsToFind;

    void Activate()
    {
        for (const BaseItemScript* kind : itemsToFind)
            if (BaseItemScript* item = LevelItems::First(kind, false))
            {
                auto* appliance = item->Find<ApplianceScript>();
                return appliance ? GoAndThen(*item, [appliance] { appliance->DidTapItemUi(); }) : GoAndThen(*item);
            }
    }

    DESCRIBE(CloseWindowsAndFindItemAction, (Component), (itemsToFind, Activate))
};
REGISTER_TYPE(CloseWindowsAndFindItemAction)

class FindQuestStepAction : public Component
{
public:
    PropertyRef questStepProperty;

    void Activate()
    {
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
        if (const auto quest = questProperty.GetValue<std::shared_ptr<Quests::QuestViewModel>>())
            quest->Claim();
    }

    DESCRIBE(ClaimQuestAction, (Component), (questProperty, Activate))
};
REGISTER_TYPE(ClaimQuestAction)
