/*
 * Declares an entry that its owner fills with Populate and reveals with FadeIn, which returns at
 * once while the routine runs on.
 */
#pragma once

#include "engine/core/Sprite.h"
#include "engine/scene/Component.h"

class Image;
class Label;

/// One reward in a celebration: a picture and "+10".
class CelebrationCurrencyReward : public Component
{
public:
    Ref<Label> text;
    Ref<Image> image;

    void Populate(const Sprite& sprite, int amount);
    void SetInvisible();
    void FadeIn(float time, float delay);

    DESCRIBE(CelebrationCurrencyReward, (Component), (text, image))

private:
    Routine RunFadeIn(float time, float delay);
};
