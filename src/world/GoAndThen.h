#pragma once

#include <functional>

class BaseItemScript;

/// Takes the player to an item: the windows close and the camera glides there. `action` follows if the item still
/// stands then, so it may hold on to the item's components.
void GoAndThen(const BaseItemScript& item, std::function<void()> action = {});

/// The same behind whatever is open.
void LookAtAndThen(const BaseItemScript& item, std::function<void()> action = {});
