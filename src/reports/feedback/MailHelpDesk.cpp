/*
 * A help desk without a server: a window shows the support code, and its button opens a mail to
 * the support address. The identity and the hidden fields are only stored when set, and used when
 * the window or the mail is opened.
 */
#include "engine/platform/Browser.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "reports/feedback/IHelpDesk.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"

namespace
{
/// A few answers, and what the player tells the support.
class HelpWindow : public DefaultMenu
{
public:
    Ref<Label> supportCodeText;
    Ref<Button> writeButton;

    DESCRIBE(HelpWindow, (DefaultMenu), (supportCodeText, writeButton))
};
REGISTER_TYPE(HelpWindow)

/// Stands in for a help desk: its help centre is a window, its ticket a mail to the configuration's support address.
class MailHelpDesk : public Component, public IHelpDesk
{
public:
    Ref<HelpWindow> window; // a template

    // The address is dropped. HelpDeskManager passes the support code as the user name, which is
    // why it is kept under that name.
    void SetAnonymousIdentity(const std::string&, const std::string& userName) override { _supportCode = userName; }
    void SetHiddenFields(const HiddenFields& fields) override { _fields = fields; }
    bool TakesTickets() const override { return !AppInterface::Config->SupportEmail.empty(); }

    void OpenHelpCenter() override
    {
        HelpWindow* help = AppInterface::UIManager->CreateAndAddMenu(*window);
        help->supportCodeText->SetText(StringExtensions::GetLocalizedString("Your support code: {0}", _supportCode));
        // The window is filled anew at each opening; the label is hidden without a code, and the
        // button without a support address.
        Show(help->supportCodeText, !_supportCode.empty());
        help->writeButton->onClick.Raised.Add(this, [this] { OpenSupport({}); });
        Show(help->writeButton, TakesTickets());
    }

    void OpenSupport(const std::vector<std::string>& tags) override
    {
        // Without an address the player gets the help window instead. Its button is then hidden,
        // so the two don't call each other in a circle.
        if (!TakesTickets())
            return OpenHelpCenter();
        // The blank line on top leaves room for the player's words. The field 7 with the value
        // "AB12" and the tag "login" add the lines "7: AB12" and "#login" below the dashes.
        std::string footer = "\r\n\r\n--";
        for (const auto& [id, value] : _fields)
            footer += fmt::format("\r\n{}: {}", id, value);
        for (const std::string& tag : tags)
            footer += "\r\n#" + tag;
        Browser::WriteMail(AppInterface::Config->SupportEmail, "Fenwoble Support", footer);
    }

    DESCRIBE(MailHelpDesk, (Component), (window))

private:
    std::string _supportCode;
    HiddenFields _fields;
};
REGISTER_TYPE(MailHelpDesk)
}
