#pragma once

#include "engine/ui/UiStroke.h"

class SceneObject;

/// Draws the interface above what is there.
class UiPicture
{
public:
    static void Draw();

    /// A last look at something that goes in this frame: it fades out where it stood.
    static void FadeOut(const SceneObject& object);

private:
    struct View;
    static void DrawObject(const SceneObject& object, View view);
    static void DrawFading();
};
