/*
 * Lays quest cards out on a strip that is as many pages wide as there are cards, then moves to the
 * page of the viewed quest. Populate rebuilds the strip from nothing and remembers the viewed
 * card, so it has to run before AnimateAppear has anything to animate.
 */
#include "quests/windows/QuestDetailsWindow.h"

#include "engine/ui/UiLayout.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Animator.h"
#include "quests/QuestManager.h"
#include "quests/windows/QuestView.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/SwipeRect.h"

REGISTER_TYPE(QuestDetailsWindow)

void QuestDetailsWindow::Populate(Quests::Quest& viewedQuest, bool populateOthers)
{
    ViewedQuest = &viewedQuest;
    auto quests = populateOthers ? AppInterface::QuestManager->CurrentQuests() : std::vector{ViewedQuest};
    // The viewed quest stays in the list even if it is invisible, so that it keeps its page.
    std::erase_if(quests, [&](const auto& quest) { return quest->invisible && quest.Get() != &viewedQuest; });
    std::ranges::stable_sort(quests, {}, [](const auto& quest) { return -quest->uiPriority; });
    const float pages = float(quests.size());

    DestroyChildren(*questViewParent);
    UiRect& strip = UiRect::Of(*questViewParent);
    strip.anchor.max = {pages, 1};
    strip.MarkChanged();
    swipeRect->SetNumSteps(int(pages));

    float page = 0, viewedPage = 0;
    for (Quests::Quest* quest : quests)
    {
        QuestView& card = Instantiate(*questViewPrefab, questViewParent);
        UiRect& place = UiRect::Of(card.Object());
        // The middle of the page as a fraction of the strip: with 4 pages, page 1 is centred at
        // 1.5 / 4 = 0.375.
        place.anchor.min = place.anchor.max = {(page + 0.5f) / pages, 0.5f};
        place.pivot = glm::vec2(0.5f);
        place.MarkChanged();
        card.Populate(quest);
        if (quest == &viewedQuest)
        {
            ViewedQuestView = &card;
            viewedPage = page;
        }
        ++page;
    }
    UiLayout::RunNow();
    // The position runs from 0 on the first page to 1 on the last, so page 2 of 0 to 3 gives 2 /
    // 3. A single page would divide by zero.
    if (pages > 1)
        swipeRect->SetNormalizedPosition({viewedPage / (pages - 1), 0});
}

void QuestDetailsWindow::AnimateAppear()
{
    if (auto* animator = ViewedQuestView ? ViewedQuestView->Find<Animator>() : nullptr)
        animator->Fire("Appear");
}

void QuestDetailsWindow::OnClickCloseAllButton()
{
    SoundManager::Play(&SoundManager::MenuTap);
    AppInterface::UIManager->CloseAllNonOverlayWindows();
}
