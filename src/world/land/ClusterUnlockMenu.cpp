/*
 * Builds the rewards afresh on each call, removing the former cells first. An empty list hides the
 * panel, and an unset icon gets no cell.
 */
#include "world/land/ClusterUnlockMenu.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

REGISTER_TYPE(ClusterUnlockMenu)

void ClusterUnlockMenu::SetRewardIcons(const std::vector<Sprite>& rewardIcons)
{
    DestroyChildren(*rewardsParent);
    rewardsPanelParent->SetActive(!rewardIcons.empty());
    for (const Sprite& icon : rewardIcons)
        if (icon)
            Instantiate(*infoCellPrefab, rewardsParent).FindBelow<Image>()->sprite = icon;
}
