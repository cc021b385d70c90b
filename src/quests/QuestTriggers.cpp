// Things in the world that offer a quest.

#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemComponent.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// Hands out its quest whenever that isn't live: also one that was collected before.
class TriggerQuest : public Component
{
public:
    Ref<Quests::Quest> questPrefab;
    bool autoActivate = false;

    void Activate()
    {
        if (questPrefab && !AppInterface::QuestManager->LiveQuest(questPrefab->Name()))
            AppInterface::QuestManager->SpawnQuest(*questPrefab);
    }

    DESCRIBE(TriggerQuest, (Component), (questPrefab, autoActivate, Activate))

private:
    void OnStart() override
    {
        if (autoActivate)
            Activate();
    }
};
REGISTER_TYPE(TriggerQuest)

/// Hands out its quest when the player first reaches its item.
class QuestOnEncounter : public ItemComponent
{
public:
    Ref<Quests::Quest> questToAssign;

    DESCRIBE(QuestOnEncounter, (ItemComponent), (questToAssign))

private:
    void OnFrame() override
    {
        const BaseItemScript* item = BaseItem();
        if (!questToAssign || !item || !item->Level ||
            !item->Level->Ground->IsPositionInteractable(item->GetGridPoint()))
            return;
        AppInterface::QuestManager->SpawnUnlessReceived(questToAssign->Name());
        SetEnabled(false);
    }
};
REGISTER_TYPE(QuestOnEncounter)
}
