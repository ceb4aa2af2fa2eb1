/*
 * Stands in for OpenGL ES by defining its functions with C linkage. Storage calls create images
 * for the bound texture, uploads copy pixels into them, and indexed draws note which textures were
 * bound. The state is shared by the whole process and follows the order of calls: a unit is made
 * active, a texture is bound to it, storage comes next and the pixels last. Byte counts and times
 * add up beside this and are read through the plain functions at the top.
 */
#include "tools/pictures/StillDriver.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <map>

#include "engine/base/BenchRatio.h"

namespace {

// An entry appears when Bound() first asks for a name, not when glGenTextures gives the name out.
std::map<GLuint, std::vector<Image>> textures;  // with their levels
// unit indexes bound, so it has to stay below 8. The value 0 in bound means that nothing is bound
// there.
GLuint lastName = 0, unit = 0, bound[8];
std::set<GLuint> drawn;
// The texture that glTexSubImage2D filled last, until the next bind. While it is set, a draw
// doesn't count that texture as drawn.
GLuint justHandedOver = 0;
HandedOver handedOver;
double secondsFreeing = 0;

std::vector<Image>& Bound() { return textures[bound[unit]]; }

}  // namespace

Image PictureOnChip(uint32_t texture) {
    // Looks with find, as the index operator would leave an empty entry behind for an unknown
    // name. Only the first level, the full size, is given out.
    const auto found = textures.find(texture);
    return found == textures.end() || found->second.empty() ? Image() : found->second.front();
}

std::set<uint32_t> TakeDrawn() { return std::exchange(drawn, {}); }
HandedOver AllHandedOver() { return handedOver; }
double SecondsFreeing() { return secondsFreeing; }

extern "C" {

// --- Pictures ---

void glGenTextures(GLsizei count, GLuint* names) {
    // Raises before it gives, so names start at 1 and 0 stays free. With lastName at 4, a count of
    // 3 gives 5, 6 and 7.
    std::generate_n(names, count, [] { return ++lastName; });
}
void glDeleteTextures(GLsizei count, const GLuint* names) {
    secondsFreeing += SecondsOf([&] {
        // Erasing destroys the images of each level, which is the work being timed. A name without
        // an entry is passed over.
        for (GLsizei i = 0; i < count; i++) textures.erase(names[i]);
    });
}
void glActiveTexture(GLenum texture) { unit = texture - GL_TEXTURE0; }
void glBindTexture(GLenum, GLuint texture) {
    bound[unit] = texture;
    justHandedOver = 0;
}
void glTexStorage2D(GLenum, GLsizei levels, GLenum, GLsizei width, GLsizei height) {
    handedOver.Seconds += SecondsOf([&] {
        // Levels from an earlier call go first, so that the index in the list is the level. Sizes
        // halve but stop at 1: for 256 by 64, level 7 is 2 by 1.
        Bound().clear();
        for (GLsizei i = 0; i < levels; i++)
            Bound().push_back(Image::Of(std::max(width >> i, 1), std::max(height >> i, 1)));
    });
}
// Glyphs have one byte a pixel, and a texture without storage.
void glTexSubImage2D(GLenum, GLint level, GLint x, GLint y, GLsizei width, GLsizei height, GLenum format, GLenum,
                     const void* pixels) {
    // Has to come before the copy: at() below throws for a level that has no storage.
    if (format != GL_RGBA) return;
    justHandedOver = bound[unit];
    const size_t row = size_t(width) * 4;
    handedOver.Bytes += int64_t(row) * height;
    handedOver.Seconds += SecondsOf([&] {
        // Goes row by row, since the area may be narrower than the level. The source rows lie
        // close together: at a width of 10, row 3 starts at byte 120.
        for (GLsizei i = 0; i < height; i++)
            std::copy_n(static_cast<const uint8_t*>(pixels) + size_t(i) * row, row,
                        Bound().at(size_t(level)).At(x, y + i));
    });
}

// Whoever draws a picture binds it after it was handed over.
void glDrawElements(GLenum, GLsizei, GLenum, const void*) {
    // Looks at each unit, not just the active one. The set keeps a name once, however often it is
    // drawn.
    for (const GLuint it : bound)
        if (it && it != justHandedOver) drawn.insert(it);
}

// --- Answers that the renderer goes by ---

void glGetShaderiv(GLuint, GLenum, GLint* value) { *value = GL_TRUE; }
void glGetIntegerv(GLenum, GLint* value) { *value = 0; }
// Not 0, because OpenGL returns that when creating a program or shader fails.
GLuint glCreateProgram() { return 1; }
GLuint glCreateShader(GLenum) { return 1; }
GLint glGetUniformLocation(GLuint, const GLchar*) { return 0; }

// --- What would only be seen ---

void glAttachShader(GLuint, GLuint) {}
void glBindBuffer(GLenum, GLuint) {}
void glBindFramebuffer(GLenum, GLuint) {}
void glBindVertexArray(GLuint) {}
void glBlendColor(GLfloat, GLfloat, GLfloat, GLfloat) {}
void glBlendFunc(GLenum, GLenum) {}
void glBlitFramebuffer(GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLbitfield, GLenum) {}
void glBufferData(GLenum, GLsizeiptr, const void*, GLenum) {}
void glClear(GLbitfield) {}
void glClearColor(GLfloat, GLfloat, GLfloat, GLfloat) {}
void glCompileShader(GLuint) {}
void glDeleteShader(GLuint) {}
void glDisable(GLenum) {}
// Adds nothing to the drawn textures; only glDrawElements does.
void glDrawArrays(GLenum, GLint, GLsizei) {}
void glEnable(GLenum) {}
void glEnableVertexAttribArray(GLuint) {}
void glFinish() {}
void glFramebufferTexture2D(GLenum, GLenum, GLenum, GLuint, GLint) {}
void glGenBuffers(GLsizei, GLuint*) {}
void glGenFramebuffers(GLsizei, GLuint*) {}
void glGenVertexArrays(GLsizei, GLuint*) {}
void glGetShaderInfoLog(GLuint, GLsizei, GLsizei*, GLchar*) {}
void glLinkProgram(GLuint) {}
void glPixelStorei(GLenum, GLint) {}
void glReadPixels(GLint, GLint, GLsizei, GLsizei, GLenum, GLenum, void*) {}
void glScissor(GLint, GLint, GLsizei, GLsizei) {}
void glShaderSource(GLuint, GLsizei, const GLchar* const*, const GLint*) {}
void glTexImage2D(GLenum, GLint, GLint, GLsizei, GLsizei, GLint, GLenum, GLenum, const void*) {}
void glTexParameteri(GLenum, GLenum, GLint) {}
void glUniform1f(GLint, GLfloat) {}
void glUniform1i(GLint, GLint) {}
void glUniform2f(GLint, GLfloat, GLfloat) {}
void glUniform4f(GLint, GLfloat, GLfloat, GLfloat, GLfloat) {}
void glUseProgram(GLuint) {}
void glVertexAttribPointer(GLuint, GLint, GLenum, GLboolean, GLsizei, const void*) {}
void glViewport(GLint, GLint, GLsizei, GLsizei) {}
}
