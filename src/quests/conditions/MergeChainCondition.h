#pragma once

#include "quests/conditions/QSPersistedTutorialCondition.h"

/// Wants an item that is merged up from smaller ones. Its count is what the player has now; only where it counts ahead
/// is one that was ever made enough.
class MergeChainCondition : public QSPersistedTutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Create {0}.";
    static constexpr const char* ArrowTag = R"(<sprite="MiscIconsAtlas" name="Arrow" color=#B38078>)";

    Ref<BaseItemScript> lastItemInChain;
    int requiredAmount = 1;
    bool allowEntireChain = false; // what could be merged into it counts, too
    bool alsoCheckInStorage = true;

    /// How many there are, and with the `entireChain` could be made when some of its first stage are held back.
    static int GetMergeableCount(const BaseItemScript& lastItem, bool checkStorage, bool entireChain,
                                 int extraLevel1Items);

    bool CheckConditions() override;
    bool AsksToMerge(const BaseItemScript& item) const override;
    int MaxProgress() const override { return requiredAmount; }
    std::string SecondLineText() const override;

    DESCRIBE(MergeChainCondition, (TutorialCondition),
             (lastItemInChain, requiredAmount, allowEntireChain, alsoCheckInStorage))

private:
    using Chain = std::vector<Ref<BaseItemScript>>; // from the lowest stage up

    bool CanListen() const override { return bool(lastItemInChain); }
    void Listen() override;
    void OnDisabled() override;
    std::string DefaultDescription() const override;
    Sprite DefaultIcon() const override { return IconOf(lastItemInChain); }
    BaseItemScript* DefaultItemToFocus() const override;

    static const Chain& ChainOf(const BaseItemScript* lastItem);
    static int PossibleMergeCount(const Chain& chain, int stage, int extraLevel1Items);
    bool Counts(const BaseItemScript& item) const;
    void Recount();

    bool _isStale = false;
};
