/*
 * Connects the competition window to the manager, which holds the selection and the page being
 * viewed. The buttons play a sound and pass the wish on; the manager's notices then update the
 * views.
 */
#include "progression/ProgressionWindows.h"
#include "progression/competition/CreativeCookingManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/GenericView.h"

namespace
{
/// Gives the views below it the competition, and turns the pages of its window.
class CreativeCookingView : public GenericViewOf<Managers::CreativeCookingManager>
{
public:
    bool explainsItself = true; // on the first visit

    void ShowMainInfoPopup() { ShowCreativeCokingMainInfoPopup(); }
    void ShowRecipeInfoPopup() { ShowCreativeCokingDishInfoPopup(); }

    void GoBackToHome()
    {
        SoundManager::Play(&SoundManager::MenuTap);
        // No selected dish means the home page. This also drops the picks made so far.
        Target()->DeselectDish();
    }

    void ShowPreviousAttemptsWindow()
    {
        SoundManager::Play(&SoundManager::MenuTap);
        Target()->ShowPreviousAttempts();
    }

    void ClosePreviousAttemptsWindow()
    {
        SoundManager::Play(&SoundManager::MenuTap);
        Target()->ClosePreviousAttempts();
    }

    DESCRIBE(CreativeCookingView, (GenericView),
             (explainsItself, ShowMainInfoPopup, ShowRecipeInfoPopup, GoBackToHome, ShowPreviousAttemptsWindow,
              ClosePreviousAttemptsWindow))

private:
    // The target has to be set before OnStart, which already uses it.
    void OnCreated() override { SetManualTarget(AppInterface::CreativeCookingManager.Get()); }

    void OnStart() override
    {
        // Picks outlive the window in the manager, while the stock may have changed since they
        // were made.
        Target()->RecountPantry();
        if (explainsItself)
            Target()->TryShowMainInfoPopup();
    }
};
REGISTER_TYPE(CreativeCookingView)
}
