/*
 * Keeps the daily chest's button in step with the chest: each frame it compares the unlocked state
 * with the last one applied, and updates the badge. A click leads to the chest in the level or to
 * its window.
 */
#include "progression/chests/DailyLogInButtonScript.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "frame/AppInterface.h"
#include "progression/ProgressionWindows.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/chests/DailyLogInWorldViewScript.h"
#include "ui/widgets/Show.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"

REGISTER_TYPE(DailyLogInButtonScript)

void DailyLogInButtonScript::OnCreated()
{
    Show(badgeIcon, false);
}

void DailyLogInButtonScript::OnFrame()
{
    const bool isUnlocked = DailyLogInManager::IsUnlocked();
    // _isShown starts empty, which differs from both true and false, so the first frame always
    // applies the state.
    if (std::exchange(_isShown, isUnlocked) != isUnlocked)
        SetShown(isUnlocked);
    // IsUnlocked is true only when the manager exists, so testing it first guards the pointer.
    Show(badgeIcon, isUnlocked && AppInterface::DailyLogInManager->ReadyToCollect());
}

void DailyLogInButtonScript::SetShown(bool shown)
{
    // Switches the children, not the object itself, whose OnFrame must keep running.
    for (SceneObject* child : Object().Children())
        child->SetActive(shown);
    for (Graphic* graphic : Object().FindAll<Graphic>())
        graphic->SetEnabled(shown);
    if (auto* button = Find<Button>())
        button->SetEnabled(shown);
}

void DailyLogInButtonScript::OnClick()
{
    // Stays null without a current level or a chest in it, and then the window opens.
    const auto* chest = GameLevel::Current ? GameLevel::Current->FindBelow<DailyLogInWorldViewScript>() : nullptr;
    if (chest && AppInterface::DailyLogInManager->ReadyToCollect())
        CameraManager::instance->MoveCameraToLocation(chest->Object().Position(), 0.5f);
    else
        ShowDailyLogInWindow();
}
