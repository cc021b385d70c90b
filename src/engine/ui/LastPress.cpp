/*
 * Keeps one record of the last press for each game and judges the next press by it. The order
 * matters: Begin compares with the old time and place, IsMeantFor notes what was met and says
 * whether it counts, Remember then overwrites time and place, and End notes the release.
 */
#include "engine/ui/LastPress.h"

#include "engine/core/Clock.h"
#include "engine/core/Input.h"
#include "engine/core/PerGame.h"
#include "engine/scene/SceneObject.h"

#include <glm/geometric.hpp>
#include <limits>

namespace
{
// Before the first press the time since the last one is thus huge, and nothing seems to follow it.
constexpr double never = std::numeric_limits<double>::lowest();

struct Press
{
    double time = never, endedAt = never;
    glm::vec2 pixel{0};
    std::uint32_t thing = 0; // the number of the object, which may be gone; 0 for nothing that answers
    std::uint32_t thingBefore = 0;
    bool followsAtOnce = false, isSecondClick = false, isForInterface = false;
};
PerGame<Press> ofThisGame;
Press& last = *ofThisGame;

bool IsNear(glm::vec2 pixel)
{
    constexpr float pixels = 20;
    return glm::distance(pixel, last.pixel) < pixels;
}

bool IsFollowedAtOnce(glm::vec2 pixel)
{
    return Clock::realTime - last.time < double(LastPress::DoubleClickSeconds) && IsNear(pixel);
}
}

bool LastPress::IsSecondClick()
{
    return last.isSecondClick;
}

bool LastPress::AwaitsSecondClick(glm::vec2 pixel)
{
    return !last.isSecondClick && IsFollowedAtOnce(pixel);
}

bool LastPress::IsForInterface()
{
    return last.isForInterface;
}

bool LastPress::IsHere()
{
    return IsNear(Input::Pointer());
}

double LastPress::Time()
{
    return last.time;
}

double LastPress::SecondsOfRest()
{
    return Clock::realTime - last.endedAt;
}

// ---- What is pressed

void LastPress::Begin(bool isOnInterface)
{
    const glm::vec2 pixel = Input::Pointer();
    last.followsAtOnce = IsFollowedAtOnce(pixel);
    // This still reads the flag of the press before, which is why a third quick click isn't a
    // second one.
    last.isSecondClick = AwaitsSecondClick(pixel);
    last.isForInterface = isOnInterface || (last.followsAtOnce && last.isForInterface);
    last.thingBefore = std::exchange(last.thing, 0);
}

bool LastPress::IsMeantFor(const Component* thing)
{
    last.thing = thing ? thing->Object().InstanceNumber() : 0;
    if (!last.followsAtOnce || last.thing == last.thingBefore)
        return true;
    // On the interface only the second half is refused when it meets something else; in the world
    // any quick press is, unless the one before met nothing.
    if (last.isForInterface)
        return !last.isSecondClick;
    return last.thingBefore == 0; // who has missed may hit
}

void LastPress::Remember()
{
    last.time = Clock::realTime;
    // While the press is held, SecondsOfRest is minus infinity and so below any limit.
    last.endedAt = std::numeric_limits<double>::infinity();
    last.pixel = Input::Pointer();
}

void LastPress::End()
{
    last.endedAt = Clock::realTime;
}
