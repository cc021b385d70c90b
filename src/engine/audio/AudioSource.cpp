/*
 * Plays a clip through the Speaker and works out by the clock when it is over. The length comes
 * from the sound file and not from the mixer, so IsPlaying gives the same answer on a silent
 * machine.
 */
#include "engine/audio/AudioSource.h"

#include "engine/audio/Speaker.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/PerGame.h"
#include "engine/core/Types.h"

REGISTER_TYPE(AudioSource)

namespace
{
PerGame<float> listenerVolume{1.f};

// Reads a number whose lowest byte comes first: 44 AC 00 00 in hex gives 44100. If the number
// reaches past the end of the bytes, the result is 0.
std::uint64_t NumberAt(const std::string& bytes, std::size_t place, int size)
{
    std::uint64_t number = 0;
    for (int i = size - 1; i >= 0 && place + std::size_t(i) < bytes.size(); --i)
        number = number << 8 | static_cast<unsigned char>(bytes[place + std::size_t(i)]);
    return number;
}

/// Ogg Vorbis: the first page tells the rate, the last one how many samples there are.
float ReadSeconds(const std::string& clip)
{
    const std::string file = "Sounds/" + clip + ".ogg";
    const auto bytes = Content::ReadFile(file);
    if (!bytes)
    {
        Log::Warning("content/{}: there is no such sound", file);
        return 0;
    }
    const std::size_t head = bytes->find("\x01vorbis"), lastPage = bytes->rfind("OggS");
    if (head == std::string::npos || lastPage == std::string::npos)
        return 0;
    // The rate follows the 7 bytes of the mark, 4 of version and 1 of channels. In the last page
    // the sample position follows 4 bytes of mark, 1 of version and 1 of flags. 88200 samples at
    // 44100 a second make 2 seconds.
    const auto rate = float(NumberAt(*bytes, head + 12, 4));
    return rate > 0 ? float(NumberAt(*bytes, lastPage + 6, 8)) / rate : 0;
}
}

float AudioClip::Seconds() const
{
    // Lengths are kept by name, a 0 for a missing file included, so its warning comes once.
    static std::unordered_map<std::string, float> known;
    if (name.empty())
        return 0;
    const auto found = known.find(name);
    return found != known.end() ? found->second : known.emplace(name, ReadSeconds(name)).first->second;
}

void AudioClip::Read(const Json& json, JsonReader& reader)
{
    ReadJson(json, name, reader);
}

void AudioClip::Write(Json& json) const
{
    json = name;
}

void AudioSource::Play()
{
    Stop();
    if (!clip)
        return;
    _playing = Speaker::Play(clip.name, volume, loops);
    // Real time stands still while the engine is paused, as does the sound, so the end time still
    // fits after a pause.
    _endTime = loops ? std::numeric_limits<double>::infinity() : Clock::realTime + double(clip.Seconds());
}

void AudioSource::Stop()
{
    // Clearing the number makes a second Stop harmless, since the speaker finds no channel for 0.
    Speaker::Stop(std::exchange(_playing, 0));
    _endTime = 0;
}

bool AudioSource::IsPlaying() const
{
    return Clock::realTime < _endTime;
}

void AudioSource::SetVolume(float value)
{
    volume = value;
    // The field keeps the volume for the next Play, even when nothing sounds now.
    Speaker::SetVolume(_playing, value);
}

void AudioSource::SetListenerVolume(float value)
{
    listenerVolume = value;
    Speaker::SetMasterVolume(value);
}

float AudioSource::ListenerVolume()
{
    return listenerVolume;
}

void AudioSource::OnDisabled()
{
    Stop();
}
