/*
 * Declares the component for one quest on a card: the parts that a template fills in, the quest,
 * and the state that goes with showing it. Populate is how a quest is handed over, and OnFrame
 * moves the progress image on from frame to frame. GlidingFill is held by value and so needs its
 * header, while the classes held by Ref are only declared.
 */
#pragma once

#include "quests/Quest.h"
#include "quests/windows/GlidingFill.h"

#include <map>

class Button;
class CelebrationCurrencyReward;
class CraftingItemView;
class FoldAnimation;
class ItemShowcaseNode;
class Label;
class ObjectUniqueName;
class QuestStepView;

/// A quest on a card. A template has the parts that it wants: the HUD's has little more than the current step.
class QuestView : public Component
{
public:
    Ref<Label> titleText, descriptionText;
    Ref<Image> portrait;
    Ref<ItemShowcaseNode> questGiverShowcase; // takes its place when the quest has a giver
    Ref<ObjectUniqueName> uniqueName;
    Ref<SceneObject> badgeObject;
    // Paired by position with categoryObjects: categories[1] belongs to categoryObjects[1], so
    // both lists need the same order.
    std::vector<Quests::QuestCategory> categories;
    std::vector<Ref<SceneObject>> categoryObjects; // beside them

    Ref<Label> progressText;
    Ref<Image> progressFillImage;
    Ref<QuestStepView> currentStepView;
    Ref<FoldAnimation> nextStepAnimation;
    Ref<QuestStepView> questStepViewPrefab;
    Ref<SceneObject> questStepViewParent;

    Ref<CelebrationCurrencyReward> currencyRewardPrefab;
    Ref<CraftingItemView> itemRewardPrefab;
    Ref<SceneObject> rewardViewParent;

    Ref<Button> collectButton, infoButton;
    Ref<SceneObject> collectBg, viewButton, completeButton;

    void Populate(Quests::Quest* quest);
    Quests::Quest* Quest() const { return _quest; }
    void OpenInQuestWindow();

    // Lists all the public fields, so a new part has to be added here too. The private state stays
    // out.
    DESCRIBE(QuestView, (Component),
             (titleText, descriptionText, portrait, questGiverShowcase, uniqueName, badgeObject, categories,
              categoryObjects, progressText, progressFillImage, currentStepView, nextStepAnimation, questStepViewPrefab,
              questStepViewParent, currencyRewardPrefab, itemRewardPrefab, rewardViewParent, collectButton, infoButton,
              collectBg, viewButton, completeButton, OpenInQuestWindow))

private:
    void OnCreated() override;
    void OnEnabled() override;
    // A template may lack the image, so Advance must be able to take an empty one.
    void OnFrame() override { _fill.Advance(progressFillImage); }

    void Fill();
    void ShowGiver() const;
    void AddRows();
    void AddRewards() const;
    void StepCompleted(Quests::Quest& quest, int step);
    void ShowProgress();
    void ShowCurrentStep();
    Routine ShowCurrentStepAfter(float seconds);
    void RefreshRows() const;
    float PartDone() const;
    void Collect();
    void ShowInfo();

    // Starts out empty, so Quest() can return null.
    Ref<Quests::Quest> _quest;
    Ref<TutorialCondition> _shownCondition;
    std::map<int, Ref<QuestStepView>> _stepViews;
    GlidingFill _fill;
};
