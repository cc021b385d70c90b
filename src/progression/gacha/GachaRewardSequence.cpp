/*
 * Runs the reveal of a draw as one routine, which opens the window, turns the camera to the stage,
 * starts the view and puts camera and stage back when the window has gone.
 */
#include "progression/gacha/GachaRewardSequence.h"

#include "engine/view/Timeline.h"
#include "hud/CinematicMode.h"
#include "progression/ProgressionWindows.h"
#include "progression/gacha/GachaRewardView.h"
#include "world/CameraManager.h"

REGISTER_TYPE(GachaRewardSequence)

void GachaRewardSequence::Play(std::shared_ptr<Gacha::GachaRewardListViewModel> rewardList)
{
    Run(Reveal(std::move(rewardList)));
}

Routine GachaRewardSequence::Reveal(std::shared_ptr<Gacha::GachaRewardListViewModel> rewardList)
{
    const CinematicScope cinematic; // no marker of the town shows on the stage
    const Ref<DefaultMenu> window = ShowGachaRewardWindow(ObjectRef(rewardList));
    if (!window)
        co_return;
    // Active before the camera turns to it, and switched off below only after the camera has left.
    stage->SetActive(true);
    CameraManager::instance->SwapViewToCamera(*vcam);
    window->Find<GachaRewardView>()->Play(*this);

    // The window is over when its object is gone or when it no longer has a menu manager.
    while (window && window->MenuManager())
        co_await NextFrame();

    CameraManager::instance->SwapViewToCamera(*CameraManager::instance->movableCamera);
    stage->SetActive(false);
}
