/*
 * Looks up what is known of clouds and their switches, and requests changes to it. The getters
 * read InternalState by ID; the other methods leave that state untouched themselves and pass a
 * named action to DoAction, with the level's ID and that of the cloud or switch.
 */
#include "world/land/LevelCloudManager.h"

#include "engine/core/Types.h"
#include "world/land/TapToClear.h"
#include "world/land/TapToClearSwitch.h"

REGISTER_TYPE(CloudState)
REGISTER_TYPE(CloudSwitchState)
REGISTER_TYPE(LevelCloudState)
REGISTER_TYPE(LevelCloudManager)

namespace
{
template<class State>
std::shared_ptr<const State> StateOf(const OrderedMap<std::string, State>& states, const std::string& id)
{
    // The result is a copy: it doesn't follow later changes, so a caller must ask again for the
    // present state. An ID without an entry gives null.
    const State* state = states.Get(id);
    return state ? std::make_shared<const State>(*state) : nullptr;
}
}

std::shared_ptr<const CloudState> LevelCloudManager::GetCloudState(const TapToClear& cloud) const
{
    return StateOf(InternalState().states, cloud.ID());
}

std::shared_ptr<const CloudSwitchState>
LevelCloudManager::GetCloudSwitchState(const TapToClearSwitch& cloudSwitch) const
{
    return StateOf(InternalState().switchStates, cloudSwitch.ID());
}

void LevelCloudManager::ClearCloud(const TapToClear& cloud)
{
    // No entry counts as not cleared. A cloud already cleared sends no second action.
    const CloudState* state = InternalState().states.Get(cloud.ID());
    if (!state || !state->cleared)
        DoAction("ClearCloudAction", {{"levelID", LevelID}, {"cloudID", cloud.ID()}});
}

void LevelCloudManager::ResetCloud(const TapToClear& cloud)
{
    // Sent whatever the state says, unlike ClearCloud.
    DoAction("ResetCloudAction", {{"levelID", LevelID}, {"cloudID", cloud.ID()}});
}

void LevelCloudManager::ScheduleCloudNotification(const TapToClear& cloud, int notificationID)
{
    DoAction("ScheduleCloudNotificationAction",
             {{"levelID", LevelID}, {"cloudID", cloud.ID()}, {"notificationID", notificationID}});
}

void LevelCloudManager::ClearCloudNotification(const TapToClear& cloud)
{
    DoAction("ClearCloudNotificationAction", {{"levelID", LevelID}, {"cloudID", cloud.ID()}});
}

void LevelCloudManager::ShowPostUnlockCloud(const TapToClearSwitch& cloudSwitch)
{
    // Switches have a key of their own here, as they have a map of their own in the state.
    DoAction("ShowPostUnlockCloudAction", {{"levelID", LevelID}, {"cloudSwitchID", cloudSwitch.ID()}});
}
