/*
 * Turns the bytes of a sound file into 16-bit samples in memory. libsndfile reads them through the
 * callbacks of Reading, which keep a position in the caller's bytes. Sounds that come through the
 * assets are decoded on a worker; a direct call of Decode() does the work on the spot.
 */
#include "engine/audio/SoundClip.h"

#include <algorithm>

#include <sndfile.h>

#include "engine/assets/Assets.h"
#include "engine/platform/Worker.h"

namespace {

// A file in memory, as the library wants to read it.
struct Reading {
    std::span<const uint8_t> File;
    sf_count_t At = 0;

    static Reading& Of(void* user) { return *static_cast<Reading*>(user); }
    static sf_count_t Size(void* user) { return sf_count_t(Of(user).File.size()); }
    static sf_count_t Tell(void* user) { return Of(user).At; }
    static sf_count_t Seek(sf_count_t offset, int whence, void* user) {
        Reading& it = Of(user);
        const sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? it.At : Size(user);
        // Holding the position within the file keeps the count in Read() from going negative.
        return it.At = std::clamp(from + offset, sf_count_t(0), Size(user));
    }
    static sf_count_t Read(void* to, sf_count_t count, void* user) {
        Reading& it = Of(user);
        count = std::min(count, Size(user) - it.At);
        std::copy_n(it.File.data() + it.At, count, static_cast<uint8_t*>(to));
        it.At += count;
        return count;
    }
    static sf_count_t Write(const void*, sf_count_t, void*) { return 0; }
};

Task<std::shared_ptr<const SoundClip>> DecodeSoundAsync(AssetFile file, Scope& scope) {
    // The job owns the bytes, as Decode() only gets a view of them.
    co_return co_await OnWorker([bytes = std::move(file.Bytes)] { return SoundClip::Decode(bytes); }, scope);
}

}  // namespace

std::shared_ptr<const SoundClip> SoundClip::Decode(std::span<const uint8_t> file) {
    SF_VIRTUAL_IO access{Reading::Size, Reading::Seek, Reading::Read, Reading::Write, Reading::Tell};
    // Declared before the handle, so it still exists when sf_close runs.
    Reading reading{file};
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(sf_open_virtual(&access, SFM_READ, &info, &reading),
                                                            &sf_close);
    if (!sound || info.samplerate <= 0 || info.channels < 1 || info.channels > 2) return nullptr;

    auto clip = std::make_shared<SoundClip>();
    clip->_channels = info.channels;
    clip->_rate = info.samplerate;
    constexpr sf_count_t mostFrames = 40'000'000;  // a damaged file may tell any number
    // Only the reservation is limited, to 160 MB for two channels; a longer sound still grows past
    // it.
    clip->_samples.reserve(size_t(std::clamp(info.frames, sf_count_t(0), mostFrames) * info.channels));
    std::vector<int16_t> part(size_t(info.channels) * 16384);
    while (const auto frames = sf_readf_short(sound.get(), part.data(), 16384))
        clip->_samples.insert(clip->_samples.end(), part.begin(), part.begin() + frames * info.channels);
    // Counted from what was decoded, not from the header, so a file cut short gets its true
    // length: 88200 samples / 2 channels / 44100 are 1 second.
    clip->_seconds = double(clip->_samples.size()) / info.channels / info.samplerate;
    return clip;
}

void TeachSounds(Assets& assets) { assets.Teach<const SoundClip>("sound", &DecodeSoundAsync); }
