#pragma once

#include "engine/core/JsonReader.h"
#include "engine/scene/Component.h"

#include <string>

/// A sound under content/Sounds by name, without ending. Empty is silence.
struct AudioClip
{
    std::string name;

    explicit operator bool() const { return !name.empty(); }
    bool operator==(const AudioClip&) const = default;
    float Seconds() const;

    void Read(const Json& json, JsonReader& reader);
    void Write(Json& json) const;
};

/// Plays one clip. Works the same without a sound card.
class AudioSource : public Component
{
public:
    AudioClip clip;
    float volume = 1;
    bool loops = false;

    void Play();
    void Stop();
    bool IsPlaying() const;
    void SetVolume(float value);

    /// Of everything, for the mute switch.
    static void SetListenerVolume(float volume);
    static float ListenerVolume();

    DESCRIBE(AudioSource, (Component), (clip, volume, loops, Play, Stop, SetVolume))

private:
    void OnDisabled() override;

    int _playing = 0;    // as the speaker calls it
    double _endTime = 0; // real time
};
