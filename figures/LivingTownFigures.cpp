/*
 * Fills the town with cooks, customers, pets, quests and an event, and measures its frames with
 * and without drawing. The constructor builds on the finished FullTown, starts everything, closes
 * the windows this brings up, and then checks that the town is really busy before a figure may use
 * it. Each figure builds its own town, which lives until its frames have been timed.
 */
#include "Figures.h"
#include "FullTown.h"
#include "Gallery.h"
#include "frame/AppInterface.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/idle/IdleCustomerArea.h"
#include "kitchen/customers/idle/IdleCustomerInstance.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/pets/PetManager.h"
#include "progression/pets/PetParams.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "ui/menus/UIManager.h"

namespace
{
/// The full town at its busiest: six appliances cook, ten customers and six pets stroll, three quests and an event run.
class LivingTown : public FullTown
{
public:
    LivingTown()
    {
        Game().Play("size 1920 1080");
        AppInterface::CompendiumManager->GainedItem(Kind("Stall").uniqueId);
        auto& floor = *Scene::FindFirst<IdleCustomers::IdleCustomerArea>();
        floor.maxCustomers = 10;
        // A short delay, so that all ten customers can arrive during the few seconds of waiting
        // below.
        floor.spawnDelay = 0.2f;
        for (const char* pet : {"Cat", "Dog", "Rabbit", "Duck", "Hedgehog", "Owl"})
            AppInterface::PetManager->AddPet(*Kind(pet).Find<PetParams>());
        for (const char* quest : {"GreenFingers", "HensAndWheat", "OpenTheStall"})
            AppInterface::QuestManager->SpawnQuest(quest)->SkipToStep(1); // past what is said at its start
        AppInterface::TimedEventManager->Unlock();
        // Six cells in a row, from x = 19 to x = 24, get a skillet each.
        for (int x = 19; x < 25; ++x)
            Cook({x, 17});

        for (int second = 0; second < 8; ++second) // until every scene and every greeting is over
            Gallery::CloseWindows(Game());
        // A town in which a window is open, the event is missing, or too few quests or customers
        // are present would give a better time that means nothing, so the measurement fails
        // instead.
        if (AppInterface::UIManager->AnyNonOverlayWindowOpen() ||
            !AppInterface::TimedEventManager->CurrentEventIsActive() ||
            AppInterface::QuestManager->CurrentQuests().size() < 3 ||
            Scene::FindAll<IdleCustomers::IdleCustomerInstance>().size() < 10)
            throw std::logic_error("The town has not come to life.");
        Game().Play("look FoodTruck\nwait 1"); // between those who stroll and those who cook
    }

private:
    // Gives the prefab that the factory keeps under this name, not an item in the town: its id
    // serves to add items, its components as parameters. It is dereferenced at once, so the name
    // must exist.
    static BaseItemScript& Kind(const std::string& name) { return *ItemFactory::GetPrefabBaseItemByName(name); }

    // Puts a skillet on the cell and starts a recipe in it. The order matters: the cell is freed,
    // then the skillet is placed, then the ingredients are stored, and the crafting comes last
    // because it needs them.
    static void Cook(glm::ivec2 cell)
    {
        // The town is nearly full, so something probably stands here already.
        if (BaseItemScript* inTheWay = Ground().GetItemInPosition(cell))
            Ground().RemoveItem(*inTheWay);
        auto& skillet = *Ground().AddItem(Kind("Skillet").uniqueId, cell)->Find<ApplianceScript>();
        const auto fries = *skillet.GetRecipeInfo(Kind("Fries")); // they take long enough
        // Stores exactly the quantities that one portion takes, so cooking doesn't depend on what
        // the town had in store.
        for (const auto& [item, count] : RecipeInfoExt::IngredientQuantities(fries))
            AppInterface::StoredItemManager->AddItemID(item->uniqueId, count);
        skillet.TryToCraft(fries);
    }
};

const Figure livingLogic("living_town_logic_ms",
                         []
                         {
                             const LivingTown town;
                             // Differs from living_town_frame_ms just in StepUnseen, so the two
                             // can be compared to see what the rest of a frame costs.
                             return TimeOfFrame([] { Engine::StepUnseen(0.016f); });
                         });

const Figure livingFrame("living_town_frame_ms",
                         []
                         {
                             const LivingTown town;
                             return TimeOfFrame([] { Engine::Step(0.016f); });
                         });
}
