#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <vector>

/// Moves an object's picture by flags and triggers whose motions are authored. A name that isn't there does nothing.
class Animator : public Component
{
public:
    struct Motion
    {
        std::string name;   // of the flag or trigger
        std::string motion; // under content/View/Motions.json: "Wave", "Jump", "Pop", "Bob"
        float seconds = 0;  // 0 is the motion's own length

        DESCRIBE(Motion, (), (name, motion, seconds))
    };
    std::vector<Motion> motions;

    void SetFlag(const std::string& name, bool value);
    bool Flag(const std::string& name) const;
    void Fire(const std::string& name);

    DESCRIBE(Animator, (Component), (motions, Fire))

private:
    void OnFrame() override;

    struct Playing;
    std::vector<std::shared_ptr<Playing>> _playing;
};
