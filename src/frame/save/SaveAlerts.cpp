/*
 * Turns failed writes, a game state that lags behind and losses found at the start into alert
 * windows. SaveFailed and Look each remember what they told and keep quiet while the other's
 * trouble stands, so one cause doesn't bring two windows.
 */
#include "frame/save/SaveAlerts.h"

#include "backend/services/state/Checkpoint.h"
#include "engine/core/Files.h"
#include "engine/core/Salvage.h"
#include "frame/AppInterface.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

#include <system_error>

namespace
{
void TellOfFailure(bool isDiskFull)
{
    if (AppInterface::UIManager)
        AppInterface::UIManager->ShowAlertWindow(
            "Failed to Save!",
            isDiskFull ? "Cannot save your game, since it looks like you're out of space."
                       : "Cannot save your game. Make sure that its folder can be written to.",
            {}, true);
}
}

void SaveAlerts::SaveFailed(const std::exception_ptr& failure)
{
    if (std::exchange(_hasToldOfSave, true))
        return;
    bool isDiskFull = false;
    try
    {
        std::rethrow_exception(failure);
    }
    catch (const std::exception& error)
    {
        Log::CurrentException("The game could not be saved");
        // A used-up quota counts as a full disk, as the player can do the same about both.
        if (const auto* system = dynamic_cast<const std::system_error*>(&error))
            isDiskFull = system->code() == std::errc::no_space_on_device || system->code().value() == EDQUOT;
    }
    if (!_hasToldOfGameState)
        TellOfFailure(isDiskFull);
}

void SaveAlerts::Look()
{
    const bool isBehind = AppInterface::DataManager && Checkpoint::IsBehind(); // a start that fails tells of itself
    // The flag follows isBehind in each frame, so only a change from false to true can alert:
    // false, true, true, false, true gives two at most.
    if (!std::exchange(_hasToldOfGameState, isBehind) && isBehind && !_hasToldOfSave)
        TellOfFailure(Files::FreeMegabytes(Files::DataFolder()) == 0);

    // Not before the start is over, so that one alert tells of all that it found.
    const bool isPlaying = AppInterface::UIManager && AppInterface::UIManager->Hud();
    // The order matters: TakeLoss isn't called before the HUD is there, so the loss waits until it
    // can be shown.
    if (isPlaying && Salvage::TakeLoss())
        AppInterface::UIManager->ShowAlertWindow(
            "Part of your game starts over",
            StringExtensions::GetLocalizedString(
                "Some of your saved game could not be used. What was left of it is kept in {0}.",
                Files::DataFolder().string()),
            Salvage::ForgetLoss, true);
}
