#pragma once

#include "engine/core/Described.h"

struct QueuedNotification;

/// Holds the one notification that an object has scheduled. It is saved with the object's own state.
struct NotificationRef
{
    int _id = 0; // 0 is none

    bool IsValid() const { return _id > 0; }
    /// Does nothing while it holds one.
    void Schedule(const QueuedNotification& notification);
    /// Also replaces the one that it holds if that is worded otherwise: the player may speak another language by now.
    void Renew(QueuedNotification notification);
    void Clear();

    DESCRIBE(NotificationRef, (), (_id))
};
