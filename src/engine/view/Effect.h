#pragma once

#include "engine/core/Color.h"
#include "engine/core/Sprite.h"
#include "engine/scene/Component.h"

#include <vector>

/// A burst or a stream of small pictures: stars of a merge, dust of a repair. A burst destroys its object when it is
/// over.
class Effect : public Component
{
public:
    std::vector<Sprite> sprites;
    int count = 12; // of a burst; per second of a stream
    bool isStream = false;
    float seconds = 0.7f; // the life of one picture
    float speed = 3;      // world units per second, outwards and up
    float gravity = 6;
    float size = 0.3f;
    float endSize = 0;  // as a multiple of that
    float distance = 0; // from the middle, at which each begins
    Color tint;

    DESCRIBE(Effect, (Component), (sprites, count, isStream, seconds, speed, gravity, size, endSize, distance, tint))

private:
    friend class WorldPicture;

    struct Particle
    {
        std::size_t sprite;
        glm::vec3 position, velocity;
        float age;
    };

    void OnEnabled() override { running.push_back(this); }
    void OnStart() override;
    void OnFrame() override;
    void OnDisabled() override;
    void Emit();

    std::vector<Particle> _particles;
    float _due = 0; // pictures of a stream that should be there already

    static inline std::vector<Effect*> running;
};
