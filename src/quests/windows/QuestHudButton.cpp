/*
 * Ties a button to one quest: Populate fills in the picture, subscribes to the quest's events and
 * shows its present state. After that the events keep the count and the marks up to date. A click
 * either collects a completed quest and removes the button, or opens the details and clears the
 * news mark.
 */
#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "quests/Quest.h"
#include "quests/windows/QuestWindows.h"
#include "ui/widgets/Show.h"

namespace
{
/// One button for one quest. Retired: the HUD has the card of the current quest instead.
class QuestHudButton : public Component
{
public:
    Ref<Image> portraitImage;
    Ref<Button> button;
    Ref<SceneObject> notificationObject, finishedObject;
    Ref<Label> progressText;
    Ref<ObjectUniqueName> uniqueNameObject;
    std::string uniqueNameFormat = "QuestButton_{0}";

    Ref<Quests::Quest> Quest;

    void Populate(Quests::Quest* quest)
    {
        Quest = quest;
        portraitImage->sprite = quest->icon;
        button->onClick.Raised.Add(this, &QuestHudButton::Clicked);
        quest->Completed.Add(this, [this](auto&) { Show(finishedObject, true); });
        quest->CompletedStep.Add(this, [this](auto&, int) { ShowProgress(true); });
        Show(finishedObject, quest->IsCompleted());
        // A quest still at step 0 is news from the start. One that is further on gets the mark
        // with its next completed step.
        ShowProgress(quest->CurrentStep() == 0);
        // The format is data, so it can only be checked at run time. With the default, a quest
        // named Bridge gives QuestButton_Bridge.
        if (uniqueNameObject)
            uniqueNameObject->SetUniqueName(fmt::format(fmt::runtime(uniqueNameFormat), quest->Name()));
    }

    DESCRIBE(QuestHudButton, (Component),
             (portraitImage, button, notificationObject, finishedObject, progressText, uniqueNameObject,
              uniqueNameFormat, Populate))

private:
    void ShowProgress(bool isNews) const
    {
        Show(notificationObject, isNews);
        // Conditions are counted here, not steps, so completing a step without one may leave the
        // numbers as they are.
        progressText->SetText(fmt::format("{} / {}", Quest->CompletedConditions(), Quest->TotalConditions()));
    }

    void Clicked()
    {
        if (Quest && Quest->IsCompleted())
        {
            Destroy(&Object());
            return Quest->Collect();
        }
        ShowQuestDetailsWindow(Quest, false);
        Show(notificationObject, false);
    }
};
REGISTER_TYPE(QuestHudButton)
}
