/*
 * Places a hand on an item, lets its arrow pulse and removes it when the item is tapped or gone,
 * as its flags ask. Scripts create hands with an item id, while the find action comes through
 * PutOn or PutOnPieces, which also note the time; either way the hand picks the nearest free item
 * on start. Item and hand refer to each other, and AttachTo and Detach keep the two sides in step.
 */
#include "quests/hints/TappyHand.h"

#include "engine/core/Clock.h"
#include "engine/scene/SceneSearch.h"
#include "engine/view/WorldLabel.h"
#include "quests/LevelItems.h"
#include "quests/QuestManager.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ScrollingLabelPanel.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

REGISTER_TYPE(TappyHand)

SceneObject* TappyHand::PutOn(const BaseItemScript& item)
{
    return Put(AppInterface::QuestManager->handOnFound, item);
}

SceneObject* TappyHand::PutOnPieces(const BaseItemScript& piece)
{
    return Put(AppInterface::QuestManager->handOnPieces, piece);
}

SceneObject* TappyHand::Put(const TappyHand* hand, const BaseItemScript& item)
{
    // Only hands from a find have a _foundAt above 0, so those of scripts stay. They must go at
    // once: the item has to be without its former hand before the test below.
    for (TappyHand* former : Scene::FindAll<TappyHand>())
        if (former->_foundAt > 0 && former->itemIdToAttachTo == item.uniqueId)
            DestroyNow(&former->Object()); // it may show something else to do with them
    if (!hand || item.attachedTappyHand)
        return nullptr;
    if (const BaseItemScript* chosen = GameLevel::Current->SelectedItem; chosen && chosen->uniqueId == item.uniqueId)
        GameLevel::Current->SetSelectedItem(nullptr); // the hand takes it for one that was tapped
    TappyHand& placed = Instantiate(*hand, GameLevel::Current->ItemsContainer);
    placed.Object().SetPosition(item.GetPosition()); // it takes the nearest of its kind
    placed.itemIdToAttachTo = item.uniqueId;
    placed._foundAt = Clock::time;
    _lastFound = &placed;
    return &placed.Object();
}

bool TappyHand::IsFollowed()
{
    constexpr double seconds = 15;
    // A hand found at time 100 counts as followed until just before 115, or until it is destroyed.
    return _lastFound && Clock::time - _lastFound->_foundAt < seconds;
}

// ---- Pointing

void TappyHand::OnStart()
{
    if (BaseItemScript* item = itemIdToAttachTo >= 0 ? FreeItem() : nullptr)
        AttachTo(*item);
    else if (removeIfNoItem)
        return Destroy(&Object());
    // The arrow's own scale is the base that each frame multiplies, so a prefab's size is kept.
    if (arrowToPulse)
        pulseScaleBase = arrowToPulse->LocalScale().x;
    // Must follow AttachTo, which resets the local position to zero and would wipe out the offset.
    Object().SetPosition(Object().Position() + handOffset);
    if (shouldHighlightGridPoint)
        HighlightGridPoint();
}

void TappyHand::OnFrame()
{
    if ((removeIfNoItem && !attached) || WasTapped())
        return Destroy(&Object());
    // pulseSpeed is the time of one way, so a larger value pulses more slowly. With a
    // pulseScaleAmount of 1.2, the factor is 1.1 halfway up.
    if (arrowToPulse)
        arrowToPulse->SetLocalScale(pulseScaleBase * _pulse.Advance(Clock::frameTime, pulseSpeed, pulseScaleAmount));
}

void TappyHand::OnDestroyed()
{
    Detach();
    // The cell and the label aren't part of the hand and would otherwise outlast it.
    if (_highlightedGround)
        _highlightedGround->SetNodeHighlighted(gridPointToHighlight, false);
    if (_activeLabel)
        _activeLabel->FadeOut();
}

BaseItemScript* TappyHand::FreeItem() const
{
    LevelItems::Items items = LevelItems::WithId(itemIdToAttachTo, true);
    std::erase_if(items, [](const BaseItemScript* item) { return item->attachedTappyHand || item->IsItemShaded(); });
    return LevelItems::Nearest(items, Object().LocalPosition());
}

void TappyHand::AttachTo(BaseItemScript& item)
{
    // Frees the former item first; it would otherwise keep pointing at a hand that has moved on.
    Detach();
    attached = &item;
    Object().SetParent(&item.TappyHandAnchor(), false);
    Object().SetLocalPosition(glm::vec3(0));
    item.SetTappyHand(&Object());
}

void TappyHand::Detach()
{
    // Another hand may have taken this item since, and its entry must stay.
    if (attached && attached->attachedTappyHand.Get() == &Object())
        attached->SetTappyHand(nullptr);
}

void TappyHand::HighlightGridPoint()
{
    _highlightedGround = LevelItems::Ground();
    if (_highlightedGround)
        _highlightedGround->SetNodeHighlighted(gridPointToHighlight, true);
}

bool TappyHand::WasTapped() const
{
    return removeOnTap && GameLevel::Current && GameLevel::Current->SelectedItem.Get() == attached.Get();
}

// ---- Its words

void TappyHand::OnEnabled()
{
    // The text set in the prefab serves as the key, unless SetText has given one before.
    if (textObject && !shouldShowMessageInUI && localizationTappyHandKey.empty())
        localizationTappyHandKey = textObject->text;
    RefreshText();
    LocalizationManager::TextsChanged.Add(this, &TappyHand::RefreshText);
}

void TappyHand::OnDisabled()
{
    LocalizationManager::TextsChanged.Remove(this, &TappyHand::RefreshText);
}

void TappyHand::SetText(const std::string& text)
{
    localizationTappyHandKey = shouldShowMessageInUI ? std::string() : text;
    RefreshText();
    if (!shouldShowMessageInUI)
        return;
    // The former label goes without fading, so that two messages don't overlap.
    if (_activeLabel)
        Destroy(&_activeLabel->Object());
    _activeLabel = AppInterface::UIManager->SpawnNonFadingAlertLabel(StringExtensions::GetLocalizedString(text));
}

void TappyHand::RefreshText()
{
    if (textObject)
        textObject->SetText(StringExtensions::GetLocalizedString(localizationTappyHandKey));
}
