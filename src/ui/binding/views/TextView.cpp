#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/binding/CodelessView.h"
#include "ui/binding/StringExtensions.h"

namespace
{
/// Shows bound values as text: the first one as it is, or all of them in a template that is translated.
class TextView : public CodelessView
{
public:
    std::vector<PropertyRef> properties;
    Ref<Label> textObject; // none: the object's own
    std::string textTemplate;
    bool translates = false; // without a template: the bound text is a key, like the name of an item

    DESCRIBE(TextView, (CodelessView), (properties, textObject, textTemplate, translates))

private:
    void OnAuthored() override
    {
        if (!textObject)
            textObject = Find<Label>();
    }

    std::vector<PropertyRef*> Properties() override { return All(properties); }

    void UpdateUI() override
    {
        if (textObject)
            textObject->SetText(Text());
        CodelessView::UpdateUI();
    }

    std::string Text() const
    {
        if (textTemplate.empty())
        {
            const std::string text = properties.empty() ? std::string() : properties.front().GetValue<Value>().ToText();
            return translates && !text.empty() ? StringExtensions::GetLocalizedString(text) : text;
        }
        if (properties.empty())
            return StringExtensions::GetLocalizedString(textTemplate);
        std::vector<Value> values;
        for (const PropertyRef& property : properties)
            values.push_back(property.GetValue<Value>());
        return StringExtensions::GetLocalizedString(textTemplate, values);
    }
};
REGISTER_TYPE(TextView)
}
