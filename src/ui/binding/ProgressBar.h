#pragma once

#include "engine/scene/Component.h"

class Graphic;

/// A bar that is full to a part of 1.
class ProgressBar : public Component
{
public:
    Ref<Graphic> progressFill; // a filled image, or anything else, which is made as wide as it is full
    float fillAmount = 0.5f;

    void SetProgressFill(Graphic* fill);
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float amount);

    DESCRIBE(ProgressBar, (Component), (progressFill, fillAmount, FillAmount, SetFillAmount))

private:
    void OnCreated() override { Redraw(); }
    void Redraw() const;
};
