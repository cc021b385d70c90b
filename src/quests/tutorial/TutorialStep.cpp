/*
 * Runs one step of the tutorial. CheckConditions is called again and again and carries the step
 * from waiting through a delay onto the stage and off it, returning true once it is over.
 * EnterStep moves the view, opens the panel, spawns objects and activates the "While" child;
 * ExitStep undoes this through ClearStage and then activates "Then". The panel's Accepted is
 * passed to the exit conditions, so closing a dialog ends the step only through the next check.
 * Turns, the time scale and the camera lock are shared with the rest of the game and must be given
 * back.
 */
#include "quests/tutorial/TutorialStep.h"

#include "engine/core/Clock.h"
#include "engine/scene/Message.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LastPress.h"
#include "quests/LevelItems.h"
#include "quests/conditions/CloseDialogCondition.h"
#include "quests/hints/TappyHand.h"
#include "quests/tutorial/TutorialPanelScript.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "ui/menus/Turns.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"
#include "world/CameraManager.h"
#include "world/PlayersView.h"

REGISTER_TYPE(TutorialStep)

namespace
{
// The camera gets this long for its move, and the freeze waits equally long.
constexpr float secondsToLook = 0.25f;
constexpr glm::vec2 oneCell(0.5f), wholePlace(3, 1); // what must be in sight around the point

/// Asks every one, since asking is what makes them listen.
bool AreAllMet(const TutorialStep::Conditions& conditions)
{
    // An empty list counts as met: a step without enter conditions is due at once, and one without
    // exit conditions leaves at the first check after it has entered.
    bool areMet = true;
    for (TutorialCondition* condition : conditions)
        areMet &= condition->CheckConditions();
    return areMet;
}

void AddConditions(TutorialStep::Conditions& list, const std::vector<TutorialCondition*>& more)
{
    for (TutorialCondition* condition : more)
        if (std::ranges::find(list, condition, &Ref<TutorialCondition>::Get) == list.end())
            list.emplace_back(condition);
}

SceneObject& SpawnAtCamera(const SceneObject& prefab)
{
    SceneObject& spawned = Instantiate(prefab);
    spawned.SetPosition(LevelItems::CameraPosition());
    return spawned;
}
}

void TutorialStep::OnCreated()
{
    // The place of a condition gives its role: below "When" it lets the step in, on the step's own
    // object it ends it, and below "Unless" it cuts it short.
    if (const SceneObject* when = Object().FindChild("When"))
        AddConditions(enterConditions, when->FindAllBelow<TutorialCondition>());
    AddConditions(exitConditions, Object().FindAll<TutorialCondition>());
    if (const SceneObject* unless = Object().FindChild("Unless"))
        AddConditions(immediateExitConditions, unless->FindAllBelow<TutorialCondition>());

    for (Conditions* list : {&enterConditions, &exitConditions, &immediateExitConditions})
    {
        // Empty entries must go, since the later loops use each condition without a check.
        std::erase_if(*list, [](const auto& condition) { return !condition; });
        for (TutorialCondition* condition : *list)
            if (auto* persisted = dynamic_cast<IPersistedObject*>(condition))
                persisted->LoadDefaultState();
    }
}

std::string TutorialStep::GetName() const
{
    return Name();
}

// ---- Its life

bool TutorialStep::CheckConditions()
{
    // Once entered, a step doesn't go back to waiting. The call that exits already returns true,
    // and so does every later one, also after an abandoned stage.
    if (hasEntered)
    {
        if (_isOnStage && (IsOvertaken() || AreAllMet(exitConditions)))
            ExitStep();
        return !_isOnStage;
    }
    const bool isItsMoment = AreAllMet(enterConditions);
    // If a condition fails during the delay, the delay is dropped and starts anew when all are met
    // again.
    isEntering = isEntering && isItsMoment; // the player may have travelled during the delay
    if (!isEntering && isItsMoment && MayEnter())
    {
        isEntering = true;
        enterStartTime = Clock::time;
    }
    else if (isEntering && !MayEnter())
        enterStartTime = Clock::time; // who has come during the delay goes first
    if (isEntering && (initialDelay <= 0 || Clock::time > enterStartTime + initialDelay) && !WouldInterrupt())
    {
        isEntering = false;
        hasEntered = true;
        if (IsOvertaken()) // nobody needs to be told any more
        {
            // The step is over without having been on stage, but what follows it must still
            // happen. OnEnter, OnExit and the analytics event are left out.
            Tell("Then", "Activate");
            return true;
        }
        // Set before entering, so that Abandon called from a listener of OnEnter finds a stage to
        // clear.
        _isOnStage = true;
        EnterStep();
    }
    return false;
}

bool TutorialStep::IsOvertaken() const
{
    // An empty list gives false, so a step without such conditions is never cut short.
    return std::ranges::any_of(immediateExitConditions, [](auto& any) { return any->CheckConditions(); });
}

/// Behind a loading screen nobody would see it, and the HUD to which it points may not be there yet.
bool TutorialStep::MayEnter() const
{
    const UIManager& windows = *AppInterface::UIManager;
    // canAppearOverMenus lifts only the rule about ordinary windows; an open system menu holds
    // back every step.
    if ((!canAppearOverMenus && windows.AnyNonOverlayWindowOpen()) || !windows.SystemStack()->MenuStack().empty())
        return false;
    const bool isOnTheWay = CameraManager::instance && CameraManager::instance->IsMoving();
    // Only a step with a dialog to close waits for its turn and for the camera to stand still.
    return !WaitsForDialog() || !(Turns::IsTaken() || isOnTheWay);
}

/// Who speaks to a busy hand gets its next tap, and who teaches leads away from what the player has asked for.
bool TutorialStep::WouldInterrupt() const
{
    // A step without a panel interrupts nobody. With a delay of 1.5 s and the last press 0.8 s
    // ago, a step with a panel has to wait; one that doesn't wait for a dialog also holds back
    // while a hand is being followed.
    return toSpawnPrefab &&
           (LastPress::SecondsOfRest() < double(initialDelay) || (!WaitsForDialog() && TappyHand::IsFollowed()));
}

void TutorialStep::EnterStep()
{
    Look();
    if (toSpawnPrefab)
        OpenPanel();
    // No reference is kept to these, so they outlast the step; those of the next loop are
    // remembered and destroyed by ClearStage.
    for (const SceneObject* prefab : permanentsToSpawn)
        if (prefab)
            SpawnAtCamera(*prefab);
    for (const SceneObject* prefab : permanentsToSpawnDestructable)
        if (prefab)
            _permanentsToDelete.emplace_back(&SpawnAtCamera(*prefab));
    if (switchToCamera && CameraManager::instance)
        CameraManager::instance->SwapViewToCamera(*switchToCamera);
    Tell("While", "Activate");
    OnEnter.Raise();
}

void TutorialStep::ExitStep()
{
    // The stage is cleared first, so what "Then" starts finds the turn free, time running and the
    // camera unlocked.
    ClearStage();
    Tell("Then", "Activate");
    OnExit.Raise();
    AnalyticsEventService::LogCustomEvent("tutorial_complete", {{"tutorial_name", GetName()}});
}

// Leaves without "Then", OnExit or analytics. A step that was still in its delay may begin again,
// while one that was on stage counts as over.
void TutorialStep::Abandon()
{
    isEntering = false;
    if (_isOnStage)
        ClearStage();
}

void TutorialStep::ClearStage()
{
    _isOnStage = false;
    for (Ref<Component>* turn : {&Turns::speaker, &Turns::teacher})
        if (turn->Get() == this)
            *turn = nullptr;
    // Must come before the next lines: a freeze still pending would otherwise stop the game after
    // it was released here, with nobody left to release it.
    _freezing.Stop();
    Clock::timeScale = 1;
    if (CameraManager::instance)
        CameraManager::instance->SetCameraLocked(false);
    Destroy(spawnedObject);
    for (SceneObject* permanent : std::exchange(_permanentsToDelete, {}))
        Destroy(permanent);
    Tell("While", "Deactivate");
}

void TutorialStep::Tell(const char* child, const char* operation) const
{
    if (SceneObject* actions = Object().FindChild(child))
        TellBelow(*actions, operation);
}

// ---- The view

void TutorialStep::Look()
{
    // A prefab takes precedence over an id entered by hand.
    if (itemPrefabToLookAt)
        itemIdToLookAt = itemPrefabToLookAt->uniqueId;
    // An id of -1 together with the zero vector means there is nothing to look at, so the freeze
    // needn't wait for the camera. The world's origin therefore can't be chosen as a position.
    if (itemIdToLookAt == -1 && positionToLookAt == glm::vec3(0))
        return Freeze();

    const BaseItemScript* item = nullptr;
    if (itemIdToLookAt != -1)
    {
        LevelItems::Items items = LevelItems::All();
        std::erase_if(items,
                      [this](const BaseItemScript* any)
                      {
                          const int id = any->uniqueId;
                          return id != itemIdToLookAt && id != alternateIdToLookAt && id != secondAlternativeIdToLookAt;
                      });
        // Among all items of the three accepted ids, the one nearest to the camera is taken.
        item = LevelItems::Nearest(items, LevelItems::CameraPosition());
        if (!item)
            return;
    }
    const glm::vec3 point = item ? item->GetPosition() : positionToLookAt;
    // An offset or a lock asks for an exact picture, so the camera moves even if the point is in
    // sight already.
    const bool isScene = lookAtOffset != glm::vec3(0) || shouldLockCameraOnEnter;
    if (CameraManager* camera = CameraManager::instance;
        camera && (isScene || !IsWellInSight(point, item ? oneCell : wholePlace)))
        camera->MoveCameraToLocation(point + lookAtOffset, secondsToLook, -1, !shouldLockCameraOnEnter,
                                     returnCameraToDefaultZoomOnLook);
    // The freeze comes after the move, or the camera would be locked on its way.
    if (shouldPauseOnEnter || shouldLockCameraOnEnter)
        _freezing = Run(FreezeAfterLooking());
}

Routine TutorialStep::FreezeAfterLooking()
{
    co_await Seconds(secondsToLook);
    Freeze();
}

void TutorialStep::Freeze() const
{
    if (shouldPauseOnEnter)
        Clock::timeScale = 0;
    if (shouldLockCameraOnEnter && CameraManager::instance)
        CameraManager::instance->SetCameraLocked(true);
}

// ---- The dialog

void TutorialStep::OpenPanel()
{
    (WaitsForDialog() ? Turns::speaker : Turns::teacher) = this;
    // Only the panel hangs below the UI; the other spawned objects are put at the camera's
    // position.
    spawnedObject = &Instantiate(*toSpawnPrefab, &AppInterface::UIManager->Object());
    // Above the windows and the earlier panels, but a question of the system must stay within reach.
    spawnedObject->SetSiblingIndex(AppInterface::UIManager->systemMenuStack->SiblingIndex());
    // Any kind of panel can report that it was read, but only a TutorialPanelScript gets text from
    // the step.
    if (auto* panel = spawnedObject->Find<TutorialPanelBase>())
        panel->Accepted.Add(this, &TutorialStep::AcceptDialogTriggers);
    if (auto* dialog = spawnedObject->Find<TutorialPanelScript>())
        FillDialog(*dialog);
}

void TutorialStep::FillDialog(TutorialPanelScript& panel)
{
    panel.SetName(Name());
    if (!dimBackground && panel.dimmer)
        panel.dimmer->SetEnabled(false);

    // The step's own portrait goes first, then the one in the template. It has to be read now,
    // because showing the first dialog overwrites the template's sprite.
    const Sprite portrait = portraitSprite || !panel.leftPortrait ? portraitSprite : panel.leftPortrait->sprite;
    if (!portrait && !overrideText.empty())
        Log::Error("Cannot find a portrait sprite for step: {}", Name());
    _speaker.characterName = titleText;
    // Default is also the mood a new page starts with, so the lookup finds this sprite.
    _speaker.characterStates = {CharacterDialogState::Default};
    _speaker.characterSprites = {portrait};
    // The lines follow the dialogs already listed: 2 dialogs and 3 lines make 5 pages. Each added
    // page refers to the speaker kept in this step, not to a copy.
    for (const std::string& line : overrideText)
    {
        CharacterDialog& page = characterDialogs.emplace_back();
        page.leftCharacterInfo = &_speaker;
        page.dialogText = line;
    }
    panel.SetupForCharacterDialogs(characterDialogs);

    // The button is offered only if some condition of the step is about closing the dialog.
    panel.SetAcceptButtonActive(WaitsForDialog());
    panel.SetAllowTapAnywhere(canTapAnywhereToContinue);
    if (panel.titleNoPortrait)
        panel.titleNoPortrait->SetText(StringExtensions::GetLocalizedString(titleText));
    if (dialogueFeaturedSprite && panel.featuredItemContainer && panel.featuredItem)
    {
        Show(panel.featuredItemContainer, true);
        panel.featuredItem->sprite = dialogueFeaturedSprite;
    }
}

bool TutorialStep::WaitsForDialog() const
{
    // Looks at all three lists, so such a condition counts wherever it stands.
    for (const Conditions* list : {&enterConditions, &exitConditions, &immediateExitConditions})
        for (TutorialCondition* condition : *list)
            if (dynamic_cast<CloseDialogCondition*>(condition))
                return true;
    return false;
}

void TutorialStep::AcceptDialogTriggers()
{
    // Only the exit conditions hear of it, and the step stays on stage until CheckConditions finds
    // all of them met.
    for (TutorialCondition* condition : exitConditions)
        condition->AcceptDialogTrigger();
}
