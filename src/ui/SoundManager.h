#pragma once

#include "engine/audio/AudioSource.h"
#include "frame/IManager.h"

/// Plays every sound of the game and remembers whether the player wants any.
///
///     SoundManager::Play(&SoundManager::MenuTap);
class SoundManager : public Component, public IManager
{
public:
    Ref<SceneObject> AudioListener; // carries the effects, and nothing else
    AudioClip BGM;
    float backgroundMusicVolume = 0.2f;
    float combatMusicVolume = 0.1f;
    AudioClip BonusMusic;
    float bonusMusicVolume = 0;

    AudioClip Tap1, MenuTap, MenuTapSmall, BigCelebration, DropItem, Whoosh, MergeSuccess, Collect, ItemSpawnSound,
        HarvestBush, ChopTree, SmashRock, CustomerFeed, CustomerReward, PetEating, DialogStart, DialogNext,
        DialogFinish, ForemanFeed, ForemanEating, ForemanRepair, FryingSound, SowingSeeds, ApplianceSound,
        CompendiumCollect, NewRecipeCollect, CelebrationMenu, TravelToExpedition, UnlockExpedition, GachaBoxOpen,
        GachaHighlightItem, TapToClear, TruckAreaUnlock, DooberTick;

    /// Plays one of the clips above, or does nothing while the game has no sound manager yet.
    static void Play(AudioClip SoundManager::*clip, float volume = 1, float delay = 0);

    void Initialize() override;

    /// A looping effect, too, ends after one pass.
    void PlaySound(const AudioClip& clip, bool loop = false, float volume = 1, float delay = 0);
    void StopAllSounds();
    void StopAllMusic();

    bool IsMuted() const { return _isMuted; }
    /// Remembered on this device.
    void SetIsMuted(bool muted);
    /// For this run only.
    void ToggleMute();

    /// The level's own music, at once.
    void ChangeBackgroundMusic(const AudioClip& newSong);
    /// As a part of the full music volume.
    void FadeBackgroundMusicToVolume(float fadeTime, float desiredVolumePercentage);
    void FadeInBackgroundMusic(float fadeOutLength, float fadeLength);
    void FadeInBackgroundMusicFromBonus(float fadeOutLength, float fadeLength);
    void FadeInBonusMusic(float fadeOutLength, float fadeLength);
    void SwapToCombatMusic(float fadeOutLength, float fadeLength);

    /// A window's own music.
    void PlayMenuBackgroundMusic(const AudioClip& newSound, bool looping = true);
    void StopMenuBackgroundMusic();

    DESCRIBE(SoundManager, (Component),
             (AudioListener, BGM, backgroundMusicVolume, combatMusicVolume, BonusMusic, bonusMusicVolume, Tap1, MenuTap,
              MenuTapSmall, BigCelebration, DropItem, Whoosh, MergeSuccess, Collect, ItemSpawnSound, HarvestBush,
              ChopTree, SmashRock, CustomerFeed, CustomerReward, PetEating, DialogStart, DialogNext, DialogFinish,
              ForemanFeed, ForemanEating, ForemanRepair, FryingSound, SowingSeeds, ApplianceSound, CompendiumCollect,
              NewRecipeCollect, CelebrationMenu, TravelToExpedition, UnlockExpedition, GachaBoxOpen, GachaHighlightItem,
              TapToClear, TruckAreaUnlock, DooberTick))

private:
    AudioSource& AddMusic(const AudioClip& clip);
    void CrossFade(AudioSource* from, float fromVolume, AudioSource* to, float toVolume, float fadeOutLength,
                   float fadeInLength);
    void ApplyMute();
    Routine PlayLater(AudioClip clip, bool loop, float volume, float delay);
    Routine RemoveLater(Ref<AudioSource> source, float seconds);
    Routine RunCrossFade(Ref<AudioSource> from, float fromVolume, Ref<AudioSource> to, float toVolume,
                         float fadeOutLength, float fadeInLength);
    Routine RunFadeToVolume(float fadeTime, float volume);
    Routine Fade(Ref<AudioSource> source, float start, float end, float length);

    Ref<AudioSource> combatSource, backgroundSource, bonusSource, menuBackgroundSource;
    std::unordered_map<std::string, double> _begun; // when each clip began last, in real time
    bool _isMuted = false;
};
