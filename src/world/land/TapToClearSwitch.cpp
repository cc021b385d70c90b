/*
 * Shows one of two clouds according to the stored state, and checks each frame whether the first
 * one's requirements are met, to swap it for the second.
 */
#include "world/land/TapToClearSwitch.h"

#include "engine/core/Types.h"
#include "world/GameLevel.h"
#include "world/land/TapToClear.h"

REGISTER_TYPE(TapToClearSwitch)

std::shared_ptr<const CloudSwitchState> TapToClearSwitch::GetLatestState() const
{
    return FindAbove<GameLevel>()->CloudManager->GetCloudSwitchState(*this);
}

void TapToClearSwitch::ShowPostUnlockCloud()
{
    FindAbove<GameLevel>()->CloudManager->ShowPostUnlockCloud(*this);
    UpdateLatestState();
}

void TapToClearSwitch::Setup()
{
    preUnlock->Object().SetActive(!ShowingPostUnlock());
    postUnlock->Object().SetActive(ShowingPostUnlock());
    _isSetup = true;
}

void TapToClearSwitch::OnFrame()
{
    if (!_isSetup)
        return;
    // With both clouds gone there is nothing left to swap, so the switch turns itself off.
    if (!preUnlock->Object().IsActive() && !postUnlock->Object().IsActive())
        return Object().SetActive(false);
    if (ShowingPostUnlock() || !preUnlock->PreReqsMet())
        return;
    postUnlock->Object().SetActive(true);
    // ResetSelf must come before Setup, which would hide the cloud again if its state still said
    // cleared.
    postUnlock->ResetSelf();
    postUnlock->Setup();
    preUnlock->StopAreaBlockers();
    preUnlock->Object().SetActive(false);
    ShowPostUnlockCloud();
}
