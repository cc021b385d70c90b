/*
 * Leaves a breadcrumb at each change of the top menu, with the menu's name, the level, the item
 * count and the memory in use, so that a later report shows the way to the error.
 */
#include "reports/crashes/WindowBreadcrumbs.h"

#include "engine/platform/MemoryUse.h"
#include "reports/crashes/CrashReportLauncher.h"
#include "ui/menus/MenuManager.h"
#include "world/GameLevel.h"

namespace
{
void LeaveBreadcrumb(MenuManager& windows)
{
    // An empty stack has no top menu to name. Reporting is checked at each change, so listening
    // may begin before the reporter has started.
    if (windows.MenuStack().empty() || !CrashReportLauncher::CrashReportingEnabled())
        return;
    const MemoryUse memory = MemoryUse::Now();
    const CrashEntries entries{{"menu", windows.MenuStack().back()->MenuObject().Name()},
                               {"game_level", GameLevel::Current ? GameLevel::Current->Name() : "null"},
                               {"item_count", std::to_string(GameLevel::ItemCount())},
                               {"used_memory", std::to_string(MemoryUse::Megabytes(memory.used))},
                               {"heap_memory", std::to_string(MemoryUse::Megabytes(memory.total))}};
    CrashReportLauncher::Client().LeaveBreadcrumb({"TopMenuChanged", Breadcrumb::Kind::Navigation, entries});
}
}

void LeaveBreadcrumbsOf(MenuManager& windows)
{
    windows.TopMenuChanged.Add(&windows, &LeaveBreadcrumb);
}
