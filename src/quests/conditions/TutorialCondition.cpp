/*
 * Gives the quest conditions their shared texts and the find action that leads the player to where
 * a condition can be met. FindAction does nothing for a condition that is met; otherwise it closes
 * the windows and either goes on here through FindInLevel or shows the way to levelToGoTo. On the
 * level, a missing piece that lies there comes before the item in focus, and sources come last.
 * The pulsing items and the one hand are kept between calls, so that the next find or Cleanup can
 * take them away.
 */
#include "quests/conditions/TutorialCondition.h"

#include "items/info/ItemHints.h"
#include "items/info/WayToItem.h"
#include "items/kinds/Repairable.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "quests/LevelItems.h"
#include "quests/QuestManager.h"
#include "quests/hints/TappyHand.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/TravelWindows.h"

REGISTER_TYPE(TutorialCondition)

std::string TutorialCondition::Description() const
{
    return customDescription.empty() ? DefaultDescription() : Localized(customDescription);
}

std::string TutorialCondition::NextStep() const
{
    const std::string status = Status();
    return status.empty() ? Description() : status;
}

std::string TutorialCondition::ItemText(const BaseItemScript* item)
{
    return ItemText(item ? Localized(item->displayName) : std::string());
}

std::string TutorialCondition::ItemText(const std::string& name)
{
    return fmt::format("<color=#{}>{}</color>", ItemColor, name);
}

bool TutorialCondition::IsMeantElsewhere() const
{
    // Without a levelToGoTo no place is elsewhere; with one, having no current level counts as
    // elsewhere.
    return levelToGoTo &&
           (!GameLevel::Current || GameLevel::Current->LevelIdentifier() != levelToGoTo->LevelIdentifier());
}

// ---- Finding

bool TutorialCondition::ShouldShowFindButton() const
{
    // The window comes first because it opens from any level, even while levelToGoTo is still
    // locked.
    if (customWindowToOpen)
        return true;
    if (IsMeantElsewhere())
        return AppInterface::LevelUnlockManager->IsLevelUnlocked(levelToGoTo->LevelIdentifier());
    return ItemToFocus() != nullptr;
}

void TutorialCondition::FindAction()
{
    if (CheckConditions())
        return;
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    // The other branch dereferences levelToGoTo. That holds because BeginsHere is false only if
    // IsMeantElsewhere is true, which needs a level; overrides must keep to this.
    if (BeginsHere())
        FindInLevel();
    else
        ShowWayToLevel(levelToGoTo->LevelIdentifier());
}

BaseItemScript* TutorialCondition::ItemToPick() const
{
    // Null as soon as one such piece is stored: the find action then goes on to the broken thing
    // itself.
    const auto* broken = customItemToFocus ? customItemToFocus->Find<Repairable>() : nullptr;
    BaseItemScript* piece = broken ? broken->ActualRequiredItem() : nullptr;
    return piece && !piece->isSafeToDelete && LevelItems::Stored(piece) == 0 ? piece : nullptr;
}

bool TutorialCondition::BeginsHere() const
{
    return !IsMeantElsewhere() ||
           (!forceToBeInLevel && (LevelItems::First(ItemToPick()) || LevelItems::First(ItemToFocus())));
}

void TutorialCondition::FindInLevel()
{
    constexpr float pulseSeconds = 3;
    if (customWindowToOpen && !LevelItems::First(customItemToFocus)) // what still lies there is picked up first
        return void(AppInterface::UIManager->CreateAndAddMenu(*customWindowToOpen));
    // When ShowPieces takes over, the former hand goes, as it would still point at an earlier
    // find. If it returns false, the search goes on with the item in focus.
    BaseItemScript* wanted = ItemToPick();
    BaseItemScript* lying = LevelItems::First(wanted);
    if (wanted && !lying && WayToItem::ShowPieces(*wanted))
        return Destroy(_hand);
    BaseItemScript* focus = lying ? lying : ItemToFocus();
    if (!focus)
        return;

    // Comes before the list is filled again, so that _pulsingItems holds only the items of this
    // find.
    StopPulsing();
    const auto alike = LevelItems::WithId(focus->uniqueId, !canFocusUnreachableItem);
    for (BaseItemScript* item : alike)
    {
        item->Renderer()->StartPulsing(pulseSeconds);
        _pulsingItems.emplace_back(item);
    }
    // A focus without a Level is a kind, not a thing on the ground. If First finds none of it, its
    // source is shown, unless some are in alike and no source is here: then the hand goes to one
    // of those. While a piece is wanted, its source is sought instead of that of the broken thing.
    const bool isOutOfReach = !focus->Level && !LevelItems::First(focus);
    if (isOutOfReach && (alike.empty() || WayToItem::SourceHere(*focus)))
        FindSourceOf(wanted ? *wanted : *focus);
    else if (const auto pieces = GroundManager::ClosestTogether(alike); AsksToMerge(*focus) && !pieces.empty())
        PointAt(pieces.front());
    else
        PointAt(focus->Level ? focus : GameLevel::Current->Ground->FirstInSight(alike));
}

void TutorialCondition::FindStoveFor(const BaseItemScript& dish, bool showArrow)
{
    // An appliance that is cooking gets the hand, before any other way is tried. With neither an
    // instance nor a template, nothing happens.
    const OrderStatusInfo status = AppInterface::OrderStatusManager->GetCookStatus(dish);
    const ApplianceScript* appliance = status.ApplianceInstanceObject();
    if (appliance && appliance->IsCooking())
        PointAt(appliance->BaseItem());
    else if (status.applianceInstance >= 0)
        OrderStatusInfo::GoToAppliance(status, showArrow);
    else if (status.applianceTemplate)
        FindSourceOf(*status.applianceTemplate->BaseItem());
}

void TutorialCondition::FindSourceOf(BaseItemScript& kind)
{
    if (!WayToItem::Show(kind))
        ItemHints::ShowInCollection(kind, true);
}

void TutorialCondition::FindGuest(const BaseItemScript* guest)
{
    if (guest)
        PointAt(guest);
    else
        AppInterface::UIManager->SpawnFadingAlertLabel(Localized("The next guest is on the way."));
}

void TutorialCondition::PointAt(const BaseItemScript* item)
{
    LevelItems::Show(item);
    // A hand already on this very item stays, so finding it again only moves the view, and the
    // time that IsFollowed measures runs on.
    if (_hand && item && item->attachedTappyHand.Get() == _hand.Get())
        return;
    Destroy(_hand);
    _hand = !item ? nullptr : AsksToMerge(*item) ? TappyHand::PutOnPieces(*item) : TappyHand::PutOn(*item);
}

void TutorialCondition::PointAtSign(SceneObject& sign)
{
    LevelItems::Show(sign.Position());
    Destroy(_hand);
    if (const Ref<SceneObject> hand = AppInterface::QuestManager->handOnFoundSign)
        _hand = &Instantiate(*hand, &sign);
}

void TutorialCondition::Cleanup()
{
    StopPulsing();
    Destroy(_hand);
}

void TutorialCondition::StopPulsing()
{
    // The items are weakly held and may have been merged or removed since they began to pulse,
    // hence the test.
    for (const Ref<BaseItemScript>& item : std::exchange(_pulsingItems, {}))
        if (item)
            item->Renderer()->StopScaleAnimation();
}
