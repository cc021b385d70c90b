/*
 * Replaces each shape that names a style by that style's shapes, once after loading, so that
 * drawing meets plain lists. Styles already unfolded name no others, so the order makes no
 * difference.
 */
#include "engine/view/GroundStyles.h"

#include "engine/content/Content.h"
#include "engine/core/Types.h"

REGISTER_TYPE(GroundShape)
REGISTER_TYPE(GroundStyles)

const GroundStyles& GroundStyles::Get()
{
    return Content::Asset<GroundStyles>("View/GroundStyles");
}

void GroundStyles::OnLoaded()
{
    for (auto& [name, shapes] : styles)
        shapes = Unfolded(name, 0);
}

std::vector<GroundShape> GroundStyles::Unfolded(const std::string& style, int depth) const
{
    const auto found = styles.find(style);
    // A chain without repeats is never longer than the number of styles, so a greater depth means
    // a circle.
    if (found == styles.end() || depth > int(styles.size()))
        throw JsonError(fmt::format("The ground style '{}' is missing, or a part of itself", style));
    std::vector<GroundShape> shapes;
    for (const GroundShape& shape : found->second)
        if (shape.style.empty())
            shapes.push_back(shape);
        else
            std::ranges::move(Unfolded(shape.style, depth + 1), std::back_inserter(shapes));
    return shapes;
}
