/*
 * In a developer build, indexes the quest templates listed under Quests by their ID, so
 * SetupFactory has to run before GetQuestPrefab can find one. Elsewhere the index is left
 * untouched and lookups return null.
 */
#include "quests/QuestFactory.h"

#include "engine/content/Content.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "quests/Quest.h"

namespace
{
bool IsDeveloperBuild()
{
    // A missing config counts as the players' game.
    return AppInterface::Config && !AppInterface::Config->isProduction;
}
}

void QuestFactory::SetupFactory()
{
    if (!IsDeveloperBuild())
        return;
    QuestPrefabs.Get().clear();
    for (const std::string& path : Content::List("Quests"))
        if (const SceneObject* root = Content::FindTemplate(path))
            if (auto* quest = root->Find<Quests::Quest>())
                QuestPrefabs.Get()[quest->ID()] = quest;
}

Quests::Quest* QuestFactory::GetQuestPrefab(const std::string& id)
{
    if (!IsDeveloperBuild())
        return nullptr;
    if (const auto found = QuestPrefabs.Get().find(id); found != QuestPrefabs.Get().end())
        return found->second;
    Log::Mistake("Trying to get quest with id:{}that doesn't exist", id);
    return nullptr;
}
