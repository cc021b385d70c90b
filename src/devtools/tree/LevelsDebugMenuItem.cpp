#include "devtools/tree/DebugMenuItem.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "world/travel/SceneTransitionManager.h"

/// A node with a child for each level. It leads there, and leaves the level as locked as it is.
class LevelsDebugMenuItem : public DebugMenuItem
{
public:
    DESCRIBE(LevelsDebugMenuItem, (DebugMenuItem), ())

private:
    void OnCreated() override
    {
        for (SceneManifestEntry* level : SceneManifest::Instance().entries)
            AddInstantChild(level->displayName,
                            [level] { AppInterface::SceneTransitionManager->GoToGameLevel(*level, false); });
        DebugMenuItem::OnCreated();
    }
};

REGISTER_TYPE(LevelsDebugMenuItem)
