/*
 * Populate fills the panel, then PlayScrollingAnimation runs a routine that fades it in, holds it
 * and, if asked, fades it out and destroys the object. One Drift goes through all these phases, so
 * that the panel moves on without a jump between them. Without the fade-out it rests where the
 * drift ended until FadeOut or a tap destroys it.
 */
#include "ui/widgets/ScrollingLabelPanel.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiGroup.h"

REGISTER_TYPE(ScrollingLabelPanel)

/// Its way, which lasts as long as the whole animation.
struct ScrollingLabelPanel::Drift
{
    glm::vec3 origin;
    float length;
    float elapsed = 0;
};

void ScrollingLabelPanel::OnCreated()
{
    _canvasGroup = &UiGroup::Of(Object());
    if (button)
        button->onClick.Raised.Add(this, &ScrollingLabelPanel::Button_OnClick);
}

void ScrollingLabelPanel::Button_OnClick()
{
    // The action comes first, since it is stored in the component that is about to go.
    if (_buttonAction)
        _buttonAction();
    Destroy(&Object());
}

void ScrollingLabelPanel::Populate(const std::string& text, const Sprite& icon, std::function<void()> buttonAction)
{
    label->SetText(text);
    if (sprite)
    {
        sprite->sprite = icon;
        sprite->Object().SetActive(bool(icon));
    }
    if (button)
        button->Object().SetActive(bool(buttonAction));
    UiGroup::Of(Object()).blocksTouches = bool(buttonAction); // or else the tap is for what it lies over
    _buttonAction = std::move(buttonAction);
}

void ScrollingLabelPanel::PlayScrollingAnimation(bool shouldFadeOut)
{
    Run(Play(shouldFadeOut));
}

void ScrollingLabelPanel::FadeOut()
{
    // This is a new drift from the present place, so the panel moves a further ScrollDistance
    // while it fades.
    Run(FadeAway({Object().LocalPosition(), FadeOutTime}));
}

Routine ScrollingLabelPanel::Play(bool shouldFadeOut)
{
    // The defaults give 0.2 + 1.5 + 0.2 = 1.9 seconds; at 0.95 a linear drift has covered 5 of its
    // 10 units.
    Drift drift{Object().LocalPosition(), FadeInTime + HoldTime + (shouldFadeOut ? FadeOutTime : 0)};
    for (float time = 0; time < FadeInTime;)
    {
        time += Clock::frameTime;
        _canvasGroup->alpha = std::min(1.f, time / FadeInTime);
        drift.elapsed += Clock::frameTime;
        Place(drift);
        co_await NextFrame();
    }
    for (float time = 0; time < HoldTime;)
    {
        time += Clock::frameTime;
        drift.elapsed += Clock::frameTime;
        Place(drift);
        co_await NextFrame();
    }
    if (shouldFadeOut)
        co_await FadeAway(drift);
}

// The drift is taken by value, because the routine outlives the temporary that FadeOut passes.
Routine ScrollingLabelPanel::FadeAway(Drift drift)
{
    for (float time = 0; time < FadeOutTime;)
    {
        time += Clock::frameTime;
        _canvasGroup->alpha = std::max(0.f, 1 - time / FadeOutTime);
        drift.elapsed += Clock::frameTime;
        Place(drift);
        co_await NextFrame();
    }
    Destroy(&Object());
}

void ScrollingLabelPanel::Place(const Drift& drift)
{
    const float part = drift.length > 0 ? drift.elapsed / drift.length : 1;
    const float aside = HorizontalDistance * float(HorizontalDirection) * Ease(HorizontalEasing, part);
    Object().SetLocalPosition(drift.origin + glm::vec3(aside, ScrollDistance * Ease(VerticalEasing, part), 0));
}
