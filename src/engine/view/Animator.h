#pragma once

#include "engine/scene/Component.h"

#include <glm/vec3.hpp>
#include <string>
#include <vector>

class Picture;
struct MotionCurves;

/// Moves an object's picture, or an interface object itself, by flags and triggers whose motions are authored. A name
/// that isn't there does nothing. A motion that a flag started runs to its end after the flag has gone.
class Animator : public Component
{
public:
    struct Motion
    {
        std::string name;   // of the flag or trigger
        std::string motion; // in content/View/Motions.json: "Wave", "Jump", "Pop", "Bob"
        float seconds = 0;  // 0 is the motion's own length

        DESCRIBE(Motion, (), (name, motion, seconds))
    };
    std::vector<Motion> motions;

    void SetFlag(const std::string& name, bool value);
    bool Flag(const std::string& name) const;
    void Fire(const std::string& name);

    DESCRIBE(Animator, (Component), (motions, Fire))

private:
    struct Playing
    {
        std::string name;
        const MotionCurves* curves;
        float seconds;
        double startTime;
        double endTime; // endless while a flag is set
    };

    void OnFrame() override;
    void Play(const std::string& name, bool isFlag);
    double Now() const;

    std::vector<Playing> _playing;
    std::vector<Ref<Picture>> _pictures; // what stands on the model moves with it
    glm::vec3 _restingScale{0};          // of an interface object
};
