#include "Gallery.h"
#include "app/DrivenGame.h"
#include "devtools/DebugMenuScript.h"
#include "devtools/paged/DebugMenu.h"
#include "devtools/testmenu/TestMenu.h"
#include "devtools/testmenu/TestMenuObjectsFactory.h"

namespace
{
Gallery::Row DeveloperPage(std::string name, std::vector<std::string> taps, std::string first = {})
{
    const auto open = [taps](DrivenGame& game)
    {
        DebugMenuScript::Instance->debugMenu->CloseAll();
        game.Play("key f1");
        for (const std::string& tap : taps)
            game.Play("tap \"" + tap + "\"\nwait 0.1");
    };
    return {.name = std::move(name),
            .open = open,
            .prepare = [first](DrivenGame& game) { game.Play(first); },
            .isForDevelopers = true};
}

Gallery::Row TestMenuOf(std::string name, TestMenuObjectsFactory::Entries (*list)())
{
    const auto open = [list](DrivenGame&)
    {
        const auto entries = list();
        ShowTestMenu(&entries);
    };
    return {.name = std::move(name), .open = open, .isForDevelopers = true};
}

const bool developerRows = Gallery::Add({
    DeveloperPage("DevProgress", {"Progress"},
                  "key f1\ntap Progress\ntap \"Toggle Fast Mode\"\ntap DEBUG\ntap Misc\ntap Perf\n"
                  "tap \"Frame Rate Overlay\""),
    DeveloperPage("DevRecipes", {"Gimme", "Recipes", "Pending"}),
    DeveloperPage("DevPicker", {"Gimme", "Items", "Picker/All"}),
    DeveloperPage("DevStatus", {"UI", "Local Notif", "Status"}),
    DeveloperPage("DevQuality", {"Misc", "Perf", "Device Quality Calc"}),
    DeveloperPage("DevSave", {"Game State", "Manual Save"}),
    {.name = "DevTree",
     .open = [](DrivenGame&) {},
     .prepare = [](DrivenGame& game)
     { game.Play("tap TreeTab\nwait 0.1\ntap Button_Levels\ntap Button_Device\ntap Button_Cheats"); },
     .isForDevelopers = true},
    TestMenuOf("DevTestMenu", TestMenuObjectsFactory::MainTestMenuObjects),
    TestMenuOf("DevTestParameters", TestMenuObjectsFactory::ParameterObjects),
    TestMenuOf("DevTestCrashes", TestMenuObjectsFactory::CrashTestMenuObjects),
});
}
