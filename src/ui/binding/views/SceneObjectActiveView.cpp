#include "engine/scene/SceneObject.h"
#include "ui/binding/CodelessView.h"
#include "ui/widgets/Show.h"

namespace
{
/// Shows one object while a bound value is true and another one while it isn't. It must not sit on either of them.
class SceneObjectActiveView : public CodelessView
{
public:
    PropertyRef property;
    Ref<SceneObject> trueObject, falseObject;

    DESCRIBE(SceneObjectActiveView, (CodelessView), (property, trueObject, falseObject))

private:
    std::vector<PropertyRef*> Properties() override { return {&property}; }

    void UpdateUI() override
    {
        const bool value = property.GetValue<bool>();
        Show(trueObject, value);
        Show(falseObject, !value);
        CodelessView::UpdateUI();
    }
};
REGISTER_TYPE(SceneObjectActiveView)
}
