#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "world/GridUtil.h"

class GroundManager;

/// Closes a rectangle of cells for as long as the cloud above it stands.
class AreaBlocker : public Component
{
public:
    glm::ivec2 blockingSize{1}; // along its own right and forward axes
    bool hideItems = true;

    Event<AreaBlocker&> StoppedBlocking;
    static inline Event<AreaBlocker&> StaticStoppedBlocking;

    CellRect BlockedArea() const;
    void StartBlocking();
    void StopBlocking();

    DESCRIBE(AreaBlocker, (Component), (blockingSize, hideItems))

private:
    bool _isBlocking = false;
    Ref<GroundManager> shadedGroundManager;
};
