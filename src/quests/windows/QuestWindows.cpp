// How the quests' windows open.

#include "engine/core/Log.h"
#include "quests/QuestManager.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "quests/windows/QuestViewModel.h"
#include "ui/menus/UIManager.h"

DefaultMenu* UIManager::ShowQuestWindow(Quests::Quest* quest)
{
    const auto list = AppInterface::QuestManager->ViewModel();
    if (const auto listed = quest ? list->GetQuestWithName(quest->Name()) : nullptr)
        list->SetSelectedQuest(listed);
    DefaultMenu* window = OpenFor("QuestWindow", ObjectRef(list), Sound::Tap);
    if (window)
        window->Closing.Add(this,
                            [list]
                            {
                                if (const auto selected = list->SelectedQuest())
                                    selected->SetIsUnread(false);
                            });
    return window;
}

DefaultMenu* UIManager::ShowQuestListWindow()
{
    Log::Error("QuestListWindow is deprecated.");
    return nullptr;
}

DefaultMenu* UIManager::ShowQuestDetailsWindow(Quests::Quest*, bool)
{
    Log::Error("QuestDetailsWindow is deprecated.");
    return nullptr;
}
