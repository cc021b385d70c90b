/*
 * Keeps a list of motions in progress and combines their curves into one pose each frame. Flags
 * add an entry without an end, triggers one that ends after a single round. The pose goes to the
 * scale and rotation of an interface object, or to the pictures found below any other object.
 */
#include "engine/view/Animator.h"

#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/MotionCurves.h"
#include "engine/view/Picture.h"

REGISTER_TYPE(MotionCurves)
REGISTER_TYPE(Motions)
REGISTER_TYPE(Animator::Motion)
REGISTER_TYPE(Animator)

constexpr double endless = std::numeric_limits<double>::infinity();

/// The interface moves on while the game's time stands still.
double Animator::Now() const
{
    return Object().Rect() ? Clock::realTime : Clock::time;
}

void Animator::SetFlag(const std::string& name, bool value)
{
    if (Flag(name) == value)
        return;
    if (value)
        return Play(name, true);
    for (Playing& playing : _playing)
        if (playing.name == name && playing.endTime == endless)
        {
            // Rounds up to whole rounds: begun at 10 with 2 s a round and cleared at 13, it ends
            // at 14. Until then Flag already answers false.
            const double rounds = std::ceil((Now() - playing.startTime) / double(playing.seconds));
            playing.endTime = playing.startTime + rounds * double(playing.seconds);
        }
}

bool Animator::Flag(const std::string& name) const
{
    return std::any_of(_playing.begin(), _playing.end(),
                       [&](const Playing& playing) { return playing.name == name && playing.endTime == endless; });
}

void Animator::Fire(const std::string& name)
{
    // A trigger fired again starts over instead of adding to itself; a flag's motion of the same
    // name is cut off too.
    std::erase_if(_playing, [&](const Playing& playing) { return playing.name == name; });
    Play(name, false);
}

void Animator::Play(const std::string& name, bool isFlag)
{
    const auto motion = std::find_if(motions.begin(), motions.end(), [&](const Motion& m) { return m.name == name; });
    if (motion == motions.end())
        return;
    const auto& all = Content::Asset<Motions>("View/Motions").motions;
    const auto curves = all.find(motion->motion);
    if (curves == all.end())
        return Log::Warning("content/View/Motions.json has no motion '{}'", motion->motion);
    const float seconds = motion->seconds > 0 ? motion->seconds : curves->second.seconds;
    // The curves stay in the Motions asset, which therefore has to outlive this entry.
    _playing.push_back({name, &curves->second, seconds, Now(), isFlag ? endless : Now() + double(seconds)});
    // Looked up at each start, so a picture added later stays still until the next motion begins.
    const auto pictures = Object().FindAllBelow<Picture>(true);
    _pictures.assign(pictures.begin(), pictures.end());
}

void Animator::OnFrame()
{
    if (_playing.empty())
        return;
    // When this removes the last entry, the code below still runs once with an untouched pose and
    // so puts the object back to rest. From the next frame on the check above returns.
    std::erase_if(_playing, [now = Now()](const Playing& playing) { return now >= playing.endTime; });

    Picture::Pose pose;
    for (const Playing& playing : _playing)
    {
        // The fraction is the place within the round: 5 s into a motion of 2 s is 2.5 rounds, so
        // part is 0.5.
        const double rounds = (Now() - playing.startTime) / double(playing.seconds), part = rounds - std::floor(rounds);
        pose.lift += playing.curves->lift.At(part);
        pose.tilt += playing.curves->tilt.At(part);
        pose.spin += playing.curves->spin.At(part);
        // Scales multiply where the other values add up.
        pose.squash *= glm::vec2(playing.curves->width.At(part), playing.curves->height.At(part));
    }
    if (Object().Rect())
    {
        // Zero means not yet recorded. It is taken once, before the first change, or each frame
        // would squash an already squashed scale.
        if (_restingScale == glm::vec3(0))
            _restingScale = Object().LocalScale();
        Object().SetLocalScale(_restingScale * glm::vec3(pose.squash, 1));
        Object().SetLocalRotation(glm::angleAxis(glm::radians(-pose.tilt), glm::vec3(0, 0, 1)));
        return;
    }
    for (Picture* picture : _pictures)
        if (picture)
            picture->_pose = pose;
}
