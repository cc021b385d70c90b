#include "engine/ui/Label.h"
#include "frame/time/GameTime.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

namespace
{
/// On the HUD: with the story told and no quest open, a card has the news of the day and names what the town still has.
class DaysAfterCard : public Component
{
public:
    Ref<Quests::Quest> lastQuest; // of the story
    Ref<SceneObject> card;
    Ref<Label> title;
    std::vector<std::string> news; // for one day each, then from the first on

    DESCRIBE(DaysAfterCard, (Component), (lastQuest, card, title, news))

private:
    void OnStart() override
    {
        if (!AppInterface::QuestManager)
            return;
        AppInterface::QuestManager->ViewModel()->AddPropertyChanged(this, &DaysAfterCard::Update);
        LocalizationManager::TextsChanged.Add(this, &DaysAfterCard::Update);
    }
    void OnEnabled() override
    {
        if (AppInterface::QuestManager)
            Run(FollowDays());
    }

    /// Midnight passes while the game is open.
    Routine FollowDays()
    {
        for (;; co_await Seconds(1))
            Update();
    }

    void Update()
    {
        const Managers::QuestManager& quests = *AppInterface::QuestManager;
        if (!news.empty())
            title->SetText(StringExtensions::GetLocalizedString(news[std::size_t(GameTime::Today()) % news.size()]));
        Show(card, !quests.ViewModel()->HasAnyQuests() && quests.WasCollected(lastQuest->ID()));
    }
};
REGISTER_TYPE(DaysAfterCard)
}
