#pragma once

#include "engine/scene/Component.h"

/// Folds its object away and open again; half way, what it shows can change unseen.
class FoldAnimation : public Component
{
public:
    float delay = 0, duration = 0.4f;

    void Restart();

    DESCRIBE(FoldAnimation, (Component), (delay, duration, Restart))

private:
    void OnDisabled() override;
    Routine Fold();
};
