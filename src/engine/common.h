// The engine's precompiled header: what nearly every file reads anyway. Include what you use all the same.
#include <algorithm>
#include <array>
#include <chrono>
#include <coroutine>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <thread>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>
#include <variant>
#include <vector>

#include <boost/describe.hpp>
#include <fmt/format.h>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <nlohmann/json.hpp>

#include "engine/content/DataAsset.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/PerGame.h"
#include "engine/core/Types.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
