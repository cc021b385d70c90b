#pragma once

#include "engine/scene/Component.h"

#include <vector>

/// Fills memory until the game is warned, to see what the game does then. A desktop would rather stall than warn, so
/// the test itself warns at its budget.
class MemoryWarningTest : public Component
{
public:
    int budgetMegabytes = 64;

    void TriggerLowMemoryWarning();
    std::size_t BytesHeld() const { return _textures.size() * textureBytes; }

    DESCRIBE(MemoryWarningTest, (Component), (budgetMegabytes, TriggerLowMemoryWarning))

private:
    static constexpr std::size_t textureBytes = std::size_t(256) * 256 * 4;

    void OnLowMemory() override;
    Routine AllocateTextures();

    std::vector<std::vector<std::byte>> _textures;
    RoutineHandle _allocating;
};
