#pragma once

#include "frame/IManager.h"
#include "progression/chests/RewardChestProperties.h"

#include <vector>

/// Counts the chests on the board, so that nobody hoards the large ones.
class RewardChestManager : public Component, public IManager
{
public:
    int maxLargeChests = 1;
    int maxMediumChests = 3;

    void Initialize() override { ownedChests.clear(); }
    void RegisterChest(RewardChestProperties& chest);
    void DeRegisterChest(const RewardChestProperties& chest);

    /// In the order in which they came.
    std::vector<BaseItemScript*> GetChests() const;
    /// The largest of which the player may have one more.
    RewardChestSize GetAvailableChestSize() const;

    void DEBUG_AdvanceChestsOneHour();
    void DEBUG_UnlockAllChests();

    DESCRIBE(RewardChestManager, (Component), (maxLargeChests, maxMediumChests))

private:
    int CountOf(RewardChestSize size) const;

    std::vector<Ref<RewardChestProperties>> ownedChests;
};
