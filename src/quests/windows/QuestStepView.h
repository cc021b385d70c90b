/*
 * A row that gets its condition from Populate and later only its state from Refresh, and notices
 * whatever changes in between by polling.
 */
#pragma once

#include "engine/scene/Component.h"
#include "quests/windows/GlidingFill.h"

class Button;
class Label;
class TutorialCondition;

namespace Quests
{
class Quest;
}

/// One condition on a quest card. A template may leave out every part but the text.
class QuestStepView : public Component
{
public:
    Ref<Label> text, progressText;
    Ref<Button> findButton;
    Ref<SceneObject> checkmark;
    Ref<Image> iconImage, progressFill;

    void Populate(TutorialCondition& step, bool isCompleted, bool isCurrent);
    void Refresh(bool isCompleted, bool isCurrent);

    DESCRIBE(QuestStepView, (Component), (text, progressText, findButton, checkmark, iconImage, progressFill))

private:
    void OnCreated() override;
    // The routine may start before there is a condition; it idles until Populate has set one.
    void OnEnabled() override { Run(FollowChanges()); }
    void OnFrame() override;
    Routine FollowChanges();
    void ShowWords();
    int Progress() const;
    bool IsSpokenOf() const;
    void ShowProgress(int progress);
    void ShowFindButton();
    void Find();

    Ref<TutorialCondition> _step;
    // Found above the condition, and may be null.
    Ref<Quests::Quest> _quest;
    // The count last shown, so that the label is rewritten only when the number changes.
    int _curProgress = 0;
    bool _isCompleted = false, _isCurrent = false;
    GlidingFill _fill;
};
