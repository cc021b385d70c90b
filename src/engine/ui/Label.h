#pragma once

#include "engine/draw/Artist.h"
#include "engine/ui/Graphic.h"

/// Rich text; see Artist::Text for its tags. `color` is that of the letters.
class Label : public Graphic
{
public:
    enum class Align
    {
        Left,
        Center,
        Right
    };
    DESCRIBE_NESTED_ENUM(Align, Left, Center, Right)

    Label() { color = {0.353f, 0.275f, 0.196f, 1}; }

    std::string text;
    float size = 24; // canvas units
    bool isBold = true;
    Align align = Align::Center;
    /// Breaks lines at the rectangle's width. Otherwise a text that is too wide is drawn smaller.
    bool wraps = false;
    /// A named look under content/UI/TextStyles.json that goes before colour and outline: "Disabled", "Title".
    std::string style;

    void SetText(std::string value);

    DESCRIBE(Label, (Graphic), (text, size, isBold, align, wraps, style, SetText))

private:
    void Draw(const UiRect::Area& area, float alpha) override;
    glm::vec2 WantedSize() const override;
};
