#pragma once

#include "engine/core/PerGame.h"
#include "engine/core/Ref.h"

#include <map>
#include <string>

namespace Quests
{
class Quest;
}

/// Every quest there is, for the developers' checks and menus. In the players' game it knows none.
class QuestFactory
{
public:
    static inline PerGame<std::map<std::string, Ref<Quests::Quest>>> QuestPrefabs;

    static void SetupFactory();
    static Quests::Quest* GetQuestPrefab(const std::string& id);
};
