#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "world/GridUtil.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class AreaBlocker;
class BaseItemScript;
class GachaRewardSequence;
class GroundManager;
class Interstitial;
class ItemData;
class ItemOverflowBubble;
class LevelCloudManager;
class PetInstance;
class MergeBonusManager;
class Timeline;
class TruckUnlockSequence;

enum class LevelType
{
    HOME,
    EXPEDITION
};
DESCRIBE_ENUM(LevelType, HOME, EXPEDITION)

/// The root of a level: sets it up from its scene and the save, knows what is selected and what can be reached, and
/// takes in what finds no cell.
class GameLevel : public Component
{
public:
    /// The level on which the player is; none while travelling.
    static inline Ref<GameLevel> Current;
    static int ItemCount();

    static inline Event<BaseItemScript*, BaseItemScript*> SelectedItemChanged; // previous, current

    // Authored
    bool useReachability = true;
    std::vector<glm::ivec2> reachabilityStartLocations;
    Ref<SceneObject> defaultItemsParent; // what a first visit finds; always inactive
    Ref<SceneObject> ItemsContainer;
    Ref<SceneObject> ClusterObject;
    AudioClip BGM;
    std::vector<Ref<BaseItemScript>> keyItems; // the most wanted first
    Ref<ItemOverflowBubble> overflowBubble, petOverflowBubble;
    Ref<TruckUnlockSequence> truckUnlockSequence;
    Ref<GachaRewardSequence> gachaRewardSequence;
    Ref<Timeline> introTimeline;       // the film of arriving
    Ref<Interstitial> outInterstitial; // and that of leaving

    Event<> Entered, Exited;

    // Set when the scene is there, before Setup
    Ref<GroundManager> Ground;
    Ref<LevelCloudManager> CloudManager;
    Ref<::MergeBonusManager> MergeBonusManager;
    std::vector<glm::ivec2> TransientReachabilityStartLocations; // the authored ones and those of the areas

    std::vector<Ref<AreaBlocker>> Blockers;
    Ref<BaseItemScript> SelectedItem;
    Ref<PetInstance> SelectedPet;
    bool IsTearingDown = false;
    bool IsFirstVisit = false;
    bool IsSetup = false;
    bool IsWaitingToTransportItems = false; // until the food truck's cloud is cleared

    const std::string& LevelIdentifier() const;
    int UnlockIndex() const;

    virtual LevelType Type() const { return LevelType::HOME; }
    virtual void Setup();
    /// Places what a first visit finds.
    void SetupDefaultItems(const std::function<bool(glm::ivec2)>& isWantedAt = {});
    /// One frame after the set-up.
    void NotifyEnter();
    virtual void NotifyExit();
    virtual void TearDown() { IsTearingDown = true; }

    // What was carried here from another level, while the food truck's cloud is cleared.
    virtual void LoadImmediateItems() {}
    virtual void LoadPendingTransportedItems(float) {}

    /// Whatever lies on cells that are kept free moves aside; those who would hide something step aside first.
    /// Decorations stay on their plinths.
    void MakeRoom();
    void UpdateReachability();
    bool AnythingToDo();
    void SetAnythingToDoDirty() { _anythingToDoDirty = true; }

    // None deselects. An item or a pet is selected, never both.
    void SetSelectedItem(BaseItemScript* item);
    void SetSelectedPet(PetInstance* pet);

    ItemOverflowBubble* GetOverflowBubble(int itemID) const;
    void AddItemToOverflow(const std::shared_ptr<ItemData>& data);
    /// The same, and its icon flies there from a point of the world or, `fromUi`, of the screen.
    void AddItemToOverflowWithDoober(const std::shared_ptr<ItemData>& data, const glm::vec3& startPoint,
                                     float delay = 0, bool fromUi = false);

    /// The key item that the player should work on now.
    BaseItemScript* CurrentKeyItem() const;

    DESCRIBE(GameLevel, (Component),
             (useReachability, reachabilityStartLocations, defaultItemsParent, ItemsContainer, ClusterObject, BGM,
              keyItems, overflowBubble, petOverflowBubble, truckUnlockSequence, gachaRewardSequence, introTimeline,
              outInterstitial))

protected:
    void OnCreated() override;
    virtual bool IsThereAnythingToDo() const;
    void PlayMusic() const;

private:
    void CreateDefaultItems();
    void SetUpLand();
    void SetUpClouds();
    void PlaceSavedItems();
    void SetupNewLand();
    void StartBlockers();
    void EnableReachableClouds();
    void BoardChanged();
    void FogLifted();

    bool _anythingToDo = false;
    bool _anythingToDoDirty = true;
};
