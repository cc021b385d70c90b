/*
 * Drives two bars that show how much of an item is left. SetProgress resizes the front one at once
 * and restarts two timers; OnFrame then lets the one behind wait, slide and settle at the same
 * width. OnCreated has to run first, since the full width that progress is multiplied by is read
 * there.
 */
#include "world/legacy/BaseItemEnergyBarUIScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/view/Picture.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(BaseItemEnergyBarUIScript)

void BaseItemEnergyBarUIScript::OnCreated()
{
    const auto* item = FindAbove<BaseItemScript>();
    if (!item)
        return;
    // Without an item above, this stays 0 and SetProgress gives the front bar no width.
    _fullLength = ProgressFiller->squash.x;
    // An item two cells wide halves the container's scale.
    ProgressContainer->SetLocalScale(ProgressContainer->LocalScale() / float(item->gridSize.x));
}

void BaseItemEnergyBarUIScript::SetHeight(float height)
{
    const glm::vec3 place = ProgressContainer->LocalPosition();
    ProgressContainer->SetLocalPosition({place.x, height, place.z});
}

void BaseItemEnergyBarUIScript::SetProgress(float progress)
{
    targetProgressAmount = ProgressFiller->squash.x = _fullLength * progress;
    // While the second bar is still on its way, its first starting width is kept.
    if (initialProgressAmount < 0)
        initialProgressAmount = BurnInFiller->squash.x;
    _holdTimer = burnInHoldTime;
    _tickdownTimer = burnInTickdownTime;
    if (shouldChangeColor)
        SetFillerColor(progress >= 0.8f ? Color{0, 1, 0} : progress >= 0.5f ? Color{1, 1, 0} : Color{1, 0, 0});
}

void BaseItemEnergyBarUIScript::SetFillerColor(const Color& color)
{
    ProgressFiller->tint = color;
}

void BaseItemEnergyBarUIScript::OnFrame()
{
    float& width = BurnInFiller->squash.x;
    if (width == targetProgressAmount || targetProgressAmount <= 0)
        return;
    // With the default times it waits 0.15 s, then slides for 0.15 s. With 0.075 s of the slide
    // left it is halfway between both widths.
    if (_holdTimer > 0)
        _holdTimer -= Clock::frameTime;
    else if (_tickdownTimer > 0)
    {
        width = glm::mix(targetProgressAmount, initialProgressAmount, _tickdownTimer / burnInTickdownTime);
        _tickdownTimer -= Clock::frameTime;
    }
    else
    {
        width = targetProgressAmount;
        // Back to the resting mark, so that the next SetProgress reads the starting width afresh.
        initialProgressAmount = targetProgressAmount = -1;
    }
}
