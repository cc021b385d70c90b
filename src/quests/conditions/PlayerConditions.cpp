// Conditions on what the player has and has reached.

#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/storage/ItemStorageCategory.h"
#include "items/storage/StoredItemManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "quests/LevelItems.h"
#include "quests/conditions/QSPersistedTutorialCondition.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/travel/TravelWindows.h"

namespace
{
// Both ends belong to the range: 10 to 20 holds at 10 and at 20, but not at 21. A range whose
// least is above its most never holds.
bool IsEnergyBetween(int least, int most)
{
    const int energy = AppInterface::EnergyManager->CurrentEnergy();
    return least <= energy && energy <= most;
}

/// The energy lies in one of two ranges.
class EnergyCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Have at least {0} energy.";

    int minEnergy = 0, maxEnergy = 0;
    int minEnergy2 = 0, maxEnergy2 = 0;

    DESCRIBE(EnergyCondition, (TutorialCondition), (minEnergy, maxEnergy, minEnergy2, maxEnergy2))

private:
    bool CheckConditions() override
    {
        // Either range is enough. With 10 to 20 and 0 to 0, an energy of 15 or 0 meets the
        // condition and 5 does not.
        return IsEnergyBetween(minEnergy, maxEnergy) || IsEnergyBetween(minEnergy2, maxEnergy2);
    }
    std::string DefaultDescription() const override
    {
        // Only the lower end of the first range is told to the player; the upper ends and the
        // second range stay unmentioned.
        return Localized(kLocalizationKey_Default_Description, minEnergy);
    }
};
REGISTER_TYPE(EnergyCondition)

/// The same with one range.
class ChargeEnergyCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Have at least {0} energy";

    int minEnergy = 0, maxEnergy = 0;

    DESCRIBE(ChargeEnergyCondition, (TutorialCondition), (minEnergy, maxEnergy))

private:
    // This is polled and nothing is kept, so energy that leaves the range again makes the
    // condition unmet.
    bool CheckConditions() override { return IsEnergyBetween(minEnergy, maxEnergy); }
    std::string DefaultDescription() const override
    {
        return Localized(kLocalizationKey_Default_Description, minEnergy);
    }
};
REGISTER_TYPE(ChargeEnergyCondition)

/// The player is at home, with a level in this range.
class HaveChargeCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Reach level {0}.";

    int minCharge = 0, maxCharge = 0;

    DESCRIBE(HaveChargeCondition, (TutorialCondition), (minCharge, maxCharge))

private:
    bool CheckConditions() override
    {
        // Current is tested before its type is read, so the condition is simply unmet while there
        // is no level.
        return GameLevel::Current && GameLevel::Current->Type() == LevelType::HOME && HasLevel();
    }
    // The place is left out here: the level alone decides, even while the player is away from
    // home.
    bool IsMetForGood() override { return HasLevel(); }
    bool HasLevel() const
    {
        const int level = AppInterface::PlayerLevelManager->CurrentLevel();
        // The upper end counts too: with 3 to 5, a player at level 6 does not meet it.
        return minCharge <= level && level <= maxCharge;
    }
    // Capped at the lower end so that the progress never passes MaxProgress: with minCharge 5,
    // level 7 shows as 5 of 5.
    int Progress() override { return std::min(AppInterface::PlayerLevelManager->CurrentLevel(), minCharge); }
    int MaxProgress() const override { return minCharge; }
    std::string DefaultDescription() const override
    {
        return Localized(kLocalizationKey_Default_Description, minCharge);
    }
    std::string SecondLineText() const override { return Localized("Guests, dishes, orders and merges bring XP."); }
    bool ShouldShowFindButton() const override { return true; }
    void FindInLevel() override
    {
        // With the level reached, only being at home can be lacking, so the way leads there.
        // Otherwise the player is told how to earn XP and is pointed to a guest if there is one.
        if (HasLevel())
            return ShowWayToLevel(SceneManifest::Instance().Home().LevelIdentifier());
        AppInterface::UIManager->SpawnFadingAlertLabel(SecondLineText(), AppInterface::UIManager->expIcon);
        if (const BaseItemScript* guest = LevelItems::Guest())
            PointAt(guest);
    }
};
REGISTER_TYPE(HaveChargeCondition)

/// A level-up to this level or beyond, and its celebration, are over. Having the level already is not enough.
class LevelUpCondition : public ListeningCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Reach level {0}.";

    int requiredLevel = 0;

    DESCRIBE(LevelUpCondition, (TutorialCondition), (requiredLevel))

private:
    void Listen() override
    {
        PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
        // The exchange lets only the first call connect. A later Listen does nothing, so the event
        // is never waited for twice.
        if (!std::exchange(_hasListened, true))
            WaitFor(player.LeveledUp, [&] { return player.CurrentLevel() >= requiredLevel; });
    }
    // The celebration menu is looked up at each check, so the condition holds back while one is
    // open and is met once it has closed.
    bool IsMet() const override { return _occurred && !AppInterface::UIManager->GetMenuOfType<CelebrationMenu>(); }
    std::string DefaultDescription() const override
    {
        return Localized(kLocalizationKey_Default_Description, requiredLevel);
    }

    bool _hasListened = false; // once disabled, it hears no more
};
REGISTER_TYPE(LevelUpCondition)

/// There is so much more gold than when the quest came. What there was then is what it saves.
class CollectCurrencyCondition : public QSPersistedTutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Collect {0} coins.";

    // Below zero until set, which is why Progress raises its upper bound to 0.
    int requiredCoins = -1;
    bool ignoresSpending = false; // all that comes in counts, whatever is bought meanwhile

    DESCRIBE(CollectCurrencyCondition, (TutorialCondition), (requiredCoins, ignoresSpending))

private:
    // OnStart and Listen both try to note the start, and the first call that finds a purse wins.
    // Later calls return early, so the start is not taken twice and the purse is observed once.
    void OnStart() override { NoteStart(); }
    void Listen() override { NoteStart(); } // the tutorial starts before there is a purse
    bool CanListen() const override { return AppInterface::CurrencyManager; }
    void NoteStart()
    {
        if (startCoins || !AppInterface::CurrencyManager)
            return;
        CurrencyManager& purse = *AppInterface::CurrencyManager;
        _coins = purse.goldAmount();
        // SavedAmount reads without creating a record, so a first start falls back to the gold
        // there is now, while a resumed one keeps its old start.
        startCoins = SavedAmount().value_or(_coins);
        if (ignoresSpending)
        {
            // With a saved start of 200 and 150 in the purse, the start becomes 150 and the gain
            // begins at 0 instead of -50.
            startCoins = std::min(*startCoins, _coins); // an older version has left towns in debt
            purse.AddPropertyChanged(this, &CollectCurrencyCondition::SinkWithThePurse);
        }
        // The base's amount holds the starting gold here, not the progress. That is why IsMet and
        // Progress are both overridden.
        ExecuteSetAmountDoAction(*startCoins);
    }
    // Each fall of the purse lowers the start by as much, which leaves the gain unchanged. From a
    // start of 100, earning 30 and then spending 40 leaves 90 coins and a start of 60, so the gain
    // is still 30. The new start is saved at once, so the spending stays forgiven after a reload.
    void SinkWithThePurse()
    {
        // The last known gold is replaced on rises as well; otherwise a later fall would be
        // measured from an outdated sum.
        const int before = std::exchange(_coins, AppInterface::CurrencyManager->goldAmount());
        if (_coins < before)
            ExecuteSetAmountDoAction(*startCoins -= before - _coins);
    }
    // Can be negative when spending counts: a start of 100 and a purse of 70 give -30. Without a
    // start it is 0.
    int Gained() const { return startCoins ? AppInterface::CurrencyManager->goldAmount() - *startCoins : 0; }
    // The start is tested as well, since a gain of 0 before it is noted says nothing about the
    // player.
    bool IsMet() const override { return startCoins && Gained() >= requiredCoins; }
    // Losses show as 0. The upper bound is kept at 0 or more because std::clamp needs bounds in
    // order.
    int Progress() override { return std::clamp(Gained(), 0, std::max(requiredCoins, 0)); }
    int MaxProgress() const override { return requiredCoins; }
    std::string DefaultDescription() const override
    {
        return Localized(kLocalizationKey_Default_Description, requiredCoins);
    }
    bool ShouldShowFindButton() const override { return true; }
    void FindInLevel() override { FindGuest(LevelItems::Guest()); } // who pays best

    // Empty until a purse has been seen; a start of 0 coins is a valid value and differs from
    // that.
    std::optional<int> startCoins;
    int _coins = 0;
};
REGISTER_TYPE(CollectCurrencyCondition)

class StorageFullCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Fill up your storage.";

    Ref<ItemStorageCategoryLimit> storageCategory;

    DESCRIBE(StorageFullCondition, (TutorialCondition), (storageCategory))

private:
    bool CheckConditions() override
    {
        // Zero or less counts as full, so a category holding more than its limit passes too.
        // Without a category it is never met.
        return storageCategory && AppInterface::StoredItemManager->GetEmptySpaceForCategory(*storageCategory) <= 0;
    }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(StorageFullCondition)

class AcceptTermsOfServiceCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Accept Terms of Service.";

    DESCRIBE(AcceptTermsOfServiceCondition, (TutorialCondition), ())

private:
    bool CheckConditions() override { return AppInterface::PersistenceManager->HasAcceptedTermsOfService(); }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(AcceptTermsOfServiceCondition)

class DidResetGameStateCondition : public TutorialCondition
{
public:
    DESCRIBE(DidResetGameStateCondition, (TutorialCondition), ())

private:
    bool CheckConditions() override { return AppInterface::PersistenceManager->DidResetGameState(); }
};
REGISTER_TYPE(DidResetGameStateCondition)
}
