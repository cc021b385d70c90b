#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/scene/SceneSearch.h"
#include "frame/AppInterface.h"
#include "items/kinds/Repairable.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/customers/daily/DailyOrderScript.h"
#include "kitchen/workers/trucks/TruckUnlockSequence.h"
#include "progression/economy/PlayerLevelManager.h"
#include "world/FirstPlaced.h"
#include "world/land/TapToClear.h"

namespace
{
template<class T>
T& InTown(const std::string& kind)
{
    return *Ref<T>(FirstPlaced<T>(*ItemFactory::GetPrefabBaseItemByName(kind), false));
}

/// No fog, a skillet and something to cook with.
void OpenTheStreet(DrivenGame& game)
{
    for (TapToClear* cloud : Scene::FindAll<TapToClear>())
        cloud->DestroySelf();
    GameLevel::Current->Ground->AddItem(ItemFactory::GetPrefabBaseItemByName("Skillet")->uniqueId, glm::ivec2(23, 23));
    AppInterface::StoredItemManager->AddItemID(ItemFactory::GetPrefabBaseItemByName("Tomato")->uniqueId, 3);
    game.Wait(3);
}

void RepairEverything(DrivenGame& game)
{
    OpenTheStreet(game);
    InTown<Repairable>("BrokenStall").BeginRepair();
    Repairable& truck = InTown<Repairable>("BrokenTruck");
    truck.repairTimeHMS = {};
    truck.BeginRepair();
    for (int second = 0; second < 5; ++second) // one piece of good news follows the other
        Gallery::CloseWindows(game);
}
}

[[maybe_unused]] static const bool customerWindows = Gallery::Add({
    {"OrderList", [](DrivenGame&) { ShowOrderListWindow(); }, RepairEverything},
    {"CustomerOrder", [](DrivenGame& game) { game.Play("tap RequestButton/Order"); }, OpenTheStreet},
    {"DailyOrders", [](DrivenGame&) { InTown<DailyOrderScript>("Stall").DidTapItemUi(); },
     [](DrivenGame& game)
     {
         RepairEverything(game);
         InTown<DailyOrderScript>("Stall").ResetOrders();
         InTown<DailyOrderScript>("Stall").CompleteOrder(1);
     }},
    {"Builder", [](DrivenGame&) { ShowForemanMenu(); }, OpenTheStreet},
    {"BuilderWithoutWork", [](DrivenGame&) { ShowForemanMenu(); }},
    {"TruckCelebration",
     [](DrivenGame& game)
     {
         GameLevel::Current->truckUnlockSequence->Play();
         game.Wait(2);
     },
     [](DrivenGame& game)
     {
         AppInterface::PlayerLevelManager->GainExp(5000); // so that no new level comes in between
         for (const char* known : {"Corn", "Tomato", "Crab", "Butter"})
             AppInterface::StoredItemManager->AddItemID(ItemFactory::GetPrefabBaseItemByName(known)->uniqueId, 1);
         game.Wait(20);
         RepairEverything(game);
     }},
});
