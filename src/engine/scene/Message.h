#pragma once

#include "engine/core/Value.h"

#include <string_view>

class SceneObject;

/// Calls an operation by name on every running component of an object that has it.
void Tell(SceneObject& object, std::string_view operation, const Value& argument = {});
/// The same on the object and everything below it.
void TellBelow(SceneObject& object, std::string_view operation, const Value& argument = {});
