#include "engine/ui/Hook.h"
#include "frame/AppInterface.h"
#include "ui/SoundManager.h"
#include "ui/binding/GenericView.h"
#include "ui/binding/lists/ListEntries.h"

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
    void OnAuthored() override
    {
        if (!listParent)
            listParent = &Object();
    }

    void OnStart() override
    {
        ListEntries::Clear(*listParent);
        if (autoPopulate)
            Populate();
    }

    Routine Fill()
    {
        co_await Seconds(initialDelay);
        DestroyChildren(*listParent);
        const auto elements = ListEntries::Read(listProperty);
        for (std::size_t i = 0; i < elements.size(); ++i)
        {
            ListEntries::Add(*viewPrefab, *listParent, elements[i]);
            if (sfx && AppInterface::SoundManager)
                AppInterface::SoundManager->PlaySound(sfx);
            co_await Seconds(perElementDelay);
            if (!spacerPrefab || i + 1 == elements.size())
                continue;
            Instantiate(*spacerPrefab, listParent);
            co_await Seconds(perElementDelay);
        }
        onEnd.Raise();
    }
};
REGISTER_TYPE(DelayedPopulatingListView)
