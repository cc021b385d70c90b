/*
 * Turns a chain into a row of cells, with an arrow after each one but the last, and counts the
 * discoveries on the way. Populate gets title and chain from a record, while ShowChain takes them
 * directly, so a subclass can show a chain that has no record.
 */
#include "progression/compendium/MergeChainView.h"

#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "items/info/CraftingItemView.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumManager.h"

REGISTER_TYPE(MergeChainView)

void MergeChainView::Populate(const PryxParameters::CompendiumInfo& record)
{
    ShowChain(record.LocalizedName(), AppInterface::CompendiumManager->ChainOf(record));
}

void MergeChainView::ShowChain(const std::string& title, const MergeChain& chain)
{
    int discovered = 0;
    for (BaseItemScript* item : chain)
    {
        const bool isLast = item == chain.back();
        discovered += item->IsDiscovered();
        // Without a template for the last item, the ordinary one serves for it too.
        CraftingItemView& cell =
            Instantiate(isLast && lastItemViewPrefab ? *lastItemViewPrefab : *itemViewPrefab, itemViewParent);
        cell.Populate(item, 1, true, false);
        cell.Clicked.Add(this, [this](BaseItemScript* clicked) { UnlockedItemClicked.Raise(clicked); });
        if (!isLast)
            Instantiate(*arrowPrefab, itemViewParent);
    }
    if (titleText)
        titleText->SetText(title);
    // Three discoveries in a chain of eight read as 3 / 8.
    if (progressText)
        progressText->SetText(fmt::format("{0} / {1}", discovered, chain.size()));
}
