#pragma once

#include "engine/scene/Component.h"

class UiGroup;

/// A short notice: it shows itself, stays for a moment and fades out.
class FadingPopup : public Component
{
public:
    Ref<UiGroup> canvasGroup;
    float showTime = 3;
    float fadeTime = 0.5f;

    /// Once more while it is shown, and it stays that much longer.
    void Show();
    bool IsShown() const;

    DESCRIBE(FadingPopup, (Component), (canvasGroup, showTime, fadeTime, Show))

private:
    void OnCreated() override;
    void OnFrame() override;
    void SetAlpha(float alpha);

    double _lastShown = -1e9;
};
