#pragma once

#include <string_view>

class Component;
class SceneObject;

/// Calls an operation by name, also on a component that isn't running. False when it has none of that name.
bool TryTell(Component& component, std::string_view operation);

/// Calls an operation by name on every running component that has it, on this object and below.
void TellBelow(SceneObject& object, std::string_view operation);
