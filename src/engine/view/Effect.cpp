/*
 * Emits particles at the start for a burst or steadily for a stream, moves them under gravity and
 * removes them when their time is up. Leaving the running list also drops the particles.
 */
#include "engine/view/Effect.h"

#include "engine/core/Clock.h"
#include "engine/core/PerGame.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

#include "engine/view/QualityLevels.h"
#include <random>

REGISTER_TYPE(Effect)

namespace
{
/// Looks have a chance of their own: they must not change what the game's rules draw.
PerGame<std::minstd_rand> looks;

float Chance(float from, float to)
{
    return std::uniform_real_distribution<float>(from, to)(*looks);
}
}

void Effect::OnStart()
{
    for (int i = 0; i < QualityLevels::Current().Particles(count) && !isStream; ++i)
        Emit();
}

void Effect::Emit()
{
    if (sprites.empty())
        return;
    const float angle = Chance(0, 2 * glm::pi<float>()), outwards = Chance(0.4f, 1);
    const glm::vec3 way(std::cos(angle) * outwards, Chance(0.6f, 1.3f), std::sin(angle) * outwards);
    // The small margin keeps the index below the count: three sprites draw from 0 to 2.999.
    const auto sprite = std::size_t(Chance(0, float(sprites.size()) - 0.001f));
    const glm::vec3 start = Object().Position() + glm::vec3(std::cos(angle), 0, std::sin(angle)) * distance;
    // Starting ages differ by up to a quarter of the lifetime, so a burst does not vanish all at
    // once.
    _particles.push_back({sprite, start, way * speed, Chance(0, 0.25f) * seconds});
}

void Effect::OnFrame()
{
    const float passed = Clock::frameTime;
    for (Particle& particle : _particles)
    {
        particle.age += passed;
        particle.velocity.y -= gravity * passed;
        particle.position += particle.velocity * passed;
    }
    std::erase_if(_particles, [this](const Particle& particle) { return particle.age >= seconds; });

    if (!isStream)
    {
        if (_particles.empty())
            Destroy(&Object());
        return;
    }
    // Fractions carry over: 12 per second at full share and 60 frames add 0.2 each, about one
    // picture every fifth frame.
    for (_due += float(count) * QualityLevels::Current().particleShare * passed; _due >= 1; --_due)
        Emit();
}

void Effect::OnDisabled()
{
    std::erase(running, this);
    _particles.clear();
}
