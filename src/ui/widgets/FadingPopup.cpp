/*
 * Show notes the time and activates the object; OnFrame then raises alpha while showTime runs,
 * lowers it afterwards and deactivates the object once nothing is visible.
 */
#include "ui/widgets/FadingPopup.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiGroup.h"

REGISTER_TYPE(FadingPopup)

void FadingPopup::OnCreated()
{
    SetAlpha(0);
    // An object that was authored inactive is only created by its first Show.
    if (_lastShown < 0)
        Object().SetActive(false);
}

void FadingPopup::Show()
{
    _lastShown = Clock::time;
    Object().SetActive(true);
}

bool FadingPopup::IsShown() const
{
    return Object().IsActive() && canvasGroup->alpha > 0;
}

void FadingPopup::OnFrame()
{
    const float step = Clock::frameTime / std::max(fadeTime, 0.001f);
    // The fade-in is part of showTime: with 3 and 0.5 it is full from 0.5 to 3 and gone at about
    // 3.5.
    const bool isWanted = Clock::time - _lastShown < double(showTime);
    SetAlpha(std::clamp(canvasGroup->alpha + (isWanted ? step : -step), 0.f, 1.f));
    if (!isWanted && canvasGroup->alpha <= 0)
        Object().SetActive(false);
}

void FadingPopup::SetAlpha(float alpha)
{
    canvasGroup->alpha = alpha;
    canvasGroup->interactable = canvasGroup->blocksTouches = alpha > 0;
}
