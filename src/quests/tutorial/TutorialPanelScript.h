/*
 * Declares the dialog panel, its parts from the template and the operations its buttons call.
 * Whoever opens it fills it first, with character dialogs or with AddPage, and then listens to
 * Accepted. The two pairs of paging operations belong to the two kinds of content, so a template's
 * buttons must call the pair that fits.
 */
#pragma once

#include "quests/hints/Pulse.h"
#include "quests/tutorial/CharacterInfo.h"
#include "quests/tutorial/TutorialPanelBase.h"

class Button;
class Graphic;
class Image;
class Label;

class TutorialPage : public Component
{
public:
    Ref<Label> text;

    DESCRIBE(TutorialPage, (Component), (text))
};

/// A dialog, page by page: what characters say, or else the pages that stand in its container. A template may leave out
/// every part but the pages.
class TutorialPanelScript : public TutorialPanelBase
{
public:
    Ref<SceneObject> pageContainer;
    // Needed by both ways of filling and not checked for null there, nor is the container.
    Ref<TutorialPage> pagePrefab;
    Ref<SceneObject> leftPortraitContainer, rightPortraitContainer;
    Ref<Image> leftPortrait, rightPortrait;
    Ref<SceneObject> leftPortraitDimmer, rightPortraitDimmer; // over who listens
    Ref<SceneObject> featuredItemContainer;
    Ref<Image> featuredItem;
    Ref<Graphic> dimmer;
    Ref<Label> title, titleNoPortrait;
    Ref<Button> tapAnywhereButton, nextButton, previousButton, acceptButton;
    float buttonPulseSpeed = 1;
    float buttonPulseScaleAmount = 1.15f;
    bool disableAnimation = false;
    Ref<SceneObject> dialogBubble, titleBG; // turn towards who speaks

    // Takes over the list and shows its first entry; an empty list changes nothing.
    void SetupForCharacterDialogs(std::vector<CharacterDialog> dialogs);
    TutorialPage& AddPage(const std::string& newText);
    // Counts the dialogs if there are any, else the container's children.
    int GetPageCount() const;
    void SetAllowTapAnywhere(bool isAllowed);
    // Takes effect with the next ShowParts, and the button appears on the last page only.
    void SetAcceptButtonActive(bool isActive) { shouldHaveAcceptButton = isActive; }
    void SetName(const std::string& name) { myName = name; }

    // Its buttons
    void NextPanel();
    void PreviousPanel();
    void NextPanelForCharacterDialog();
    void PreviousPanelForCharacterDialog();
    void TappedAnywhere();
    void AcceptDialog();

    DESCRIBE(TutorialPanelScript, (TutorialPanelBase),
             (pageContainer, pagePrefab, leftPortraitContainer, rightPortraitContainer, leftPortrait, rightPortrait,
              leftPortraitDimmer, rightPortraitDimmer, featuredItemContainer, featuredItem, dimmer, title,
              titleNoPortrait, tapAnywhereButton, nextButton, previousButton, acceptButton, buttonPulseSpeed,
              buttonPulseScaleAmount, disableAnimation, dialogBubble, titleBG, NextPanel, PreviousPanel,
              NextPanelForCharacterDialog, PreviousPanelForCharacterDialog, TappedAnywhere, AcceptDialog))

private:
    void OnStart() override;
    void OnFrame() override;

    void ShowDialog(const CharacterDialog& dialog);
    void TurnPage(int by);
    void ShowParts() const;
    // The subtraction keeps an empty panel right: 0 < -1 is false.
    bool HasNextPage() const { return currentIndex < GetPageCount() - 1; }

    Ref<TutorialPage> _characterDialogPage;
    std::vector<CharacterDialog> _characterDialogs; // none: it shows the container's pages
    // From 0; passing the last character dialog leaves it equal to the page count.
    int currentIndex = 0;
    bool shouldHaveAcceptButton = false;
    double _openedAt = 0;
    Pulse _pulse;
    // Taken from the x scale alone and applied to the buttons as a uniform scale.
    float nextPrevInitialScale = 1, acceptInitialScale = 1;
    std::string myName; // of its step
};
