/*
 * Works out the next and the latest trophy from the ribbon chains on every call, so a new
 * discovery counts at once in the next answer. The first chain whose last item is undiscovered is
 * the unfinished one: NextRibbon takes its front and NextTrophyMax its back.
 * CurrentTrophyMergeChain goes on from that trophy to its obtaining info. TrophyView offers the
 * one shared instance to bound views.
 */
#include "progression/compendium/TrophyViewModel.h"

#include "frame/AppInterface.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "ui/binding/GenericView.h"

namespace
{
/// Shows the trophies to the views below it.
class TrophyView : public GenericViewBase
{
public:
    ::Value Value() const override { return ManualTarget(); }
    const TypeInfo* ValueType() const override { return &TypeInfo::Of<TrophyViewModel>(); }
    ObjectRef ManualTarget() const override { return ObjectRef(TrophyViewModel::Instance()); }
    // Does nothing, since the target is fixed to the shared instance.
    void SetManualTarget(const ObjectRef&) override {}

    DESCRIBE(TrophyView, (GenericViewBase), ())
};
}

REGISTER_TYPE(TrophyView)
REGISTER_TYPE(TrophyViewModel)

namespace
{
std::vector<MergeChain> RibbonChains()
{
    const CompendiumManager* compendium = AppInterface::CompendiumManager;
    // Without a manager there are no chains, so the queries built on this answer none.
    return compendium ? compendium->ChainsOf(CompendiumManager::CategoryTypes::Ribbons) : std::vector<MergeChain>();
}

/// Empty when every trophy is earned.
MergeChain UnfinishedRibbonChain()
{
    // The order of the chains decides which trophy is next. Every chain must hold at least one
    // item, because back() needs one.
    for (const MergeChain& chain : RibbonChains())
        if (!chain.back()->IsDiscovered())
            return chain;
    return {};
}
}

const std::shared_ptr<TrophyViewModel>& TrophyViewModel::Instance()
{
    static const auto instance = std::make_shared<TrophyViewModel>(); // it keeps nothing of a game
    return instance;
}

BaseItemScript* TrophyViewModel::NextRibbon() const
{
    const MergeChain chain = UnfinishedRibbonChain();
    return chain.empty() ? nullptr : chain.front().Get();
}

Ref<BaseItemScript> TrophyViewModel::NextTrophyMax() const
{
    const MergeChain chain = UnfinishedRibbonChain();
    return chain.empty() ? nullptr : chain.back();
}

Ref<BaseItemScript> TrophyViewModel::MaxUnlockedTrophy() const
{
    Ref<BaseItemScript> latest;
    // Runs through all chains, so the latest in order wins: with the first and third trophies
    // discovered it gives the third, while the second is still the next to earn.
    for (const MergeChain& chain : RibbonChains())
        if (chain.back()->IsDiscovered())
            latest = chain.back();
    return latest;
}

std::vector<Ref<BaseItemScript>> TrophyViewModel::CurrentTrophyMergeChain() const
{
    const BaseItemScript* trophy = NextTrophyMax();
    const ObtainingAndUsageInfo* info = trophy ? trophy->ObtainingUsage() : nullptr;
    if (!info || info->MergeFromChains().empty())
        return {};
    // Works on a copy, so dropping the last item leaves the info's chain whole. A chain of four
    // gives three.
    MergeChain chain = info->MergeFromChains().front();
    if (!chain.empty())
        chain.pop_back();
    return chain;
}
