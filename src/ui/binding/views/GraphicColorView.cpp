#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"
#include "ui/binding/CodelessView.h"

namespace
{
/// Gives a graphic its own colour while a bound value is true, and another one while it isn't.
class GraphicColorView : public CodelessView
{
public:
    PropertyRef property;
    Ref<Graphic> graphicObject; // none: the object's own
    Color disabledColor{0.5f, 0.5f, 0.5f, 1};
    bool invert = false;

    DESCRIBE(GraphicColorView, (CodelessView), (property, graphicObject, disabledColor, invert))

private:
    void OnAuthored() override
    {
        if (!graphicObject)
            graphicObject = Find<Graphic>();
    }

    void OnCreated() override
    {
        if (graphicObject)
            _normalColor = graphicObject->color;
    }

    std::vector<PropertyRef*> Properties() override { return {&property}; }

    void UpdateUI() override
    {
        if (graphicObject)
            graphicObject->color = property.GetValue<bool>() != invert ? _normalColor : disabledColor;
        CodelessView::UpdateUI();
    }

    Color _normalColor;
};
REGISTER_TYPE(GraphicColorView)
}
