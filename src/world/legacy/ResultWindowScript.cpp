/*
 * Fills a window with the outcome of a battle and both unit counts, and lets the music return when
 * the player leaves.
 */
#include "world/legacy/ResultWindowScript.h"

#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "ui/SoundManager.h"

REGISTER_TYPE(ResultWindowScript)

void ResultWindowScript::SetResult(bool isVictory, int firstUnits, int secondUnits)
{
    resultText->SetText(isVictory ? "<color=#FFF800FF>Victory</color>" : "<color=#FF0000FF>Defeat</color>");
    firstCounter->SetText(std::to_string(firstUnits));
    secondCounter->SetText(std::to_string(secondUnits));
    // A victory leaves the stars in whatever colour they have.
    if (!isVictory)
        for (Image* star : stars)
            star->color = {0, 0, 0};
}

void ResultWindowScript::OnClickReturnButton()
{
    // The window isn't closed here.
    AppInterface::SoundManager->FadeInBackgroundMusic(0.2f, 1);
}
