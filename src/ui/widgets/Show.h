#pragma once

#include "engine/core/Ref.h"

#include <vector>

class Component;
class SceneObject;

// Templates may leave parts out. What is missing is passed over.
void Show(SceneObject* object, bool shown);
void Show(const Component* part, bool shown);
/// Shows one of several and hides the others. Beyond an end it is the last one there.
void ShowOnly(const std::vector<Ref<SceneObject>>& choices, int index);
