#include "engine/graphics/SparePixels.h"

#include <map>
#include <mutex>

namespace {

constexpr size_t MostBytes = 24 << 20;  // two of the largest figures

std::mutex mutex;
std::multimap<size_t, std::vector<uint8_t>> spare;  // by what they have room for
size_t spareBytes = 0;

std::vector<uint8_t> TakeSpare(size_t bytes) {
    const std::lock_guard lock(mutex);
    const auto fits = spare.lower_bound(bytes);
    if (fits == spare.end() || fits->first > 2 * bytes) return {};  // a large one waits for a large picture
    spareBytes -= fits->first;
    return std::move(spare.extract(fits).mapped());
}

}  // namespace

std::vector<uint8_t> TakePixels(size_t bytes) {
    std::vector<uint8_t> pixels = TakeSpare(bytes);
    pixels.resize(bytes);
    return pixels;
}

// Beyond the limit the smallest go, as they are had soonest.
void KeepPixels(std::vector<uint8_t> pixels) {
    const std::lock_guard lock(mutex);
    const size_t bytes = pixels.capacity();
    spare.emplace(bytes, std::move(pixels));
    for (spareBytes += bytes; spareBytes > MostBytes; spare.erase(spare.begin()))
        spareBytes -= spare.begin()->first;
}
