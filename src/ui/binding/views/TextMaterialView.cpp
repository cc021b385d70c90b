#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/binding/CodelessView.h"

namespace
{
/// Gives a text its own style while a bound value is true, and another one while it isn't.
class TextMaterialView : public CodelessView
{
public:
    PropertyRef property;
    Ref<Label> textObject;        // none: the object's own
    std::string disabledMaterial; // the name of a text style

    DESCRIBE(TextMaterialView, (CodelessView), (property, textObject, disabledMaterial))

private:
    void OnAuthored() override
    {
        if (!textObject)
            textObject = Find<Label>();
    }

    void OnCreated() override
    {
        if (textObject)
            _normalMaterial = textObject->style;
    }

    std::vector<PropertyRef*> Properties() override { return {&property}; }

    void UpdateUI() override
    {
        if (textObject)
            textObject->SetStyle(property.GetValue<bool>() ? _normalMaterial : disabledMaterial);
        CodelessView::UpdateUI();
    }

    std::string _normalMaterial;
};
REGISTER_TYPE(TextMaterialView)
}
