/*
 * Gives store tests a freshly founded town and a few short verbs for it. A test sets its purse
 * with Own, opens windows, taps by button name through the driven game, then reads the result back
 * from the managers or the labels on screen. The helpers that open or tap wait half a second at
 * the end, so a check can follow at once.
 */
#pragma once

#include "Logged.h"
#include "Purse.h"
#include "app/KeptTown.h"
#include "engine/content/Content.h"
#include "engine/ui/Label.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/TabbedView.h"

/// A new town, and short words for what its player owns and sees.
class MarketTown : public KeptTown
{
protected:
    MarketTown() { Found(); }

    // Sets the purse to these sums by adding the difference: with 10 gems held, a wish for 25 adds
    // 15, and a wish for 0 adds -10.
    static void Own(int gold, int gems)
    {
        AppInterface::CurrencyManager->DebugAddGold(gold - Gold());
        AppInterface::CurrencyManager->DebugAddGems(gems - Gems());
    }

    static MarketManager& Market() { return *AppInterface::MarketManager; }
    template<class Window>
    static Window* Shown()
    {
        return AppInterface::UIManager->GetMenuOfType<Window>();
    }
    static int Tab() { return Shown<MarketWindow>() ? Shown<MarketWindow>()->tabbedView->CurrentTab() : -1; }
    // Matches part of a label's text, so "3" is also found in "13"; choose a part that nothing
    // else on screen contains.
    static bool Reads(std::string_view part)
    {
        return std::ranges::any_of(AppInterface::UIManager->Object().FindAllBelow<Label>(false),
                                   [&](const Label* label) { return label->text.find(part) != std::string::npos; });
    }

    void OpenMarket(MarketTab tab)
    {
        MarketWindow::OpenAt(tab);
        game->Wait(0.5f);
    }
    void Tap(const std::string& name) { game->Play(fmt::format("tap \"{}\"\nwait 0.5", name)); }
    /// As a hand does it: the second press comes at the same place, 0.2 seconds after the first.
    void DoubleClick(const std::string& name) { DoubleClick(DrivenGame::PlaceOf(name)); }
    // The point is looked up once, before the first press, so the second press lands there even if
    // the button has gone by then.
    void DoubleClick(glm::vec2 point)
    {
        game->Wait(1);
        game->Tap(point);
        game->Wait(0.1f);
        game->Tap(point);
        game->Wait(0.5f);
    }
};
