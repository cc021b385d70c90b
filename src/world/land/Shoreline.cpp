#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// Lays foam on the water below every other cell of a level's southern shores, which are those that face the player.
class Shoreline : public Component
{
public:
    Ref<SceneObject> foam;

    DESCRIBE(Shoreline, (Component), (foam))

private:
    /// Once, as soon as the land is there.
    void OnFrame() override
    {
        const GameLevel* level = FindAbove<GameLevel>();
        if (!level || !level->IsSetup)
            return;
        SetEnabled(false);
        const GroundManager& ground = *level->Ground;
        for (const glm::ivec2 cell : ground.nodeBounds)
        {
            const glm::ivec2 water = cell - glm::ivec2(0, 1);
            if (cell.x % 2 == 0 && ground.IsAreaValid(cell) && !ground.IsAreaValid(water) &&
                !ground.IsAreaCovered(water))
                Instantiate(*foam, &Object()).SetPosition(GridUtil::ToCenter(water));
        }
    }
};
REGISTER_TYPE(Shoreline)
}
