#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/Color.h"

#include <map>
#include <optional>

/// The named looks of texts, authored in content/UI/TextStyles.json.
class TextStyles : public DataAsset
{
public:
    struct Style
    {
        std::optional<Color> color; // none: the label's own
        Color outline{0, 0, 0, 0};
        float outlineWidth = 0; // as a part of the letters' height

        DESCRIBE(Style, (), (color, outline, outlineWidth))
    };
    std::map<std::string, Style> styles;

    /// A plain look for a name that isn't there.
    static const Style& Find(const std::string& name);

    DESCRIBE(TextStyles, (DataAsset), (styles))
};
