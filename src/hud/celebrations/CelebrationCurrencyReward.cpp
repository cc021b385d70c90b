/*
 * Shows one reward and makes it pop in by raising its opacity and size together over several
 * frames. FadeIn hides the entry at once, so it stays unseen through the delay.
 */
#include "hud/celebrations/CelebrationCurrencyReward.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiGroup.h"
#include "engine/view/Easing.h"

REGISTER_TYPE(CelebrationCurrencyReward)

void CelebrationCurrencyReward::Populate(const Sprite& sprite, int amount)
{
    image->sprite = sprite;
    text->SetText("+" + std::to_string(amount));
}

void CelebrationCurrencyReward::SetInvisible()
{
    UiGroup::Of(Object()).alpha = 0;
}

void CelebrationCurrencyReward::FadeIn(float time, float delay)
{
    SetInvisible();
    Run(RunFadeIn(time, delay));
}

Routine CelebrationCurrencyReward::RunFadeIn(float time, float delay)
{
    UiGroup& group = UiGroup::Of(Object());
    co_await Seconds(delay);
    for (float elapsed = 0; elapsed < time; elapsed += Clock::frameTime)
    {
        group.alpha = elapsed / time;
        // OutBack runs past its end before settling, so the entry grows a little over full size
        // and comes back.
        Object().SetLocalScale(glm::mix(0.3f, 1.f, Ease(Easing::OutBack, elapsed / time)));
        co_await NextFrame();
    }
    // The loop stops short of the end, so the final values are set here; a `time` of 0 comes
    // straight here without dividing.
    group.alpha = 1;
    Object().SetLocalScale(1);
}
