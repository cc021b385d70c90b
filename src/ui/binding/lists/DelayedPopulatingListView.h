#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/ui/Hook.h"
#include "ui/binding/GenericView.h"

/// Shows the elements of a bound collection one after the other, for the moment when rewards are revealed.
class DelayedPopulatingListView : public Component
{
public:
    PropertyRef listProperty;
    Ref<GenericView> viewPrefab;
    Ref<SceneObject> spacerPrefab; // between two entries
    Ref<SceneObject> listParent;   // none: the view's own object
    float initialDelay = 1;
    float perElementDelay = 0.5f;
    bool autoPopulate = true;
    Hook onEnd;
    AudioClip sfx; // for each entry

    void Populate() { Run(Fill()); }

    DESCRIBE(DelayedPopulatingListView, (Component),
             (listProperty, viewPrefab, spacerPrefab, listParent, initialDelay, perElementDelay, autoPopulate, onEnd,
              sfx, Populate))

private:
    void OnAuthored() override;
    void OnStart() override;
    Routine Fill();
};
