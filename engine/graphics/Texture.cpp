/*
 * Brings pictures to the graphics chip, keeps them for a while after they were shown and makes
 * them again after a loss. Fetch has a worker unpack a picture and puts it into the unpacked list,
 * from which HandOver uploads it; Name instead does at once whatever is left to do. A texture's
 * name is valid just while its _losses equals the global losses. NextPicture advances the number
 * by which Show and LetGoShown tell what is recent.
 */
#include "engine/graphics/Texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/StableSort.h"
#include "engine/graphics/SparePixels.h"
#include "engine/platform/Worker.h"

namespace {

// Starts at 1 because a new texture has 0, which therefore means that it was never uploaded.
uint32_t losses = 1;
int64_t picture = 1;  // of the screen: its number
bool lacksShown = false;
Link textures;
Link unpacked;  // of them those that the driver doesn't have yet

// Shown lately, and kept for as many pictures of the screen.
constexpr int KeptFor = 120;
// These pointers keep a texture alive after its last user has let go of it.
std::vector<std::shared_ptr<const Texture>> kept;

}  // namespace

void WhenGraphicsLost() { losses++; }
uint32_t GraphicsLosses() { return losses; }

Texture::Texture(Vec2 size, Source picture, eUnpack when) : _size(size), _again(std::move(picture)), _when(when) {
    textures.Append(_one);
}

// Without a source nothing could unpack it again, so Upload leaves its levels in memory. WhenDrawn
// makes it count as there from the start.
Texture::Texture(Image image) : Texture(Vec2{float(image.Width), float(image.Height)}, {}, eUnpack::WhenDrawn) {
    _levels = LevelsOf(std::move(image));
}

std::vector<const Texture*> Texture::All() {
    std::vector<const Texture*> all;
    for (Link* it = textures.Next; it != &textures; it = it->Next) all.push_back(&LinkOf<const Texture>::In(it));
    return all;
}

Texture::~Texture() {
    // After a loss the old name is void, and the driver may have given the same number to another
    // texture since.
    if (_losses == losses) glDeleteTextures(1, &_name);
}

// --- Unpacking ---

Texture::Levels Texture::LevelsOf(Image image) {
    Levels levels;
    levels.push_back(std::move(image));
    // At most three levels, fewer for tiny pictures: 2 x 2 gives 2 x 2 and 1 x 1.
    while (levels.size() < 3 && std::max(levels.back().Width, levels.back().Height) > 1)
        levels.push_back(levels.back().Halved());
    return levels;
}

bool Texture::IsThere() const { return _losses == losses || _when == eUnpack::WhenDrawn; }

Task<> Texture::ArriveAsync(std::vector<std::shared_ptr<const Texture>> sheets, Scope& scope) {
    // All are started before the wait, so that workers can unpack them side by side. The wait ends
    // only if HandOver keeps being called.
    for (const auto& it : sheets) it->Fetch();
    co_await Until([&sheets] { return std::ranges::all_of(sheets, &Texture::IsThere); }, scope);
}

void Texture::Fetch() const {
    // The flag stays set until Upload, so further calls in the meantime start no second task.
    if (!IsThere() && !std::exchange(_isComing, true)) _life.Start(FetchAsync());
}

Task<> Texture::FetchAsync() const {
    // The source is copied into the job, so the worker needs nothing of the texture itself.
    auto levels = co_await Settle(OnWorker([again = _again] { return LevelsOf(again()); }, _life));
    if (levels.WasCancelled) co_return;
    if (SlowedBy > 0) co_await Delay(SlowedBy, Clock::Real, _life);
    if (levels.Error) LogError(Origin + " can't be unpacked: " + MessageOf(levels.Error));
    // After a failure a picture of the same size takes its place, so that those who wait for it
    // still go on.
    _levels = levels ? std::move(*levels.Value) : LevelsOf(Image::Of(int(_size.X), int(_size.Y)));
    unpacked.Append(_unpacked);
}

void Texture::HandOver(double seconds) {
    using Time = std::chrono::steady_clock;
    const auto end = Time::now() + std::chrono::duration<double>(seconds);
    // The time is checked after an upload, so at least one goes through even with 0 seconds.
    // Upload unlinks the texture, which moves the loop on.
    while (unpacked.Linked()) {
        LinkOf<const Texture>::In(unpacked.Next).Upload();
        if (Time::now() >= end) break;
    }
}

void Texture::FetchLost() {
    auto lost = All();
    // What never reached the driver was not lost. Fetch itself skips those that are there again or
    // are unpacked when drawn.
    std::erase_if(lost, [](const Texture* it) { return it->_losses == 0; });
    StableSort(lost, &Texture::_shown, std::greater());
    for (const Texture* it : lost) it->Fetch();
}

// --- On the screen ---

bool Texture::Show() const {
    if (_when == eUnpack::BeforeDrawn && !std::exchange(_isKept, true)) kept.push_back(shared_from_this());
    // New means that neither this picture nor the one before showed it: in picture 10, a texture
    // last shown in 9 is not new, one from 8 is.
    const bool isNew = std::exchange(_shown, picture) < picture - 1;
    if (IsThere()) return true;
    if (_losses == 0 && isNew && !lacksShown)
        LogWarning(Origin + " holds up the picture, as nobody has waited for it");
    lacksShown = true;
    Fetch();
    return false;
}

bool Texture::LacksShown() { return lacksShown; }

void Texture::LetGoShown(int pictures) {
    std::erase_if(kept, [pictures](const auto& it) {
        // The flag has to follow the list, or Show would not add the texture again. In picture 500
        // with 120 to keep, those shown in 381 or later stay; with 0 all go.
        it->_isKept = it->_shown > picture - pictures;
        return !it->_isKept;
    });
}

uint32_t Texture::Name() const {
    if (_losses == losses) return _name;
    if (_levels.empty()) _levels = LevelsOf(_again());
    Upload();
    return _name;
}

void Texture::Upload() const {
    _isComing = false;
    // Name may get here while the texture still waits in the list, and HandOver must not find it
    // again.
    _unpacked.Unlink();
    if (_losses != losses) {
        glGenTextures(1, &_name);
        glBindTexture(GL_TEXTURE_2D, _name);
        glTexStorage2D(GL_TEXTURE_2D, GLsizei(_levels.size()), GL_RGBA8, _levels[0].Width, _levels[0].Height);
        for (GLint level = 0; const Image& it : _levels)
            glTexSubImage2D(GL_TEXTURE_2D, level++, 0, 0, it.Width, it.Height, GL_RGBA, GL_UNSIGNED_BYTE,
                            it.Pixels.data());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        _losses = losses;
    }
    if (!_again) return;
    for (Image& level : _levels) KeepPixels(std::move(level.Pixels));
    _levels.clear();
}

// --- Weight ---

// On the chip each level has a quarter of the pixels of the one above it.
int64_t Texture::Bytes() const {
    int64_t bytes = 0;
    for (const Image& level : _levels) bytes += int64_t(level.Pixels.size());
    // The full size, a quarter and a sixteenth make 21/16: 64 x 64 pixels of 4 bytes weigh 21504.
    if (_losses == losses) bytes += int64_t(_size.X * _size.Y) * 4 * 21 / 16;
    return bytes;
}

Texture::Weight Texture::Weigh(int pictures) {
    Weight weight;
    for (const Texture* it : All()) {
        const int64_t bytes = it->Bytes();
        weight.Unpacked += bytes;
        if (it->_shown > picture - pictures) weight.Shown += bytes;
    }
    return weight;
}

void Texture::NextPicture() {
    picture++;
    lacksShown = false;
    LetGoShown(KeptFor);
}
