#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Hook.h"
#include "quests/IQuestStep.h"
#include "quests/tutorial/CharacterInfo.h"

#include <glm/vec3.hpp>

class BaseItemScript;
class CameraView;
class TutorialCondition;
class TutorialPanelScript;

/// A scripted step of the story: it waits for its moment, takes the view somewhere, speaks and points, and ends when
/// the player has done their part. A restart enters it again, so whatever it gives belongs to its exit.
///
/// Its lists and hooks can also be written by place. Conditions on its own object are exit conditions, those below its
/// child "When" enter conditions, those below "Unless" immediate ones. What stands below "While" is activated on
/// entering and deactivated on leaving, what stands below "Then" is activated on the exit.
class TutorialStep : public Component, public IQuestStep
{
public:
    using Conditions = std::vector<Ref<TutorialCondition>>;

    // When
    Conditions enterConditions, exitConditions; // all of them
    Conditions immediateExitConditions;         // any of them
    float initialDelay = 0;
    bool canAppearOverMenus = false;
    bool isFallthroughStep = false; // the quest goes on meanwhile
    bool isSkippable = true;

    // What it says
    Ref<SceneObject> toSpawnPrefab; // the panel
    std::string titleText;
    Sprite portraitSprite, dialogueFeaturedSprite;
    std::vector<CharacterDialog> characterDialogs;
    std::vector<std::string> overrideText; // more pages, spoken by the portrait
    bool canTapAnywhereToContinue = false;
    bool dimBackground = true;

    // Where it looks: at the nearest of some items, or else at a point
    int itemIdToLookAt = -1, alternateIdToLookAt = -1, secondAlternativeIdToLookAt = -1;
    Ref<BaseItemScript> itemPrefabToLookAt; // in place of the first id
    glm::vec3 positionToLookAt{0}, lookAtOffset{0};
    bool returnCameraToDefaultZoomOnLook = false;
    bool shouldPauseOnEnter = false, shouldLockCameraOnEnter = false;
    Ref<CameraView> switchToCamera;

    // What it does
    std::vector<Ref<SceneObject>> permanentsToSpawn;
    std::vector<Ref<SceneObject>> permanentsToSpawnDestructable; // until it ends
    Hook OnEnter, OnExit;

    bool CheckConditions() override;
    bool IsSkippable() const override { return isSkippable; }
    bool HasEntered() const { return hasEntered; }
    std::string GetName() const;
    void AcceptDialogTriggers();
    /// For a step that is passed unmet: clears the stage, and gives nothing.
    void Abandon();

    DESCRIBE(TutorialStep, (Component),
             (enterConditions, exitConditions, immediateExitConditions, initialDelay, canAppearOverMenus,
              isFallthroughStep, isSkippable, toSpawnPrefab, titleText, portraitSprite, dialogueFeaturedSprite,
              characterDialogs, overrideText, canTapAnywhereToContinue, dimBackground, itemIdToLookAt,
              alternateIdToLookAt, secondAlternativeIdToLookAt, itemPrefabToLookAt, positionToLookAt, lookAtOffset,
              returnCameraToDefaultZoomOnLook, shouldPauseOnEnter, shouldLockCameraOnEnter, switchToCamera,
              permanentsToSpawn, permanentsToSpawnDestructable, OnEnter, OnExit))

protected:
    virtual void EnterStep();
    virtual void ExitStep();

private:
    void OnCreated() override;
    void OnDisabled() override { Abandon(); }

    bool MayEnter() const;
    bool WouldInterrupt() const;
    bool IsOvertaken() const;
    void Look();
    void Freeze() const;
    Routine FreezeAfterLooking();
    void OpenPanel();
    void FillDialog(TutorialPanelScript& panel);
    bool WaitsForDialog() const;
    void Tell(const char* child, const char* operation) const;
    void ClearStage();

    bool hasEntered = false, isEntering = false;
    bool _isOnStage = false;
    double enterStartTime = 0;
    RoutineHandle _freezing;
    Ref<SceneObject> spawnedObject;
    std::vector<Ref<SceneObject>> _permanentsToDelete;
    CharacterInfo _speaker; // of the override text
};
