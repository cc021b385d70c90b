#pragma once

#include "engine/ui/UiRect.h"
#include "progression/economy/EnergyReadout.h"
#include "ui/menus/DefaultMenu.h"
#include "ui/widgets/FadingPopup.h"
#include "ui/widgets/NumberReadoutScript.h"

class Image;
class Label;
class QuestView;
class UiCanvas;
enum class MarketTab;

namespace Quests
{
class Quest;
}

/// What stays on the screen over a level: what the player has, and the ways into all other windows. Flying rewards land
/// on its parts.
class GameOverlayHudMenu : public DefaultMenu
{
public:
    Ref<UiCanvas> canvas;

    Ref<NumberReadoutScript> GoldInfo, GemsInfo;
    Ref<SceneObject> PlayerExpReadout;
    Ref<::EnergyReadout> EnergyReadout;
    Ref<FadingPopup> storagePopup; // "in the pantry"

    Ref<SceneObject> eventButton, settingsButton, compendiumButton, pantryButton, homeButton, homeButtonHighlight,
        expeditionButton, questButton;
    Ref<SceneObject> collectQuestObject, collectRecipeObject;
    Ref<Label> collectableQuestNameText;
    Ref<UiGroup> designButton;
    Ref<Image> trophyButton;                   // on the button or on a part of it
    std::vector<Ref<SceneObject>> trophyViews; // one for each number of completed trophy chains
    Ref<QuestView> activeQuestView;
    Ref<SceneObject> itemInfoPanel;
    std::string marketLockedTip; // a text key

    void OnClickSettingsButton();
    void OnClickCompendiumButton();
    void OnClickPantryButton();
    void OnClickExpeditionButton();
    void OnClickHomeButton();
    void OnClickDailyLogInButton();
    void OnClickEventsButton();
    void OnClickOrdersButton();
    void OnClickShopButton();
    void OnClickDesignButton();
    void OnClickSpeedBoostButton();
    void OnClickTrophiesButton();
    void OnClickQuestsButton();
    void OnClickCollectQuestButton();
    void OnClickCollectRecipeButton();
    void OnClickCollectButton() {}
    void OnClickEnergyAddButton();
    void OnClickGoldAddButton();
    void OnClickGemsAddButton();

    void MenuAddedToMenuManager(::MenuManager& stack) override;
    bool IsOverlay() const override { return true; }
    /// With no window open the key lets go of what is chosen, as a tap on the ground does.
    bool HandleAndroidBackNavigation() override;
    void UpdateTrophyButton();
    /// Whether a piece of it lies above these pixels.
    bool Covers(const UiRect::Area& area) const;
    /// None hides the card.
    void QuestManager_ActiveQuestChanged(Quests::Quest* quest);

    DESCRIBE(GameOverlayHudMenu, (DefaultMenu),
             (GoldInfo, GemsInfo, PlayerExpReadout, EnergyReadout, storagePopup, eventButton, settingsButton,
              compendiumButton, pantryButton, homeButton, homeButtonHighlight, expeditionButton, questButton,
              collectQuestObject, collectRecipeObject, collectableQuestNameText, designButton, trophyButton,
              trophyViews, activeQuestView, itemInfoPanel, marketLockedTip, OnClickSettingsButton,
              OnClickCompendiumButton, OnClickPantryButton, OnClickExpeditionButton, OnClickHomeButton,
              OnClickDailyLogInButton, OnClickEventsButton, OnClickOrdersButton, OnClickShopButton, OnClickDesignButton,
              OnClickSpeedBoostButton, OnClickTrophiesButton, OnClickQuestsButton, OnClickCollectQuestButton,
              OnClickCollectRecipeButton, OnClickCollectButton, OnClickEnergyAddButton, OnClickGoldAddButton,
              OnClickGemsAddButton))

private:
    void OnEnabled() override;
    void OnStart() override;
    void OnDisabled() override;
    void OnFrame() override;

    void UpdateTravelButtons();
    void UpdateQuests();
    Routine FollowQuests();
    void ChooseActiveQuest();
    void UpdateDesignButton();
    void UpdateCurrencies();
    void OpenMarketAt(MarketTab tab);

    Ref<Quests::Quest> _collectableQuest;
};

/// The one on the screen; none until the game has started.
GameOverlayHudMenu* ActiveGameOverlayHudMenu();
