#include "quests/LevelItems.h"
#include "quests/hints/TappyHand.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

/// Puts hands on the items of a kind.
class SpawnTappyHands : public Component
{
public:
    int number = -1; // one for each item
    Ref<TappyHand> tappyHandPrefab;
    Ref<BaseItemScript> targetItemClass;
    bool skipIfFewerThanThreeItem = false;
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
        const auto isFree = [](const BaseItemScript* item)
        { return !item->attachedTappyHand && LevelItems::IsInReachableSet(*item); };
        const int free = int(std::ranges::count_if(LevelItems::WithId(targetItemClass->uniqueId, true), isFree));
        if (number == -1)
            number = free;
        if (skipIfFewerThanThreeItem && free < GroundManager::MinMergeCount)
            return;
        for (int i = 0; i < number; ++i)
            SpawnHand();
    }

    void Deactivate()
    {
        for (SceneObject* hand : std::exchange(_spawnedObjects, {}))
            Destroy(hand);
    }

    DESCRIBE(SpawnTappyHands, (Component),
             (number, tappyHandPrefab, targetItemClass, skipIfFewerThanThreeItem, message, removeOnTap, removeIfNoItem,
              shouldShowMessageInUI, tappyHandOffset, shouldHighlightGridPoint, gridPointToHighlight, Activate,
              Deactivate))

private:
    void OnDisabled() override { Deactivate(); }

    void SpawnHand()
    {
        TappyHand& hand = Instantiate(*tappyHandPrefab, GameLevel::Current->ItemsContainer);
        hand.Object().SetPosition(LevelItems::CameraPosition());
        hand.itemIdToAttachTo = targetItemClass->uniqueId;
        hand.removeOnTap = removeOnTap;
        hand.removeIfNoItem = removeIfNoItem;
        hand.handOffset = tappyHandOffset;
        hand.shouldHighlightGridPoint = shouldHighlightGridPoint;
        hand.gridPointToHighlight = gridPointToHighlight;
        hand.shouldShowMessageInUI = shouldShowMessageInUI;
        hand.SetText(message);
        _spawnedObjects.emplace_back(&hand.Object());
    }

    std::vector<Ref<SceneObject>> _spawnedObjects;
};
REGISTER_TYPE(SpawnTappyHands)

/// Takes every hand off the level's items.
class RemoveTapTips : public Component
{
public:
    void Activate()
    {
        for (const BaseItemScript* item : LevelItems::All())
            Destroy(item->attachedTappyHand);
    }

    DESCRIBE(RemoveTapTips, (Component), (Activate))
};
REGISTER_TYPE(RemoveTapTips)
