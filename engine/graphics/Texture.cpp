#include "engine/graphics/Texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <set>
#include <utility>

namespace {

uint32_t losses = 1;
int64_t picture = 0;  // of the screen: its number

std::set<const Texture*>& All() {
    static std::set<const Texture*> all;
    return all;
}

}  // namespace

void WhenGraphicsLost() { losses++; }
uint32_t GraphicsLosses() { return losses; }

Texture::Levels Texture::LevelsOf(Image image) {
    Levels levels;
    levels.push_back(std::move(image));
    while (levels.size() < 3 && std::max(levels.back().Width, levels.back().Height) > 1)
        levels.push_back(levels.back().Halved());
    return levels;
}

Texture::Texture(Vec2 size, Source picture) : _size(size), _again(std::move(picture)) { All().insert(this); }

Texture::Texture(Levels levels, Source again)
    : Texture(Vec2{float(levels.front().Width), float(levels.front().Height)}, std::move(again)) {
    _levels = std::move(levels);
}

Texture::~Texture() {
    All().erase(this);
    if (_losses == losses) glDeleteTextures(1, &_name);
}

// On the chip each level has a quarter of the pixels of the one above it.
int64_t Texture::Bytes() const {
    int64_t bytes = 0;
    for (const Image& level : _levels) bytes += int64_t(level.Pixels.size());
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

void Texture::NextPicture() { picture++; }

uint32_t Texture::Name() const {
    _shown = picture;
    if (_losses == losses) return _name;
    if (_levels.empty()) _levels = LevelsOf(_again());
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
    if (_again) _levels.clear();
    return _name;
}
