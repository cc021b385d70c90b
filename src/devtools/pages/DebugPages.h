#pragma once

#include "devtools/paged/DebugMenuData.h"

class DebugMenuScript;

/// The developer menu's pages: what each button says and what it does. Each page of the home page has a source of its
/// own. Lists of levels, recipes, saves and the like are those of the moment at which the pages are built.
class DebugPages
{
public:
    using Entry = Tindlevark::Debug::DebugMenuData;
    using Entries = std::vector<Entry>;

    /// The buttons refer to the menu, not to this builder.
    explicit DebugPages(DebugMenuScript& menu) : _menu(menu) {}

    Entries MainDebugItems() const;
    /// Pages of sixty, titled "1-60", "61-120".
    Entries InPages(const Entries& entries) const;

    // What no page offers; for a debugger's prompt.
    static void LogSKAdNetworkPersistedData();
    static void LogSKAdNetworkCurrentData();

private:
    Entry Page(const std::string& title, Entries entries) const;
    /// A button that calls one of the menu's commands.
    Entry Command(std::string text, void (DebugMenuScript::*command)(int), int amount) const;

    Entries LevelsDebugItems() const;
    Entries TimeDebugItems() const;
    Entries StateDebugItems() const;
    Entries LoadStateDebugItems() const;

    Entries GimmeDebugItems() const;
    Entries MoneyDebugItems() const;
    Entries EnergyDebugItems() const;
    Entries GemsDebugItems() const;
    Entries ValuePackDebugItems() const;
    Entries RecipeDebugItems() const;
    Entries ReputationDebugItems() const;

    Entries UIDebugItems() const;
    Entries LocalNotificationsDebugItems() const;
    Entries UnlockDebugItems() const;

    Entries ProgressDebugItems() const;
    Entries ExpDebugItems() const;
    Entries QuestDebugItems() const;
    Entries EventsDebugItems() const;
    Entries CreativeCookingDebugItems() const;
    Entries CreativeCookingPointDebugItems() const;
    Entries PetsDebugItems() const;
    Entries ForemanDebugItems() const;

    Entries MiscDebugItems() const;
    Entries SKAdNetworkMenuItems() const { return {}; }
    Entries VideoDebugItems() const;
    Entries PerfDebugItems() const;

    DebugMenuScript& _menu;
};
