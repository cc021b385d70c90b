/*
 * Reports each template under MenuPrefabs in which FindAll doesn't find exactly one DefaultMenu,
 * be it none or several.
 */
#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "engine/scene/SceneObject.h"
#include "ui/menus/DefaultMenu.h"

void Rules::WindowsAreMenus(Mistakes& mistakes)
{
    for (const std::string& path : Content::List("MenuPrefabs"))
        if (Content::Template(path).FindAll<DefaultMenu>().size() != 1)
            mistakes.Add(path, "a window wants one menu component, like DefaultMenu");
}
