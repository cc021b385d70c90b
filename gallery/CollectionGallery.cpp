#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/content/Content.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "progression/pets/PetViewModel.h"
#include "progression/reputation/Reputation.h"
#include "ui/menus/UIManager.h"

namespace
{
BaseItemScript& Collectable(const char* name)
{
    return *ItemFactory::GetPrefabBaseItemByName(name);
}

void AdoptACat(int food)
{
    AppInterface::PetManager->AddPet(*Collectable("Cat").Find<PetParams>());
    AppInterface::PetManager->DEBUG_FeedPets(food);
    AppInterface::StoredItemManager->AddItemID(Collectable("Milk").uniqueId, 3);
}

ObjectRef TheCat()
{
    return ObjectRef(AppInterface::PetManager->Pets().front());
}

void WinTheFirstTrophy(DrivenGame&)
{
    for (const char* name : {"Ribbon", "RibbonMedal", "RibbonTrophy", "RibbonRosette"})
        AppInterface::CompendiumManager->GainedItem(Collectable(name).uniqueId);
}
}

[[maybe_unused]] static const bool collectionWindows = Gallery::Add({
    {"DailyChest", [](DrivenGame&) { AppInterface::UIManager->ShowDailyLogInWindow(); },
     [](DrivenGame&)
     {
         DailyLogInManager& daily = *AppInterface::DailyLogInManager;
         daily.collectedDays = 2;
         daily.secondsSinceCollection = daily.maxSecondsSinceCollection;
     }},
    {"PetFeeding", [](DrivenGame&) { AppInterface::UIManager->ShowPetFeedingWindow(TheCat()); },
     [](DrivenGame&) { AdoptACat(6); }},
    {"PetGrownUp", [](DrivenGame&) { AppInterface::UIManager->ShowPetFeedingWindow(TheCat()); },
     [](DrivenGame&) { AdoptACat(50); }},
    {"PetLevelUp", [](DrivenGame&) { AppInterface::UIManager->ShowPetLevelUpWindow(TheCat()); },
     [](DrivenGame&) { AdoptACat(10); }},
    {"Reputation",
     [](DrivenGame&)
     {
         auto& cove = Content::Asset<Reputation>("Reputations/FriendOfTheCove");
         cove.SetMutableValue(cove.MutableValue() + 25);
     }},
    {"TrophyWon", [](DrivenGame&) { AppInterface::UIManager->ShowTrophyUnlockedMenu(); }, WinTheFirstTrophy},
    {"TrophyChain", [](DrivenGame&) { AppInterface::UIManager->ShowTrophyMergeChainMenu(); }, WinTheFirstTrophy},
});
