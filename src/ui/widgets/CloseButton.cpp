/*
 * Hooks itself to its button's click and then closes the nearest menu above it, with the sound.
 */
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "ui/menus/DefaultMenu.h"

namespace
{
/// Closes the window in which its button stands.
class CloseButton : public Component
{
public:
    void CloseWindow()
    {
        // While disabled, or with no menu above, the click does nothing.
        if (auto* window = IsEnabled() ? FindAbove<DefaultMenu>() : nullptr)
            window->CloseMenuWithSound();
    }

    DESCRIBE(CloseButton, (Component), (CloseWindow))

private:
    void OnCreated() override { Find<Button>()->onClick.Raised.Add(this, &CloseButton::CloseWindow); }
};
REGISTER_TYPE(CloseButton)
}
