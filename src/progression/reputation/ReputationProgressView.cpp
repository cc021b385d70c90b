/*
 * Plays the changes of reputations one at a time. Each frame either picks the first view model
 * whose shown value lags behind its real one, or moves the picked one a step further until it has
 * caught up and is let go. The title on the label is the one the view model remembers as last
 * seen.
 */
#include "progression/reputation/ReputationProgressView.h"

#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Animator.h"
#include "frame/AppInterface.h"
#include "progression/reputation/Reputation.h"
#include "progression/reputation/ReputationManager.h"
#include "progression/reputation/ReputationProgressViewModel.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/FadingPopup.h"

REGISTER_TYPE(ReputationProgressView)

bool ReputationProgressView::CanShow()
{
    return !AppInterface::UIManager->AnyNonOverlayWindowOpen();
}

void ReputationProgressView::OnFrame()
{
    if (!currentAnimatingViewModel)
        return PickNext();
    // An open window only halts the animation. The picked reputation is kept and goes on from
    // where it stood.
    if (!CanShow())
        return;
    Animate(*currentAnimatingViewModel);
    if (!currentAnimatingViewModel->NeedUpdate())
        currentAnimatingViewModel = nullptr;
}

void ReputationProgressView::PickNext()
{
    if (!AppInterface::ReputationManager)
        return;
    for (const auto& candidate : AppInterface::ReputationManager->viewModels)
        if (candidate->NeedUpdate() && CanShow())
        {
            currentAnimatingViewModel = candidate;
            iconImage->sprite = candidate->IconSprite();
            return ShowTitle(*candidate);
        }
}

void ReputationProgressView::Animate(ReputationProgressViewModel& shown)
{
    fadingPopup->Show();
    // The speed is in percent: 30 over a frame of 0.02 seconds fills 0.006 of the bar.
    shown.CatchUp(Clock::frameTime * animationSpeed / 100);
    fillImage->fillAmount = std::clamp(shown.ProgressPercentage(), 0.f, 1.f);

    StringData* title = shown.ReputationTitle();
    if (title == shown.lastSeenReputationTitle)
        return;
    // Stored before ShowTitle, which reads it from there, and so that the pulse fires once for
    // each new title.
    shown.lastSeenReputationTitle = title;
    pulseAnimator->Fire("ReputationPopup");
    ShowTitle(shown);
}

void ReputationProgressView::ShowTitle(const ReputationProgressViewModel& shown)
{
    const StringData* title = shown.lastSeenReputationTitle;
    // Below the lowest threshold there is no title, and the label is emptied.
    fillLabel->SetText(title ? StringExtensions::GetLocalizedString(title->data) : "");
}
