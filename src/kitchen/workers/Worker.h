#pragma once

#include "items/model/BaseItemTappableUI.h"
#include "items/model/ItemComponent.h"

#include <glm/vec2.hpp>
#include <optional>

class Animator;

/// What the builder and the cooks have in common: they go where the work is, and act it.
class Worker : public ItemComponent, public BaseItemTappableUI
{
public:
    /// Where this one could stand, if possible without hiding anything or anybody. The own cell counts as free.
    std::optional<glm::ivec2> FreeCellNear(glm::ivec2 cell) const;
    /// Goes no further than needed, and stays when nothing is hidden.
    void StepAside() const;
    /// A free cell from which this one hides nothing.
    bool CanRestAt(glm::ivec2 cell) const;
    void Face(const BaseItemScript& item) const;
    void StartAction() const { SetWorking(true); }
    void StopAction() const { SetWorking(false); }

    DESCRIBE(Worker, (ItemComponent), ())

protected:
    void OnCreated() override;
    void Fire(const std::string& trigger) const;

private:
    void SetWorking(bool isWorking) const;

    Ref<Animator> _animator;
};
