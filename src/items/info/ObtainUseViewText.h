#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class BaseItemScript;
class CraftingItemView;
class Label;

namespace PryxParameters
{
class RecipeInfo;
}

/// One line that tells where an item comes from, or what it gives. UI/Items/ObtainLine is one.
class ObtainUseViewText : public Component
{
public:
    Ref<Label> text;
    Ref<CraftingItemView> itemView; // may be missing
    std::string arrowTag = R"(<sprite="MiscIconsAtlas" name="Arrow" color=#AAAAAA>)";

    /// Where the line leads; none: it only tells.
    Ref<BaseItemScript> next;
    /// It was tapped. Each stage of a chain of merges leads to itself.
    Event<BaseItemScript&> Followed;
    void Follow();

    /// Their icons, for a text.
    static std::string ItemsSeparatedBy(const std::vector<BaseItemScript*>& items, const std::string& separator);

    /// Without a last item the chain is shown to its end.
    void PopulateMerge(BaseItemScript& baseMergeItem, const BaseItemScript* lastMergeItem);
    // With a focus item these tell where that is found, without one what the first item gives.
    void PopulateHarvest(BaseItemScript& harvestable, BaseItemScript* focusItem);
    void PopulateConsume(BaseItemScript& consumable, BaseItemScript* focusItem);
    void PopulateCrafting(const PryxParameters::RecipeInfo& recipe);
    void PopulateText(const std::string& rawText);

    DESCRIBE(ObtainUseViewText, (Component), (text, itemView, arrowTag, Follow))

private:
    void ShowCell(BaseItemScript* item) const;

    std::vector<BaseItemScript*> _stages; // but the one whose page it is
};
