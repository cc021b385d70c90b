#pragma once

#include "engine/core/JsonReader.h"
#include "engine/scene/Component.h"

#include <glm/vec2.hpp>
#include <optional>
#include <vector>

class Button;
class FitContent;
class Graphic;
class ListLayout;
class ScrollView;
class UiGroup;

/// Where in its parent the corners of a rectangle hang, from (0, 0) lower left to (1, 1) upper right. Content writes a
/// word, "top right", "bottom", "center", "stretch", "stretch top", or the four numbers.
struct UiAnchor
{
    glm::vec2 min{0}, max{1};

    void Read(const Json& json, JsonReader& reader);
    void Write(Json& json) const;
};

/// The rectangle of an interface object, relative to its parent's. Units are those of the canvas (1280 x 720 or so);
/// y goes up. Authored as "rect": { "anchor": "top right", "position": [-20, -20], "size": [120, 48] }; an object
/// without one covers its parent. Below a ListLayout only the size counts.
///
/// The object's Position() is the pixel of the pivot, and SetPosition moves the rectangle there.
class UiRect : public Component
{
public:
    UiAnchor anchor;
    /// The point of the rectangle that `position` places. None: the anchor, or the middle where it stretches.
    std::optional<glm::vec2> pivot;
    /// From the anchor to the pivot.
    glm::vec2 position{0};
    /// Added to the distance between the anchors; with both in one point it is the size.
    glm::vec2 size{0};

    /// After a change of the fields above from code.
    void MarkChanged();
    /// Makes the rectangle as large as wanted, whatever the anchors are.
    void SetSize(glm::vec2 units);

    /// As laid out, in canvas units.
    glm::vec2 Size() const { return _size; }
    glm::vec2 Pivot() const;
    /// Lower left corner and size on the screen, in pixels.
    struct Area
    {
        glm::vec2 corner{0}, size{0};
        bool Contains(glm::vec2 point) const;
        bool Overlaps(const Area& other) const;
    };
    Area OnScreen() const;

    /// The rectangle of an object, which gets one that covers its parent when it has none.
    static UiRect& Of(SceneObject& object);

    DESCRIBE(UiRect, (Component), (anchor, pivot, position, size))

private:
    friend class Button;
    friend class FitContent;
    friend class Graphic;
    friend class ListLayout;
    friend class Pointer;
    friend class SceneObject;
    friend class ScrollView;
    friend class UiCanvas;
    friend class UiGroup;
    friend class UiLayout;
    friend class UiPicture;

    void OnAttached() override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void ParentChanged(bool keptWorldPlacement);
    void ChildrenChanged();
    UiRect* Above() const;
    glm::vec2 Reference() const;

    glm::vec2 _size{0};   // as laid out
    glm::vec2 _placed{0}; // where the last layout put it; code that moved the object since then has its way
    bool _isChanged = false;

    // What runs on the same object, so that layout, picture and touches need not search.
    std::vector<Graphic*> _graphics;
    UiGroup* _group = nullptr;
    ListLayout* _list = nullptr;
    FitContent* _fit = nullptr;
    ScrollView* _scroll = nullptr;
    Button* _button = nullptr;
};
