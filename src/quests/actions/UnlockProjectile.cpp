/*
 * Moves its object from where it stands to a target over travelTime, adding a curved lift to the
 * straight path, then spawns hitVFX and destroys itself.
 */
#include "quests/actions/UnlockProjectile.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(UnlockProjectile)

void UnlockProjectile::Initialize(const glm::vec3& targetPos)
{
    startLocation = Object().Position();
    targetLocation = targetPos;
    heightDiff = targetLocation.y - startLocation.y;
}

void UnlockProjectile::OnFrame()
{
    timeElapsed += Clock::frameTime;
    const float part = timeElapsed < travelTime ? timeElapsed / travelTime : 1;
    glm::vec3 position = glm::mix(startLocation, targetLocation, part);
    // Replaces the mixed height: halfway, the default curve adds all of maxHeight to half of
    // heightDiff.
    position.y = startLocation.y + part * heightDiff + yCurve.At(part) * maxHeight;
    Object().SetPosition(position);
    if (part < 1)
        return;
    if (hitVFX)
        Instantiate(*hitVFX).SetPosition(position);
    Destroy(&Object());
}
