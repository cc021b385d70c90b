/*
 * Picks a random dish when the window is created, then moves the bar and changes the text as its
 * caller reports the seconds watched. Both dishes and lines need an entry, or `at` throws.
 */
#include "store/ads/PracticeVideoWindow.h"

#include "engine/core/Random.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/model/BaseItemScript.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(PracticeVideoWindow)

void PracticeVideoWindow::OnCreated()
{
    _dish = dishes.at(std::size_t(Random::Range(0, int(dishes.size()))));
    dishImage->sprite = _dish->Icon();
}

void PracticeVideoWindow::ShowMoment(float seconds)
{
    progressBar->fillAmount = seconds / length;
    // With 5 seconds and 4 lines, 2.6 seconds give 2.08 and so index 2. The cap keeps the very end
    // on the last line.
    const std::string& line = lines.at(std::min(std::size_t(seconds / length * float(lines.size())), lines.size() - 1));
    if (std::exchange(_line, &line) != &line)
        lineText->SetText(
            StringExtensions::GetLocalizedString(line, StringExtensions::GetLocalizedString(_dish->displayName)));
}
