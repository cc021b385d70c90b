#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Hook.h"
#include "engine/view/Easing.h"

#include <glm/vec3.hpp>
#include <optional>

class SceneObject;

/// A short film. Each track is the part of one object in it; another object can take the part by being bound to it.
class Timeline : public Component
{
public:
    /// What happens from a moment on: the object moves or acts, something is called, or all of it.
    struct Cue
    {
        float at = 0, seconds = 0;
        std::optional<glm::vec3> moveTo; // as a local position
        Easing easing = Easing::InOutSine;
        std::string fires; // a trigger of the animator of whoever has the part
        Hook calls;        // "@./Horn SetActive true"

        DESCRIBE(Cue, (), (at, seconds, moveTo, easing, fires, calls))
    };
    struct Track
    {
        Ref<SceneObject> bound;
        std::vector<Cue> cues;

        DESCRIBE(Track, (), (bound, cues))
    };

    float duration = 0;
    bool playsAtStart = false;
    std::vector<Track> tracks;
    Hook onEnd; // not when it is stopped

    /// From the beginning, unless it plays already.
    void Play();
    void Stop();
    void Pause() { _isPaused = true; }
    void Resume() { _isPaused = false; }
    bool IsPlaying() const { return _isPlaying; }
    float Time() const { return _time; }

    DESCRIBE(Timeline, (Component), (duration, playsAtStart, tracks, onEnd, Play, Stop, Pause, Resume))

private:
    struct Move
    {
        Ref<SceneObject> object;
        glm::vec3 from, to;
        float at, seconds;
        Easing easing;
    };

    void OnStart() override;
    void OnFrame() override;

    std::vector<Move> _moves;
    float _time = 0;
    bool _isPlaying = false, _isPaused = false;
};
