/*
 * Plays music and effects on a fixed set of voices, which move between the free queues and the
 * busy list. Take reserves a voice, Start gives it a clip, Update moves its fade and its remaining
 * time once a frame, and Release returns it. Clips are loaded by tasks, so a voice can be busy
 * before it sounds. Without a sound card the voices have no source, and the same bookkeeping runs
 * on time alone.
 */
#include "engine/audio/Mixer.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <algorithm>
#include <cmath>

#include "engine/base/math/Numbers.h"

namespace {

constexpr int MusicVoices = 10, EffectVoices = 50;
constexpr double LatestEffect = 1;  // seconds; what it belongs to is over by then

int StateOf(unsigned source) {
    // Stays at stopped if the query fails and writes nothing.
    int state = AL_STOPPED;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state;
}

}  // namespace

// The sound card, or nothing.
class Mixer::Device {
public:
    static std::shared_ptr<Device> Open() {
        auto device = std::make_shared<Device>();
        return device->_context ? device : nullptr;
    }
    Device() {
        _device = alcOpenDevice(nullptr);
        if (_device) _context = alcCreateContext(_device, nullptr);
        if (_context) alcMakeContextCurrent(_context);
    }
    ~Device() {
        // A context must not be current when it is destroyed.
        alcMakeContextCurrent(nullptr);
        if (_context) alcDestroyContext(_context);
        if (_device) alcCloseDevice(_device);
    }

    // Lives as long as a clip needs it, and keeps the device open.
    static std::shared_ptr<const unsigned> Buffer(std::shared_ptr<Device> device, int channels, int rate,
                                                  const std::vector<int16_t>& samples) {
        unsigned buffer = 0;
        alGenBuffers(1, &buffer);
        alBufferData(buffer, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                     ALsizei(samples.size() * sizeof(int16_t)), rate);
        // The deleter holds the device, so the context is still there when the last clip lets go
        // of its buffer.
        return {new unsigned(buffer), [device](const unsigned* it) {
                    alDeleteBuffers(1, it);
                    delete it;
                }};
    }

private:
    ALCdevice* _device = nullptr;
    ALCcontext* _context = nullptr;
};

// The voices get their full number here and must never be moved, since the queues and the busy
// list point at them.
Mixer::Mixer(Loader load, Output output) : _load(std::move(load)), _voices(MusicVoices + EffectVoices) {
    if (output == Output::Device) _device = Device::Open();
    for (int i = 0; i < MusicVoices + EffectVoices; i++) {
        Voice& voice = _voices[size_t(i)];
        if (_device) {
            alGenSources(1, &voice.Source);
            // Places the sounds relative to the listener, so its position doesn't matter.
            alSourcei(voice.Source, AL_SOURCE_RELATIVE, AL_TRUE);
        }
        voice.Music = i < MusicVoices;
        (voice.Music ? _freeMusic : _freeEffects).push_back(&voice);
    }
    EachFrame(Phase::Update, [this] { Update(); }, _life);
}

Mixer::~Mixer() {
    _request.End();
    _life.End();
    FrameLoop::Current().RunTasks();  // lets cancelled requests leave before the voices go
    for (Voice& voice : _voices)
        if (voice.Source) alDeleteSources(1, &voice.Source);
}

float Mixer::Decibels(float level) {
    if (FloatEquals(level, 0)) return -80;
    // Level 1 gives 0 dB and 0.5 gives -10. Just above 0 it is nearly -20, so 0 itself has its own
    // value of -80.
    return std::clamp(level, 0.f, 1.f) * 20 - 20;
}

void Mixer::SetLevel(eSoundGroup group, float level) {
    // Decibels become a factor: level 0.5 gives about 0.32, and 0 gives 0.0001.
    _gains[int(group)] = std::pow(10.f, Decibels(level) / 20);
    for (const Voice* voice : _busy) Hear(*voice);
}

void Mixer::Pause() {
    _paused = true;
    for (const Voice* voice : _busy)
        if (voice->Source && voice->Sounds) alSourcePause(voice->Source);
}

void Mixer::Resume() {
    _paused = false;
    // What ended just before the pause would begin again.
    for (const Voice* voice : _busy)
        if (voice->Source && voice->Sounds && StateOf(voice->Source) != AL_STOPPED) alSourcePlay(voice->Source);
}

// --- Voices ---

Mixer::Voice* Mixer::Take(std::deque<Voice*>& free) {
    // When all voices are busy the new sound is left out; none that plays is cut off for it.
    if (free.empty()) return nullptr;
    Voice* voice = free.front();
    free.pop_front();
    _busy.push_back(voice);
    // Release leaves these as they were, so a voice that was faded out would otherwise start
    // silent and be stopped at once.
    voice->Stopping = false;
    voice->Volume = voice->Goal = 1;
    voice->Ducks.clear();
    return voice;
}

void Mixer::Start(Voice& voice, std::shared_ptr<const SoundClip> clip, float pitch, bool loops) {
    pitch = std::max(pitch, 0.01f);
    voice.Clip = std::move(clip);
    voice.Sounds = true;
    // A clip of 3 seconds at pitch 1.5 lasts 2. A loop has no end of its own, and the lower bound
    // on the pitch keeps the division from zero.
    voice.Left = loops ? HUGE_VAL : voice.Clip->Seconds() / double(pitch);
    if (!voice.Source) return;
    const SoundClip& it = *voice.Clip;
    // The first voice that plays a clip hands its samples to the device; later ones share the
    // buffer, and the samples' memory is given back.
    if (!it._buffer) {
        it._buffer = Device::Buffer(_device, it._channels, it._rate, it._samples);
        it._samples = {};
    }
    alSourcei(voice.Source, AL_BUFFER, ALint(*it._buffer));
    alSourcei(voice.Source, AL_LOOPING, loops);
    alSourcef(voice.Source, AL_PITCH, pitch);
    Hear(voice);
    // During a pause the source stays in its initial state, which is not stopped, so Resume starts
    // it.
    if (!_paused) alSourcePlay(voice.Source);
}

void Mixer::Hear(const Voice& voice) const {
    if (!voice.Source) return;
    alSourcef(voice.Source, AL_GAIN, _gains[int(voice.Group)] * voice.Volume * DuckOf(voice));
}

// Ducks don't multiply: with 0.5 and 0.3 the music is at 0.3, and without one at 1.
float Mixer::DuckOf(const Voice& voice) {
    float smallest = 1;
    for (const auto& [number, volume] : voice.Ducks) smallest = std::min(smallest, volume);
    return smallest;
}

void Mixer::Fade(Voice& voice, float goal, float seconds) {
    voice.Goal = goal;
    // From 0.8 to 0 in 2 seconds the pace is 0.4 a second. With 0 seconds it is so high that the
    // next frame reaches the goal.
    voice.Pace = std::abs(goal - voice.Volume) / std::max(seconds, 1e-6f);
}

void Mixer::Release(Voice& voice) {
    if (voice.Source) {
        alSourceRewind(voice.Source);  // silent, and as if it had never played
        // The buffer has to leave the source before the clip goes, because OpenAL doesn't delete a
        // buffer that is attached.
        alSourcei(voice.Source, AL_BUFFER, 0);
    }
    voice.Clip = nullptr;
    voice.Address.clear();
    voice.Sounds = false;
    std::erase(_busy, &voice);
    (voice.Music ? _freeMusic : _freeEffects).push_back(&voice);
}

void Mixer::Update() {
    const float seconds = float(FrameLoop::Current().Delta(Clock::Real));
    // Goes through all voices and not the busy list, from which Release erases while this runs.
    for (Voice& voice : _voices)
        if (voice.Sounds) Advance(voice, seconds);
}

void Mixer::Advance(Voice& voice, float seconds) {
    if (voice.Volume != voice.Goal) {
        const float step = voice.Pace * seconds;
        // The clamp keeps the step from passing the goal. A fade to silence ends at exactly 0,
        // which Over relies on when it compares.
        voice.Volume += std::clamp(voice.Goal - voice.Volume, -step, step);
        Hear(voice);
    }
    voice.Left -= seconds;
    if (Over(voice)) Release(voice);
}

bool Mixer::Over(const Voice& voice) {
    if (voice.Stopping && voice.Volume == voice.Goal) return true;
    // While time is left the voice goes on; without a source the time alone decides.
    if (voice.Left > 0 || !voice.Source) return voice.Left <= 0;
    // The device may be a little behind, but one that was unplugged never ends.
    return StateOf(voice.Source) != AL_PLAYING || voice.Left < -1;
}

// --- Effects ---

void Mixer::PlayEffect(const std::string& address, float pitch, eSoundGroup group) {
    if (address.empty()) return;
    // Taken before the clip is there, so CountOf also counts effects that are still loading.
    Voice* voice = Take(_freeEffects);
    if (!voice) return;
    voice->Address = address;
    voice->Group = group;
    if (const auto heard = _heard.find(address); heard != _heard.end())
        Start(*voice, heard->second, pitch, false);
    else
        _life.Start(LoadEffectAsync(*voice, pitch));
}

Task<> Mixer::LoadEffectAsync(Voice& voice, float pitch) {
    // A copy, because giveUp releases the voice, which clears its address, and another sound may
    // then take it.
    const std::string address = voice.Address;
    Scope waiting(_life);
    const auto giveUp = [this, &voice, &waiting] {
        Release(voice);
        waiting.End();
    };
    After(LatestEffect, Clock::Real, giveUp, waiting);
    // Loads in the mixer's life and not in the waiting scope, so a clip that comes too late for
    // this effect is still kept for the next.
    const auto loaded = co_await Settle(_load(address, _life));
    const auto clip = loaded ? *loaded.Value : nullptr;
    if (clip) _heard[address] = clip;  // one that is missing may still be downloaded
    // After the deadline the voice may already belong to another sound and must not be touched.
    if (waiting.Ended()) co_return;
    if (clip)
        Start(voice, clip, pitch, false);
    else
        Release(voice);
}

int Mixer::CountOf(const std::string& address) const {
    return int(std::ranges::count(_busy, address, &Voice::Address));
}

// --- Music ---

std::vector<Mixer::Voice*> Mixer::Music() const {
    // A list of its own, so that callers can release voices while they go through it.
    std::vector<Voice*> music;
    std::ranges::copy_if(_busy, std::back_inserter(music), &Voice::Music);
    return music;
}

void Mixer::PlayMusic(const std::string& address, MusicTransition how, float seconds, float pitch) {
    Scope& request = _request.Renew(_life);
    request.Start(PlayMusicAsync(address, how, seconds, pitch, request));
}

Task<> Mixer::PlayMusicAsync(std::string address, MusicTransition how, float seconds, float pitch,
                             Scope& request) {
    if (how != MusicTransition::Swift) FadeOutMusic(seconds);
    // A linear fade waits until the old music is silent; the other fading transitions let old and
    // new overlap.
    if (how == MusicTransition::LinearFade) co_await Until([this] { return !MusicStops(); }, request);
    auto clip = co_await _load(address, request);
    if (!clip) co_return;
    Voice* voice = Take(_freeMusic);
    if (!voice) co_return;
    voice->Address = address;
    voice->Group = eSoundGroup::Bgm;
    if (how != MusicTransition::Swift) {
        // Set before Start, which passes the volume to the source, so the music doesn't begin with
        // a loud moment.
        voice->Volume = 0;
        Fade(*voice, 1, seconds);
    }
    Start(*voice, std::move(clip), pitch, true);
}

void Mixer::FadeOutMusic(float seconds) {
    for (Voice* voice : Music()) {
        // Music that already fades keeps its own pace; a second call doesn't draw it out.
        if (voice->Stopping) continue;
        // From as loud as it is now, whoever lets go of it meanwhile.
        voice->Volume *= DuckOf(*voice);
        voice->Ducks.clear();
        voice->Stopping = true;
        Fade(*voice, 0, seconds);
    }
}

bool Mixer::MusicStops() const { return std::ranges::any_of(Music(), &Voice::Stopping); }

void Mixer::StopMusic(float seconds) {
    // Ended first, or music that is still loading would begin after the stop.
    _request.End();
    if (seconds > 0) return FadeOutMusic(seconds);
    for (Voice* voice : Music()) Release(*voice);
}

std::string Mixer::CurrentMusic() const {
    for (const Voice* voice : Music())
        if (!voice->Stopping) return voice->Address;
    return "";
}

float Mixer::MusicVolume() const {
    for (const Voice* voice : Music())
        if (!voice->Stopping) return voice->Volume * DuckOf(*voice);
    return 0;
}

Guard Mixer::Duck(float volume) {
    // Each duck has its own number, so that letting go of one leaves the others in force, even at
    // the same volume. Music that starts later isn't lowered.
    const int number = ++_lastDuck;
    for (Voice* voice : Music())
        if (!voice->Stopping) {
            voice->Ducks.emplace_back(number, volume);
            Hear(*voice);
        }
    // The guard may outlive the mixer; the weak pointer tells it that there is nothing left to
    // restore.
    return Guard([this, number, there = std::weak_ptr(_there)] {
        if (there.expired()) return;
        for (Voice* voice : Music())
            if (std::erase_if(voice->Ducks, [&](const auto& duck) { return duck.first == number; })) Hear(*voice);
    });
}
