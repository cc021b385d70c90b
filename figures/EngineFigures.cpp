/*
 * Measures the engine itself: frames of a board full of items with and without a renderer, land
 * drawn anew, the copying of an object tree, the raising of an event and a whole run of the built
 * game. The constants register their lambdas while the program starts, and nothing is measured
 * until main calls them. The lambdas share one engine with one scene, so those that create objects
 * end with Engine::Reset, and those that open the renderer close it after that. A new figure has
 * to tidy up in the same way, or the next one measures its leftovers too.
 */
#include "Figures.h"

#include "backend/sdk/util/system/Process.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/core/Event.h"
#include "engine/core/Types.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "engine/view/Collider.h"
#include "engine/view/GroundPicture.h"
#include "engine/view/Picture.h"

#include <cstdlib>
#include <fstream>

namespace EngineFigures
{
/// Stands for an item's rules: something that looks at the time in every frame.
class Rule : public Component
{
public:
    float due = 1;

    DESCRIBE(Rule, (Component), (due))

private:
    // Falls from 1 to about 0 in some hundred frames and then starts again at 1, so the field is
    // read and written in each frame for as long as the measurement lasts.
    void OnFrame() override { due = due <= 0 ? 1 : due - 0.01f; }
};
}
REGISTER_TYPE(EngineFigures::Rule)

namespace
{
using EngineFigures::Rule;

// Lays the items out row by row: with 50 columns, item 73 lies at x = 73 % 50 = 23 and z = 73 / 50
// = 1. The caller has to reset the engine afterwards, as nothing here keeps hold of the items.
void FillBoard(int columns, int rows)
{
    const char* const sprites[] = {"🍅", "🌾", "🥚", "🐔", "🪵", "🧺", "🥕", "🪨", "🎁", "🍳", "☕", "🌲"};
    for (int i = 0; i < columns * rows; ++i)
    {
        SceneObject& item = SceneObject::Create("Item");
        item.layer = "BaseItemCollider";
        item.SetLocalPosition({i % columns, 0, i / columns});
        // Added twice, so the 50 by 30 board asks for 3,000 of these components on its 1,500
        // items.
        item.Add<Rule>();
        item.Add<Rule>();
        item.Add<Collider>();
        item.Add<Animator>();
        Picture& picture = item.Add<Picture>();
        // The twelve sprites repeat along the board: item 12 shows the same one as item 0.
        picture.sprite = {sprites[i % int(std::size(sprites))]};
        picture.size = 0.85f;
    }
}

const Figure logic("frame_logic_ms",
                   []
                   {
                       FillBoard(50, 30);
                       // One step goes ahead uncounted, so what the engine does just once for new
                       // items doesn't fall into the first round.
                       Engine::Step(0.016f);
                       const double time = TimeOfFrame([] { Engine::Step(0.016f); });
                       Engine::Reset();
                       return time;
                   });

const Figure picture("frame_picture_ms",
                     []
                     {
                         Renderer::OpenWithoutWindow({1280, 720});
                         Scene::Load("Demo");
                         FillBoard(20, 20);
                         // Twenty steps, 0.32 seconds of game time, let the scene settle, so what
                         // is prepared at the first drawing stays out of the time.
                         for (int i = 0; i < 20; ++i)
                             Engine::Step(0.016f);
                         const double time = TimeOfFrame([] { Engine::Step(0.016f); });
                         Engine::Reset();
                         Renderer::Close();
                         return time;
                     });

/// As after a zoom: the frame in which all land that is seen is drawn again.
const Figure land("frame_land_anew_ms",
                  []
                  {
                      Renderer::OpenWithoutWindow({1280, 720});
                      Scene::Load("Demo");
                      // Handed to TimeOf as the preparation, it runs before each round. Without
                      // it, the rounds after the first could use the land that is already drawn.
                      const auto forget = [] { GroundPicture::Of(false).Forget(); };
                      const double time = TimeOf([] { Engine::Step(0.016f); }, forget);
                      Engine::Reset();
                      Renderer::Close();
                      return time;
                  });

const Figure instantiate("instantiate_ms",
                         []
                         {
                             SceneObject& original = SceneObject::Create("Original");
                             // Starts at 1 because the original counts as well: with its 29 parts,
                             // each copy has 30 objects.
                             for (int i = 1; i < 30; ++i)
                                 SceneObject::Create("Part", &original).Add<Picture>().sprite = {"🍅"};
                             SceneObject& shelf = SceneObject::Create("Shelf");
                             // Empties the shelf before each copy, so that copies don't pile up
                             // from round to round. The step lets a frame pass without any game
                             // time, and neither it nor the destroying is counted.
                             const auto clear = [&]
                             {
                                 DestroyChildren(shelf);
                                 Engine::Step(0);
                             };
                             const double time = TimeOf([&] { Instantiate(original, &shelf); }, clear);
                             Engine::Reset();
                             return time;
                         });

const Figure event("event_us",
                   []
                   {
                       Event<int> event;
                       int heard = 0;
                       // Declared after the event and the sum, so the subscriptions are destroyed
                       // before both of the things they refer to. The time is that of one Raise
                       // heard by ten listeners.
                       std::vector<Subscription> listeners;
                       for (int i = 0; i < 10; ++i)
                           listeners.push_back(event.Add([&](int value) { heard += value; }));
                       return TimeOf([&] { event.Raise(1); });
                   });

// Covers the whole run, from the launch to the exit after the shot. TimeOf gets no preparation, so
// it launches the game once to choose the number of calls and then once in each of its 30 rounds.
const Figure firstPicture("first_picture_s",
                          []
                          {
                              const auto folder = std::filesystem::temp_directory_path();
                              const auto script = folder / "fenwoble-bench.txt";
                              // The temporary stream closes at the end of the statement, so the
                              // script is complete before the first launch. Streaming a path puts
                              // it in quotes, which keeps a folder with spaces in one piece.
                              std::ofstream(script) << "shot " << folder / "fenwoble-bench.png"
                                                    << "\nquit\n";
                              const auto game = Content::Folder().parent_path() / "build/play/src/fenwoble";
                              const auto play = [&]
                              {
                                  const auto result = Morvo::RunProcess({game, {"--drive", script}});
                                  // A run that fails early would otherwise count as a very quick
                                  // one and become the best time.
                                  if (result.exitCode != 0)
                                      throw std::runtime_error("The game can't be started: " + result.standardError);
                              };
                              return TimeOf(play);
                          });
}
