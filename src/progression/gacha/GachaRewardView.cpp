/*
 * Reveals the rewards of a draw in turn and then shows the whole list. Play sets the sequence
 * whose timelines are used, so it has to come before Next. Next starts a Reveal, which ends by
 * sending the item's icon flying; its landing calls AnimationFinished, which brings up the button
 * to go on or to close. Going past the last reward, or skipping, leads to ShowMultiReward.
 */
#include "progression/gacha/GachaRewardView.h"

#include "engine/view/Timeline.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "progression/gacha/GachaRewardSequence.h"
#include "ui/SoundManager.h"
#include "ui/binding/lists/DelayedPopulatingListView.h"

REGISTER_TYPE(GachaRewardView)

void GachaRewardView::Play(GachaRewardSequence& sequence)
{
    _sequence = &sequence;
    _skipped = false;
    // Next counts up before it reads, so the first reward shown is number 0.
    _currentRewardIndex = -1;
    skipButton->SetActive(Target()->IsMultiPull());
    Next();
}

void GachaRewardView::Next()
{
    // A call during a running reveal would otherwise pass over a reward, and one after a skip
    // would start the reveals again.
    if (_skipped || _reveal.IsRunning())
        return;
    const auto& rewards = Target()->MultiPullRewards;
    // With 3 rewards the first three calls reveal 0, 1 and 2, and the fourth shows the list.
    if (++_currentRewardIndex < int(rewards.size()))
        _reveal = Run(Reveal(rewards[_currentRewardIndex]));
    else
        ShowMultiReward();
}

Routine GachaRewardView::Reveal(std::shared_ptr<Gacha::GachaRewardViewModel> reward)
{
    for (const auto& part : {nextButton, closeButton, singleRewardParent, multiRewardParent})
        part->SetActive(false);
    singleRewardView->SetManualTarget(ObjectRef(reward));
    // The reveal before this one left openTimeline started, so both are stopped before the basket
    // plays again.
    _sequence->openTimeline->Stop();
    _sequence->basketTimeline->Stop();
    _sequence->basketTimeline->Play();
    co_await Seconds(basketTime);

    _sequence->basketTimeline->Stop();
    _sequence->openTimeline->Play();
    SoundManager::Play(&SoundManager::GachaBoxOpen);
    co_await Seconds(openTime);

    // The icon lands after this routine has ended, when stopping the routine can't hold it back.
    // So the landing itself checks that the view still exists and that nothing was skipped.
    const auto landed = [view = Ref(this)]
    {
        if (view && !view->_skipped)
            view->AnimationFinished();
    };
    AppInterface::DooberManager->SpawnDoober(_sequence->basketObject->Position(), &singleRewardView->Object(), 0,
                                             DooberManager::ItemDooberSize, landed, reward->Item->Icon(), false, true);
}

void GachaRewardView::AnimationFinished()
{
    singleRewardParent->SetActive(true);
    SoundManager::Play(&SoundManager::GachaHighlightItem);
    (Target()->IsMultiPull() ? nextButton : closeButton)->SetActive(true);
}

void GachaRewardView::Skip()
{
    SkipCurrentAnimation();
    ShowMultiReward();
}

void GachaRewardView::SkipCurrentAnimation()
{
    _skipped = true;
    _reveal.Stop();
}

void GachaRewardView::ShowMultiReward()
{
    for (const auto& part : {singleRewardParent, nextButton, skipButton})
        part->SetActive(false);
    multiRewardParent->SetActive(true);
    rewardList->Populate();
}
