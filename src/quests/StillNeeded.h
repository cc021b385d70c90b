#pragma once

#include <functional>
#include <string>

class BaseItemScript;

/// What tasks, repairs and the dishes for them still need out of the pantry. Guests, orders, pets and upgrades take
/// none of it without a question. Stoves, fog and repairs don't ask: there the player chooses what goes in.
namespace StillNeeded
{
/// Runs `give` at once, unless too few would be left for the others: then the player decides. The taker is none when
/// nobody on the board gets it. What brings nothing in return has a `warning`, and is always asked about.
void GiveAway(const BaseItemScript& item, int count, const BaseItemScript* taker, const std::function<void()>& give,
              const std::string& warning = {});
}
