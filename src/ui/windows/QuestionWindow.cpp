/*
 * Fills one window for two uses: with a yes and a no action it hides the confirm button, and with
 * a single action it hides the other two. CloseAfter ties a button to its action and to CloseMenu.
 * The title, the question, the item view and the buttons given to CloseAfter may be missing;
 * NameAnswers and WarnOfYes need theirs.
 */
#include "ui/windows/QuestionWindow.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "ui/binding/Localize_Text.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(QuestionWindow)

void QuestionWindow::Tell(const std::string& title, const std::string& question)
{
    if (titleText)
        titleText->SetText(title);
    if (questionText)
        questionText->SetText(question);
}

// An empty action is skipped, so that the button just closes the window.
void QuestionWindow::CloseAfter(Button* button, const Action& action)
{
    if (!button)
        return;
    if (action)
        button->onClick.Raised.Add(static_cast<Referable*>(this), action);
    button->onClick.Raised.Add(this, &QuestionWindow::CloseMenu);
}

void QuestionWindow::Populate(const Action& yesAction, const Action& noAction)
{
    Show(confirmButton, false);
    CloseAfter(yesButton, yesAction);
    CloseAfter(noButton, noAction);
}

void QuestionWindow::Populate(const std::string& title, const std::string& question, const Action& yesAction,
                              const Action& noAction)
{
    Tell(title, question);
    Populate(yesAction, noAction);
}

void QuestionWindow::Populate(const std::string& title, const std::string& question, const Action& confirmAction)
{
    Tell(title, question);
    Show(yesButton, false);
    Show(noButton, false);
    CloseAfter(confirmButton, confirmAction);
}

void QuestionWindow::NameAnswers(const std::string& yes, const std::string& no)
{
    yesButtonText->Find<Localize_Text>()->SetLocalizationKey(yes);
    noButtonText->Find<Localize_Text>()->SetLocalizationKey(no);
}

// Swaps the two panels' colours, so a second call would undo the first.
void QuestionWindow::WarnOfYes()
{
    std::swap(yesButton->Find<Panel>()->color, noButton->Find<Panel>()->color);
}

// A count of 3 shows as "x3"; a view without an image or a label still shows the other.
void QuestionWindow::ShowItem(const Sprite& icon, int count)
{
    if (!itemView)
        return;
    itemView->SetActive(true);
    if (auto* image = itemView->FindBelow<Image>())
        image->sprite = icon;
    if (auto* label = itemView->FindBelow<Label>())
        label->SetText("x" + std::to_string(count));
}
