#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "quests/LevelItems.h"

#include <glm/gtc/constants.hpp>

namespace
{
/// Comes along the road to the place at which it was authored, waits there, and dances once it is told to. All come
/// the same way at the same pace, so nobody walks through anybody.
class FeastGuest : public Component
{
public:
    // Nobody is there twice: who waits for a dish or works in town isn't seen there.
    Ref<BaseItemScript> customer, worker;
    float roadLength = 14, road = -3; // how far the road is walked, and where it lies
    float speed = 4.5f;
    float danceRadius = 0.13f, danceTime = 1.8f; // of a round

    void Dance() { _mayDance = true; }
    /// Or to where they wait for a dish. Who has neither stays.
    void GoBackToWork() { _isCalledToWork = bool(_inTown); }

    DESCRIBE(FeastGuest, (Component),
             (customer, worker, roadLength, road, speed, danceRadius, danceTime, Dance, GoBackToWork))

private:
    void OnStart() override
    {
        _inTown = LevelItems::First(customer ? customer : worker, false);
        if (_inTown)
            _inTown->Renderer()->SetVisible(false);
        Run(Evening());
        _calledAway = NPCTrader::Spawned.Add(
            [this](const NPCTrader& guest)
            {
                if (customer && LevelItems::Fits(customer, guest.BaseItem()))
                    Destroy(&Object());
            });
    }

    void OnDestroyed() override
    {
        if (_inTown)
            _inTown->Renderer()->SetVisible(true);
    }

    Routine Evening()
    {
        Ref<Animator> animator = FindBelow<Animator>();
        const glm::vec3 place = Object().LocalPosition();
        const glm::vec3 turning(place.x, 0, road + 0.3f * place.z);
        animator->SetFlag("Walk", true);
        co_await Walk(turning - glm::vec3(roadLength, 0, 0), turning);
        co_await Walk(turning, place);
        animator->SetFlag("Walk", false);

        co_await Until([this] { return _mayDance || _isCalledToWork; });
        animator->SetFlag("Dance", true);
        for (float angle = 0; !_isCalledToWork; angle += glm::two_pi<float>() * Clock::frameTime / danceTime)
        {
            Object().SetLocalPosition(place + danceRadius * glm::vec3(std::sin(angle), 0, std::cos(angle) - 1));
            co_await NextFrame();
        }
        animator->SetFlag("Dance", false);
        animator->SetFlag("Walk", true);
        co_await Walk(place, turning);
        co_await Walk(turning, turning - glm::vec3(roadLength, 0, 0));
        Destroy(&Object());
    }

    Routine Walk(glm::vec3 from, glm::vec3 to)
    {
        const float way = glm::distance(from, to);
        for (float gone = 0; gone < way; gone += speed * Clock::frameTime)
        {
            Object().SetLocalPosition(glm::mix(from, to, gone / way));
            co_await NextFrame();
        }
        Object().SetLocalPosition(to);
    }

    Ref<BaseItemScript> _inTown;
    bool _mayDance = false, _isCalledToWork = false;
    Subscription _calledAway;
};
REGISTER_TYPE(FeastGuest)
}
