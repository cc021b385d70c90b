/*
 * Builds the debug menu's pages for experience, quests, events, cooking competitions, pets and the
 * foreman. ProgressDebugItems is the root and calls the builders of its sub-pages at once, so
 * their lists are made along with it, while the actions run when a button is pressed. Those
 * actions reach the game through the managers in AppInterface, through scene lookups or through
 * the menu. The lambdas hold the menu by reference, so it must outlive the entries.
 */
#include "devtools/BoardCheats.h"
#include "devtools/DebugMenuScript.h"
#include "devtools/pages/DebugPages.h"
#include "devtools/pages/NumericOrder.h"
#include "frame/AppInterface.h"
#include "kitchen/customers/daily/DailyOrderScript.h"
#include "kitchen/workers/builder/Foreman.h"
#include "progression/ProgressionWindows.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "progression/events/TimedEventManager.h"
#include "progression/pets/PetManager.h"
#include "quests/Quest.h"
#include "quests/QuestFactory.h"
#include "quests/QuestManager.h"
#include "world/CameraManager.h"

namespace
{
void ResetDailyOrders()
{
    for (DailyOrderScript* board : Scene::FindAll<DailyOrderScript>())
        board->DEBUG_Reset();
}

// Unlock is called only while events are still locked, so a second press does nothing.
void UnlockEvents()
{
    if (!AppInterface::TimedEventManager->Unlocked())
        AppInterface::TimedEventManager->Unlock();
}

void EnableVIP()
{
    if (!AppInterface::TimedEventManager->HasPurchasedVIP())
        AppInterface::TimedEventManager->PurchasedVIP();
}

// Unlocking comes before showing, so the window opens on a feature that is already unlocked. If it
// was unlocked before, only the window opens.
void OpenCompetition()
{
    if (!AppInterface::CreativeCookingManager->IsUnlocked())
        AppInterface::CreativeCookingManager->SetIsUnlocked(true);
    ShowCreativeCookingWindow();
}

void FindForeman()
{
    // Without a foreman there is nothing to look at, and the camera stays where it is.
    if (const Foreman* builder = Foreman::Instance())
        CameraManager::instance->MoveCameraToObject(*builder->BaseItem(), 0.25f);
}

void SkipForemanTo(const ForemanTasks::Task& task)
{
    if (Foreman* builder = Foreman::Instance())
        builder->DEBUG_SkipToTask(task);
}
}

DebugPages::Entries DebugPages::ProgressDebugItems() const
{
    return {
        Page("EXP", ExpDebugItems()),
        Page("Give Quest", QuestDebugItems()),
        Page("Events", EventsDebugItems()),
        Page("Creative Cooking", CreativeCookingDebugItems()),
        Page("Pets", PetsDebugItems()),
        Page("Foreman", ForemanDebugItems()),
        {"Kill Customers", BoardCheats::KillCustomers},
        {"Power Merge", [&menu = _menu] { menu.PowerMerge(); }},
        {.ButtonText = "Toggle Fast Mode",
         .ButtonAction = [&menu = _menu] { menu.ToggleFastMode(); },
         .IsToggledOn = _menu.IsFastMode},
        {"Reset Daily Orders", ResetDailyOrders},
    };
}

DebugPages::Entries DebugPages::ExpDebugItems() const
{
    return {
        {"Gain 50 Exp", [] { AppInterface::PlayerLevelManager->GainExp(50); }},
        {"Gain 250 Exp", [] { AppInterface::PlayerLevelManager->GainExp(250); }},
    };
}

DebugPages::Entries DebugPages::QuestDebugItems() const
{
    // The factory is set up before its prefabs are read, so this page does not depend on anything
    // else having done so first.
    QuestFactory::SetupFactory();
    std::vector<const Quests::Quest*> quests;
    for (const auto& [id, quest] : QuestFactory::QuestPrefabs.Get())
        quests.push_back(quest);
    // The order goes by Name, though the button may show displayName, so the labels can look
    // unsorted. Names that begin with the same number, such as "5_A" and "5_B", compare as equal,
    // and the stable sort leaves them in the order of QuestPrefabs.
    std::ranges::stable_sort(quests, [](auto* a, auto* b) { return CompareNumerically(a->Name(), b->Name()) < 0; });

    Entries entries;
    // Each action keeps a pointer to the prefab, not a copy, so the prefabs must stay in place as
    // long as the buttons do.
    for (const Quests::Quest* quest : quests)
        entries.push_back({quest->displayName.empty() ? quest->Name() : quest->displayName,
                           [quest] { AppInterface::QuestManager->SpawnQuest(*quest); }});
    return InPages(entries);
}

DebugPages::Entries DebugPages::EventsDebugItems() const
{
    // Points are taken away by adding their negative: with 120 points, -120 is added. The count is
    // read at the press, not when the page is built.
    const auto resetCurrent = [&menu = _menu]
    {
        menu.AddEventPoints(-AppInterface::TimedEventManager->CurrentEventPoints());
        AppInterface::TimedEventManager->DEBUG_UnclaimRewards();
    };
    Entries entries{
        {"Unlock", UnlockEvents},
        {"Unclaim Rewards", [] { AppInterface::TimedEventManager->DEBUG_UnclaimRewards(); }},
        {"Reset Current", resetCurrent},
        {"Enable VIP", EnableVIP},
    };
    // The plus in the format writes a sign for gains too: 10 gives "+10 Points" and -10 gives "-10
    // Points".
    for (const int points : {1, -1, 10, -10, 100, -100})
        entries.push_back(Command(fmt::format("{:+} Points", points), &DebugMenuScript::AddEventPoints, points));
    return entries;
}

DebugPages::Entries DebugPages::CreativeCookingDebugItems() const
{
    return {
        {"Open UI", OpenCompetition},
        Page("Points", CreativeCookingPointDebugItems()),
        {"Next Competition", [] { AppInterface::CreativeCookingManager->DEBUG_NextCompetition(); }},
        {"Reset Competition", [] { AppInterface::CreativeCookingManager->DEBUG_ResetProgress(); }},
        {"Gain +5 All Ingredients", [] { AppInterface::CreativeCookingManager->DEBUG_GiveAllIngredients(); }},
    };
}

DebugPages::Entries DebugPages::CreativeCookingPointDebugItems() const
{
    return {
        {"Set to 0", [] { AppInterface::CreativeCookingManager->DEBUG_ZeroPoints(); }},
        {"+100 Points", [] { AppInterface::CreativeCookingManager->DEBUG_AddPoints(100); }},
        {"-100 Points", [] { AppInterface::CreativeCookingManager->DEBUG_AddPoints(-100); }},
    };
}

DebugPages::Entries DebugPages::PetsDebugItems() const
{
    return {
        {"Feed All +1", [] { AppInterface::PetManager->DEBUG_FeedPets(1); }},
        {"UnFeed All 1", [] { AppInterface::PetManager->DEBUG_FeedPets(-1); }},
        {"Feed All +5", [] { AppInterface::PetManager->DEBUG_FeedPets(5); }},
        {"UnFeed All 5", [] { AppInterface::PetManager->DEBUG_FeedPets(-5); }},
        {"Level All Up", [] { AppInterface::PetManager->DEBUG_LevelPets(1); }},
        {"Level All Down", [] { AppInterface::PetManager->DEBUG_LevelPets(-1); }},
    };
}

DebugPages::Entries DebugPages::ForemanDebugItems() const
{
    Entries entries{{"FIND FOREMAN", FindForeman}};
    // The task is copied into the action, so the button does not depend on the list that All
    // returned.
    for (const ForemanTasks::Task& task : ForemanTasks::All())
        entries.push_back({task.Identifier(), [task] { SkipForemanTo(task); }});
    return entries;
}
