#include "engine/ui/ScrollView.h"
#include "frame/util/TransformUtil.h"
#include "progression/events/TimedEventManager.h"
#include "ui/binding/GenericView.h"

namespace
{
/// Gives the views below it the timed events. Where it has a list of tiers, that opens at what can be claimed.
class TimedEventView : public GenericViewOf<Managers::TimedEventManager>
{
public:
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> tierParent;

    DESCRIBE(TimedEventView, (GenericView), (scrollRect, tierParent))

private:
    void OnCreated() override { SetManualTarget(AppInterface::TimedEventManager.Get()); }

    void OnStart() override
    {
        if (scrollRect)
            Run(ScrollToPrizes());
    }

    Routine ScrollToPrizes()
    {
        co_await NextFrame(); // until there are rows
        const int rowBefore = Target()->FirstTierToClaim() - 1;
        if (rowBefore >= 0 && rowBefore < int(tierParent->Children().size()))
            TransformUtil::ScrollTo(*scrollRect, *tierParent->Children()[rowBefore], 20);
    }
};
REGISTER_TYPE(TimedEventView)
}
