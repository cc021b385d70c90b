#pragma once

#include "engine/core/Color.h"
#include "engine/core/Event.h"
#include "engine/core/Sprite.h"
#include "engine/scene/Component.h"

#include <optional>
#include <string>

class BaseItemScript;
class Button;
class Image;
class Label;

/// The cell in which every window shows an item: its icon, how many, its name. UI/Kitchen/ItemCell is one.
class CraftingItemView : public Component
{
public:
    // Its parts, of which all but the first may be missing.
    Ref<Image> image;
    Ref<Label> text; // how many
    Ref<Label> nameText, nameTextRich;
    Ref<SceneObject> emptySlot, notEmptySlot;
    Ref<SceneObject> background;
    Ref<Button> button;
    Ref<Label> buttonText;
    Ref<SceneObject> rareText;

    std::string nameTextFormat; // a text key; {0} is the name
    Color textValidColor{0, 1, 0, 1}, textInvalidColor{1, 0, 0, 1};
    Color rareItemBackgroundColor;
    bool hideBackground = false;
    bool useTemplateName = false;

    Ref<BaseItemScript> item;
    Event<BaseItemScript*> Clicked;

    /// The amount reads "x2", with a prefix "+2", or as `amountText` says. `expandDummies` shows what a placeholder
    /// stands for.
    virtual void Populate(BaseItemScript* shown, int amount, bool expandDummies, bool showQtyOne,
                          const std::string& amountPrefix = {}, const std::optional<std::string>& amountText = {},
                          const Sprite& overrideIcon = {}, bool isRareItem = false);
    void PopulateCurrency(const Sprite& icon, int amount);
    /// "2/3"
    void SetTextWithAmountNeeded(int amount, int needed, bool color);
    void SetNameText(const std::string& key);

    virtual void ButtonClicked();
    void ClearClicked();

    DESCRIBE(CraftingItemView, (Component),
             (image, text, nameText, nameTextRich, emptySlot, notEmptySlot, background, button, buttonText, rareText,
              nameTextFormat, textValidColor, textInvalidColor, rareItemBackgroundColor, hideBackground,
              useTemplateName, ButtonClicked))

protected:
    void OnFrame() override { SyncBackground(); }
    virtual void SyncBackground();

private:
    std::string ShownName() const;
    void ShowName(const std::string& name, bool shown);
    void ShowFilled(bool isFilled);
};
