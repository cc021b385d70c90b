/*
 * Turns anchors, pivot, position and size into a place relative to the parent's rectangle, and
 * reports to UiLayout when that has to be worked out again. Changes set a flag; a rectangle whose
 * parent is already flagged is not queued itself, and one inside a list passes the request up to
 * the outermost list of the chain. The results, _size and the object's position, are what the
 * screen area is computed from.
 */
#include "engine/ui/UiRect.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiLayout.h"

REGISTER_TYPE(UiRect)

void UiAnchor::Read(const Json& json, JsonReader& reader)
{
    if (json.is_array() && json.size() == 4)
    {
        // The first two numbers fill min and the last two max, x before y.
        for (int i = 0; i < 4; ++i)
            ReadJson(json[std::size_t(i)], (i < 2 ? min : max)[i % 2], reader);
        return;
    }
    // Anything but a string becomes no words at all and ends in the failure below.
    const std::string words = json.is_string() ? json.get<std::string>() : "";
    const auto has = [&](std::string_view word) { return words.find(word) != std::string::npos; };
    const bool stretches = has("stretch");
    min = glm::vec2(stretches ? 0 : 0.5f);
    max = glm::vec2(stretches ? 1 : 0.5f);
    // The flag turns into 0 or 1, so "stretch top" keeps x from 0 to 1 and sets both y values to
    // 1.
    if (has("left") || has("right"))
        min.x = max.x = has("right");
    if (has("top") || has("bottom"))
        min.y = max.y = has("top");
    if (!stretches && !has("center") && min == glm::vec2(0.5f))
        reader.Fail("an anchor is \"top left\", \"bottom\", \"center\", \"stretch\", \"stretch top\" or four numbers");
}

void UiAnchor::Write(Json& json) const
{
    json = Json::array({min.x, min.y, max.x, max.y});
}

bool UiRect::Area::Contains(glm::vec2 point) const
{
    // The upper and right edges are outside, so a point on a shared edge belongs to one neighbour.
    return point.x >= corner.x && point.y >= corner.y && point.x < corner.x + size.x && point.y < corner.y + size.y;
}

bool UiRect::Area::Overlaps(const Area& other) const
{
    return corner.x < other.corner.x + other.size.x && other.corner.x < corner.x + size.x &&
           corner.y < other.corner.y + other.size.y && other.corner.y < corner.y + size.y;
}

UiRect& UiRect::Of(SceneObject& object)
{
    return object.Rect() ? *object.Rect() : object.Add<UiRect>();
}

UiRect* UiRect::Above() const
{
    return Object().Parent() ? Object().Parent()->Rect() : nullptr;
}

glm::vec2 UiRect::Pivot() const
{
    if (pivot)
        return *pivot;
    // "stretch top" gives (0.5, 1).
    return {anchor.min.x == anchor.max.x ? anchor.min.x : 0.5f, anchor.min.y == anchor.max.y ? anchor.min.y : 0.5f};
}

/// The point that `position` counts from, as seen from the parent's pivot.
glm::vec2 UiRect::Reference() const
{
    const UiRect* parent = Above();
    // For "top right" in a 1280 x 720 parent with its pivot in the middle this is (640, 360).
    return parent ? (glm::mix(anchor.min, anchor.max, Pivot()) - parent->Pivot()) * parent->_size : glm::vec2(0);
}

UiRect::Area UiRect::OnScreen() const
{
    const glm::vec2 pixels = _size * glm::vec2(Object().Scale());
    // With pivot (1, 1) at pixel (1900, 1060), 120 x 48 units at scale 1.5 are 180 x 72 pixels
    // from (1720, 988).
    return {glm::vec2(Object().Position()) - Pivot() * pixels, pixels};
}

void UiRect::SetSize(glm::vec2 units)
{
    const UiRect* parent = Above();
    const bool hangs = parent && !parent->_list;
    // The anchors already span part of the parent: 1000 units wide across a stretched 1280 need a
    // size of -280.
    size = units - (hangs ? (anchor.max - anchor.min) * parent->_size : glm::vec2(0));
    MarkChanged();
}

void UiRect::MarkChanged()
{
    if (!IsRunning())
        return; // it is laid out anew when it comes back
    UiRect* parent = Above();
    // Read before the own flag is set; the parent's pending layout includes this one.
    const bool isCovered = parent && parent->_isChanged;
    _isChanged = true;
    if (isCovered)
        return;
    if (parent && parent->_list)
        parent->ChildrenChanged();
    else
        UiLayout::Add(*this);
}

/// A list places its children anew, and so does the list around it, since this one may want another size now.
void UiRect::ChildrenChanged()
{
    if (!_list || !IsRunning() || _isChanged)
        return;
    _isChanged = true;
    UiRect* parent = Above();
    if (parent && parent->_list)
        parent->ChildrenChanged();
    else
        UiLayout::Add(*this);
}

void UiRect::ParentChanged(bool keptWorldPlacement)
{
    // Recording the present place keeps the next layout from taking the new parent's effect for a
    // move made by code.
    _placed = Object().LocalPosition();
    if (keptWorldPlacement)
        position = _placed - Reference();
    MarkChanged();
}

void UiRect::OnAttached()
{
    Object()._rect = this;
}

void UiRect::OnCreated()
{
    _placed = Object().LocalPosition();
    UiLayout::PlaceAlone(*this); // whoever made it may read or change its place at once
    for (SceneObject* child : Object().Children())
        Of(*child);
}

void UiRect::OnEnabled()
{
    _isChanged = false;
    MarkChanged();
}

void UiRect::OnDisabled()
{
    // Has an effect only in a list, where the others have to close the gap.
    if (UiRect* parent = Above())
        parent->ChildrenChanged();
}
