#pragma once

#include <array>
#include <deque>
#include <map>
#include <string>

#include "engine/audio/SoundClip.h"
#include "engine/base/Frame.h"
#include "engine/base/fields/Enum.h"

ENUM(eSoundGroup, int32_t, Bgm, Sfx, Sfx2)

// Beside the old music; after its fade-out; while it fades out.
ENUM(MusicTransition, int32_t, Swift = 0, LinearFade = 1, CrossFade = 2)

// Plays music and effects by address, on a fixed number of voices: 10 for music, 50 for effects. Who finds none
// free stays silent. Sounds follow real time. Without a sound device all goes on the same, unheard. Effects that
// were heard stay loaded, so each comes late once at most: the first time. One that would come much too late, as
// when it has to be downloaded, isn't played.
class Mixer {
public:
    // Gives a clip by its address, or nothing.
    using Loader = std::function<Task<std::shared_ptr<const SoundClip>>(std::string address, Scope& scope)>;
    enum class Output { Device, Silent };
    explicit Mixer(Loader load, Output output = Output::Device);
    ~Mixer();

    // From 0, silent, to 1.
    void SetLevel(eSoundGroup group, float level);
    static float Decibels(float level);

    // While the app is in the background.
    void Pause();
    void Resume();

    // --- Effects ---
    void PlayEffect(const std::string& address, float pitch = 1, eSoundGroup group = eSoundGroup::Sfx);
    int CountOf(const std::string& address) const;  // those on their way too

    // --- Music: goes on until another one or a stop; a newer request replaces one that still waits ---
    void PlayMusic(const std::string& address, MusicTransition how, float seconds = 0, float pitch = 1);
    void StopMusic(float seconds = 0);
    std::string CurrentMusic() const;  // empty when none plays or all fades out
    float MusicVolume() const;         // of that one, 0 to 1, as faded and ducked
    // Makes the music of this moment softer while the guard lives; of several the smallest counts. What starts
    // later is as loud as ever.
    Guard Duck(float volume);

private:
    struct Voice {
        bool Music = false;
        unsigned Source = 0;  // none without a device
        std::shared_ptr<const SoundClip> Clip;
        std::string Address;
        eSoundGroup Group = eSoundGroup::Sfx;
        bool Sounds = false;  // not while its clip is on its way
        bool Stopping = false;
        double Left = 0;                       // seconds
        float Volume = 1, Goal = 1, Pace = 0;  // a second
        std::vector<std::pair<int, float>> Ducks;
    };
    class Device;

    Voice* Take(std::deque<Voice*>& free);
    void Start(Voice& voice, std::shared_ptr<const SoundClip> clip, float pitch, bool loops);
    void Fade(Voice& voice, float goal, float seconds);
    void Release(Voice& voice);
    void Update();
    void Advance(Voice& voice, float seconds);
    static bool Over(const Voice& voice);
    static float DuckOf(const Voice& voice);
    void Hear(const Voice& voice) const;
    std::vector<Voice*> Music() const;  // in the order in which it was started
    void FadeOutMusic(float seconds);
    bool MusicStops() const;
    Task<> LoadEffectAsync(Voice& voice, float pitch);
    Task<> PlayMusicAsync(std::string address, MusicTransition how, float seconds, float pitch, Scope& request);

    Loader _load;
    std::shared_ptr<Device> _device;
    std::deque<Voice> _voices;
    std::deque<Voice*> _freeMusic, _freeEffects, _busy;  // the one free longest comes first
    std::map<std::string, std::shared_ptr<const SoundClip>> _heard;
    std::array<float, EnumCount<eSoundGroup>> _gains{1, 1, 1};
    int _lastDuck = 0;
    bool _paused = false;
    std::shared_ptr<Nothing> _there = std::make_shared<Nothing>();  // guards may outlive the mixer
    ScopeSlot _request;
    Scope _life;
};
