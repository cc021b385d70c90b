#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

class BaseItemScript;

// The view is the player's. It moves by itself only to show what can't be seen well, and is as near after a scene as it
// was before.

/// Clear of the HUD and of what somebody says, with so many cells to each side and to the north and south.
bool IsWellInSight(const glm::vec3& point, glm::vec2 around = glm::vec2(0.5f));
/// Anywhere in the picture, also under the HUD.
bool IsInPicture(const glm::vec3& point);
/// Shows where something new has come to lie, unless that is in sight or somebody explains something.
void BringIntoSight(const glm::vec3& point);

/// How near the player looked before a scene.
class PlayersZoom
{
public:
    PlayersZoom();
    void GiveBack(const BaseItemScript& item) const;

private:
    float _distance = -1;
};
