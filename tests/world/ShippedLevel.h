#pragma once

#include "items/Board.h"

class SceneManifestEntry;

/// A level as it is shipped, with the camera through which the player sees it.
class ShippedLevel : public Board
{
protected:
    ShippedLevel();

    /// Comes back to what the save holds.
    void Enter(SceneManifestEntry& entry);
    /// Comes there for the first time.
    void EnterAnew(SceneManifestEntry& entry);
};
