/*
 * Looks up a style by name in the authored asset and otherwise returns one shared plain style, so
 * the reference is valid even without the asset.
 */
#include "engine/ui/TextStyles.h"

#include "engine/content/Content.h"
#include "engine/core/Types.h"

REGISTER_TYPE(TextStyles)
REGISTER_TYPE(TextStyles::Style)

const TextStyles::Style& TextStyles::Find(const std::string& name)
{
    static const Style plain;
    if (name.empty())
        return plain;
    const auto* authored = Content::FindAsset<TextStyles>("UI/TextStyles");
    // Without the asset this iterator belongs to no map and must not be compared or read.
    const auto found = authored ? authored->styles.find(name) : std::map<std::string, Style>::const_iterator();
    return authored && found != authored->styles.end() ? found->second : plain;
}
