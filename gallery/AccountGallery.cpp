#include "Gallery.h"
#include "app/DrivenGame.h"
#include "backend/services/SdkNames.h"
#include "backend/services/identity/UserIDServiceHandler.h"
#include "backend/services/identity/windows/AccountWindows.h"
#include "backend/services/identity/windows/UserLoginMenu.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"

namespace
{
constexpr const char* playersAddress = "granny@fenwoble.example";

/// A player of a build with e-mail accounts, whose session is known already.
auto LoggedInBy(LoginType type)
{
    return [type](DrivenGame&)
    {
        MorvoConfigs::Change(
            [](MorvoConfigs& backend)
            {
                backend.transport = [](const HttpRequest&, std::stop_token)
                {
                    HttpResponse answer;
                    answer.status = 200;
                    answer.body = R"({"loginID": "a-hash", "loginTypeID": "HashRandom"})";
                    return answer;
                };
            });
        UserIDData::WriteToLocalStorage({playersAddress, type, "6f1c09d2-53ab-4e77-9c40-b81d2a7e5f63", "token", ""});
        const auto identity = std::make_shared<UserIDService>(std::make_unique<UserIDServiceHandler>());
        identity->InstallEmailHandler(std::make_unique<UserIDServiceHandler>());
        identity->StartInitializationAsync(false);
        AppInterface::UserIDService = identity;
        AppInterface::Config->SupportEmail = "help@fenwoble.example";
    };
}

void OpenAccount(DrivenGame& game)
{
    const SceneObject* button = ShowUserAccountMenu()->Object().FindChild("Frame/LoadGame");
    for (int frame = 0; frame < 5000 && !button->IsActive(); ++frame) // the answer comes in real time
        game.Wait(0.02f);
}

UserIDService& GalleryAccount()
{
    return *AppInterface::UserIDService.Get();
}
}

[[maybe_unused]] static const bool accountWindows = Gallery::Add({
    {"AccountUnlinked", OpenAccount, LoggedInBy(LoginType::HashRandom)},
    {"AccountLinked", OpenAccount, LoggedInBy(LoginType::Email)},
    {"AccountWarning",
     [](DrivenGame& game)
     {
         OpenAccount(game);
         game.Play("wait 0.5\ntap LoadGame");
     },
     LoggedInBy(LoginType::HashRandom)},
    {"AccountCreate",
     [](DrivenGame& game)
     {
         ShowCreateAccountMenu();
         game.Play(fmt::format("wait 0.5\ntap Email\ntype {}\nkey tab\ntype soup\nkey enter", playersAddress));
     }},
    {"AccountChangePassword", [](DrivenGame&) { ShowChangePasswordMenu(playersAddress); }},
    {"AccountResetPassword", [](DrivenGame&) { ShowResetPasswordMenu(false); }},
    {"AccountRelogin", [](DrivenGame&) { UserIDServiceHandler().PromptUserEmailRelogin(GalleryAccount()); }},
    {"AccountUnreachable",
     [](DrivenGame&)
     {
         static UserIDServiceHandler handler;
         handler.PromptFailedSessionSetupAndRetryOrRelogin(GalleryAccount(), {});
     },
     LoggedInBy(LoginType::HashRandom)},
});
