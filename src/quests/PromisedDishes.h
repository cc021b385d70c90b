#pragma once

#include <functional>

class BaseItemScript;

/// Dishes that a task or a repair waits for. Nobody gives one to somebody else without a question.
namespace PromisedDishes
{
/// Runs `give` at once, unless too few would be left for the others: then the player decides. The taker is none when
/// nobody on the board gets it.
void Give(const BaseItemScript& dish, int count, const BaseItemScript* taker, const std::function<void()>& give);
}
