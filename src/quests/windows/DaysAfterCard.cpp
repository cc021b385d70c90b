#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "ui/widgets/Show.h"

namespace
{
/// On the HUD: with the story told and no quest open, a card names what the town still has.
class DaysAfterCard : public Component
{
public:
    Ref<Quests::Quest> lastQuest; // of the story
    Ref<SceneObject> card;

    DESCRIBE(DaysAfterCard, (Component), (lastQuest, card))

private:
    void OnStart() override
    {
        if (!AppInterface::QuestManager)
            return;
        AppInterface::QuestManager->ViewModel()->AddPropertyChanged(this, &DaysAfterCard::Update);
        Update();
    }

    void Update()
    {
        const Managers::QuestManager& quests = *AppInterface::QuestManager;
        Show(card, !quests.ViewModel()->HasAnyQuests() && quests.WasCollected(lastQuest->ID()));
    }
};
REGISTER_TYPE(DaysAfterCard)
}
