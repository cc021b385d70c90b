#include "engine/scene/SceneObject.h"
#include "engine/ui/TextField.h"
#include "ui/binding/CodelessView.h"

namespace
{
/// Shows a bound text in an input and writes what the player types back into it.
class TextFieldView : public CodelessView
{
public:
    PropertyRef property;
    Ref<TextField> inputField; // none: the object's own
    bool onlyOnSubmit = true;  // false: with every letter

    DESCRIBE(TextFieldView, (CodelessView), (property, inputField, onlyOnSubmit))

private:
    void OnAuthored() override
    {
        if (!inputField)
            inputField = Find<TextField>();
    }

    void OnCreated() override
    {
        if (inputField)
            (onlyOnSubmit ? inputField->onSubmit : inputField->onChanged).Raised.Add(this, &TextFieldView::Store);
    }

    void Store() { property.SetValue(inputField->text); }

    std::vector<PropertyRef*> Properties() override { return {&property}; }

    void UpdateUI() override
    {
        if (inputField)
            inputField->SetText(property.GetValue<std::string>());
        CodelessView::UpdateUI();
    }
};
REGISTER_TYPE(TextFieldView)
}
