// What belongs together happens in one frame, or is noted as owed in it: whenever the game is killed, the player has
// paid once and got it once. Whoever adds something that pays or gives adds a row.

#include "app/KilledAfterPress.h"
#include "engine/scene/Message.h"
#include "engine/scene/ObjectUniqueName.h"
#include "engine/scene/SceneSearch.h"
#include "frame/time/GameTime.h"
#include "items/ItemWindows.h"
#include "items/design/DesignWindow.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/daily/DailyOrderScript.h"
#include "kitchen/customers/idle/IdleCustomerInstance.h"
#include "kitchen/customers/idle/IdleCustomerManager.h"
#include "kitchen/customers/idle/IdleCustomerViewModel.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/ProgressionWindows.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/gacha/GachaManager.h"
#include "progression/pets/PetInstance.h"
#include "progression/pets/PetParams.h"
#include "progression/pets/PetViewModel.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "world/CameraManager.h"
#include "world/land/TapToClear.h"

namespace
{
class PaidOnce : public KilledAfterPress
{
protected:
    PaidOnce()
    {
        Found();
        AppInterface::MarketManager->Unlock();
        AppInterface::CurrencyManager->DebugAddGold(10'000);
        AppInterface::CurrencyManager->DebugAddGems(1000);
    }

    static BaseItemScript& Place(const std::string& name, glm::ivec2 cell = {23, 22})
    {
        return *GameLevel::Current->Ground->AddItem(Kind(name).uniqueId, cell);
    }
    template<class T>
    static T& InTown(const std::string& name)
    {
        return *GameLevel::Current->Ground->GetItemsWithId(Kind(name).uniqueId, false).front()->Find<T>();
    }
    static void Stock(const std::string& name, int count = 1)
    {
        AppInterface::StoredItemManager->AddItemID(Kind(name).uniqueId, count);
    }
    void LiftTheFog()
    {
        for (TapToClear* cloud : Scene::FindAll<TapToClear>())
            cloud->DestroySelf();
        game->Wait(3);
    }
    /// Somebody who walks about is in the middle of the picture for a moment.
    void LookAt(const Component& somebody)
    {
        CameraManager::instance->MoveCameraToLocation(somebody.Object().Position());
        game->Wait(0.05f);
    }

    static std::string Tap(const std::string& name) { return fmt::format("look {0}\nwait 1\ntap {0}", name); }
    std::function<void()> MarketAt(MarketTab tab)
    {
        return [=, this]
        {
            MarketWindow::OpenAt(tab);
            game->Wait(1);
        };
    }
    std::function<void()> DrawOf(const char* banner)
    {
        return [=, this]
        {
            ShowGachaWindow(ObjectRef(AppInterface::GachaManager->ViewModel.Find(banner)));
            game->Wait(1);
        };
    }
    static std::function<void()> Stocked(const char* name, int count)
    {
        return [=] { Stock(name, count); };
    }
    static void Nothing() {}
};
}

TEST_F(PaidOnce, InTheShops)
{
    const auto boost = [&]
    {
        TellBelow(*ObjectUniqueName::GetObject("SpeedBoostButton"), "Unhide");
        game->Wait(1);
    };
    ExpectTheSame({
        {"a battery for coins", MarketAt(MarketTab::Energy), "tap BuyBatteryPack"},
        {"the daily gift", MarketAt(MarketTab::Energy), "tap BuyDailyEnergy"},
        {"a video's prize", MarketAt(MarketTab::Energy), "tap BuyVideoEnergy\nwait 6"},
        {"coins for gems", MarketAt(MarketTab::Coins), "tap BuySomeCoins\nwait 1\ntap Yes"},
        {"the practice shop's gems", MarketAt(MarketTab::Gems), "tap BuySomeGems\nwait 1\ntap Yes"},
        {"a speed boost", boost, "tap \"Practice $4.99\"\nwait 1\ntap Yes"},
        {"a shelf", Stocked("Tomato", 1), "tap Pantry\nwait 1\ntap \"One more shelf\""},
        {"a basket", DrawOf("banner_ingredients_gems"), "tap Action/Free"},
        {"ten baskets", DrawOf("banner_ingredients_gems"), "tap Multi/Card/Shown/Action/Buy"},
        {"a pet", DrawOf("banner_pets_gold"), "tap Action/Buy"},
        {"fog for coins", Nothing, Tap("MarketCorner") + "\nwait 1\ntap Buttons/Pay"},
    });
}

TEST_F(PaidOnce, OnTheBoard)
{
    LiftTheFog();
    const auto designWithoutPots = []
    {
        for (BaseItemScript* pot : GameLevel::Current->Ground->GetItemsWithId(Kind("FlowerPot").uniqueId))
            pot->DestroySelf(false, false);
        ShowDesignWindow();
    };
    const auto sprouts = []
    {
        PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
        player.GainExp(player.ExpToNextLevel() - 1);
        for (const int x : {22, 23, 25})
            Place("TomatoSprout", {x, 22});
    };
    const auto greenhouse = [&]
    {
        Place("Greenhouse");
        game->Skip(TimeSpan::FromMinutes(2));
    };
    const std::string bonus = Tap("MergeBonuses/MergeBonus/Body/Item");
    ExpectTheSame({
        {"a harvest", greenhouse, Tap("Greenhouse")},
        {"a chest", [] { Place("WoodenChest"); }, Tap("WoodenChest")},
        {"what the wreck held", [] { Place("Cargo"); }, Tap("Cargo")},
        {"an item stored", [] { Place("Tomato"); }, Tap("Tomato")},
        {"a merge that brings a level", sprouts, "look TomatoSprout\nwait 1\ndrag TomatoSprout#3 TomatoSprout#2"},
        {"work for the cook", [] { Place("Seaweed"); }, Tap("Seaweed") + "\nwait 1\ntap Seaweed", Tap("Seaweed")},
        {"a bonus for gems", [] { GameLevel::Current->MergeBonusManager->SpawnMergeBonusItem(Place("Door")); },
         bonus + "\nwait 1\ntap Pay"},
        {"the bonus", Nothing, bonus},
        {"a decoration", designWithoutPots,
         "wait 1\n" + Tap("Slot17_24") + "\nwait 1\ntap OffersTab\nwait 0.3\ntap BuyFlowerPotPack"},
        {"the daily chest", [] { AppInterface::DailyLogInManager->Fill(); }, Tap("DailyChest/Stand")},
        {"a find for the collection", Nothing, "tap Collection\nwait 1\ntap 450 270"},
    });
}

TEST_F(PaidOnce, AtTheStoveAndTheBuilders)
{
    LiftTheFog();
    Place("Skillet");
    const auto omelette = [&]
    {
        Stock("Egg", 2);
        Stock("Cheese");
        auto& skillet = InTown<ApplianceScript>("Skillet");
        const auto recipe = skillet.GetRecipeInfo(Kind("Omelette"));
        AppInterface::RecipeUnlockManager->UnlockRecipe(*recipe);
        skillet.TryToCraft(*recipe);
        game->Wait(6);
    };
    ExpectTheSame({
        {"a better stove", Stocked("Egg", 5), Tap("Skillet") + "\nwait 1\ntap \"Make it better\""},
        {"a dish begun", Stocked("Tomato", 2), Tap("Skillet") + "\nwait 1\ntap TomatoSoupCard/Cook"},
        {"a dish taken", Nothing, Tap("Skillet")},
        {"a dish for gems", omelette, Tap("Skillet") + "\nwait 1\ntap Pay"},
        {"a repair for coins", Nothing, Tap("BrokenWell")},
        {"a repair for wheat", Stocked("Wheat", 3), Tap("BrokenFence")},
        {"Marn's repair of the stall", Stocked("TomatoSoup", 1), Tap("BrokenStall")},
        {"Marn's repair of the oven", Stocked("Pancakes", 2), Tap("BrokenOven")},
        {"the oven", Nothing, Tap("BrokenOven")},
        {"Marn's repair of the truck", Stocked("Pizza", 2), Tap("BrokenTruck")},
        {"the truck", Nothing, Tap("BrokenTruck")},
    });
}

TEST_F(PaidOnce, WithPeopleAndPets)
{
    LiftTheFog();
    Place("Stall", {24, 24});
    Place("Fisher", {22, 18});
    const auto ordersBut = [](int left)
    {
        return [=]
        {
            auto& stall = InTown<DailyOrderScript>("Stall");
            const auto orders = stall.CurrentOrders();
            for (std::size_t i = 0; i < orders.size(); ++i)
                if (int(i) < left)
                    AppInterface::StoredItemManager->AddItemID(orders[i].itemUniqueId, orders[i].requiredQuantity);
                else if (!orders[i].isComplete)
                    stall.CompleteOrder(i);
        };
    };
    const auto tip = [&]
    {
        game->Skip(TimeSpan::FromHours(24));
        game->Wait(30);
        Gallery::CloseWindows(*game);
        for (const auto* guest : Scene::FindAll<IdleCustomers::IdleCustomerInstance>())
            if (const auto* model =
                    AppInterface::IdleCustomerManager->GetCustomerViewModel(guest->CustomerInstanceID());
                model && model->HasDropsAvailable())
                return LookAt(*guest);
    };
    const auto cat = [&]
    {
        AppInterface::PetManager->AddPet(*Kind("Cat").Find<PetParams>());
        game->Wait(1);
        LookAt(*Scene::FindFirst<PetInstance>());
    };
    const auto feeding = [&]
    {
        const auto pet = AppInterface::PetManager->Pets().front();
        for (const PetFoodInfo& food : pet->FoodInfos())
            Stock(food.FoodItem->Name());
        ShowPetFeedingWindow(ObjectRef(pet));
    };
    const auto bell = [&]
    {
        AppInterface::QuestManager->SpawnQuest("ABellInTheSnow")->SkipToStep(99);
        Rest();
    };
    const auto pot = [&]
    {
        AppInterface::QuestManager->SpawnQuest("NothingIsWaste");
        game->Wait(4);
    };
    const std::string middle = "tap 640 345";
    ExpectTheSame({
        {"a guest's meal", Stocked("TomatoSoup", 3), Tap("CustomerGranny")},
        {"a trade", Stocked("Fries", 3), Tap("Fisher")},
        {"a daily order", ordersBut(2), Tap("Stall") + "\nwait 1\ntap Deliver"},
        {"the last one", ordersBut(1), Tap("Stall") + "\nwait 1\ntap Deliver"},
        {"a stroller's tip", tip, middle},
        {"a pet's gift", cat, middle},
        {"a pet's food", feeding, "wait 1\ntap Give"},
        {"a quest's reward", bell, "tap Quests\nwait 1\ntap Claim"},
        {"a gift of the story", pot, "tap 640 360\nwait 2\ntap 640 360\nwait 2\ntap 640 360"},
    });
}

TEST_F(PaidOnce, InContests)
{
    const auto& events = AppInterface::TimedEventManager;
    const auto& contest = AppInterface::CreativeCookingManager;
    const auto event = [&](const std::string& name, int points)
    {
        return [=, this]
        {
            events->Unlock();
            do
                game->Skip(events->CurrentEventEndTime() - GameTime::Now());
            while (events->CurrentEvent()->Name() != name);
            Rest();
            events->AddPoints(points, nullptr, {}, TimedEvent::EventType::Debug);
        };
    };
    const auto endedEvent = [&]
    {
        event("RushHour", 5000)();
        game->Skip(events->CurrentEventInactiveTime() - GameTime::Now());
    };
    const auto competition = [&]
    {
        contest->SetIsUnlocked(true);
        contest->TryShowMainInfoPopup();
        Rest();
        contest->DEBUG_AddPoints(450);
        ShowCreativeCookingWindow();
    };
    const std::string aFortnight = fmt::format("skip {}", 14 * 24 * 3600);
    ExpectTheSame({
        {"a prize", event("MergeMania", 10), "tap Offers/Events\nwait 1\ntap Claim"},
        {"the pass", Nothing, "tap Offers/Events\nwait 1\ntap Offer/Buy\nwait 1\ntap Pay"},
        {"the prizes nobody came for", Nothing, aFortnight},
        {"a place", endedEvent, "tap Offers/Events\nwait 1\ntap LeaderboardTab\nwait 1\ntap \"Claim your prize\""},
        {"a prize of the competition", competition, "wait 1\ntap Claim"},
        {"those nobody came for", Nothing, aFortnight},
    });
}

TEST_F(PaidOnce, OnJourneys)
{
    const std::string toTheCove = "tap Travel\nwait 1\ntap Sea/CrabCove", home = "tap Travel\nwait 1\ntap Sea/Home";
    game->Play("wait 2\n" + toTheCove + "\nwait 6\n" + home + "\nwait 1\ntap Leave\nwait 6");
    const auto load = []
    {
        for (const char* found : {"Twig", "Twig", "Twig", "Twig", "Twig", "Hen"})
            GameLevel::Current->Ground->AddItem(Kind(found).uniqueId);
    };
    ExpectTheSame({
        {"the way there", Nothing, toTheCove + "\nwait 5", toTheCove},
        {"the way home", load, home + "\nwait 1\ntap TakeAll\nwait 5", home},
    });
}
