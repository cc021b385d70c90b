#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiCanvas.h"

namespace
{
/// Hides the icons of a map while they are inside its rectangle.
class HideMapIcon : public Component
{
public:
    DESCRIBE(HideMapIcon, (Component), ())

private:
    void OnLateFrame() override
    {
        if (const UiCanvas* canvas = FindAbove<UiCanvas>(); canvas && Object().Rect())
            Visit(canvas->Object(), Object().Rect()->OnScreen());
    }

    /// Icons come and go at any time, so it looks at all of them.
    void Visit(const SceneObject& object, const UiRect::Area& trigger)
    {
        if (!object.IsActive())
            return;
        if (Image* icon = object.tag == "MapIcon" && object.Rect() ? object.Find<Image>() : nullptr)
            SetInside(*icon, trigger.Overlaps(object.Rect()->OnScreen()));
        for (const SceneObject* child : object.Children())
            Visit(*child, trigger);
    }

    void SetInside(Image& icon, bool isInside)
    {
        const auto known = std::find(_inside.begin(), _inside.end(), &icon);
        if (isInside == (known != _inside.end()))
            return;
        icon.SetEnabled(!isInside);
        if (isInside)
            _inside.emplace_back(&icon);
        else
            _inside.erase(known);
    }

    std::vector<Ref<Image>> _inside;
};
REGISTER_TYPE(HideMapIcon)
}
