#pragma once

#include "engine/core/Ref.h"

#include <vector>

class BaseItemScript;

/// Kinds of items, each of which merges into the next.
using MergeChain = std::vector<Ref<BaseItemScript>>;

/// From this one to the last. A chain that bites its own tail ends there.
MergeChain ChainFrom(BaseItemScript* root);
