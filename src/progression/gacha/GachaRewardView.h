#pragma once

#include "progression/gacha/GachaRewardListViewModel.h"
#include "ui/binding/GenericView.h"

class DelayedPopulatingListView;
class GachaRewardSequence;

/// Shows the prizes of a draw one by one, each out of a basket of its own, and then all together. The player has them
/// already.
class GachaRewardView : public GenericViewOf<Gacha::GachaRewardListViewModel>
{
public:
    Ref<GenericViewBase> singleRewardView; // where the prize flies to
    Ref<SceneObject> singleRewardParent, multiRewardParent;
    Ref<SceneObject> nextButton, skipButton, closeButton;
    Ref<DelayedPopulatingListView> rewardList;
    float basketTime = 0, openTime = 0;

    void Play(GachaRewardSequence& sequence);
    void Next();
    void Skip();

    DESCRIBE(GachaRewardView, (GenericView),
             (singleRewardView, singleRewardParent, multiRewardParent, nextButton, skipButton, closeButton, rewardList,
              basketTime, openTime, Next, Skip))

private:
    Routine Reveal(std::shared_ptr<Gacha::GachaRewardViewModel> reward);
    void AnimationFinished();
    void SkipCurrentAnimation();
    void ShowMultiReward();

    Ref<GachaRewardSequence> _sequence;
    RoutineHandle _reveal;
    int _currentRewardIndex = -1;
    bool _skipped = false;
};
