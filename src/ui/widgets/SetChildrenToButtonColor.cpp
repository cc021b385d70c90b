/*
 * Copies the button's current tint to the listed texts and images every frame, so that they follow
 * each change of it without being told.
 */
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace
{
/// Colours texts and images that stand elsewhere like the button to which they belong.
class SetChildrenToButtonColor : public Component
{
public:
    std::vector<Ref<Label>> textsToSet;
    std::vector<Ref<Image>> imagesToSet;

    DESCRIBE(SetChildrenToButtonColor, (Component), (textsToSet, imagesToSet))

private:
    void OnFrame() override
    {
        // A button has to be found here, while entries in the two lists may be empty.
        const Color color = Find<Button>()->Tint();
        for (const auto& text : textsToSet)
            if (text)
                text->color = color;
        for (const auto& image : imagesToSet)
            if (image)
                image->color = color;
    }
};
REGISTER_TYPE(SetChildrenToButtonColor)
}
