/*
 * Measures the crowded town in use: dropping an item, a plain frame, dragging, moving the camera,
 * and entering the level. Each figure builds a FullTown of its own. Entering and dropping are
 * timed by TimeOf with an uncounted preparation, the plain frame by TimeOfFrame, and the two
 * movements by SlowestFrame, which looks for the worst place on a way instead of the average.
 */
#include "Figures.h"

#include "FullTown.h"
#include "engine/Engine.h"
#include "engine/view/GroundPicture.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

#include <chrono>

namespace
{
/// Something that bars the way is put on top of others, now here, now there: they step aside, and what can be reached
/// is found anew.
const Figure drop("drop_ms",
                  []
                  {
                      FullTown town;
                      // Needs a free cell, which FullTown leaves; AddItem's result is dereferenced
                      // without a check.
                      BaseItemScript& item =
                          *town.Ground().AddItem(ItemFactory::GetPrefabBaseItemByName("Barrel")->uniqueId);
                      item.isWalkable = false;
                      float x = 16;
                      const auto lift = [&]
                      {
                          item.OnItemDragStart();
                          // Swaps between two places: x starts at 16, becomes 46 - 16 = 30, then
                          // 46 - 30 = 16 again. Each drop therefore lands somewhere other than the
                          // last one.
                          item.OnItemDrag({x = 46 - x, 0, 14});
                      };
                      return TimeOf([&] { item.OnItemDragStop(); }, lift);
                  });

const Figure townFrame("town_frame_ms",
                       []
                       {
                           FullTown town;
                           return TimeOfFrame([] { Engine::Step(0.016f); });
                       });

/// The slowest frame while something moves across the town: what a player would feel as a lag.
double SlowestFrame(const std::function<void(float)>& moveTo)
{
    // One entry for each step of the way, holding its best time so far. The largest double makes
    // sure that the first round replaces it.
    std::vector<double> frames(60, std::numeric_limits<double>::max());
    for (int round = 0; round < 5; ++round)
    {
        // Goes back to the start and has the land there drawn anew, then lets 60 uncounted steps
        // pass. So each round begins alike, and the jump back isn't taken for a slow frame.
        moveTo(0);
        GroundPicture::Of(false).Forget();
        for (int i = 0; i < 60; ++i)
            Engine::Step(0.016f);
        for (std::size_t i = 0; i < frames.size(); ++i)
        {
            const auto start = std::chrono::steady_clock::now();
            // The way grows by 0.2 a step, from 0 to 11.8.
            moveTo(float(i) * 0.2f);
            Engine::Step(0.016f);
            const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
            // A step that took 9, 4, 4, 5 and 4 ms counts as 4: a disturbance in one round drops
            // out, while a place that is slow in all five rounds stays and can become the result.
            frames[i] = std::min(frames[i], passed.count());
        }
    }
    return *std::max_element(frames.begin(), frames.end());
}

const Figure drag("town_drag_ms",
                  []
                  {
                      FullTown town;
                      BaseItemScript& item =
                          *town.Ground().AddItem(ItemFactory::GetPrefabBaseItemByName("Tomato")->uniqueId);
                      GameLevel::Current->SetSelectedItem(&item);
                      // The drag has to be started once before the moves; the item then stays in
                      // the hand through all the rounds.
                      item.OnItemDragStart();
                      return SlowestFrame([&](float way) { item.OnItemDrag({16 + way, 0, 14}); });
                  });

const Figure
    pan("town_pan_ms",
        []
        {
            FullTown town;
            return SlowestFrame([](float way) { CameraManager::instance->MoveCameraToLocation({16 + way, 0, 20}); });
        });

const Figure enter("enter_level_s",
                   []
                   {
                       FullTown town;
                       // The town starts out entered, so Leave fits before the first Enter, and
                       // each round ends inside the level again.
                       return TimeOf(&FullTown::Enter, &FullTown::Leave);
                   });

const Figure firstVisit("first_visit_s",
                        []
                        {
                            FullTown town;
                            const auto forget = []
                            {
                                FullTown::Leave();
                                // Emptied after leaving, so that anything stored on the way out is
                                // wiped as well and Enter finds no trace of an earlier visit.
                                AppInterface::PersistenceManager->GetLevelData("Home") = {};
                            };
                            return TimeOf(&FullTown::Enter, forget);
                        });
}
