#pragma once

#include "engine/core/Sprite.h"
#include "ui/menus/DefaultMenu.h"

/// Shows what a newly opened region gives.
class ClusterUnlockMenu : public DefaultMenu
{
public:
    Ref<SceneObject> rewardsPanelParent, rewardsParent;
    Ref<SceneObject> infoCellPrefab; // an image for each reward

    void SetRewardIcons(const std::vector<Sprite>& rewardIcons);
    void OnTapContinue() { CloseMenu(); }

    DESCRIBE(ClusterUnlockMenu, (DefaultMenu), (rewardsPanelParent, rewardsParent, infoCellPrefab, OnTapContinue))
};
