#pragma once

#include "engine/scene/Component.h"

class Image;

/// A bar with one segment for each use of what is being cleared.
class ClearProgressBar : public Component
{
public:
    Ref<SceneObject> segmentDivContainer;
    Ref<SceneObject> segmentDiv; // the template of a divider
    Ref<Image> progressFill;

    void SetFillAmount(int fill, int maxFill);

    DESCRIBE(ClearProgressBar, (Component), (segmentDivContainer, segmentDiv, progressFill))
};
