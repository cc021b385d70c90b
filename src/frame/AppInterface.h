/*
 * Gives code anywhere one static place to reach the shared services and managers, and a template
 * that finds a manager in the loaded scenes and makes it ready. No object of the class is needed.
 * Services are held by shared pointers, the configuration and the managers of the scene by Refs.
 * FindAndInitializeManager returns what it found without putting it into a slot, which is left to
 * its caller.
 */
#pragma once

#include "engine/core/Log.h"
#include "engine/core/PerGame.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneSearch.h"
#include "frame/IManager.h"
#include "frame/save/IPersistedObject.h"

// Each service and manager that features reach from everywhere.
class AdsManager;
// Declarations are enough for the slots and keep the managers' headers out of everything that
// includes this one. Whoever calls a manager through its slot must include that manager's own
// header.
class AnalyticsEventService;
class AnalyticsManager;
class AnalyticsPlatformEventLogger;
class ATTManager;
class ChatService;
class CompendiumManager;
class CurrencyManager;
class DailyLogInManager;
class DataManager;
class DooberManager;
class EnergyManager;
class GameConfig;
class GormIAPManager;
class GormSKAdNetworkManager;
class HelpDeskManager;
class IDLCManager;
class ILocalizationManager;
class IParameterManager;
class ItemTransportManager;
class LevelUnlockManager;
class LifeCycleManager;
class LocalNotificationsManager;
class MarketManager;
class MergeHelperManager;
class NotificationManager;
class OrderStatusManager;
class PerformanceLogger;
class PersistenceManager;
class PlayerLevelManager;
class PlayerStatsManager;
class QualitySettingsManager;
class RateOurAppManager;
class RecipeUnlockManager;
class ReputationManager;
class RewardChestManager;
class SceneTransitionManager;
class SessionManager;
class SKAdNetworkManager;
class SoundManager;
class SplitTestManager;
class StoredItemManager;
class TutorialManager;
class UIManager;
class UniqueIDManager;
class UserIDService;
class ValuePackManager;
class VirtualTimeManager;

namespace IdleCustomers
{
// Declared inside its namespace, since the same name at global level would be another class and
// the slot would not accept the real one.
class IdleCustomerManager;
}
namespace Managers
{
// These too must be declared where they are defined; their slots name them with the namespace.
class CreativeCookingManager;
class GachaManager;
class PetManager;
class QuestManager;
class TimedEventManager;
}

/// Where every feature finds its collaborators. Start-up fills the slots; until then they are none.
class AppInterface
{
public:
    // Services
    static inline Ref<::GameConfig> Config;
    // The slot has the name of its class and hides it within AppInterface, so the leading colons
    // are needed to reach the class. A shared pointer can hold a class that is only declared here,
    // as it learns how to delete the object where it is first made.
    static inline PerGame<std::shared_ptr<::DataManager>> DataManager; // none again in the last frames
    static inline PerGame<std::shared_ptr<::UserIDService>> UserIDService;
    // This and the next two are typed by an interface, so callers depend on no particular
    // implementation.
    static inline PerGame<std::shared_ptr<IParameterManager>> ParameterManager;
    static inline PerGame<std::shared_ptr<IDLCManager>> DLCManager;
    static inline PerGame<std::shared_ptr<ILocalizationManager>> LocalizationManager;

    // What stands in the persistent scene
    static inline Ref<::AdsManager> AdsManager;
    // The colons serve the same purpose in the slots that follow: without them the name would mean
    // the member itself.
    static inline Ref<::AnalyticsEventService> AnalyticsEventService;
    static inline Ref<::AnalyticsManager> AnalyticsManager;
    static inline Ref<::AnalyticsPlatformEventLogger> AnalyticsPlatformEventLogger;
    static inline Ref<::ATTManager> ATTManager;
    static inline Ref<::ChatService> ChatService;
    static inline Ref<::CompendiumManager> CompendiumManager;
    static inline Ref<Managers::CreativeCookingManager> CreativeCookingManager;
    static inline Ref<::CurrencyManager> CurrencyManager;
    static inline Ref<::DailyLogInManager> DailyLogInManager;
    static inline Ref<::DooberManager> DooberManager;
    static inline Ref<::EnergyManager> EnergyManager;
    static inline Ref<Managers::GachaManager> GachaManager;
    static inline Ref<::GormIAPManager> GormIAPManager;
    static inline Ref<::GormSKAdNetworkManager> GormSKAdNetworkManager;
    static inline Ref<::HelpDeskManager> HelpDeskManager;
    static inline Ref<IdleCustomers::IdleCustomerManager> IdleCustomerManager;
    static inline Ref<::ItemTransportManager> ItemTransportManager;
    static inline Ref<::LevelUnlockManager> LevelUnlockManager;
    static inline Ref<::LifeCycleManager> LifeCycleManager;
    static inline Ref<::LocalNotificationsManager> LocalNotificationsManager;
    static inline Ref<::MarketManager> MarketManager;
    static inline Ref<::MergeHelperManager> MergeHelperManager;
    static inline Ref<::NotificationManager> NotificationManager;
    static inline Ref<::OrderStatusManager> OrderStatusManager;
    static inline Ref<::PerformanceLogger> PerformanceLogger;
    static inline Ref<::PersistenceManager> PersistenceManager;
    static inline Ref<Managers::PetManager> PetManager;
    static inline Ref<::PlayerLevelManager> PlayerLevelManager;
    static inline Ref<::PlayerStatsManager> PlayerStatsManager;
    static inline Ref<::QualitySettingsManager> QualitySettingsManager;
    static inline Ref<Managers::QuestManager> QuestManager;
    static inline Ref<::RateOurAppManager> RateOurAppManager;
    static inline Ref<::RecipeUnlockManager> RecipeUnlockManager;
    static inline Ref<::ReputationManager> ReputationManager;
    static inline Ref<::RewardChestManager> RewardChestManager;
    // PersistenceManager reads the current scene from here when an object that belongs to a level
    // registers, so this must be filled before that.
    static inline Ref<::SceneTransitionManager> SceneTransitionManager;
    static inline Ref<::SessionManager> SessionManager;
    static inline Ref<::SKAdNetworkManager> SKAdNetworkManager;
    static inline Ref<::SoundManager> SoundManager;
    static inline Ref<::SplitTestManager> SplitTestManager;
    static inline Ref<::StoredItemManager> StoredItemManager;
    static inline Ref<Managers::TimedEventManager> TimedEventManager;
    static inline Ref<::TutorialManager> TutorialManager;
    // PersistenceManager tests this before it shows an alert about a full disk, and writes to the
    // log when it is none.
    static inline Ref<::UIManager> UIManager;
    static inline Ref<::UniqueIDManager> UniqueIDManager;
    static inline Ref<::ValuePackManager> ValuePackManager;
    static inline Ref<::VirtualTimeManager> VirtualTimeManager;

    /// The one manager of this class in the loaded scenes, initialised and with its saved state; none when missing.
    template<class T>
    static T* FindAndInitializeManager()
    {
        // Used for the messages only; the search goes by the type.
        const std::string& name = TypeInfo::Of<T>().fullName;
        const auto found = Scene::FindAll<T>();
        if (found.empty())
        {
            Log::Error("Unable to find {} in hierarchy", name);
            // The caller gets null and has to cope with it; nothing is thrown.
            return nullptr;
        }
        // More than one is reported but doesn't stop the start: the first one found is used, and
        // the others are not initialised here.
        if (found.size() > 1)
            Log::Error("Multiple {}s were found in hierarchy", name);
        // T must derive from IManager, or this doesn't compile. Going through the base also allows
        // a T that overrides Initialize privately. Nothing remembers that this was done, so a
        // second call for the same manager would initialise it again.
        static_cast<IManager*>(found.front())->Initialize();
        // Asked at run time, because not every manager has saved state. The state comes after
        // Initialize, so that it is loaded into a manager that is ready and isn't overwritten by
        // its setting up.
        if (auto* persisted = dynamic_cast<IPersistedObject*>(found.front()))
            persisted->LoadState();
        return found.front();
    }
};
