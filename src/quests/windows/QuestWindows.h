#pragma once

class DefaultMenu;

namespace Quests
{
class Quest;
}

// How the quests' windows open.
DefaultMenu* ShowQuestWindow(Quests::Quest* quest = nullptr);
// Retired: these open nothing and say so in the log.
DefaultMenu* ShowQuestListWindow();
DefaultMenu* ShowQuestDetailsWindow(Quests::Quest* quest, bool showAll);
