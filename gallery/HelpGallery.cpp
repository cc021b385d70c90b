#include "Gallery.h"
#include "app/DrivenGame.h"
#include "engine/core/Preferences.h"
#include "frame/config/GameConfig.h"
#include "hud/HudWindows.h"
#include "reports/feedback/HelpDeskManager.h"
#include "reports/feedback/IHelpDesk.h"
#include "reports/feedback/RateOurAppManager.h"

namespace
{
void OpenHelp(DrivenGame&)
{
    AppInterface::HelpDeskManager->HelpDesk().OpenHelpCenter();
}

void HaveSupport(DrivenGame&)
{
    AppInterface::Config->SupportEmail = AppInterface::RateOurAppManager->feedbackAddress = "help@example.com";
    AppInterface::HelpDeskManager->HelpDesk().SetAnonymousIdentity({}, "K7Q2-9XMD");
}

std::function<void(DrivenGame&)> RatingQuestion(const std::string& answer = {})
{
    return [answer](DrivenGame& game)
    {
        AppInterface::RateOurAppManager->RateOurApp();
        if (!answer.empty())
            game.Play("wait 0.5\ntap Buttons/" + answer);
    };
}

const bool helpWindowsAreListed = Gallery::Add({
    {"Help", OpenHelp},
    {"HelpWithSupport", OpenHelp, HaveSupport},
    {"SettingsWithAll", [](DrivenGame&) { ShowSettingsWidow(); },
     [](DrivenGame& game)
     {
         HaveSupport(game);
         Preferences::Set("TV/Settings/ShowDeviceInfo", 1);
     }},
    {"RatingQuestion", RatingQuestion()},
    {"RatingThanks", RatingQuestion("Yes")},
    {"RatingFeedback", RatingQuestion("No"), HaveSupport},
});
}
