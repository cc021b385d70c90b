#include "Gallery.h"
#include "app/DrivenGame.h"
#include "frame/AppInterface.h"
#include "hud/HudWindows.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/travel/ExpeditionMenu.h"
#include "world/travel/TravelWindows.h"

[[maybe_unused]] static const bool frameWindows = Gallery::Add({
    {"Hud", [](DrivenGame&) {}},
    {"Terms", [](DrivenGame&) { AppInterface::UIManager->ShowTermsOfServiceMenu(); }},
    {"FirstLoadingScreen",
     [](DrivenGame&)
     {
         AppInterface::UIManager->ShowInitialLoadingScreen();
         AppInterface::UIManager->UpdateLoadingScreen("Loading other goodies...");
     }},
    {"SceneEntering", [](DrivenGame&) { AppInterface::UIManager->ShowSceneEnteringWindow({}); }},
    {"LevelLoadingScreen",
     [](DrivenGame&)
     {
         AppInterface::UIManager->ShowLevelLoadingScreen();
         AppInterface::UIManager->UpdateLoadingScreen("Traveling to area VROOM!!!...", [] { return 0.6f; });
     }},
    {"Settings", [](DrivenGame&) { ShowSettingsWidow(); }},
    {"Licenses", [](DrivenGame&) { AppInterface::UIManager->ShowLicensesMenu(); }},
    {"Travel", [](DrivenGame&) { ShowExpeditionMenu(); }},
    {"NewRoad",
     [](DrivenGame&) { dynamic_cast<ExpeditionMenu&>(*ShowExpeditionMenu()).ShowLevelUnlocked("Expedition1"); }},
    {"Question", [](DrivenGame& game) { game.Play("tap TomatoSprout\nwait 0.4\ntap Remove"); }},
    {"Celebration",
     [](DrivenGame&)
     {
         ShowCelebrationMenu("Level Up!", {}, 2, 30, 2, 50, 0, {ItemFactory::GetPrefabBaseItemByName("Tomato")}, {1})
             ->ShowSubtitle(StringExtensions::GetLocalizedString("Land that you can open now: {0}",
                                                                 "Mill pond, Mill meadow, Chicken run, Quarry") +
                            "\n" +
                            StringExtensions::GetLocalizedString("Recipes that you can learn now: {0}", "Omelette"));
     }},
});
