/*
 * Shows a dialog in one of two modes: character dialogs share a single page object that is
 * refilled, while plain pages are children of the container, of which one is active. The list of
 * character dialogs decides the mode, and currentIndex counts in both. Buttons change the index,
 * and every frame ShowParts derives from it and from the portraits what is visible. Reaching the
 * end closes nothing by itself: AcceptDialog raises Accepted, and the listener does the rest.
 */
#include "quests/tutorial/TutorialPanelScript.h"

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiLayout.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(TutorialPage)
REGISTER_TYPE(TutorialPanelScript)

namespace
{
constexpr double timeToSee = 0.6; // whoever taps earlier meant what the dialog has just covered

void PlayPageSound()
{
    SoundManager::Play(&SoundManager::DialogNext, 0.5f);
}

void Mirror(SceneObject* object, bool isMirrored)
{
    // The x scale is set to exactly 1 or -1, so any other width given in the template is lost; y
    // and z are kept.
    if (object)
        object->SetLocalScale({isMirrored ? -1 : 1, object->LocalScale().y, object->LocalScale().z});
}

void SetPressable(Button* button, bool isPressable)
{
    if (button)
        button->interactable = isPressable;
}
}

// ---- Filling

void TutorialPanelScript::SetupForCharacterDialogs(std::vector<CharacterDialog> dialogs)
{
    // Without dialogs the panel stays in container mode, and no page is made.
    if (dialogs.empty())
        return;
    _characterDialogPage = &Instantiate(*pagePrefab, pageContainer);
    _characterDialogs = std::move(dialogs);
    ShowDialog(_characterDialogs.front());
}

TutorialPage& TutorialPanelScript::AddPage(const std::string& newText)
{
    TutorialPage& page = Instantiate(*pagePrefab, pageContainer);
    page.text->SetText(newText);
    // Only the page whose place in the container equals the current index starts visible; with an
    // empty container that is the first one added.
    page.Object().SetActive(page.Object().SiblingIndex() == currentIndex);
    return page;
}

int TutorialPanelScript::GetPageCount() const
{
    return int(_characterDialogs.empty() ? pageContainer->Children().size() : _characterDialogs.size());
}

void TutorialPanelScript::SetAllowTapAnywhere(bool isAllowed)
{
    Show(tapAnywhereButton, isAllowed);
}

void TutorialPanelScript::ShowDialog(const CharacterDialog& dialog)
{
    // The text is a key here and gets localized, whereas AddPage shows its text as it is given.
    _characterDialogPage->text->SetText(StringExtensions::GetLocalizedString(dialog.dialogText));
    if (leftPortrait)
        leftPortrait->sprite = dialog.LeftCharacterSprite();
    if (rightPortrait)
        rightPortrait->sprite = dialog.RightCharacterSprite();
    Show(leftPortraitDimmer, dialog.isRightActive);
    Show(rightPortraitDimmer, !dialog.isRightActive);
    Mirror(dialogBubble, dialog.isRightActive);
    if (!title)
        return;
    const CharacterInfo* speaker = dialog.isRightActive ? dialog.rightCharacterInfo : dialog.leftCharacterInfo;
    title->SetText(speaker ? StringExtensions::GetLocalizedString(speaker->characterName) : std::string());
    // Two mirrorings cancel out: -1 from the bubble times -1 here gives 1.
    Mirror(&title->Object(), dialog.isRightActive); // it stands in the bubble, and must still be read
    if (titleBG)
        UiLayout::RunNow();
}

// ---- Buttons

void TutorialPanelScript::NextPanelForCharacterDialog()
{
    PlayPageSound();
    // The page is gone once the last dialog has been passed, and further presses only make the
    // sound.
    if (!_characterDialogPage)
        return;
    // With 3 dialogs the index goes 0, 1, 2, and the next press makes it 3, which ends the dialog.
    if (++currentIndex < GetPageCount())
    {
        SetPressable(previousButton, true);
        return ShowDialog(_characterDialogs[currentIndex]);
    }
    SetPressable(nextButton, false);
    // The member is cleared before the page is destroyed, so the checks above and in
    // PreviousPanelForCharacterDialog find it empty.
    Destroy(&std::exchange(_characterDialogPage, nullptr)->Object());
}

void TutorialPanelScript::PreviousPanelForCharacterDialog()
{
    PlayPageSound();
    if (currentIndex == 0 || !_characterDialogPage)
        return;
    // Going back from page 1 gives 0 and blocks the button; from page 2 it gives 1 and the button
    // stays usable.
    SetPressable(previousButton, --currentIndex > 0);
    ShowDialog(_characterDialogs[currentIndex]);
}

void TutorialPanelScript::NextPanel()
{
    TurnPage(1);
}

void TutorialPanelScript::PreviousPanel()
{
    TurnPage(-1);
}

void TutorialPanelScript::TurnPage(int by)
{
    const auto& pages = pageContainer->Children();
    if (pages.empty())
        return;
    const int last = int(pages.size()) - 1;
    // At either end the index stays where it is, so a press too many shows the same page again.
    currentIndex = std::clamp(currentIndex + by, 0, last);
    for (int page = 0; page <= last; ++page)
        pages[page]->SetActive(page == currentIndex);
    SetPressable(previousButton, currentIndex > 0);
    SetPressable(nextButton, currentIndex < last);
    PlayPageSound();
}

void TutorialPanelScript::TappedAnywhere()
{
    // Counted from OnStart on the real clock: a tap 0.4 s after opening is dropped, one after 0.7
    // s counts.
    if (Clock::realTime < _openedAt + timeToSee)
        return;
    // A tap turns pages first and accepts only on the last one, and only if the panel has an
    // accept button to stand for.
    if (HasNextPage())
        _characterDialogs.empty() ? NextPanel() : NextPanelForCharacterDialog();
    else if (shouldHaveAcceptButton)
        AcceptDialog();
}

void TutorialPanelScript::AcceptDialog()
{
    SoundManager::Play(&SoundManager::DialogFinish);
    Accepted.Raise();
}

// ---- Frames

void TutorialPanelScript::OnStart()
{
    // OnFrame sets the scale as this value times the pulse. Multiplying the current scale instead
    // would make the button grow from frame to frame.
    if (nextButton)
        nextPrevInitialScale = nextButton->Object().LocalScale().x;
    if (acceptButton)
        acceptInitialScale = acceptButton->Object().LocalScale().x;
    SoundManager::Play(&SoundManager::DialogStart);
    _openedAt = Clock::realTime;
    // Done here too, so that parts that don't belong to the first page are hidden without waiting
    // for a frame.
    ShowParts();
}

void TutorialPanelScript::OnFrame()
{
    ShowParts();
    if (disableAnimation)
        return;
    const float scale = _pulse.Advance(Clock::frameTime, buttonPulseSpeed, buttonPulseScaleAmount);
    if (nextButton)
        nextButton->Object().SetLocalScale(nextPrevInitialScale * scale);
    if (acceptButton)
        acceptButton->Object().SetLocalScale(acceptInitialScale * scale);
}

void TutorialPanelScript::ShowParts() const
{
    const bool hasLeft = leftPortrait && leftPortrait->sprite, hasRight = rightPortrait && rightPortrait->sprite;
    Show(leftPortraitContainer, hasLeft);
    Show(rightPortraitContainer, hasRight);
    // The name stands in one of two labels, depending on whether there is any portrait; the two
    // are never shown together.
    Show(title, hasLeft || hasRight);
    Show(titleNoPortrait, !hasLeft && !hasRight);
    Show(previousButton, currentIndex > 0);
    Show(nextButton, HasNextPage());
    Show(acceptButton, !HasNextPage() && shouldHaveAcceptButton);
}
