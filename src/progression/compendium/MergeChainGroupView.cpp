/*
 * Makes a row for each record the manager holds under the page's category. The base class calls
 * Fill once, when the page is first shown or searched, so no rows exist before that.
 */
#include "frame/AppInterface.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/compendium/CompendiumPage.h"
#include "progression/compendium/MergeChainView.h"

namespace
{
/// The page of one category: a row for each of its chains.
class MergeChainGroupView : public CompendiumPage
{
public:
    CompendiumManager::CategoryTypes groupName{};
    Ref<MergeChainView> mergeChainViewPrefab;
    Ref<SceneObject> mergeChainViewParent;

    DESCRIBE(MergeChainGroupView, (CompendiumPage), (groupName, mergeChainViewPrefab, mergeChainViewParent))

private:
    void Fill() override
    {
        for (const auto& record : AppInterface::CompendiumManager->MergeChainGroups[groupName])
        {
            MergeChainView& row = Instantiate(*mergeChainViewPrefab, mergeChainViewParent);
            row.Populate(record);
            // A click travels from cell to row to this page, and ShowItem then finds the window
            // above it.
            row.UnlockedItemClicked.Add(this, &MergeChainGroupView::ShowItem);
        }
    }
};

REGISTER_TYPE(MergeChainGroupView)
}
