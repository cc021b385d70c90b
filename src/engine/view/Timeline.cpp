/*
 * Plays cues on their tracks' objects as time passes. Play resets the clock, and OnFrame advances
 * it, sets off the cues whose moment has come, places the objects that are moving and ends the
 * film at its duration.
 */
#include "engine/view/Timeline.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"

REGISTER_TYPE(Timeline::Cue)
REGISTER_TYPE(Timeline::Track)
REGISTER_TYPE(Timeline)

void Timeline::OnStart()
{
    if (playsAtStart)
        Play();
}

void Timeline::Play()
{
    if (_isPlaying)
        return;
    _isPlaying = true;
    _isPaused = false;
    _time = 0;
}

void Timeline::Stop()
{
    _isPlaying = false;
    _moves.clear();
}

void Timeline::OnFrame()
{
    if (!_isPlaying || _isPaused)
        return;
    const float before = _time;
    _time += Clock::frameTime;
    for (const Track& track : tracks)
        for (const Cue& cue : track.cues)
        {
            // A cue belongs to the frame in which the time passes its moment: from 1.0 to 1.1
            // takes one at 1.1 but not one at 1.0. Only at time 0 does the beginning count too.
            if (cue.at > _time || cue.at < before || (cue.at == before && before > 0))
                continue;
            if (cue.moveTo && track.bound)
                _moves.push_back(
                    {track.bound, track.bound->LocalPosition(), *cue.moveTo, cue.at, cue.seconds, cue.easing});
            if (auto* animator = track.bound && !cue.fires.empty() ? track.bound->FindBelow<Animator>() : nullptr)
                animator->Fire(cue.fires);
            cue.calls.Raise();
        }

    for (const Move& move : _moves)
        if (move.object)
        {
            const float part = move.seconds > 0 ? (_time - move.at) / move.seconds : 1;
            move.object->SetLocalPosition(glm::mix(move.from, move.to, Ease(move.easing, part)));
        }
    // Dropped after being placed, so its last step is still made.
    std::erase_if(_moves, [this](const Move& move) { return _time >= move.at + move.seconds; });

    if (_isPlaying && _time >= duration) // a cue may have stopped it
    {
        Stop();
        onEnd.Raise();
    }
}
