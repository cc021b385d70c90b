#include "Gallery.h"

#include "app/DrivenGame.h"
#include "engine/scene/ObjectUniqueName.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistedHideable.h"
#include "quests/QuestManager.h"
#include "quests/tutorial/TutorialManager.h"
#include "reports/feedback/RateOurAppManager.h"
#include "reports/notifications/LocalNotificationsManager.h"
#include "ui/menus/UIManager.h"
#include "world/travel/LevelUnlockManager.h"

namespace
{
std::vector<Gallery::Row>& AllRows()
{
    static std::vector<Gallery::Row> rows;
    return rows;
}

/// Passes the tutorial, gives back the quest that follows it, and shows what the story would bring to the HUD.
void LeaveTheStory()
{
    AppInterface::TutorialManager->SkipToStep(AppInterface::TutorialManager->StepCount());
    for (const auto quests = AppInterface::QuestManager->CurrentQuests(); Quests::Quest * quest : quests)
        quest->Cancel();
    for (const char* name : {"StorageButton", "CompendiumButton", "OrdersButton", "DesignButton"})
        ObjectUniqueName::GetObject(name)->Find<PersistedHideable>()->Unhide();
    AppInterface::LevelUnlockManager->UnlockLevel("Expedition1");
}
}

bool Gallery::Add(const std::vector<Row>& rows)
{
    AllRows().insert(AllRows().end(), rows.begin(), rows.end());
    return true;
}

const std::vector<Gallery::Row>& Gallery::Rows()
{
    return AllRows();
}

void Gallery::EnterTown(DrivenGame& game)
{
    LocalNotificationsManager::SetHitNotificationsTrigger(true); // or the first long timer brings a question
    game.Play("wait 1\ntap \"Let's cook!\"\nwait 1");
    AppInterface::RateOurAppManager->SetEnabled(false); // nor does a quest bring one
    LeaveTheStory();
    game.Wait(1);
}

void Gallery::CloseWindows(DrivenGame& game)
{
    UIManager& windows = *AppInterface::UIManager;
    windows.CloseAllNonOverlayWindows();
    for (IMenu* menu : windows.SystemStack()->MenuStack())
        if (auto* window = dynamic_cast<DefaultMenu*>(menu))
            window->CloseMenu();
    game.Wait(1);
}
