// The foundations without a feature: what they need from above would stop the linker.

#include "engine/Engine.h"
#include "ui/menus/MenuManager.h"

int main()
{
    const Ref<MenuManager> windows(&SceneObject::Create("Windows").Add<MenuManager>());
    Engine::StepUnseen(0.1f, {});
    const bool isEmpty = windows->MenuStack().empty();
    Engine::Reset();
    return isEmpty ? 0 : 1;
}
