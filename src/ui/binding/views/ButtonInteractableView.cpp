/*
 * Two bound truth values choose between three looks: disabled, highlighted and as authored.
 * OnAuthored fills in the parts left unset, OnCreated remembers the authored colour and style, and
 * UpdateUI picks between those and the replacements at each update.
 */
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "ui/binding/CodelessView.h"

namespace
{
/// Lets a button be pressed while a bound value is true. It has looks for "not now" and for "press me".
class ButtonInteractableView : public CodelessView
{
public:
    PropertyRef interactableProperty, highlightedProperty;
    Ref<Button> button;                                             // none: the object's own
    Ref<Panel> background;                                          // none: the first one here or below
    Ref<Label> label;                                               // none: the first one here or below
    std::vector<Ref<Label>> additionalText;                         // styled like the label
    std::optional<Color> disabledBackground, highlightedBackground; // none: as authored
    std::string disabledTextMaterial, highlightedTextMaterial;      // names of text styles

    DESCRIBE(ButtonInteractableView, (CodelessView),
             (interactableProperty, highlightedProperty, button, background, label, additionalText, disabledBackground,
              highlightedBackground, disabledTextMaterial, highlightedTextMaterial))

private:
    void OnAuthored() override
    {
        if (!button)
            button = Find<Button>();
        if (!background)
            background = FindBelow<Panel>();
        if (!label)
            label = FindBelow<Label>();
    }

    void OnCreated() override
    {
        _awoken = true;
        if (background)
            _originalBackground = background->color;
        if (label)
            _originalTextMaterial = label->style;
    }

    std::vector<PropertyRef*> Properties() override { return {&interactableProperty, &highlightedProperty}; }

    void UpdateUI() override
    {
        // UpdateUI overwrites the very colour and style that OnCreated reads. An earlier run would
        // paint with empty originals, which OnCreated would then remember as the authored look.
        if (!_awoken)
            return;
        const bool interactable = interactableProperty.GetValue<bool>();
        // Disabled wins: a highlight counts only while the button can be pressed.
        const bool highlighted = interactable && highlightedProperty.GetValue<bool>();
        if (button)
            button->SetInteractable(interactable);
        // The colour is set in all three cases, so leaving a look also undoes it. A replacement
        // left unset gives the authored colour.
        if (background)
            background->color = (!interactable ? disabledBackground
                                 : highlighted ? highlightedBackground
                                               : std::nullopt)
                                    .value_or(_originalBackground);
        if (label)
        {
            // For a button that is enabled but not highlighted, this names the highlighted style
            // too; isOriginal sorts that case out, along with a replacement without a name.
            const std::string& wanted = !interactable ? disabledTextMaterial : highlightedTextMaterial;
            const bool isOriginal = wanted.empty() || (interactable && !highlighted);
            SetTextMaterial(isOriginal ? _originalTextMaterial : wanted);
        }
        CodelessView::UpdateUI();
    }

    // Needs a label, which UpdateUI checks first, so without one the additional texts stay
    // untouched too. They have no remembered style of their own: going back to the original gives
    // them the label's.
    void SetTextMaterial(const std::string& material)
    {
        label->SetStyle(material);
        for (const Ref<Label>& text : additionalText)
            if (text)
                text->SetStyle(material);
    }

    bool _awoken = false;
    Color _originalBackground;
    std::string _originalTextMaterial;
};
REGISTER_TYPE(ButtonInteractableView)
}
