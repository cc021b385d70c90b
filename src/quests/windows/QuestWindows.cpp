/*
 * Opens the quest window over the quest manager's list. The wanted quest is selected first, so
 * that the window comes up with it. The two retired functions only log an error and return null.
 */
#include "quests/windows/QuestWindows.h"

#include "engine/core/Log.h"
#include "frame/AppInterface.h"
#include "quests/QuestManager.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "quests/windows/QuestViewModel.h"
#include "ui/menus/UIManager.h"

DefaultMenu* ShowQuestWindow(Quests::Quest* quest)
{
    const auto list = AppInterface::QuestManager->ViewModel();
    // Without a quest, or with one that isn't in the list, the selection stays as it was.
    if (const auto listed = quest ? list->GetQuestWithName(quest->Name()) : nullptr)
        list->SetSelectedQuest(listed);
    DefaultMenu* window = AppInterface::UIManager->OpenFor("QuestWindow", ObjectRef(list), UIManager::Sound::Tap);
    // The selection is read at closing, since the player may have turned to another quest by then.
    if (window)
        window->Closing.Add(window,
                            [list]
                            {
                                if (const auto selected = list->SelectedQuest())
                                    selected->SetIsUnread(false);
                            });
    return window;
}

DefaultMenu* ShowQuestListWindow()
{
    Log::Error("QuestListWindow is deprecated.");
    return nullptr;
}

DefaultMenu* ShowQuestDetailsWindow(Quests::Quest*, bool)
{
    Log::Error("QuestDetailsWindow is deprecated.");
    return nullptr;
}
