/*
 * Puts hands on the items of one kind and takes them off again; a second component clears the
 * hands off all items of the level. Activate makes one slot per hand, and each hand picks its own
 * item when it starts. A slot outlives its hand, so OnFrame can fill it again when replacesLost is
 * set. Deactivate, which also runs on disabling, drops the slots and so ends the refilling.
 */
#include "quests/LevelItems.h"
#include "quests/hints/TappyHand.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
/// Puts hands on the items of a kind.
class SpawnTappyHands : public Component
{
public:
    int number = -1; // one for each item
    Ref<TappyHand> tappyHandPrefab;
    Ref<BaseItemScript> targetItemClass;
    bool skipIfFewerThanThreeItem = false;
    bool replacesLost = false; // a hand goes with its item, and others may be left
    std::string message = "Tap!";

    // For each hand
    bool removeOnTap = false;
    bool removeIfNoItem = true;
    bool shouldShowMessageInUI = false;
    glm::vec3 tappyHandOffset{0};
    bool shouldHighlightGridPoint = false;
    glm::ivec2 gridPointToHighlight{0};

    void Activate()
    {
        if (!GameLevel::Current || !targetItemClass || !tappyHandPrefab)
            return;
        const int free = FreeItems();
        if (number == -1)
            number = free;
        // Skipped hands still get their slots, left empty. With replacesLost, OnFrame fills them
        // once MinMergeCount items are free.
        const bool isSkipped = skipIfFewerThanThreeItem && free < GroundManager::MinMergeCount;
        for (int i = 0; i < number; ++i)
            _spawnedObjects.emplace_back(isSkipped ? nullptr : &SpawnHand());
    }

    void Deactivate()
    {
        for (SceneObject* hand : std::exchange(_spawnedObjects, {}))
            Destroy(hand);
    }

    DESCRIBE(SpawnTappyHands, (Component),
             (number, tappyHandPrefab, targetItemClass, skipIfFewerThanThreeItem, replacesLost, message, removeOnTap,
              removeIfNoItem, shouldShowMessageInUI, tappyHandOffset, shouldHighlightGridPoint, gridPointToHighlight,
              Activate, Deactivate))

private:
    void OnDisabled() override { Deactivate(); }

    void OnFrame() override
    {
        // Items that carry a hand aren't free, so a slot is refilled only if another item can take
        // the hand.
        for (Ref<SceneObject>& hand : _spawnedObjects)
            if (replacesLost && !hand && FreeItems() >= (skipIfFewerThanThreeItem ? GroundManager::MinMergeCount : 1))
                hand = &SpawnHand();
    }

    int FreeItems() const
    {
        const auto isFree = [](const BaseItemScript* item)
        { return !item->attachedTappyHand && LevelItems::IsInReachableSet(*item); };
        return int(std::ranges::count_if(LevelItems::WithId(targetItemClass->uniqueId, true), isFree));
    }

    SceneObject& SpawnHand() const
    {
        TappyHand& hand = Instantiate(*tappyHandPrefab, GameLevel::Current->ItemsContainer);
        // The hand takes the free item nearest to its own position, so starting at the camera
        // favours what the player is looking at.
        hand.Object().SetPosition(LevelItems::CameraPosition());
        hand.itemIdToAttachTo = targetItemClass->uniqueId;
        hand.removeOnTap = removeOnTap;
        hand.removeIfNoItem = removeIfNoItem;
        hand.handOffset = tappyHandOffset;
        hand.shouldHighlightGridPoint = shouldHighlightGridPoint;
        hand.gridPointToHighlight = gridPointToHighlight;
        // Must be set before SetText, which goes by it to choose between the hand's own text and a
        // label in the UI.
        hand.shouldShowMessageInUI = shouldShowMessageInUI;
        hand.SetText(message);
        return hand.Object();
    }

    std::vector<Ref<SceneObject>> _spawnedObjects;
};
REGISTER_TYPE(SpawnTappyHands)

/// Takes every hand off the level's items.
class RemoveTapTips : public Component
{
public:
    // Whoever placed a hand, it goes. A SpawnTappyHands with replacesLost may put new ones on
    // afterwards.
    void Activate()
    {
        for (const BaseItemScript* item : LevelItems::All())
            Destroy(item->attachedTappyHand);
    }

    DESCRIBE(RemoveTapTips, (Component), (Activate))
};
REGISTER_TYPE(RemoveTapTips)
}
