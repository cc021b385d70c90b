#include "quests/conditions/TutorialCondition.h"

#include "items/view/BaseItemRendererScript.h"
#include "quests/LevelItems.h"
#include "quests/QuestManager.h"
#include "quests/hints/TappyHand.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/travel/ExpeditionMenu.h"
#include "world/travel/LevelUnlockManager.h"
#include "world/travel/TravelWindows.h"

REGISTER_TYPE(TutorialCondition)

std::string TutorialCondition::Description() const
{
    return customDescription.empty() ? DefaultDescription() : Localized(customDescription);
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
    return levelToGoTo &&
           (!GameLevel::Current || GameLevel::Current->LevelIdentifier() != levelToGoTo->LevelIdentifier());
}

// ---- Finding

bool TutorialCondition::ShouldShowFindButton() const
{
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
    if (!IsMeantElsewhere() || (!forceToBeInLevel && LevelItems::First(ItemToPick())))
        FindInLevel();
    else if (auto* map = dynamic_cast<ExpeditionMenu*>(ShowExpeditionMenu()))
        map->ShowPointerToLevel(levelToGoTo->LevelIdentifier());
}

void TutorialCondition::FindInLevel()
{
    constexpr float pulseSeconds = 3;
    if (customWindowToOpen)
        return void(AppInterface::UIManager->CreateAndAddMenu(*customWindowToOpen));
    BaseItemScript* lying = LevelItems::First(ItemToPick());
    BaseItemScript* focus = lying ? lying : ItemToFocus();
    if (!focus)
        return;

    StopPulsing();
    const auto alike = LevelItems::WithId(focus->uniqueId, !canFocusUnreachableItem);
    for (BaseItemScript* item : alike)
    {
        item->Renderer()->StartPulsing(pulseSeconds);
        _pulsingItems.emplace_back(item);
    }
    if (!focus->Level)
        focus = alike.empty() ? nullptr : alike.front();
    PointAt(focus);
}

void TutorialCondition::PointAt(const BaseItemScript* item)
{
    LevelItems::Show(item);
    if (_hand && item && item->attachedTappyHand.Get() == _hand.Get())
        return;
    Destroy(_hand);
    const Ref<TappyHand> hand = AppInterface::QuestManager->handOnFound;
    if (!item || !hand || item->attachedTappyHand)
        return;
    TappyHand& placed = Instantiate(*hand, GameLevel::Current->ItemsContainer);
    placed.Object().SetPosition(item->GetPosition()); // it takes the nearest of its kind
    placed.itemIdToAttachTo = item->uniqueId;
    _hand = &placed.Object();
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
    for (const Ref<BaseItemScript>& item : std::exchange(_pulsingItems, {}))
        if (item)
            item->Renderer()->StopScaleAnimation();
}
