// Components that turn what animations and tutorial steps say into something seen or heard.

#include "engine/audio/AudioSource.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Hook.h"
#include "frame/AppInterface.h"
#include "ui/SoundManager.h"

namespace
{
class AnimationEvent : public Component
{
public:
    Ref<SceneObject> parent; // of what is spawned; none: its own object

    void PlayAudio(const std::string& clip) { Play({clip}, false); }
    void PlayAudioLooping(const std::string& clip) { Play({clip}, true); }
    void SpawnEffect(SceneObject* effect)
    {
        if (!parent)
            parent = &Object();
        if (effect)
            Instantiate(*effect, parent);
    }

    DESCRIBE(AnimationEvent, (Component), (parent, PlayAudio, PlayAudioLooping, SpawnEffect))

private:
    static void Play(const AudioClip& clip, bool loop)
    {
        if (AppInterface::SoundManager)
            AppInterface::SoundManager->PlaySound(clip, loop);
    }
};
REGISTER_TYPE(AnimationEvent)

/// Plays its own sound whenever it appears.
class PlayAudioInAnimation : public Component
{
public:
    DESCRIBE(PlayAudioInAnimation, (Component), ())

private:
    void OnEnabled() override
    {
        Log::Info("should be playing");
        if (auto* source = Find<AudioSource>())
            source->Play();
    }
};
REGISTER_TYPE(PlayAudioInAnimation)

/// Does what its template says when a tutorial step begins or ends.
class MessageToZimbrelEvent : public Component
{
public:
    Hook OnActivate, OnDeactivate;

    void Activate() { OnActivate.Raise(); }
    void Deactivate() { OnDeactivate.Raise(); }

    DESCRIBE(MessageToZimbrelEvent, (Component), (OnActivate, OnDeactivate, Activate, Deactivate))
};
REGISTER_TYPE(MessageToZimbrelEvent)
}
