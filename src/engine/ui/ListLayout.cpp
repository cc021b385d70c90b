/*
 * Sizes and places the active children of its rectangle. Measuring and arranging both collect the
 * children and size them first, because the sums read the `_size` that this step sets. Arranging
 * then steps from the upper left, and Put turns each offset into a local position.
 */
#include "engine/ui/ListLayout.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/FitContent.h"
#include "engine/ui/UiLayout.h"

REGISTER_TYPE(ListLayout)

void ListLayout::OnCreated()
{
    UiRect::Of(Object());
}

void ListLayout::OnEnabled()
{
    Object().Rect()->_list = this;
    Object().Rect()->MarkChanged();
}

void ListLayout::OnDisabled()
{
    Object().Rect()->_list = nullptr;
}

std::vector<UiRect*> ListLayout::Lined() const
{
    std::vector<UiRect*> lined;
    for (const SceneObject* child : Object().Children())
        if (child->Rect() && child->IsActiveInHierarchy())
            lined.push_back(child->Rect());
    return lined;
}

void ListLayout::SizeChildren(const std::vector<UiRect*>& children) const
{
    // As an index 0 is x and 1 is y, so a row stretches heights and a column widths.
    const int across = direction == Direction::Row;
    const float inner = Object().Rect()->_size[across] - 2 * padding[across];
    for (UiRect* child : children)
    {
        glm::vec2 size = direction == Direction::Grid ? cellSize : child->size;
        if (stretches && inner > 0 && direction != Direction::Grid)
            size[across] = inner;
        // The two flags mark the sides for which the child has no size of its own.
        UiLayout::Size(*child, size, size.x <= 0, size.y <= 0);
    }
}

int ListLayout::Columns(std::size_t children) const
{
    const UiRect& rect = *Object().Rect();
    if (fixedCount > 0)
        return fixedCount;
    // A width that is missing or follows the content can't limit the columns, so all children go
    // into one row.
    if (rect._size.x <= 0 || (rect._fit && rect._fit->horizontal))
        return std::max(1, int(children));
    // There is one gap less than cells, so one is added: 324 wide with cells of 100 and gaps of 12
    // gives 336 / 112 = 3 columns. The 0.01 keeps rounding from losing the last.
    const float width = rect._size.x - 2 * padding.x + spacing.x;
    return std::max(1, int((width + 0.01f) / (cellSize.x + spacing.x)));
}

glm::vec2 ListLayout::ContentSize() const
{
    const auto children = Lined();
    SizeChildren(children);
    return ContentSize(children);
}

glm::vec2 ListLayout::ContentSize(const std::vector<UiRect*>& children) const
{
    const glm::vec2 around = 2.f * padding;
    if (children.empty())
        return around;
    if (direction == Direction::Grid)
    {
        const int columns = std::min(Columns(children.size()), int(children.size()));
        // Rounded up: 7 children in 3 columns need 3 rows.
        const int rows = (int(children.size()) + columns - 1) / columns;
        return glm::vec2(columns, rows) * (cellSize + spacing) - spacing + around;
    }
    const int along = direction == Direction::Column, across = 1 - along;
    glm::vec2 content{0};
    // The empty list has returned above, so this unsigned subtraction can't wrap around.
    content[along] = spacing[along] * float(children.size() - 1);
    for (const UiRect* child : children)
    {
        content[along] += child->_size[along];
        content[across] = std::max(content[across], child->_size[across]);
    }
    return content + around;
}

void ListLayout::Arrange() const
{
    const auto children = Lined();
    SizeChildren(children);
    const glm::vec2 size = Object().Rect()->_size, content = ContentSize(children);
    // With 400 of room, 300 of content and an alignment of 0.5, it starts 50 further in. Content
    // that is too large makes this negative and sticks out at both ends.
    const glm::vec2 start = padding + (size - content) * alignment;
    if (direction == Direction::Grid)
    {
        const int columns = Columns(children.size());
        for (int i = 0; i < int(children.size()); ++i)
            Put(*children[std::size_t(i)], start + glm::vec2(i % columns, i / columns) * (cellSize + spacing));
        return;
    }
    const int along = direction == Direction::Column, across = 1 - along;
    // A length of 300 for 400 of content scales to 0.75; the inner limit of 1 prevents a division
    // by zero.
    if (shrinks)
        Object().SetLocalScale(std::min(1.f, size[along] / std::max(1.f, content[along])));
    const float inner = size[across] - 2 * padding[across];
    glm::vec2 next = start;
    for (UiRect* child : children)
    {
        // Across the direction each child is aligned by its own size.
        next[across] = padding[across] + (inner - child->_size[across]) * alignment[across];
        Put(*child, next);
        next[along] += child->_size[along] + spacing[along];
    }
}

void ListLayout::Put(UiRect& child, glm::vec2 fromUpperLeft) const
{
    const UiRect& rect = *Object().Rect();
    const glm::vec2 up{1, -1};
    // Offsets run down from the upper left, positions up from the pivot. With both pivots in the
    // middle, a child of 40 by 20 at offset 0 in 200 by 100 lands at (-100, 50) + (20, -10) =
    // (-80, 40).
    const glm::vec2 upperLeft = glm::vec2(0, 1) - rect.Pivot();
    const glm::vec2 pivot = child.Pivot() - glm::vec2(0, 1);
    child._placed = upperLeft * rect._size + fromUpperLeft * up + pivot * child._size;
    child.Object().SetLocalPosition({child._placed, child.Object().LocalPosition().z});
}
