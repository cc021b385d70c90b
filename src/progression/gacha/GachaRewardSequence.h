#pragma once

#include "engine/scene/Component.h"

class CameraView;
class Timeline;

namespace Gacha
{
class GachaRewardListViewModel;
}

/// The stage, far from a level's land, on which the pedlar's basket opens.
class GachaRewardSequence : public Component
{
public:
    Ref<SceneObject> stage; // holds the rest; active only while it is looked at
    Ref<Timeline> basketTimeline, openTimeline;
    Ref<SceneObject> basketObject;
    Ref<CameraView> vcam;

    void Play(std::shared_ptr<Gacha::GachaRewardListViewModel> rewardList);

    DESCRIBE(GachaRewardSequence, (Component), (stage, basketTimeline, openTimeline, basketObject, vcam))

private:
    Routine Reveal(std::shared_ptr<Gacha::GachaRewardListViewModel> rewardList);
};
