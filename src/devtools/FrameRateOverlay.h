#pragma once

#include "engine/scene/Component.h"

class Label;

/// Frames a second, in a corner of the developers' game. In full it adds the slowest frame, memory and the screen.
class FrameRateOverlay : public Component
{
public:
    Ref<Label> label;
    float period = 0.5f; // seconds between two readings
    bool isFull = false;

    void ToggleFull() { isFull = !isFull; }

    DESCRIBE(FrameRateOverlay, (Component), (label, period, isFull, ToggleFull))

private:
    void OnFrame() override;
    std::string Reading() const;

    int _frames = 0;
    float _seconds = 0, _slowest = 0;
};
