#pragma once

#include "engine/scene/Component.h"

#include <glm/vec3.hpp>
#include <optional>

class GameLevel;
class PetViewModel;

/// The pets live in a level that has one of these.
class PetArea : public Component
{
public:
    Ref<SceneObject> petParent;

    /// A cell of the pets' ground, a free one where there is a choice. While all of that lies under fog they take the
    /// restaurant's floor, where they hide no item, and without one any ground.
    glm::vec3 GetRandomDestination() const;
    /// One to which neither fog nor water lies on the way; the point itself when there is none.
    glm::vec3 GetRandomDestinationFrom(const glm::vec3& point) const;

    DESCRIBE(PetArea, (Component), (petParent))

private:
    void OnStart() override;
    Routine LetThemIn();
    void Spawn(PetViewModel& pet, const std::optional<glm::vec3>& position);

    Ref<GameLevel> _level;
};
