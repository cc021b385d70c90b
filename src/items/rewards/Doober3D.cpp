/*
 * Moves an attached object from a start to an end place along an arc while scaling it. Init must
 * come first, as OnFrame does nothing before it; then Play, called directly or after the delay,
 * lets OnFrame advance the time from 0 to 1.
 */
#include "items/rewards/Doober3D.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(Doober3D)

void Doober3D::Init(const SceneObject& startTarget, const SceneObject& endTarget, SceneObject& attachedObject,
                    float startDelay)
{
    // Copies the places as they are now; later moves of the passed objects are not followed.
    StartTarget->SetPosition(startTarget.Position());
    StartTarget->SetRotation(startTarget.Rotation());
    EndTarget->SetPosition(endTarget.Position());
    EndTarget->SetRotation(endTarget.Rotation());
    attachedObject.SetParent(DooberObjectRoot, false);
    attachedObject.SetLocalPosition(glm::vec3(0));
    attachedObject.SetRotation(endTarget.Rotation());
    // Keeps the object invisible until the first frame that plays.
    DooberObjectRoot->SetLocalScale(0);
    isInit = true;
    if (startDelay >= 0)
        Run(PlayLater(startDelay));
}

Routine Doober3D::PlayLater(float delay)
{
    co_await Seconds(delay);
    Play(true);
}

void Doober3D::Play(bool startFromBeginning)
{
    if (startFromBeginning)
        currentCurveEval = 0;
    isPaused = false;
    isPlaying = true;
}

void Doober3D::Stop(bool pauseCurrentTime)
{
    if (!pauseCurrentTime)
        currentCurveEval = 0;
    isPaused = pauseCurrentTime;
    isPlaying = false;
}

void Doober3D::OnFrame()
{
    if (!isPlaying || !isInit)
        return;
    // After Stop(true) and SetPlayMode(true) the object is still placed but time stands still;
    // Play(false) lets it go on. The lower bound avoids dividing by a Duration of 0.
    if (!isPaused)
        currentCurveEval += Clock::frameTime / std::max(0.001f, Duration);
    if (currentCurveEval > 1 && Loop)
        currentCurveEval = 0;
    if (currentCurveEval > 1 || !DooberObjectAttachPoint)
        return;
    const float way = MovementCurve.At(double(currentCurveEval));
    // The added height is 0 at both ends and arcHeight halfway: at a way of 0.25 it is 4 * 0.25 *
    // 0.75 = 0.75 of arcHeight.
    DooberObjectAttachPoint->SetPosition(glm::mix(StartTarget->Position(), EndTarget->Position(), way) +
                                         glm::vec3(0, arcHeight * 4 * way * (1 - way), 0));
    DooberObjectRoot->SetLocalScale(ScaleCurve.At(double(currentCurveEval)));
}
