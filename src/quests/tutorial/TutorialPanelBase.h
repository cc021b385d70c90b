#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

/// What a step of the story puts on the screen. It is no window: it lies above them, and its step takes it away.
class TutorialPanelBase : public Component
{
public:
    /// The player has read to the end.
    Event<> Accepted;

    DESCRIBE(TutorialPanelBase, (Component), ())
};
