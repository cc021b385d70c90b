#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "progression/gacha/GachaBannerViewModel.h"

#include <optional>

class ItemStorageCategoryLimit;

struct GachaBannerState
{
    bool isUnlocked = false;
    int freePullsAvailable = 0;
    std::int64_t freePullReset = 0;         // the last second of the period in which they are counted
    std::int64_t freePullCooldownReset = 0; // the first second of the next free pull

    DESCRIBE(GachaBannerState, (), (isUnlocked, freePullsAvailable, freePullReset, freePullCooldownReset))
};

struct GachaState
{
    std::map<std::string, GachaBannerState> banners;

    DESCRIBE(GachaState, (), (banners))
};

namespace Managers
{
/// The prize draws. The game state only knows which banners are unlocked and when they are free; the draw itself
/// happens here.
class GachaManager : public QSPersistedManager<GachaState>
{
public:
    Ref<ItemStorageCategoryLimit> storageLimit; // no draw without a free place in it

    Gacha::GachaViewModel ViewModel;
    Event<Gacha::GachaBannerPurchaseOptionViewModel&, bool> GachaPurchased; // and whether it was free

    void Initialize() override;

    bool IsGachaBannerUnlocked(const std::string& bannerName) const;
    void UnlockGachaBanner(const std::string& bannerName);

    bool IsFreePullAvailable(const std::string& bannerName) const;
    static bool IsFreePullAvailable(const GachaBannerState& banner);
    int GetFreePullsRemaining(const std::string& bannerName) const;
    void ConsumeFreeGachaPull(const std::string& bannerName);

    /// Charges, draws and grants. None, and nothing is charged, when the draw can't be had.
    std::optional<std::vector<ItemQuantity>> PurchaseGacha(Gacha::GachaBannerPurchaseOptionViewModel& option);

    DESCRIBE(GachaManager, (ObservableComponent), (storageLimit))

private:
    /// What the views of a banner have been told.
    struct GachaBannerCachedState
    {
        bool isUnlocked = false, hasFreePull = false;
        int freeRemaining = 0;
    };

    std::string StateModelName() const override { return "Gacha"; }
    void DidUpdateState(const GachaState&, const GachaState&) override { TellChanges(); }
    void OnFrame() override;

    const GachaBannerState& StateOf(const std::string& bannerName) const;
    const PryxParameters::GachaBannerInfo* InfoOf(const std::string& bannerName) const;
    void TellChanges();

    std::map<std::string, GachaBannerCachedState> _cachedBannerStates;
    std::int64_t _toldSecond = 0;
};
}
