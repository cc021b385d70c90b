#pragma once

#include "progression/compendium/MergeChainView.h"

/// A chain that a window places by hand; its object's name is its title.
class CompendiumMergeChain : public Component
{
public:
    Ref<BaseItemScript> rootBaseItem;

    DESCRIBE(CompendiumMergeChain, (Component), (rootBaseItem))
};

class CompendiumMergeChainGroup : public Component
{
public:
    std::vector<CompendiumMergeChain*> MergeChains() const { return Object().FindAllBelow<CompendiumMergeChain>(); }

    DESCRIBE(CompendiumMergeChainGroup, (Component), ())
};

/// Such a chain, shown large.
class MergeChainViewCelebration : public MergeChainView
{
public:
    void Populate(const CompendiumMergeChain& mergeChain);

    DESCRIBE(MergeChainViewCelebration, (MergeChainView), ())
};
