#pragma once

#include "engine/core/Sprite.h"
#include "ui/menus/DefaultMenu.h"

#include <functional>

class Button;
class Label;

/// Asks "yes or no", or tells something and waits for "OK". Whatever is pressed, the window then closes.
class QuestionWindow : public DefaultMenu
{
public:
    using Action = std::function<void()>;

    Ref<Label> titleText, questionText;
    Ref<Button> yesButton, noButton, confirmButton;
    Ref<Label> yesButtonText, noButtonText, confirmButtonText; // for callers with other words
    Ref<SceneObject> itemView;                                 // a picture and a number

    void Populate(const Action& yesAction, const Action& noAction);
    void Populate(const std::string& title, const std::string& question, const Action& yesAction,
                  const Action& noAction);
    void Populate(const std::string& title, const std::string& question, const Action& confirmAction);
    void ShowItem(const Sprite& icon, int count);
    /// Other words than "Yes" and "No", in English.
    void NameAnswers(const std::string& yes, const std::string& no);
    /// "Yes" destroys something: it gets the red, and "No" the green.
    void WarnOfYes();

    DESCRIBE(QuestionWindow, (DefaultMenu),
             (titleText, questionText, yesButton, noButton, confirmButton, yesButtonText, noButtonText,
              confirmButtonText, itemView))

private:
    void Tell(const std::string& title, const std::string& question);
    void CloseAfter(Button* button, const Action& action);
};
