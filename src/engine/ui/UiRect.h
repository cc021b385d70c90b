#pragma once

#include "engine/scene/Component.h"

#include <glm/vec2.hpp>

/// The rectangle of an interface object, relative to its parent's. Units are those of the canvas (1280 x 720 or so);
/// y goes up. Authored as "rect": { "anchor": "top right", "position": [-20, -20], "size": [120, 48] }.
class UiRect : public Component
{
public:
    /// Where in the parent the corners hang, from (0, 0) lower left to (1, 1) upper right.
    glm::vec2 anchorMin{0.5f}, anchorMax{0.5f};
    glm::vec2 pivot{0.5f};
    /// From the anchors' middle to the pivot.
    glm::vec2 position{0};
    /// Added to the distance between the anchors; with both in one point it is the size.
    glm::vec2 size{100};
    /// A word for the four corners and the pivot: "top left", "bottom", "center", "stretch", "stretch top".
    std::string anchor;

    /// After layout, in canvas units.
    glm::vec2 Size() const;
    /// Lower left corner and size on the screen, in pixels.
    struct Area
    {
        glm::vec2 corner{0}, size{0};
        bool Contains(glm::vec2 point) const;
        bool Overlaps(const Area& other) const;
    };
    Area OnScreen() const;

    /// Puts the pivot on a point of the screen, whatever the anchors are.
    void MoveTo(glm::vec2 pixel);
    /// Makes the rectangle as large as wanted, whatever the anchors are.
    void SetSize(glm::vec2 units);

    /// After a change of the fields above from code.
    void MarkChanged();

    DESCRIBE(UiRect, (Component), (anchorMin, anchorMax, pivot, position, size, anchor))

private:
    friend class UiLayout;

    void OnAttached() override;
    void OnAuthored() override;

    glm::vec2 _size{100}; // as laid out
};
