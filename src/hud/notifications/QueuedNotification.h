#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Described.h"

#include <cstdint>
#include <string>

class BaseItemScript;

/// What a tap on a message of the operating system does. The queue keeps its number, so its names aren't described.
enum class UserClickAction
{
    None,
    GoToAppliance
};

/// Something that will need the player's attention: what to say, when it applies and where to go. The game state
/// keeps the queue; the names are its keys.
struct QueuedNotification
{
    int id = 0; // given when it is scheduled
    std::string text = {};
    bool hasShownPopup = false;
    int requiredItemId = -1;
    int requiredItemCount = 0;
    int requiredDiscoveredItemId = -1;
    int requiredLevel = 0;
    int requiredEnergy = 0;
    std::int64_t requiredTs = 0;
    int targetLevel = -1;
    std::int64_t targetItemInstance = -1;
    int targetItemPrefab = -1;
    int yieldItemId = -1; // what waits there, for the marker on the map
    UserClickAction userClickAction = UserClickAction::None;

    /// The first moment of all when it waits for none.
    DateTime RequiredTime() const;
    bool RequirementsMet() const;
    /// Brings the player to what it is about: on this level, or on the way to another.
    void ClickAction() const;
    /// On the level that it speaks of, a message about land has nowhere to lead.
    bool HasClickAction() const { return TargetHere() || LeadsToAnotherLevel(); }

    DESCRIBE(QueuedNotification, (),
             (id, text, hasShownPopup, requiredItemId, requiredItemCount, requiredDiscoveredItemId, requiredLevel,
              requiredEnergy, requiredTs, targetLevel, targetItemInstance, targetItemPrefab, yieldItemId,
              userClickAction))

private:
    const BaseItemScript* TargetHere() const;
    bool LeadsToAnotherLevel() const;
};
