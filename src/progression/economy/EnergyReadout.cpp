#include "progression/economy/EnergyReadout.h"

#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "progression/economy/EnergyManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/FadingPopup.h"

REGISTER_TYPE(EnergyReadout)

void EnergyReadout::OnFrame()
{
    if (!AppInterface::DooberManager)
        return;
    const EnergyManager& energy = *AppInterface::EnergyManager;
    const int amount = AppInterface::DooberManager->Energy->DisplayedValue();
    const int maximum = energy.ActualMaxEnergy();
    if (amount != _shownEnergy || maximum != _shownMaximum)
    {
        energyTextReadout->SetText(fmt::format("{} / {}", amount, maximum));
        _shownEnergy = amount;
        _shownMaximum = maximum;
    }

    const bool isGrowing = energy.CurrentEnergy() < maximum;
    energyTimerGo->SetActive(isGrowing);
    if (isGrowing)
        energyTimerReadout->SetText(energy.GetFormattedTimeRemaining());
    // LATER(store): show enabledIcon instead of disabledIcon while the market is unlocked
}

void EnergyReadout::TellOutOfEnergy()
{
    if (const GameOverlayHudMenu* hud = AppInterface::UIManager->ActiveGameOverlayHudMenu())
        hud->EnergyReadout->ShowOutOfEnergy();
}

void EnergyReadout::ShowOutOfEnergy()
{
    if (outOfEnergyPopup)
        outOfEnergyPopup->Show();
    // LATER(store): open the shop at the first of energyPrefabs that the player can pay for in gold
}
