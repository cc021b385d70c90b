#pragma once

class SceneObject;

/// Draws the interface above what is there.
class UiPicture
{
public:
    static void Draw();

private:
    struct View;
    static void DrawObject(const SceneObject& object, View view);
};
