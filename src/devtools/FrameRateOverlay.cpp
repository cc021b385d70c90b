/*
 * Counts frames and real time until a period has passed, then writes one averaged reading to the
 * label and starts the next window from zero. The text therefore changes once a period, not once a
 * frame.
 */
#include "devtools/FrameRateOverlay.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/platform/MemoryUse.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Label.h"
#include "world/GameLevel.h"

REGISTER_TYPE(FrameRateOverlay)

void FrameRateOverlay::OnFrame()
{
    ++_frames;
    _seconds += Clock::realFrameTime;
    _slowest = std::max(_slowest, Clock::realFrameTime);
    if (_seconds < period)
        return;
    label->SetText(Reading());
    _frames = 0;
    _seconds = _slowest = 0;
}

std::string FrameRateOverlay::Reading() const
{
    // Divides by the time that really passed, not by the nominal period: 31 frames in 0.52 s read
    // "60 fps".
    const std::string rate = fmt::format("{:.0f} fps", float(_frames) / _seconds);
    if (!isFull)
        return rate;
    const MemoryUse memory = MemoryUse::Now();
    return fmt::format("{}, slowest {:.1f} ms\n{} MB of data, {} MB in all\n{} x {}, {} items", rate, _slowest * 1000,
                       MemoryUse::Megabytes(memory.used), MemoryUse::Megabytes(memory.total), Screen::Size().x,
                       Screen::Size().y, GameLevel::ItemCount());
}
