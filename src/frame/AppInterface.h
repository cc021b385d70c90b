#pragma once

#include "engine/core/Log.h"
#include "engine/core/PerGame.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneSearch.h"
#include "frame/IManager.h"
#include "frame/IPersistedObject.h"

// Each service and manager that features reach from everywhere. Whoever builds one adds its line here.
class ChatService;
class CompendiumManager;
class CurrencyManager;
class DataManager;
class DooberManager;
class EnergyManager;
class GameConfig;
class IDLCManager;
class ILocalizationManager;
class IParameterManager;
class ItemTransportManager;
class LevelUnlockManager;
class LifeCycleManager;
class MergeHelperManager;
class NotificationManager;
class PersistenceManager;
class PlayerLevelManager;
class PlayerStatsManager;
class QualitySettingsManager;
class SceneTransitionManager;
class SessionManager;
class SoundManager;
class StoredItemManager;
class UIManager;
class UniqueIDManager;
class UserIDService;
class VirtualTimeManager;

/// Where every feature finds its collaborators. Start-up fills the slots; until then they are none.
class AppInterface
{
public:
    // Services
    static inline Ref<::GameConfig> Config;
    static inline PerGame<std::shared_ptr<::DataManager>> DataManager;
    static inline PerGame<std::shared_ptr<::UserIDService>> UserIDService;
    static inline PerGame<std::shared_ptr<IParameterManager>> ParameterManager;
    static inline PerGame<std::shared_ptr<IDLCManager>> DLCManager;
    static inline PerGame<std::shared_ptr<ILocalizationManager>> LocalizationManager;

    // What stands in the persistent scene
    static inline Ref<::ChatService> ChatService;
    static inline Ref<::CompendiumManager> CompendiumManager;
    static inline Ref<::CurrencyManager> CurrencyManager;
    static inline Ref<::DooberManager> DooberManager;
    static inline Ref<::EnergyManager> EnergyManager;
    static inline Ref<::ItemTransportManager> ItemTransportManager;
    static inline Ref<::LevelUnlockManager> LevelUnlockManager;
    static inline Ref<::LifeCycleManager> LifeCycleManager;
    static inline Ref<::MergeHelperManager> MergeHelperManager;
    static inline Ref<::NotificationManager> NotificationManager;
    static inline Ref<::PersistenceManager> PersistenceManager;
    static inline Ref<::PlayerLevelManager> PlayerLevelManager;
    static inline Ref<::PlayerStatsManager> PlayerStatsManager;
    static inline Ref<::QualitySettingsManager> QualitySettingsManager;
    static inline Ref<::SceneTransitionManager> SceneTransitionManager;
    static inline Ref<::SessionManager> SessionManager;
    static inline Ref<::SoundManager> SoundManager;
    static inline Ref<::StoredItemManager> StoredItemManager;
    static inline Ref<::UIManager> UIManager;
    static inline Ref<::UniqueIDManager> UniqueIDManager;
    static inline Ref<::VirtualTimeManager> VirtualTimeManager;

    /// The one manager of this class in the loaded scenes, initialised and with its saved state; none when missing.
    template<class T>
    static T* FindAndInitializeManager()
    {
        const std::string& name = TypeInfo::Of<T>().fullName;
        const auto found = Scene::FindAll<T>();
        if (found.empty())
        {
            Log::Error("Unable to find {} in hierarchy", name);
            return nullptr;
        }
        if (found.size() > 1)
            Log::Error("Multiple {}s were found in hierarchy", name);
        static_cast<IManager*>(found.front())->Initialize();
        if (auto* persisted = dynamic_cast<IPersistedObject*>(found.front()))
            persisted->LoadState();
        return found.front();
    }
};
