#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <string>

class Ground;
class WorldLabel;

/// What surrounds a selected or dragged item: its cells below it, arrows, its name.
class BaseItemSelectionUIScript : public Component
{
public:
    static constexpr Color green{0, 1, 0, 1};
    static constexpr Color red{1, 0, 0, 1};

    Ref<SceneObject> ArrowRight, ArrowLeft, ArrowTop, ArrowBottom;
    Ref<SceneObject> ItemInfoContainer;
    Ref<WorldLabel> NameLabel, NameLabelShadow, InfoLabel, InfoLabelShadow;
    Ref<Ground> Grid;
    std::string GridGreen = "GridGreen", GridRed = "GridRed"; // ground styles
    Ref<SceneObject> rangeIndicator;

    /// Green or red; another colour changes nothing.
    void SetGridColor(const Color& color);
    void SetGridToPosition(const glm::vec3& point);
    void SetRangeVisibility(bool isTrue);
    /// Without arrows and labels, as for the partners of a merge.
    void ShowOnlyGrid() { ShowDetails(false, false); }
    void ShowGrid(bool isTrue);
    void ShowInfoLabel(bool isTrue, const std::string& text);

    DESCRIBE(BaseItemSelectionUIScript, (Component),
             (ArrowRight, ArrowLeft, ArrowTop, ArrowBottom, ItemInfoContainer, NameLabel, NameLabelShadow, InfoLabel,
              InfoLabelShadow, Grid, GridGreen, GridRed, rangeIndicator))

private:
    void OnCreated() override;
    void ShowDetails(bool arrows, bool labels);
    void DrawGrid();

    glm::ivec2 _size{1};
    std::optional<glm::ivec2> _cell;
    std::string _style = "Highlight";
};
