#include "hud/celebrations/CelebrationCurrencyReward.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiGroup.h"
#include "engine/view/Easing.h"

REGISTER_TYPE(CelebrationCurrencyReward)

void CelebrationCurrencyReward::OnCreated()
{
    _canvasGroup = &UiGroup::Of(Object());
}

void CelebrationCurrencyReward::Populate(const Sprite& sprite, int amount)
{
    image->sprite = sprite;
    text->SetText("+" + std::to_string(amount));
}

void CelebrationCurrencyReward::SetInvisible()
{
    _canvasGroup->alpha = 0;
}

void CelebrationCurrencyReward::FadeIn(float time, float delay)
{
    SetInvisible();
    Run(RunFadeIn(time, delay));
}

Routine CelebrationCurrencyReward::RunFadeIn(float time, float delay)
{
    co_await Seconds(delay);
    for (float elapsed = 0; elapsed < time; elapsed += Clock::frameTime)
    {
        _canvasGroup->alpha = std::min(1.f, 3 * elapsed / time);
        Object().SetLocalScale(glm::mix(0.3f, 1.f, Ease(Easing::OutBack, elapsed / time)));
        co_await NextFrame();
    }
    _canvasGroup->alpha = 1;
    Object().SetLocalScale(1);
}
