#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class Assets;

// A decoded sound. Whoever plays it holds a share.
class SoundClip {
public:
    // From WAV, FLAC, Ogg and what else the sound library reads; nothing when it is none of them.
    static std::shared_ptr<const SoundClip> Decode(std::span<const uint8_t> file);

    double Seconds() const { return _seconds; }

private:
    friend class Mixer;
    double _seconds = 0;
    int _channels = 1, _rate = 44100;
    // The samples move over to the device when the clip is played first.
    mutable std::vector<int16_t> _samples;
    mutable std::shared_ptr<const unsigned> _buffer;
};

// Lets the asset system load const SoundClip by address.
void TeachSounds(Assets& assets);
