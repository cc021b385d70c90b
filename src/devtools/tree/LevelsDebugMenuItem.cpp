#include "devtools/BoardCheats.h"
#include "devtools/tree/DebugMenuItem.h"
#include "frame/levels/SceneManifest.h"

namespace
{
/// A node with a child for each level. It leads there, and leaves the level as locked as it is.
class LevelsDebugMenuItem : public DebugMenuItem
{
public:
    DESCRIBE(LevelsDebugMenuItem, (DebugMenuItem), ())

private:
    void OnCreated() override
    {
        for (SceneManifestEntry* level : SceneManifest::Instance().entries)
            AddInstantChild(level->displayName, [level] { BoardCheats::JumpTo(*level); });
        DebugMenuItem::OnCreated();
    }
};

REGISTER_TYPE(LevelsDebugMenuItem)
}
