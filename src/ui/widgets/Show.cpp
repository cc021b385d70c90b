/*
 * Switches objects on and off, directly or through one of their components.
 */
#include "ui/widgets/Show.h"

#include "engine/scene/SceneObject.h"

void Show(SceneObject* object, bool shown)
{
    if (object)
        object->SetActive(shown);
}

void Show(const Component* part, bool shown)
{
    if (part)
        part->Object().SetActive(shown);
}

void ShowOnly(const std::vector<Ref<SceneObject>>& choices, int index)
{
    // Of three choices, 7 shows the last and -1 the first; an empty list does nothing.
    const int last = int(choices.size()) - 1;
    for (int i = 0; i <= last; ++i)
        Show(choices[std::size_t(i)], i == std::clamp(index, 0, last));
}
