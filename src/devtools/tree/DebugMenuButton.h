#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

class Button;
class DebugMenuItem;
class Graphic;
class Label;

/// What is seen of a node of the tree menu.
class DebugMenuButton : public Component
{
public:
    static constexpr Color DefaultColor{1, 1, 1, 1};

    Ref<Button> button;
    Ref<Graphic> foldoutImage; // says that there are children
    Ref<Graphic> background;
    Ref<Label> text;

    Ref<DebugMenuItem> debugItem;

    void Populate(DebugMenuItem& item);
    void Populate(DebugMenuItem& item, Color color);
    /// It only takes up a cell.
    void MakeFiller();

    DESCRIBE(DebugMenuButton, (Component), (button, foldoutImage, background, text))

private:
    void OnFrame() override;
};
