/*
 * Fills in the title and the price, 5 showing as "x5", and lets the yes button run the caller's
 * action, if there is one, and close the window.
 */
#include "ui/windows/ClearWindow.h"

#include "engine/core/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

REGISTER_TYPE(ClearWindow)

void ClearWindow::Populate(const std::string& title, int energy, const std::function<void()>& yesAction)
{
    titleText->SetText(title);
    energyText->SetText("x" + std::to_string(energy));
    if (yesAction)
        yesButton->onClick.Raised.Add(static_cast<Referable*>(this), yesAction);
    yesButton->onClick.Raised.Add(this, &ClearWindow::CloseMenu);
}
