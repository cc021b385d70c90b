// How the quests' windows open.

#include "engine/core/Log.h"
#include "ui/menus/UIManager.h"

DefaultMenu* UIManager::ShowQuestWindow(Quests::Quest*)
{
    // LATER(quests): select the quest when it is among the active ones; on closing, mark the selected one read
    return Open("QuestWindow");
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
