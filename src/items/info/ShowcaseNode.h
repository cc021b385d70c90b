#pragma once

#include "engine/draw/Texture.h"
#include "engine/ui/Graphic.h"

#include <glm/vec3.hpp>

/// Shows a model of the world in the interface. The model itself stays out of the world's picture.
class ShowcaseNode : public Graphic
{
public:
    Ref<SceneObject> showcaseRoot; // holds the model; it is kept inactive
    float resolutionScaleFactor = 1;
    glm::vec3 modelOffset{0, -0.5f, 0}; // of its foot, from the middle
    float viewSize = 1.1f;              // the world units that fit into the rectangle

    void SetDisplayedObject(SceneObject& object);
    glm::ivec2 DesiredRenderTextureSize() const;
    bool OnScreen() const { return _isOnScreen; }
    const TexturePtr& RenderTexture() const { return _texture; }

    DESCRIBE(ShowcaseNode, (Graphic), (showcaseRoot, resolutionScaleFactor, modelOffset, viewSize))

private:
    void OnCreated() override;
    void OnLateFrame() override;
    void Draw(const UiPen& pen) const override;
    TexturePtr Render(glm::ivec2 size) const;

    TexturePtr _texture;
    bool _isOnScreen = false;
};
