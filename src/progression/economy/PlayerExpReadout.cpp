/*
 * Shows the level and the progress to the next one, and opens the level-up menu when the level has
 * changed. The wish to celebrate is kept in _mustCelebrate until Turns is quiet, so several new
 * levels in the meantime lead to one menu.
 */
#include "progression/economy/PlayerExpReadout.h"

#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "hud/HudWindows.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "ui/menus/Turns.h"
#include "ui/widgets/ProgressPanelScript.h"

REGISTER_TYPE(PlayerExpReadout)

void PlayerExpReadout::OnStart()
{
    progressPanel->showMaxValue = true;
}

void PlayerExpReadout::OnFrame()
{
    const PlayerLevelManager& player = *AppInterface::PlayerLevelManager;
    const int previousLevel = std::exchange(_lastLevel, player.CurrentLevel());
    if (_lastLevel != previousLevel)
    {
        progressPanel->SetMaxValue(float(player.ExpToNextLevel()));
        playerLevelLabel->SetText(std::to_string(_lastLevel));
        // A previous level of -1 marks the first frame, where a level is no news in itself; then
        // only a waiting reward calls for the menu.
        _mustCelebrate |= previousLevel != -1 || player.HasLevelUpReward();
    }
    if (_mustCelebrate && Turns::IsQuiet())
    {
        _mustCelebrate = false;
        ShowLevelUpMenu();
    }
    progressPanel->SetValue(float(AppInterface::DooberManager->Exp->DisplayedValue()));
}
