#pragma once

#include "items/model/ItemComponent.h"

#include <glm/vec3.hpp>

/// An item that carries this is a pet: it takes no cell, it moves in. The tables know it by its template's name.
class PetParams : public ItemComponent
{
public:
    /// One of this kind came out of a merge: it moves in with a celebration.
    void Welcome(const glm::vec3& point) const;

    DESCRIBE(PetParams, (ItemComponent), ())
};
