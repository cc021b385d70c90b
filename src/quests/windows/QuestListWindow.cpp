/*
 * Shows a card for each visible quest whose category is switched on. The quests are fetched and
 * sorted once, in OnStart, and the toggles are tied to their categories there. Any toggle change
 * then runs Redraw, which throws the cards away and builds them again from that stored list. A
 * click on a card collects a completed quest or opens the details of another.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "quests/QuestManager.h"
#include "quests/windows/QuestView.h"
#include "quests/windows/QuestWindows.h"
#include "ui/SoundManager.h"
#include "ui/widgets/Show.h"

namespace
{
/// All quests as cards, with a switch for each category. Retired: the quest window has taken its place.
class QuestListWindow : public DefaultMenu
{
public:
    Ref<QuestView> questViewPrefab;
    Ref<SceneObject> questViewParent;
    std::vector<Quests::QuestCategory> categories;
    std::vector<Ref<Toggle>> categoryToggles; // beside them

    void OnClickCloseButton() { CloseMenuWithSound(); }
    void OnClickTabButton() { SoundManager::Play(&SoundManager::MenuTapSmall); }

    DESCRIBE(QuestListWindow, (DefaultMenu),
             (questViewPrefab, questViewParent, categories, categoryToggles, OnClickCloseButton, OnClickTabButton))

private:
    void OnStart() override
    {
        _quests = AppInterface::QuestManager->CurrentQuests();
        std::erase_if(_quests, [](const auto& quest) { return quest->invisible; });
        // Lowest category first, and within one the highest priority first, by negation: priority
        // 5 sorts as -5, ahead of priority 2 as -2. Equal quests keep the manager's order.
        std::ranges::stable_sort(_quests, {},
                                 [](const auto& quest) { return std::pair(quest->category, -quest->uiPriority); });
        // Categories and toggles belong together by index. The shorter list sets the limit, so an
        // entry without a partner is ignored.
        for (std::size_t i = 0; i < std::min(categories.size(), categoryToggles.size()); ++i)
        {
            _toggles[categories[i]] = categoryToggles[i];
            categoryToggles[i]->onChanged.Raised.Add(this, &QuestListWindow::Redraw);
        }
        Redraw();
    }

    void Redraw()
    {
        DestroyChildren(*questViewParent);
        // A category without a toggle can't be switched off, so its quests are shown.
        for (Quests::Quest* quest : _quests)
            if (quest && (!_toggles.contains(quest->category) || _toggles[quest->category]->isOn))
            {
                QuestView& card = Instantiate(*questViewPrefab, questViewParent);
                card.Populate(quest);
                if (auto* button = card.Find<Button>())
                    button->onClick.Raised.Add(this, [this, &card] { CardClicked(card); });
            }
    }

    void CardClicked(const QuestView& card)
    {
        Quests::Quest* quest = card.Quest();
        Show(card.badgeObject, false);
        // The quest was read from the card beforehand, as the window is closed before the reward
        // is collected.
        if (quest && quest->IsCompleted())
        {
            CloseMenu();
            quest->Collect();
        }
        else
            ShowQuestDetailsWindow(quest, true);
        SoundManager::Play(&SoundManager::MenuTap);
    }

    std::vector<Ref<Quests::Quest>> _quests;
    std::map<Quests::QuestCategory, Ref<Toggle>> _toggles;
};
REGISTER_TYPE(QuestListWindow)
}
