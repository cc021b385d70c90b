/*
 * Runs the HUD: its buttons, currencies, quest card and trophy. Most of what is shown is worked
 * out anew in every frame from the managers in AppInterface, several of which may be null. The
 * quest card instead follows the quest list's changes and a check every second, and the trophy
 * follows discoveries. The click handlers at the end mostly just open a window. _collectableQuest
 * links the two parts: UpdateQuests picks it, and the collect button takes it.
 */
#include "hud/GameOverlayHudMenu.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiCanvas.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiRect.h"
#include "frame/AppInterface.h"
#include "hud/HudWindows.h"
#include "items/ItemWindows.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/ProgressionWindows.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/compendium/CompendiumMenu.h"
#include "quests/QuestManager.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "quests/windows/QuestView.h"
#include "quests/windows/QuestViewModel.h"
#include "quests/windows/QuestWindows.h"
#include "store/StoreWindows.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "ui/SoundManager.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "world/GameLevel.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/TravelWindows.h"

REGISTER_TYPE(GameOverlayHudMenu)

// ---- Life

GameOverlayHudMenu* ActiveGameOverlayHudMenu()
{
    // Null without a UIManager, and also when its HUD is of another type.
    return AppInterface::UIManager ? dynamic_cast<GameOverlayHudMenu*>(AppInterface::UIManager->Hud()) : nullptr;
}

void GameOverlayHudMenu::MenuAddedToMenuManager(::MenuManager& stack)
{
    // OnStart needs the canvas to judge the screen's width; without one the buttons stay where
    // they are.
    canvas = stack.Find<UiCanvas>();
}

bool GameOverlayHudMenu::HandleAndroidBackNavigation()
{
    if (GameLevel::Current)
    {
        // Going back first clears the selected item and pet, and then does what it does in other
        // menus.
        GameLevel::Current->SetSelectedItem(nullptr);
        GameLevel::Current->SetSelectedPet(nullptr);
    }
    return DefaultMenu::HandleAndroidBackNavigation();
}

void GameOverlayHudMenu::OnEnabled()
{
    // Paired with the removal in OnDisabled, so that the HUD doesn't listen while it is disabled.
    if (AppInterface::CompendiumManager)
        AppInterface::CompendiumManager->ItemDiscovered.Add(this, &GameOverlayHudMenu::UpdateTrophyButton);
    if (AppInterface::QuestManager)
        Run(FollowQuests());
}

void GameOverlayHudMenu::OnDisabled()
{
    if (AppInterface::CompendiumManager)
        AppInterface::CompendiumManager->ItemDiscovered.Remove(this, &GameOverlayHudMenu::UpdateTrophyButton);
}

void GameOverlayHudMenu::OnStart()
{
    constexpr float narrowWidth = 440, lowered = 55;
    // On a canvas at most 440 wide these two buttons move down once. The 55 are multiplied by the
    // canvas scale, so a scale of 2 makes it 110.
    if (canvas && UiRect::Of(canvas->Object()).Size().x <= narrowWidth)
        for (SceneObject* button : {settingsButton.Get(), compendiumButton.Get()})
            if (button)
                button->SetPosition(button->Position() - glm::vec3(0, lowered * canvas->ScaleFactor(), 0));
    if (const ::DooberManager* pickups = AppInterface::DooberManager)
    {
        GoldInfo->SetValueDirectly(pickups->Gold->DisplayedValue());
        GemsInfo->SetValueDirectly(pickups->Gems->DisplayedValue());
    }
    UpdateTrophyButton();
    if (AppInterface::QuestManager)
    {
        // Changes in the quest list choose the card's quest anew. The call after this one fills
        // the card for the quests that are already there.
        AppInterface::QuestManager->ViewModel()->AddPropertyChanged(this, &GameOverlayHudMenu::ChooseActiveQuest);
        ChooseActiveQuest();
        // With the quest forgotten, UpdateQuests picks one again in the next frame and sets its
        // name in the new language.
        LocalizationManager::TextsChanged.Add(this, [this] { _collectableQuest = nullptr; }); // to be named anew
    }
}

void GameOverlayHudMenu::OnFrame()
{
    Show(compendiumButton, true);
    UpdateTravelButtons();
    UpdateQuests();
    UpdateDesignButton();
    UpdateCurrencies();
    // This only hides the panel, once no level is loaded or nothing is selected in it.
    if (!GameLevel::Current || !GameLevel::Current->SelectedItem)
        Show(itemInfoPanel, false);
}

void GameOverlayHudMenu::UpdateTravelButtons()
{
    // Between levels the buttons stay as they were.
    if (!GameLevel::Current)
        return;
    const ::LevelUnlockManager* levels = AppInterface::LevelUnlockManager;
    const bool canTravel = levels && !levels->UnlockedLevels().empty();
    Show(expeditionButton, canTravel);
    Show(homeButton, false);
    if (canTravel)
        Show(homeButtonHighlight, false);
}

void GameOverlayHudMenu::UpdateQuests()
{
    const Managers::QuestManager* quests = AppInterface::QuestManager;
    // A quest that is no longer live is dropped before the next step, so a successor can take its
    // place in the same frame.
    if (_collectableQuest && !quests->IsLive(*_collectableQuest))
        _collectableQuest = nullptr;
    if (!_collectableQuest && quests && !quests->CollectableQuests().empty())
    {
        // The last collectable quest is taken and then kept while it lives, even if others join
        // the list. Its name is therefore set only here and not in every frame.
        _collectableQuest = quests->CollectableQuests().back();
        if (collectableQuestNameText)
            collectableQuestNameText->SetText(StringExtensions::GetLocalizedString(_collectableQuest->displayName));
    }
    Show(collectQuestObject, bool(_collectableQuest));
    Show(questButton, quests && quests->ViewModel()->HasAnyQuests());
    Show(collectRecipeObject,
         AppInterface::RecipeUnlockManager && AppInterface::RecipeUnlockManager->HasRecipesToShow());
}

/// Repairs and stoves take their time.
Routine GameOverlayHudMenu::FollowQuests()
{
    for (;;)
    {
        // Whether a task waits for a tap can change with time alone, without a change in the quest
        // list, so the choice is repeated.
        co_await Seconds(1);
        ChooseActiveQuest();
    }
}

/// The card shows a quest that is still to be done: one that only waits for a tap, the selected one, or else the first.
void GameOverlayHudMenu::ChooseActiveQuest()
{
    const auto urgency = [](const auto& listed)
    {
        const Quests::Quest& quest = *listed->Quest();
        const TutorialCondition* task = quest.CountedCondition(quest.GetNextCondition());
        // Completed quests rank -1, a task waiting for a tap 2, the selected quest 1 and others 0.
        // A quest waiting for a tap thus wins over the selected one.
        return quest.IsCompleted() ? -1 : task && task->WaitsForTap() ? 2 : int(listed->IsSelectedQuest());
    };
    const auto& quests = AppInterface::QuestManager->ViewModel()->ActiveQuests();
    // Among equals max_element returns the first, so ranks 0, 0 choose the first quest and ranks
    // 0, 1, 2 the third.
    const auto first = std::ranges::max_element(quests, {}, urgency);
    // As completed quests rank lowest, one can win only when all are completed. Then, as with an
    // empty list, the card is hidden.
    QuestManager_ActiveQuestChanged(first == quests.end() || (*first)->IsCompleted() ? nullptr : (*first)->Quest());
}

void GameOverlayHudMenu::QuestManager_ActiveQuestChanged(Quests::Quest* quest)
{
    Show(activeQuestView, quest != nullptr);
    // This is called at least every second while quests are followed, so the card is filled only
    // when its quest is another one.
    if (quest && activeQuestView && activeQuestView->Quest() != quest)
        activeQuestView->Populate(quest);
}

void GameOverlayHudMenu::UpdateDesignButton()
{
    if (designButton)
        designButton->Show(GameLevel::Current && GameLevel::Current->Type() == LevelType::HOME);
}

void GameOverlayHudMenu::UpdateCurrencies()
{
    if (const ::DooberManager* pickups = AppInterface::DooberManager)
    {
        GoldInfo->value = pickups->Gold->DisplayedValue();
        GemsInfo->value = pickups->Gems->DisplayedValue();
    }
    // The icons follow the market, which may open while the HUD is already shown.
    GoldInfo->SetIconEnabled(MarketManager::IsOpen());
    GemsInfo->SetIconEnabled(MarketManager::IsOpen());
}

void GameOverlayHudMenu::UpdateTrophyButton()
{
    if (!AppInterface::CompendiumManager)
        return;
    // Counts the ribbon chains, from the first on, whose last item is discovered, and stops at the
    // first one that isn't finished. If chains one, two and four are finished, the count is 2 and
    // the trophy shown is that of chain two.
    std::size_t trophies = 0;
    const BaseItemScript* latest = nullptr;
    for (const auto& chain :
         AppInterface::CompendiumManager->MergeChainGroups[CompendiumManager::CategoryTypes::Ribbons])
    {
        const BaseItemScript& last = ItemFactory::GetPrefabBaseItemByName(chain.RootItem())->LastItemInMergeChain();
        if (!last.IsDiscovered())
            break;
        ++trophies;
        latest = &last;
    }
    if (trophyButton)
    {
        // If the picture sits on a button, the whole button is shown or hidden with it, otherwise
        // only the picture.
        const auto* plate = trophyButton->FindAbove<Button>();
        (plate ? plate->Object() : trophyButton->Object()).SetActive(latest);
        trophyButton->sprite = latest ? latest->Icon() : Sprite();
    }
    for (std::size_t i = 0; i < trophyViews.size(); ++i)
        Show(trophyViews[i], i + 1 == trophies);
}

bool GameOverlayHudMenu::Covers(const UiRect::Area& area) const
{
    // Only the pieces inside the groups count, and only while they are active. The groups' own
    // rectangles are not tested, so an empty part of a group covers nothing.
    const auto isCovering = [&](const SceneObject* piece)
    { return piece->IsActiveInHierarchy() && piece->Rect()->OnScreen().Overlaps(area); };
    return std::ranges::any_of(Object().Children(), [&](const SceneObject* group)
                               { return std::ranges::any_of(group->Children(), isCovering); });
}

// ---- Buttons

void GameOverlayHudMenu::OnClickSettingsButton()
{
    ShowSettingsWidow();
}
void GameOverlayHudMenu::OnClickCompendiumButton()
{
    ShowCompendiumMenu(false);
}
void GameOverlayHudMenu::OnClickPantryButton()
{
    ShowPantryWindow();
}
void GameOverlayHudMenu::OnClickExpeditionButton()
{
    ShowExpeditionMenu();
}
void GameOverlayHudMenu::OnClickHomeButton()
{
    ShowBoatStorageMenu();
}
void GameOverlayHudMenu::OnClickDailyLogInButton()
{
    ShowDailyLogInWindow();
}
void GameOverlayHudMenu::OnClickEventsButton()
{
    ShowTimedEventWindow();
}
void GameOverlayHudMenu::OnClickOrdersButton()
{
    ShowOrderListWindow();
}
void GameOverlayHudMenu::OnClickShopButton()
{
    // With the market closed a tap here does nothing; the add buttons show a tip in that case.
    if (MarketManager::IsOpen())
        ShowShopWindow();
}
void GameOverlayHudMenu::OnClickDesignButton()
{
    ::SoundManager::Play(&::SoundManager::MenuTap);
    ShowDesignWindow();
}
void GameOverlayHudMenu::OnClickSpeedBoostButton()
{
    ShowSpeedBoostWindow();
}
void GameOverlayHudMenu::OnClickTrophiesButton()
{
    // The collection opens as usual and is then turned to the ribbons, provided that a menu came
    // back.
    if (CompendiumMenu* collection = CompendiumMenu::Open(false))
        collection->RenderRibbons();
}
void GameOverlayHudMenu::OnClickQuestsButton()
{
    // A completed quest is handed to the window if there is one; null leaves the choice to the
    // window.
    const auto completed = AppInterface::QuestManager->ViewModel()->FirstCompletedQuest();
    ShowQuestWindow(completed ? completed->Quest() : nullptr);
}
void GameOverlayHudMenu::OnClickCollectQuestButton()
{
    // The field is cleared before Collect() runs, so a second tap can't collect the same quest
    // again. UpdateQuests looks for the next one in the following frame.
    if (Quests::Quest* quest = std::exchange(_collectableQuest, nullptr))
        quest->Collect();
    Show(collectQuestObject, false);
}
void GameOverlayHudMenu::OnClickCollectRecipeButton()
{
    ShowRecipeUnlockWindow();
}

void GameOverlayHudMenu::OnClickEnergyAddButton()
{
    OpenMarketAt(MarketTab::Energy);
}
void GameOverlayHudMenu::OnClickGoldAddButton()
{
    OpenMarketAt(MarketTab::Coins);
}
void GameOverlayHudMenu::OnClickGemsAddButton()
{
    OpenMarketAt(MarketTab::Gems);
}

void GameOverlayHudMenu::OpenMarketAt(MarketTab tab)
{
    // While the market is closed the player gets the tip as a fading label, or nothing if no tip
    // is set.
    if (MarketManager::IsOpen())
        MarketWindow::OpenAt(tab);
    else if (!marketLockedTip.empty())
        AppInterface::UIManager->SpawnFadingAlertLabel(StringExtensions::GetLocalizedString(marketLockedTip));
}
