#include "engine/graphics/Texture.h"

#include <GLES3/gl3.h>

#include <utility>

namespace {
uint32_t losses = 1;
}

void WhenGraphicsLost() { losses++; }
uint32_t GraphicsLosses() { return losses; }

Texture::Texture(Image image, Source again)
    : _size{float(image.Width), float(image.Height)},
      _again(std::move(again)),
      _image(std::move(image)) {}

Texture::~Texture() {
    if (_losses == losses) glDeleteTextures(1, &_name);
}

uint32_t Texture::Name() const {
    if (_losses == losses) return _name;
    if (_image.Pixels.empty()) _image = _again();
    glGenTextures(1, &_name);
    glBindTexture(GL_TEXTURE_2D, _name);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, _image.Width, _image.Height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 _image.Pixels.data());
    // Not smaller than a quarter: there the neighbours in an atlas begin to shine into each other.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 2);
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    _losses = losses;
    if (_again) _image = {};
    return _name;
}
