#pragma once

#include <string_view>

class SceneObject;

/// Calls an operation by name on every running component that has it, on this object and below.
void TellBelow(SceneObject& object, std::string_view operation);
