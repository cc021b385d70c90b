/*
 * Draws the cells under a selected item and places its arrows and labels to suit its size.
 * OnCreated reads the size and name from the item above and sets the first cell. After that the
 * grid is drawn again only when its cell or style changes, so both setters can be called
 * repeatedly at little cost.
 */
#include "items/view/BaseItemSelectionUIScript.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Ground.h"
#include "engine/view/WorldLabel.h"
#include "items/model/BaseItemScript.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(BaseItemSelectionUIScript)

void BaseItemSelectionUIScript::OnCreated()
{
    const auto* item = FindAbove<BaseItemScript>();
    if (!item)
        return;
    _size = item->gridSize;
    // Half of the extra width is added outwards: for an item 3 wide, a part at distance 1 moves to
    // distance 2, and at width 1 nothing moves.
    for (SceneObject* part :
         {ArrowRight.Get(), ArrowLeft.Get(), ArrowTop.Get(), ArrowBottom.Get(), ItemInfoContainer.Get()})
        if (part) // they keep their size, and their distance from the edge of a wider item
            part->SetLocalPosition(part->LocalPosition() +
                                   glm::normalize(part->LocalPosition()) * float(_size.x - 1) / 2.f);
    ShowDetails(item->isDraggable, true);
    for (WorldLabel* label : {NameLabel.Get(), NameLabelShadow.Get()})
        if (label)
            label->SetText(StringExtensions::GetLocalizedString(item->displayName));
    ShowInfoLabel(false, {});
    SetGridToPosition(item->GetPosition());
}

void BaseItemSelectionUIScript::SetGridColor(const Color& color)
{
    if (color != green && color != red)
        return;
    const std::string& style = color == green ? GridGreen : GridRed;
    if (style == _style)
        return;
    _style = style;
    DrawGrid();
}

void BaseItemSelectionUIScript::SetGridToPosition(const glm::vec3& point)
{
    const glm::ivec2 cell = GridUtil::ToGridPoint(point, _size);
    if (cell == _cell)
        return;
    _cell = cell;
    DrawGrid();
}

void BaseItemSelectionUIScript::DrawGrid()
{
    // A colour may be set before the first cell is known; the style is then remembered and drawn
    // along with that cell.
    if (!Grid || !_cell)
        return;
    // The cells of the last position would otherwise stay marked beside the new ones.
    Grid->Clear();
    for (const glm::ivec2 cell : CellRect{*_cell, _size})
        Grid->SetCell(cell, _style);
}

void BaseItemSelectionUIScript::SetRangeVisibility(bool isTrue)
{
    if (rangeIndicator)
        rangeIndicator->SetActive(isTrue);
}

void BaseItemSelectionUIScript::ShowDetails(bool arrows, bool labels)
{
    for (SceneObject* arrow : {ArrowRight.Get(), ArrowLeft.Get(), ArrowTop.Get(), ArrowBottom.Get()})
        Show(arrow, arrows);
    Show(ItemInfoContainer, labels);
}

void BaseItemSelectionUIScript::ShowGrid(bool isTrue)
{
    if (Grid)
        Grid->Object().SetActive(isTrue);
}

void BaseItemSelectionUIScript::ShowInfoLabel(bool isTrue, const std::string& text)
{
    for (WorldLabel* label : {InfoLabel.Get(), InfoLabelShadow.Get()})
        if (label)
        {
            label->Object().SetActive(isTrue);
            label->SetText(text);
        }
}
