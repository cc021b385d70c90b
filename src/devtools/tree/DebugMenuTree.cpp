/*
 * Builds the menu's buttons from the nodes and rebuilds them all when a press may have opened or
 * closed a branch. The open state lives in the nodes, not in the buttons, so it outlasts each
 * rebuild.
 */
#include "devtools/tree/DebugMenuButton.h"
#include "devtools/tree/DebugMenuContainer.h"
#include "devtools/tree/DebugMenuItem.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"

namespace
{
/// Gives a tree of nodes its buttons: the root's children, and after them those of each node that is active.
class DebugMenuTree : public Component
{
public:
    Ref<DebugMenuItem> root;
    Ref<DebugMenuContainer> container;
    Ref<DebugMenuButton> buttonTemplate;
    std::vector<Color> colors{DebugMenuButton::DefaultColor}; // by depth

    DESCRIBE(DebugMenuTree, (Component), (root, container, buttonTemplate, colors))

private:
    void OnStart() override { Refill(); }

    void Refill()
    {
        container->Cleanup();
        AddChildrenOf(*root, 0);
    }

    void AddChildrenOf(const DebugMenuItem& parent, std::size_t depth)
    {
        std::vector<DebugMenuButton*> buttons;
        for (DebugMenuItem* node : parent.Children)
        {
            // The button begins under this object, and AddButtons moves it into the grid.
            DebugMenuButton& shown = Instantiate(*buttonTemplate, &Object());
            // The colours repeat: with three of them, depth 4 takes colors[1]. The list must hold
            // at least one.
            shown.Populate(*node, colors[depth % colors.size()]);
            shown.button->onClick.Raised.Add(this, [this, node] { Press(*node); });
            buttons.push_back(&shown);
        }
        container->AddButtons(buttons);
        for (const DebugMenuItem* node : parent.Children)
            if (node->Active())
                AddChildrenOf(*node, depth + 1);
    }

    void Press(DebugMenuItem& node)
    {
        node.ToggleActive();
        // A node without children changes no group, and its button follows its state by itself.
        if (!node.Children.empty())
            Refill();
    }
};

REGISTER_TYPE(DebugMenuTree)
}
