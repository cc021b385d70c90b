#include "quests/conditions/TutorialCondition.h"

#include "items/view/BaseItemRendererScript.h"
#include "quests/LevelItems.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/travel/ExpeditionMenu.h"
#include "world/travel/LevelUnlockManager.h"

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
    if (!IsMeantElsewhere())
        FindInLevel();
    else if (auto* map = dynamic_cast<ExpeditionMenu*>(AppInterface::UIManager->ShowExpeditionMenu()))
        map->ShowPointerToLevel(levelToGoTo->LevelIdentifier());
}

void TutorialCondition::FindInLevel()
{
    constexpr float pulseSeconds = 3;
    if (customWindowToOpen)
        return void(AppInterface::UIManager->CreateAndAddMenu(*customWindowToOpen));
    BaseItemScript* focus = ItemToFocus();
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
    LevelItems::Show(focus);
}

void TutorialCondition::Cleanup()
{
    StopPulsing();
}

void TutorialCondition::StopPulsing()
{
    for (const Ref<BaseItemScript>& item : std::exchange(_pulsingItems, {}))
        if (item)
            item->Renderer()->StopScaleAnimation();
}
