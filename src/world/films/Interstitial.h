#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class BaseItemScript;
class TimelineStageManager;

/// The film with which the player leaves a level: the trucks that stand there drive off.
class Interstitial : public Component
{
public:
    /// Which truck takes the place of the stage manager's placeholder with the same index.
    struct TruckBinding
    {
        std::string description;
        int truckID = 0;
        bool parentConstrain = false; // it sticks to the anchor below
        Ref<SceneObject> parentAttachment;
        bool isMirrored = false; // that is how a picture turns

        DESCRIBE(TruckBinding, (), (description, truckID, parentConstrain, parentAttachment, isMirrored))
    };
    using Trucks = OrderedMap<int, BaseItemScript*>; // by the id of their kind

    Ref<TimelineStageManager> timelineStageManager;
    Ref<SceneObject> root; // hidden until it plays
    Ref<SceneObject> authoringPreviewCamera;
    std::vector<TruckBinding> truckBindings;
    bool hideTrucks = true;
    Ref<SceneObject> skipButton;

    void PlayInterstitial();
    float Duration() const;
    void SetTruckVisibility(const Trucks& unlockedTrucks, bool visible) const;
    void SkipInterstitial();

    DESCRIBE(Interstitial, (Component),
             (timelineStageManager, root, authoringPreviewCamera, truckBindings, hideTrucks, skipButton,
              SkipInterstitial))

private:
    void OnCreated() override;
    SceneObject* StandIn(const TruckBinding& binding, const Trucks& trucks);
};
