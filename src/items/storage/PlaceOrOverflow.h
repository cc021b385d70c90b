#pragma once

#include <glm/vec3.hpp>

class BaseItemScript;

/// Gives the player a new item on the free cell nearest to `near`; the caller shows how it got there. On a full board
/// the answer is none, and the item flies into the overflow bubble from a point of the world or, `fromUI`, of the
/// screen.
BaseItemScript* PlaceOrOverflow(BaseItemScript& kind, const BaseItemScript& near, const glm::vec3& from,
                                float delay = 0, bool fromUI = false);
