/*
 * Plays sound files over the channels of SDL_mixer. Play loads a clip once, takes a free channel
 * and notes a fresh number for it; Stop and SetVolume look up the channel by that number. Since
 * the next sound on a channel overwrites its number, an old one can't touch a newer sound.
 */
#include "engine/audio/Speaker.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <alsa/asoundlib.h>

namespace
{
constexpr int firstChannels = 32;

bool isOpen = false;
std::unordered_map<std::string, Mix_Chunk*> chunks; // none for a file that can't be read
std::vector<int> playingOn;                         // by channel, the number of its latest sound
// Counted up before use, so the first sound is 1 and 0 stays free for no sound.
int lastPlaying = 0;

/// The sound library would tell the terminal that there is no sound card.
void KeepQuiet(const char*, int, const char*, int, const char*, ...) {}

int ToMixer(float volume)
{
    // With the mixer's maximum of 128, 0.5 becomes 64, and 2 is cut to 128.
    return int(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}

Mix_Chunk* Load(const std::string& clip)
{
    // A file that failed is found here as null, so it is neither read nor warned about again.
    if (const auto known = chunks.find(clip); known != chunks.end())
        return known->second;
    const auto file = Content::Folder() / "Sounds" / (clip + ".ogg");
    Mix_Chunk* chunk = Mix_LoadWAV(file.c_str());
    if (!chunk)
        Log::Warning("A sound can't be played: {}", Mix_GetError());
    return chunks[clip] = chunk;
}

std::optional<int> ChannelOf(int playing)
{
    const auto found = std::find(playingOn.begin(), playingOn.end(), playing);
    // Channels not used yet hold 0, so a search for 0 would find one of them without this check.
    if (playing == 0 || found == playingOn.end())
        return std::nullopt;
    return int(found - playingOn.begin());
}

void Allocate(int channels)
{
    // The list follows the count that the mixer reports, so its indexes are channel numbers.
    playingOn.resize(std::size_t(Mix_AllocateChannels(channels)));
}
}

void Speaker::Open()
{
    // Set before the audio opens, since that is when the messages would come.
    snd_lib_error_set_handler(KeepQuiet);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) != 0)
        return Log::Info("The game is silent: {}", SDL_GetError());
    isOpen = true;
    Allocate(firstChannels);
}

void Speaker::Close()
{
    if (!isOpen)
        return;
    isOpen = false;
    // Sounds are halted before their chunks are freed, and the chunks are freed while the mixer is
    // still open. Mix_FreeChunk ignores the null ones.
    Mix_HaltChannel(-1);
    for (const auto& [clip, chunk] : chunks)
        Mix_FreeChunk(chunk);
    chunks.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

int Speaker::Play(const std::string& clip, float volume, bool loops)
{
    Mix_Chunk* chunk = isOpen ? Load(clip) : nullptr;
    if (!chunk)
        return 0;
    int channel = Mix_GroupAvailable(-1);
    if (channel < 0)
    {
        // The old count is the index of the first new channel: with 32 busy, the sound goes to
        // channel 32 and there are then 64.
        channel = int(playingOn.size());
        Allocate(channel * 2);
    }
    // A channel keeps the volume of its former sound, so it is set for each new one.
    Mix_Volume(channel, ToMixer(volume));
    Mix_PlayChannel(channel, chunk, loops ? -1 : 0);
    return playingOn[std::size_t(channel)] = ++lastPlaying;
}

void Speaker::Stop(int playing)
{
    if (const auto channel = ChannelOf(playing))
        Mix_HaltChannel(*channel);
}

void Speaker::SetVolume(int playing, float volume)
{
    if (const auto channel = ChannelOf(playing))
        Mix_Volume(*channel, ToMixer(volume));
}

void Speaker::SetPaused(bool paused)
{
    if (isOpen)
        paused ? Mix_Pause(-1) : Mix_Resume(-1);
}

void Speaker::SetMasterVolume(float volume)
{
    if (isOpen)
        Mix_MasterVolume(ToMixer(volume));
}
