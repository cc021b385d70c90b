#include "engine/core/Types.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "ui/binding/CodelessView.h"

namespace
{
/// What goes by the clock, or by what lies in town, tells of no change: with this the views below draw anew meanwhile.
class UpdateViewsEachSecond : public Component
{
public:
    DESCRIBE(UpdateViewsEachSecond, (Component), ())

private:
    void OnEnabled() override { Run(Follow()); }

    Routine Follow()
    {
        for (;;)
        {
            co_await Seconds(1);
            for (CodelessView* view : Object().FindAllBelow<CodelessView>(false))
                view->ForceUIUpdate();
        }
    }
};
REGISTER_TYPE(UpdateViewsEachSecond)
}
