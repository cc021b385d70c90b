/*
 * Adds one block a frame until the budget is reached, then gives the warning itself.
 */
#include "devtools/MemoryWarningTest.h"

#include "engine/Engine.h"
#include "engine/core/Types.h"

REGISTER_TYPE(MemoryWarningTest)

void MemoryWarningTest::TriggerLowMemoryWarning()
{
    if (!_allocating.IsRunning())
        _allocating = Run(AllocateTextures());
}

Routine MemoryWarningTest::AllocateTextures()
{
    // Widened before the shift, so that a large budget does not overflow an int. 64 becomes
    // 67108864 bytes, or 256 blocks.
    while (BytesHeld() < std::size_t(budgetMegabytes) << 20)
    {
        _textures.emplace_back(textureBytes, std::byte{0xFF}); // not zeros: those would take no real memory
        co_await NextFrame();
    }
    Engine::TellLowMemory();
}

void MemoryWarningTest::OnLowMemory()
{
    _textures.clear();
    _allocating.Stop();
}
