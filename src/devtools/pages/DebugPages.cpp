/*
 * Builds the home page and several pages below it as nested lists of entries. MainDebugItems()
 * calls the builders of the other pages, so the whole tree exists before a button is tapped.
 * Page(), Command() and InPages() turn titles, menu commands and long lists into entries. The
 * actions run later and hold a reference to the menu script, which therefore has to outlive them.
 */
#include "devtools/pages/DebugPages.h"

#include "backend/services/identity/UserIDService.h"
#include "backend/services/state/DataManager.h"
#include "devtools/BoardCheats.h"
#include "devtools/DebugMenuScript.h"
#include "devtools/ManualSaves.h"
#include "devtools/paged/DebugMenu.h"
#include "devtools/testmenu/TestMenu.h"
#include "engine/Engine.h"
#include "engine/ui/TextField.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "frame/save/PersistenceManager.h"
#include "frame/time/VirtualTimeManager.h"
#include "ui/widgets/Show.h"
#include "world/travel/LevelUnlockManager.h"

namespace
{
void UnlockAndVisit(SceneManifestEntry& level)
{
    AppInterface::LevelUnlockManager->UnlockLevel(level);
    BoardCheats::JumpTo(level);
}

// Clears the saved game, the data manager and the local identifiers, and asks to quit last, so
// that play does not go on over the cleared state.
void ResetGame()
{
    AppInterface::PersistenceManager->ResetGameState();
    AppInterface::DataManager->Clear();
    AppInterface::UserIDService->DeleteLocalIdentifiers();
    Engine::RequestQuit();
}
}

DebugPages::Entries DebugPages::MainDebugItems() const
{
    // Binds the script itself rather than this builder, which may be gone by the time of the tap.
    const auto showTestMenu = [&menu = _menu]
    {
        menu.debugMenu->CloseAll(); // it would lie above the window
        ShowTestMenu();
    };
    return {
        Page("Gimme", GimmeDebugItems()), Page("Levels", LevelsDebugItems()),     Page("UI", UIDebugItems()),
        Page("Time", TimeDebugItems()),   Page("Progress", ProgressDebugItems()), Page("Misc", MiscDebugItems()),
        {"Test Menu", showTestMenu},      Page("Game State", StateDebugItems()),
    };
}

DebugPages::Entries DebugPages::LevelsDebugItems() const
{
    Entries entries;
    // The button keeps a pointer to the manifest's own entry, so that entry has to stay alive as
    // long as the button.
    for (SceneManifestEntry* level : SceneManifest::Instance().entries)
        entries.push_back({level->displayName, [level] { UnlockAndVisit(*level); }});
    return entries;
}

DebugPages::Entries DebugPages::TimeDebugItems() const
{
    // SkipTime() is given whole minutes, 1440 to the day. Ten seconds cannot be written so and go
    // to the time manager directly.
    return {
        Command("Cheat 1 Day", &DebugMenuScript::SkipTime, 1440),
        Command("Cheat 1 Hour", &DebugMenuScript::SkipTime, 60),
        Command("Cheat 10 Minutes", &DebugMenuScript::SkipTime, 10),
        Command("Cheat 1 Minute", &DebugMenuScript::SkipTime, 1),
        {"Cheat 10 Seconds", [] { AppInterface::VirtualTimeManager->SkipTime(TimeSpan::FromSeconds(10)); }},
    };
}

DebugPages::Entries DebugPages::StateDebugItems() const
{
    return {
        {"Reset Game", ResetGame},
        {"Reset Level", BoardCheats::ResetLevel},
        {"Manual Save", [&menu = _menu] { Show(menu.inputField, !menu.inputField->Object().IsActive()); }},
        Page("Manual Load", LoadStateDebugItems()),
    };
}

DebugPages::Entries DebugPages::LoadStateDebugItems() const
{
    Entries entries;
    // Name and function are copied into the entry, so the button does not depend on the list that
    // All() returned.
    for (const ManualSaves::Save& save : ManualSaves::All())
        entries.push_back({save.name, save.load});
    return entries;
}

// ---- What pages are made of

DebugPages::Entry DebugPages::Page(const std::string& title, Entries entries) const
{
    return Entry::NewPageData(title, std::move(entries), *_menu.debugMenu);
}

DebugPages::Entry DebugPages::Command(std::string text, void (DebugMenuScript::*command)(int), int amount) const
{
    // The command is a pointer to a member function, called on the script at the tap with the
    // amount fixed here.
    return {std::move(text), [&menu = _menu, command, amount] { (menu.*command)(amount); }};
}

DebugPages::Entries DebugPages::InPages(const Entries& entries) const
{
    constexpr std::ptrdiff_t perPage = 60;
    Entries pages;
    // 130 entries give "1-60", "61-120" and "121-130"; 61 entries give "1-60" and "61", as a page
    // of one entry has a single number for its title. An empty list gives no pages.
    for (std::ptrdiff_t first = 0; first < std::ssize(entries); first += perPage)
    {
        const std::ptrdiff_t end = std::min(first + perPage, std::ssize(entries));
        const std::string title = end == first + 1 ? std::to_string(end) : fmt::format("{}-{}", first + 1, end);
        // The range is counted from 0 and leaves out its end, whereas the title counts from 1 and
        // includes it.
        pages.push_back(Page(title, Entries(entries.begin() + first, entries.begin() + end)));
    }
    return pages;
}
