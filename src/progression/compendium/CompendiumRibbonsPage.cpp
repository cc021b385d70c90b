/*
 * Builds one strip of cells from the ribbon chains, then keeps a bar and its dividers in step with
 * them. Fill remembers the last discovered cell and pairs trophies with dividers; OnFrame turns
 * those cells into fractions of the strip through PlaceOnStrip. The places are measured anew each
 * frame, so they follow the layout.
 */
#include "progression/compendium/CompendiumRibbonsPage.h"

#include "engine/ui/Image.h"
#include "frame/AppInterface.h"
#include "frame/util/TransformUtil.h"
#include "items/info/CraftingItemView.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumManager.h"

REGISTER_TYPE(CompendiumRibbonsPage)

void CompendiumRibbonsPage::Fill()
{
    _smallWidth = normalRibbonView->Find<UiRect>()->size.x;
    _bigWidth = bigRibbonView->Find<UiRect>()->size.x;
    const auto chains = AppInterface::CompendiumManager->ChainsOf(CompendiumManager::CategoryTypes::Ribbons);
    for (const MergeChain& chain : chains)
        for (BaseItemScript* item : chain)
        {
            const bool isTrophy = item == chain.back();
            CraftingItemView& cell = Instantiate(isTrophy ? *bigRibbonView : *normalRibbonView, itemViewsParent);
            cell.Populate(item, 1, true, false);
            cell.Clicked.Add(this, &CompendiumRibbonsPage::ShowItem);
            // Later cells replace earlier ones, so the bar reaches the furthest discovery even
            // when a ribbon before it is undiscovered.
            if (item->IsDiscovered())
                _lastUnlockedItem = &cell.Object();
            // The last trophy gets no divider, as no chain follows it. Comparing addresses works
            // because chain is a reference into chains.
            if (isTrophy && &chain != &chains.back())
                _dividerItems.push_back({&cell.Object(), &Instantiate(*progressDividerPrefab, progressDividerParent)});
        }
}

float CompendiumRibbonsPage::PlaceOnStrip(const SceneObject& cell) const
{
    // The distance between the middles of the first and last cells. With widths 100 and 200 on a
    // strip of 1150 it is 1000, and a cell whose middle is at 550 gives (550 - 50) / 1000 = 0.5.
    const float length = UiRect::Of(*itemViewsParent).Size().x - (_smallWidth + _bigWidth) / 2;
    if (length <= 0 || !cell.Rect())
        return 0; // before the first layout
    const float middle = TransformUtil::GetOffsetFromTopLeft(*itemViewsParent, cell).x + cell.Rect()->Size().x / 2;
    return std::clamp((middle - _smallWidth / 2) / length, 0.f, 1.f);
}

void CompendiumRibbonsPage::OnFrame()
{
    progressFill->fillAmount = _lastUnlockedItem ? PlaceOnStrip(*_lastUnlockedItem) : 0;
    for (const auto& [trophy, mark] : _dividerItems)
    {
        UiRect& rect = UiRect::Of(*mark);
        const float x = std::round(PlaceOnStrip(*trophy) * UiRect::Of(*progressDividerParent).Size().x);
        // Marked only when the rounded place differs, so a strip at rest is not marked every
        // frame.
        if (std::exchange(rect.position.x, x) != x)
            rect.MarkChanged();
    }
}
