#pragma once

#include "engine/scene/Component.h"
#include "items/model/BaseItemTappableUI.h"

#include <string>

class Animator;
class BaseItemScript;

/// The place in town where the daily chest is fetched.
class DailyLogInWorldViewScript : public Component, public BaseItemTappableUI
{
public:
    Ref<SceneObject> clickableObject, idleProgressTimer; // once there is a daily chest
    Ref<SceneObject> ChestObject, badgeObject;           // while it is ready
    Ref<Animator> animator;
    int ChestItemID = 0; // what holds the reward
    std::string collectAnimationTrigger, pulseAnimationBool;

    void DidTapDailyLogIn();
    void DidTapItemUi() override { DidTapDailyLogIn(); }

    DESCRIBE(DailyLogInWorldViewScript, (Component),
             (clickableObject, idleProgressTimer, ChestObject, badgeObject, animator, ChestItemID,
              collectAnimationTrigger, pulseAnimationBool))

private:
    void OnFrame() override;
    /// None when there is no room.
    BaseItemScript* PlaceChest() const;
};
