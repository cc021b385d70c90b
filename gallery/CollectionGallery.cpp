#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/content/Content.h"
#include "engine/scene/SceneSearch.h"
#include "frame/AppInterface.h"
#include "items/info/InteractionCostUI.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "progression/ProgressionWindows.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/compendium/CompendiumMenu.h"
#include "progression/pets/PetInstance.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "progression/pets/PetViewModel.h"
#include "progression/reputation/Reputation.h"
#include "ui/widgets/TabbedView.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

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

void LetThePetsOut(DrivenGame& game)
{
    float x = 19;
    for (const char* name : {"Cat", "Dog", "Rabbit", "Duck", "Hedgehog", "Owl"})
        AppInterface::PetManager->AddPet(*Collectable(name).Find<PetParams>(), glm::vec3(x++, 0, 24));
    game.Wait(3);
    GameLevel::Current->SetSelectedPet(GameLevel::Current->FindBelow<PetInstance>());
}

void DiscoverALittle(DrivenGame&)
{
    for (const char* name : {"TomatoSprout", "Tomato", "Wheat", "Flour", "Egg"})
        AppInterface::CompendiumManager->GainedItem(Collectable(name).uniqueId);
    AppInterface::CompendiumManager->DEBUG_ClaimAllUnlockedRewards();
    for (const char* name : {"Skillet", "TomatoBasket"})
        GameLevel::Current->Ground->AddItem(Collectable(name).uniqueId);
}

void OpenTheRecipes(DrivenGame& game)
{
    CompendiumMenu& window = *CompendiumMenu::Open(false);
    game.Wait(0.1f);
    window.itemCraftingTabView->SetCurrentTab(CompendiumMenu::RecipesTab);
}

void OpenTheSkillet(DrivenGame&)
{
    const auto skillets = GameLevel::Current->Ground->GetItemsWithId(Collectable("Skillet").uniqueId);
    CompendiumMenu::Open(false)->RenderAppliance(*skillets.at(0)->Find<ApplianceScript>());
}

void AskForATitle(DrivenGame&)
{
    auto& cove = Content::Asset<Reputation>("Reputations/FriendOfTheCove");
    for (InteractionCostUI* price : Scene::FindAll<InteractionCostUI>())
        price->SetReputationRequirements({{&cove, cove.reputationTitles[1]}});
}

void WinTheFirstTrophy(DrivenGame&)
{
    for (const char* name : {"Ribbon", "RibbonMedal", "RibbonTrophy"})
        AppInterface::CompendiumManager->GainedItem(Collectable(name).uniqueId);
    AppInterface::CompendiumManager->DEBUG_ClaimAllUnlockedRewards();
    AppInterface::CompendiumManager->GainedItem(Collectable("RibbonRosette").uniqueId);
}
}

[[maybe_unused]] static const bool collectionWindows = Gallery::Add({
    {"Collection", [](DrivenGame&) { CompendiumMenu::Open(false); }, DiscoverALittle},
    {"CollectionAppliances", OpenTheRecipes, DiscoverALittle},
    {"CollectionRecipes", OpenTheSkillet, DiscoverALittle},
    {"CollectionItem", [](DrivenGame&) { CompendiumMenu::Open(false)->RenderItem(Collectable("Tomato")); }},
    {"CollectionRibbons", [](DrivenGame&) { CompendiumMenu::Open(false)->RenderRibbons(); }, WinTheFirstTrophy},
    {"DailyChest", [](DrivenGame&) { ShowDailyLogInWindow(); },
     [](DrivenGame&)
     {
         DailyLogInManager& daily = *AppInterface::DailyLogInManager;
         daily.CollectDayReward();
         daily.CollectDayReward();
         daily.Fill();
     }},
    {"PetsInTown", [](DrivenGame&) {}, LetThePetsOut},
    {"PetFeeding", [](DrivenGame&) { ShowPetFeedingWindow(TheCat()); }, [](DrivenGame&) { AdoptACat(6); }},
    {"PetGrownUp", [](DrivenGame&) { ShowPetFeedingWindow(TheCat()); }, [](DrivenGame&) { AdoptACat(50); }},
    {"PetLevelUp", [](DrivenGame&) { ShowPetLevelUpWindow(TheCat()); }, [](DrivenGame&) { AdoptACat(10); }},
    {"Reputation",
     [](DrivenGame&)
     {
         auto& cove = Content::Asset<Reputation>("Reputations/FriendOfTheCove");
         cove.SetMutableValue(cove.MutableValue() + 25);
     }},
    {"ReputationAskedFor", [](DrivenGame& game) { game.Play("look HerbGarden"); }, AskForATitle},
    {"TrophyWon", [](DrivenGame&) { ShowTrophyUnlockedMenu(); }, WinTheFirstTrophy},
    {"TrophyChain", [](DrivenGame&) { ShowTrophyMergeChainMenu(); }, WinTheFirstTrophy},
});
