// Whether a player can get at what lies on the shipped boards.

#include "app/KeptTown.h"
#include "engine/Engine.h"
#include "engine/draw/canvas/Canvas.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneSearch.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Camera.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Repairable.h"
#include "kitchen/customers/CustomerSpawnerScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/customers/idle/IdleCustomerInstance.h"
#include "store/ads/FlyerScript.h"
#include "store/market/MarketManager.h"
#include "world/CameraManager.h"
#include "world/land/TapToClear.h"
#include "world/land/UnlockArea.h"
#include "world/travel/SceneTransitionManager.h"

#include <numeric>

namespace
{
class WithinReach : public KeptTown
{
protected:
    static GroundManager& Ground() { return *GameLevel::Current->Ground; }

    /// As it is once the story is over: no fog, all repaired, every guest there, and nothing else in the way.
    void FinishTheTown()
    {
        // Clouds go first, and the wait lets the board settle before its items are gathered.
        for (TapToClear* cloud : Scene::FindAll<TapToClear>())
            cloud->DestroySelf();
        game->Wait(3);
        for (BaseItemScript* item : Ground().GetAllItems())
        {
            const auto* broken = item->Find<Repairable>();
            const glm::ivec2 cell = item->GetGridPoint();
            // The cell and the repaired kind are read before the item is removed. An id of 0 means
            // that nothing takes its place, so something broken with no repaired form simply
            // disappears.
            const int repaired = broken && broken->repairedItem ? broken->repairedItem->uniqueId : 0;
            if (item->isDraggable || item->Find<Consumable>() || broken)
                Ground().RemoveItem(*item);
            if (repaired)
                Ground().AddItem(repaired, cell);
        }
        game->Wait(8);
    }

    /// In the middle of the screen, at the zoom that the game gives.
    static void LookAt(const BaseItemScript& item)
    {
        CameraManager::instance->MoveCameraToLocation(item.GetPosition());
        // Steps of no length run frames after the camera has moved without letting game time pass.
        Engine::Step(0);
        Engine::Step(0);
    }

    // Columns 570 to 709 centre on 640, half the width of the 1280 by 720 window that the test
    // opens, and rows 270 to 409 include the middle row 360. Another window size needs another
    // rectangle.
    static std::vector<std::uint32_t> MiddleOfTheScreen() { return Renderer::Get().Read({570, 270, 140, 140}); }

    // Takes one picture without the item and one with it, and counts the pixels whose green
    // differs clearly. Both are taken from the same camera position, so that only the item
    // accounts for the difference. The item ends up active and the camera still looks at it.
    static int PixelsThatShow(const BaseItemScript& item)
    {
        constexpr int clearDifference = 24;
        const auto green = [](std::uint32_t pixel) { return int(pixel >> 8 & 255); };
        item.Object().SetActive(false);
        LookAt(item);
        const auto without = MiddleOfTheScreen();
        item.Object().SetActive(true);
        LookAt(item);
        // The second picture is a temporary that lives until this expression ends, which is as
        // long as its iterator is needed. Green 100 against 124 adds 0, and 100 against 125 adds
        // 1.
        return std::transform_reduce(without.begin(), without.end(), MiddleOfTheScreen().begin(), 0, std::plus(),
                                     [&](auto a, auto b) { return std::abs(green(a) - green(b)) > clearDifference; });
    }

    // Tests a point slightly above the item's origin, and accepts it only if neither the interface
    // nor a notification lies over it and the camera finds this very item. It uses the camera as
    // it stands, so the item must already be in view.
    static bool CanBeClicked(const BaseItemScript& item)
    {
        const CameraManager& camera = *CameraManager::instance;
        const glm::vec2 pixel = Camera::Main()->WorldToScreen(item.GetPosition() + glm::vec3(0, 0.3f, 0));
        return !Pointer::IsOverInterface(pixel) && !camera.NotificationAt(pixel) && camera.ItemAt(pixel) == &item;
    }

    /// Where a pebble may lie, but not half of it is seen, or a click on it finds something else.
    std::string HiddenCells()
    {
        const BaseItemScript& kind = Kind("Pebble");
        std::vector<glm::ivec2> cells;
        // Free cells are collected before the pebble is added, as it would occupy one itself. At
        // least one must be found, because the pebble starts on the first.
        for (const glm::ivec2 cell : Ground().nodeBounds)
            if (Ground().IsPositionPlacable(cell, kind.gridSize, GroundManager::NoItem, false,
                                            kind.placeableGroundTypes, kind.uniqueId))
                cells.push_back(cell);
        BaseItemScript& pebble = *Ground().AddItem(kind.uniqueId, cells.front());
        game->Wait(1);
        for (const auto* stroller : Scene::FindAll<IdleCustomers::IdleCustomerInstance>())
            stroller->Object().SetActive(false); // they soon walk on
        // The first cell sets the measure for the others: if 400 pixels show there, a cell with
        // 199 counts as hidden and one with 200 does not.
        const int whole = PixelsThatShow(pebble);
        std::string hidden;
        for (const glm::ivec2 cell : cells)
        {
            pebble.SetGridPoint(cell, true);
            // The order matters: PixelsThatShow leaves the camera on the pebble, which
            // CanBeClicked relies on.
            if (PixelsThatShow(pebble) < whole / 2 || !CanBeClicked(pebble))
                hidden += fmt::format("({}, {}) ", cell.x, cell.y);
        }
        Ground().RemoveItem(pebble);
        return hidden;
    }

    /// Where somebody waits for a dish.
    static std::vector<glm::ivec2> GuestPlaces()
    {
        std::vector<glm::ivec2> places;
        for (const BaseItemScript* item : Ground().GetAllItems())
            if (item->Find<NPCTrader>())
                places.push_back(item->GetGridPoint());
        // Sorted by x and then y, so that two lists compare equal whatever order the board returns
        // its items in. The pair supplies the ordering that glm vectors lack.
        std::ranges::sort(places, {}, [](glm::ivec2 place) { return std::pair(place.x, place.y); });
        return places;
    }

    // The level must be in the manifest, since the entry found is dereferenced. Each visit also
    // clears the board through FinishTheTown.
    void GoTo(const std::string& level)
    {
        AppInterface::SceneTransitionManager->GoToGameLevel(*SceneManifest::Instance().Find(level), false);
        game->Wait(5);
        FinishTheTown();
    }
};
}

TEST_F(WithinReach, WhatLiesOnTheBoardIsSeenAndClicked)
{
    Found();
    // The renderer must be open before HiddenCells reads pixels from it.
    Renderer::OpenWithoutWindow({1280, 720});
    EXPECT_EQ(HiddenCells(), "") << "of a new town";
    FinishTheTown();
    EXPECT_EQ(HiddenCells(), "") << "of a town without fog";
    for (const char* level : {"Expedition1", "Expedition2", "Home"}) // the trucks come along
    {
        GoTo(level);
        EXPECT_EQ(HiddenCells(), "") << level;
    }
}

// Tries two ways to block a guest's place: pebbles dropped there by dragging, and pebbles already
// lying there when a saved town is opened. Each time the guests are sent away first and must
// return to the same places.
TEST_F(WithinReach, NoPebbleKeepsAGuestAway)
{
    Found();
    for (const char* level : {"Home", "Expedition1", "Expedition2", "Home"}) // the second time the trucks have moved
    {
        SCOPED_TRACE(level);
        GoTo(level);
        const auto places = GuestPlaces();
        ASSERT_FALSE(places.empty());
        // Removes customers only; a trader that is not a customer keeps its place. The null check
        // covers places that are empty at the moment.
        const auto sendAway = [&]
        {
            for (const glm::ivec2 place : places)
                if (BaseItemScript* guest = Ground().GetItemInPosition(place);
                    guest && guest->Find<NPCTrader>()->isCustomer)
                    Ground().RemoveItem(*guest);
        };

        sendAway();
        for (const glm::ivec2 place : places)
        {
            // The pebble is added without a cell and then taken through a whole drag, so that it
            // lands by the rules for a player's drop.
            BaseItemScript& pebble = *Ground().AddItem(Kind("Pebble").uniqueId);
            pebble.OnItemDragStart();
            pebble.OnItemDrag(GridUtil::ToCenter(place));
            pebble.OnItemDragStop();
        }
        game->Wait(4);
        EXPECT_EQ(GuestPlaces(), places) << "the player has dropped something there";

        sendAway();
        // Fills the surroundings too: for a place at (10, 7) the cells run from (8, 5) to (12, 9).
        // Where the squares of two places overlap, the check for an item keeps a cell from being
        // filled twice.
        for (const glm::ivec2 place : places)
            for (const glm::ivec2 cell : CellRect{place - 2, {5, 5}})
                if (Ground().IsAreaValid(cell) && !Ground().GetItemInPosition(cell))
                    Ground().AddItem(Kind("Pebble").uniqueId, cell);
        AppInterface::PersistenceManager->DoSave();
        Open();
        // Travels only if the game has opened in another level, as GoTo also runs FinishTheTown,
        // which removes draggable items.
        if (GameLevel::Current->LevelIdentifier() != level)
            GoTo(level);
        game->Wait(4);
        EXPECT_EQ(GuestPlaces(), places) << "something lay there in an older town";
    }
}

TEST_F(WithinReach, TheVideosKiteFliesAboveNothingThatIsTapped)
{
    Found();
    AppInterface::MarketManager->Unlock();
    Open();
    game->Wait(1);
    const Ref<FlyerScript> kite = Scene::FindFirst<FlyerScript>();
    ASSERT_TRUE(kite);
    // Looks every 5 seconds until the flyer is gone and the reference turns false; the test ends
    // only if the flyer does go away.
    for (; kite; game->Wait(5))
        for (const BaseItemScript* item : Ground().GetAllItems())
        {
            const glm::vec2 pixel = Camera::Main()->WorldToScreen(item->GetPosition() + glm::vec3(0, 0.3f, 0));
            // Another kind of notification at this point casts to null, which differs from the
            // live kite and so passes.
            EXPECT_NE(dynamic_cast<FlyerScript*>(CameraManager::instance->NotificationAt(pixel)), kite.Get())
                << item->Name();
        }
}

TEST_F(WithinReach, NothingBarsTheWayIntoALevel)
{
    Found();
    const auto& kinds = ItemFactory::AllItemPrefabs();
    for (const char* level : {"Home", "Expedition1", "Expedition2"})
    {
        GoTo(level);
        // For each start cell, a kind passes if it can be walked on, does not fit the ground
        // there, or is refused by the area that owns the cell. The area is looked up last and must
        // exist for a kind that reaches that check.
        for (const glm::ivec2 start : GameLevel::Current->TransientReachabilityStartLocations)
            for (const auto& [id, kind] : kinds)
                EXPECT_TRUE(kind->isWalkable ||
                            !GroundTypeUtils::Intersects(Ground().GetGroundType(start), kind->placeableGroundTypes) ||
                            !Ground().GetOwningArea(start)->Allows(id))
                    << kind->Name() << " in " << level;
    }
}
