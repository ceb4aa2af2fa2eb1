#include "engine/graphics/Texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <utility>

namespace {
uint32_t losses = 1;
}

void WhenGraphicsLost() { losses++; }
uint32_t GraphicsLosses() { return losses; }

Texture::Levels Texture::LevelsOf(Image image) {
    Levels levels;
    levels.push_back(std::move(image));
    while (levels.size() < 3 && std::max(levels.back().Width, levels.back().Height) > 1)
        levels.push_back(levels.back().Halved());
    return levels;
}

Texture::Texture(Levels levels, Source again)
    : _size{float(levels.front().Width), float(levels.front().Height)},
      _again(std::move(again)),
      _levels(std::move(levels)) {}

Texture::~Texture() {
    if (_losses == losses) glDeleteTextures(1, &_name);
}

uint32_t Texture::Name() const {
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
