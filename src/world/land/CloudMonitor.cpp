/*
 * Places two banks of clouds once, by the number of closed cells, and slides them further when
 * asked. One bank is moved along x and the other along z, both by the same amount per step. The
 * moves run as routines in fixed steps from wherever the bank stands when they begin.
 */
#include "world/land/CloudMonitor.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Ground.h"

REGISTER_TYPE(CloudMonitor)

namespace
{
/// The steps of the land's opening, by the number of cells that are still closed.
float StepsOut(std::size_t closedCells)
{
    switch (closedCells)
    {
    case 1872:
        return 2;
    case 1900:
        return 1;
    default:
        return closedCells <= 1871 ? 3 : 0;
    }
}
}

void CloudMonitor::OnFrame()
{
    if (_isPlaced)
        return;
    // The count is read in one frame and used in the next. As long as it is 0 it is read again, so
    // the banks wait until there are cells.
    if (shadowCount == 0)
    {
        shadowCount = shadowContainer->CellCount();
        return;
    }
    const float distance = StepsOut(shadowCount) * cloudMoveAmount;
    xClouds->SetPosition({distance, 0, 0});
    zClouds->SetPosition({0, 0, distance});
    _isPlaced = true;
}

void CloudMonitor::MoveXClouds()
{
    Run(Move(xClouds, {cloudMoveAmount, 0, 0}));
}

void CloudMonitor::MoveZClouds()
{
    Run(Move(zClouds, {0, 0, cloudMoveAmount}));
}

Routine CloudMonitor::Move(Ref<SceneObject> bank, glm::vec3 distance)
{
    const glm::vec3 start = bank->Position();
    for (float passed = 0; passed < cloudMoveTime && bank;)
    {
        co_await NextFixedStep();
        passed += Clock::fixedStep;
        // The part is held at 1, so a last step that runs past cloudMoveTime still ends exactly at
        // start + distance.
        bank->SetPosition(start + distance * std::min(1.f, passed / cloudMoveTime));
    }
}
