/*
 * Plays effects and music through two kinds of audio sources. An effect gets a source of its own
 * on AudioListener, which a routine destroys once the clip's length has passed. Music has four
 * lasting sources on the manager's own object, made in Initialize, and is brought in and out by
 * volume. The fades run as routines over several steps, so they look at _isMuted again as they go,
 * and a mute set in the meantime wins over their target volume.
 */
#include "ui/SoundManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"

REGISTER_TYPE(SoundManager)

namespace
{
constexpr const char* mutedPreference = "Muted";
constexpr double shortestGap = 0.025; // seconds; sounds that are closer together begin on the same sample and crackle
}

void SoundManager::Play(AudioClip SoundManager::*clip, float volume, float delay)
{
    if (SoundManager* sounds = AppInterface::SoundManager)
        sounds->PlaySound(sounds->*clip, false, volume, delay);
}

void SoundManager::Initialize()
{
    // These three start at once and loop at volume 0, so a cross-fade has nothing to start. The
    // menu source is built by hand because AddMusic would play it; PlayMenuBackgroundMusic does
    // that later.
    combatSource = &AddMusic({});
    backgroundSource = &AddMusic(BGM);
    bonusSource = &AddMusic(BonusMusic);
    menuBackgroundSource = &Object().Add<AudioSource>();
    menuBackgroundSource->volume = 0;
    menuBackgroundSource->loops = true;
    // With no mute stored, SetIsMuted returns early because _isMuted is already false, so the
    // first fade has to begin here. With a stored mute, the fade just begun ends by itself.
    FadeInBackgroundMusic(0, 1);
    SetIsMuted(Preferences::GetInt(mutedPreference) != 0);
}

AudioSource& SoundManager::AddMusic(const AudioClip& clip)
{
    auto& source = Object().Add<AudioSource>();
    source.clip = clip;
    source.volume = 0;
    source.loops = true;
    source.Play();
    return source;
}

// ---- Effects

void SoundManager::PlaySound(const AudioClip& clip, bool loop, float volume, float delay)
{
    if (_isMuted || !clip || !AudioListener)
        return;
    // The delayed call comes back here with a delay of 0, so mute, listener and gap are judged
    // again at the moment the sound is due.
    if (delay > 0)
    {
        Run(PlayLater(clip, loop, volume, delay));
        return;
    }
    // Kept by clip name, so different clips don't hold each other back. A clip begun at 10.00 is
    // dropped at 10.02 and plays again at 10.03. A new entry starts at minus the gap, which lets a
    // clip play even at time 0.
    double& begun = _begun.try_emplace(clip.name, -shortestGap).first->second;
    if (Clock::realTime - begun < shortestGap)
        return;
    begun = Clock::realTime;
    auto& source = AudioListener->Add<AudioSource>();
    source.clip = clip;
    source.volume = volume;
    source.loops = loop;
    source.Play();
    Run(RemoveLater(&source, clip.Seconds()));
}

// Takes the clip by value: the routine goes on after PlaySound has returned, when the caller's
// clip may be gone.
Routine SoundManager::PlayLater(AudioClip clip, bool loop, float volume, float delay)
{
    co_await Seconds(delay);
    PlaySound(clip, loop, volume);
}

Routine SoundManager::RemoveLater(Ref<AudioSource> source, float seconds)
{
    co_await Seconds(seconds);
    Destroy(source);
}

// Ends the effects on AudioListener and leaves the music sources alone. Effects still waiting in
// PlayLater are not cancelled.
void SoundManager::StopAllSounds()
{
    if (AudioListener)
        for (AudioSource* source : AudioListener->FindAll<AudioSource>())
            Destroy(source);
}

// ---- Mute

void SoundManager::SetIsMuted(bool muted)
{
    if (_isMuted == muted)
        return;
    Preferences::Set(mutedPreference, int(muted));
    _isMuted = muted;
    StopAllSounds();
    ApplyMute();
}

void SoundManager::ToggleMute()
{
    StopAllSounds();
    _isMuted = !_isMuted;
    ApplyMute();
}

// Needs _isMuted to have its new value already, since CrossFade won't start while it is set.
// Sources are turned down besides the listener, so that unmuting fades the background in from
// silence.
void SoundManager::ApplyMute()
{
    AudioSource::SetListenerVolume(_isMuted ? 0 : 1);
    if (_isMuted)
        StopAllMusic();
    else
        FadeInBackgroundMusic(0, 1);
}

// ---- Music

void SoundManager::StopAllMusic()
{
    for (const auto& source : {backgroundSource, combatSource, menuBackgroundSource})
        if (source)
            source->SetVolume(0);
}

void SoundManager::ChangeBackgroundMusic(const AudioClip& newSong)
{
    if (!backgroundSource)
        return;
    backgroundSource->clip = newSong;
    // While muted the song is still changed and played, at volume 0, so that the fade after
    // unmuting brings in the new one.
    backgroundSource->SetVolume(_isMuted ? 0 : backgroundMusicVolume);
    backgroundSource->Play();
}

void SoundManager::FadeInBackgroundMusic(float fadeOutLength, float fadeLength)
{
    CrossFade(combatSource, combatMusicVolume, backgroundSource, backgroundMusicVolume, fadeOutLength, fadeLength);
}

void SoundManager::FadeInBackgroundMusicFromBonus(float fadeOutLength, float fadeLength)
{
    CrossFade(bonusSource, bonusMusicVolume, backgroundSource, backgroundMusicVolume, fadeOutLength, fadeLength);
}

void SoundManager::FadeInBonusMusic(float fadeOutLength, float fadeLength)
{
    CrossFade(backgroundSource, backgroundMusicVolume, bonusSource, bonusMusicVolume, fadeOutLength, fadeLength);
}

void SoundManager::SwapToCombatMusic(float fadeOutLength, float fadeLength)
{
    CrossFade(backgroundSource, backgroundMusicVolume, combatSource, combatMusicVolume, fadeOutLength, fadeLength);
}

void SoundManager::CrossFade(AudioSource* from, float fromVolume, AudioSource* to, float toVolume, float fadeOutLength,
                             float fadeInLength)
{
    if (!_isMuted && from && to)
        Run(RunCrossFade(from, fromVolume, to, toVolume, fadeOutLength, fadeInLength));
}

// The fades follow each other and don't overlap. By default, SwapToCombatMusic(1, 2) takes the
// background from 0.2 to 0 over 1, then combat from 0 to 0.1 over 2.
Routine SoundManager::RunCrossFade(Ref<AudioSource> from, float fromVolume, Ref<AudioSource> to, float toVolume,
                                   float fadeOutLength, float fadeInLength)
{
    co_await Fade(from, fromVolume, 0, fadeOutLength);
    // Fade may stop short: a length of 0 skips its loop, and a mute breaks it off. The end volume
    // is therefore set here.
    from->SetVolume(0);
    co_await Fade(to, 0, toVolume, fadeInLength);
    to->SetVolume(_isMuted ? 0 : toVolume);
}

// The percentage is a factor: 0.5 with a full volume of 0.2 fades to 0.1.
void SoundManager::FadeBackgroundMusicToVolume(float fadeTime, float desiredVolumePercentage)
{
    if (!_isMuted && backgroundSource)
        Run(RunFadeToVolume(fadeTime, desiredVolumePercentage * backgroundMusicVolume));
}

Routine SoundManager::RunFadeToVolume(float fadeTime, float volume)
{
    co_await Fade(backgroundSource, backgroundSource->volume, volume, fadeTime);
    backgroundSource->SetVolume(_isMuted ? 0 : volume);
}

Routine SoundManager::Fade(Ref<AudioSource> source, float start, float end, float length)
{
    for (float time = 0; time < length && !_isMuted;)
    {
        co_await NextFixedStep();
        time += Clock::fixedStep;
        // The last step may pass the length, and the minimum keeps the volume from overshooting.
        // With a length of 0.05 and steps of 0.02 the parts are 0.4, 0.8 and 1.
        source->SetVolume(glm::mix(start, end, std::min(1.f, time / length)));
    }
}

// A request made while muted is dropped and not made up for when the sound comes back.
void SoundManager::PlayMenuBackgroundMusic(const AudioClip& newSound, bool looping)
{
    if (_isMuted || !menuBackgroundSource)
        return;
    menuBackgroundSource->clip = newSound;
    menuBackgroundSource->loops = looping;
    menuBackgroundSource->SetVolume(backgroundMusicVolume);
    menuBackgroundSource->Play();
}

void SoundManager::StopMenuBackgroundMusic()
{
    if (!menuBackgroundSource)
        return;
    menuBackgroundSource->SetVolume(0);
    menuBackgroundSource->Stop();
}
