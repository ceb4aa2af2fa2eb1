/*
 * Draws gathered quads with OpenGL ES 3 and applies effects to what already stands in the target.
 * Each drawing method goes through Ready, which makes the programs, buffers and copies of Chip on
 * first use or after a loss, and sets the blending for colours already multiplied by their alpha.
 * Show uploads a painter's quads once and draws them batch by batch. Outline, Blur and Distort
 * remember the bound framebuffer, work through Copy textures and then draw back to it, while
 * Vignette blends straight over it.
 */
#include "engine/graphics/Renderer.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/base/Text.h"
#include "engine/graphics/GlyphAtlas.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/VertexKind.h"

namespace {

// The camera is folded into two axes and an offset by LookThrough, so a corner costs two products
// and a sum.
constexpr const char* PictureVertex = R"(#version 300 es
uniform vec4 AxisXY;
uniform vec2 Offset;
layout(location = 0) in vec2 Place;
layout(location = 1) in vec2 Texel;
layout(location = 2) in vec4 Color;
layout(location = 3) in vec4 Effect;
out vec2 texel;
out vec4 color;
out vec4 effect;
void main() {
    gl_Position = vec4(AxisXY.xy * Place.x + AxisXY.zw * Place.y + Offset, 0, 1);
    texel = Texel;
    color = Color;
    effect = Effect;
}
)";

// One shader serves all kinds of vertices, so quads of different kinds can share a draw call.
// Effect arrives as bytes scaled to 0 to 1, so x times 255 gives back the kind. y turns the colour
// grey, or brightens a BrightPicture. z takes away alpha but not colour: at 1 the blending only
// adds light. w is the edge within the field for a Glyph; for the others it fades, with nothing
// left at 4/9, half at 0.5 and all from 5/9. A Glyph's texel counts in whole texels, the others'
// as a share of the sheet.
constexpr const char* PictureFragment = R"(#version 300 es
precision highp float;
uniform sampler2D Sheet;
uniform sampler2D Glyphs;
uniform sampler2D TonedSheet;
in vec2 texel;
in vec4 color;
in vec4 effect;
out vec4 result;
void main() {
    // The same for all corners of a triangle, so that a picture can be read inside the branch.
    int kind = int(effect.x * 255.0 + 0.5);
    vec4 found = vec4(1);
    vec3 tint = color.rgb;
    if (kind == Picture || kind == Hole || kind == BrightPicture) {
        // Half a level sharper than by the rule: pictures are stored a little larger than they are shown.
        found = texture(Sheet, texel, -0.5);
        if (kind == Hole) found = vec4(1.0 - found.a);
    } else if (kind == TonedPicture || kind == TonedHole) {
        found = texture(TonedSheet, texel, -0.5);
        if (kind == TonedPicture) {
            // Products of the tint with itself keep shade and light colourful: orange gets red and yellow.
            float grey = found.r / max(found.a, 0.004);
            vec3 rim = tint * tint * 0.36 + vec3(0.08, 0.03, 0.14), lack = 1.0 - tint;
            tint = mix(rim, tint, min(grey * 2.0, 1.0));
            tint = mix(tint, 1.0 - lack * lack * lack, clamp(grey * 4.0 - 2.0, 0.0, 1.0));
            tint = mix(tint, vec3(1), clamp(grey * 4.0 - 3.0, 0.0, 1.0));
        }
        found = vec4(kind == TonedPicture ? found.a : 1.0 - found.a);
    } else if (kind == Glyph) {
        float field = textureLod(Glyphs, texel / vec2(textureSize(Glyphs, 0)), 0.0).r;
        vec2 across = dFdx(texel), up = dFdy(texel);
        float texels = max(0.7071 * sqrt(dot(across, across) + dot(up, up)), 0.0001);
        // The edge is as wide as a pixel, but ends where the field does.
        float reach = min(0.5 * texels / FieldRange, effect.w - 0.01);
        found = vec4(clamp((field - effect.w) / reach * 0.5 + 0.5, 0.0, 1.0));
    }
    if (kind != Glyph && effect.w < 1.0) found *= clamp(effect.w * 9.0 - 4.0, 0.0, 1.0);
    result = found * vec4(tint, 1) * color.a;
    if (kind == BrightPicture)
        result.rgb = min(result.rgb * (1.0 + 3.0 * effect.y), result.a);
    else if (effect.y > 0.0)
        result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114))), effect.y);
    result.a *= 1.0 - effect.z;
}
)";

// The same for pictures without effects, which is nearly all of a battle.
constexpr const char* OnlyPictureFragment = R"(#version 300 es
precision highp float;
uniform sampler2D Sheet;
in vec2 texel;
in vec4 color;
out vec4 result;
void main() { result = texture(Sheet, texel, -0.5) * vec4(color.rgb, 1) * color.a; }
)";

// Needs no vertex data: the ids 0 to 3 give the corners (0,0), (1,0), (0,1) and (1,1), which
// Chip::Cover draws as a strip over the viewport.
constexpr const char* ScreenVertex = R"(#version 300 es
out vec2 share;
void main() {
    share = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    gl_Position = vec4(share * 2.0 - 1.0, 0, 1);
}
)";

// Each step down or up spreads a picture a little: several of them make a wide, soft blur for little.
constexpr const char* BlurFragment = R"(#version 300 es
precision highp float;
uniform sampler2D Sheet;
uniform float Spread;
in vec2 share;
out vec4 result;
void main() {
    vec2 near = Spread / vec2(textureSize(Sheet, 0));
    vec4 sum = texture(Sheet, share) * 4.0;
    sum += texture(Sheet, share + near) + texture(Sheet, share - near);
    sum += texture(Sheet, share + vec2(near.x, -near.y)) + texture(Sheet, share + vec2(-near.x, near.y));
    sum += 2.0 * (texture(Sheet, share + vec2(near.x * 2.0, 0)) + texture(Sheet, share - vec2(near.x * 2.0, 0)));
    sum += 2.0 * (texture(Sheet, share + vec2(0, near.y * 2.0)) + texture(Sheet, share - vec2(0, near.y * 2.0)));
    result = sum / 16.0;
}
)";

// The middle stays clear. At Strength 0.5 the middle of an edge has an away of 0.75, so seen is (1
// - 0.5625) squared, about 0.19, and 0.81 of the colour lies on it.
constexpr const char* VignetteFragment = R"(#version 300 es
precision highp float;
uniform vec4 Color;
uniform float Strength;
in vec2 share;
out vec4 result;
void main() {
    vec2 away = abs(share - 0.5) * Strength * 3.0;
    float seen = pow(clamp(1.0 - dot(away, away), 0.0, 1.0), 2.0);
    result = vec4(Color.rgb, 1) * Color.a * (1.0 - seen);
}
)";

// The corners stay where they are, so that nothing is read from beyond the picture.
constexpr const char* LensFragment = R"(#version 300 es
precision highp float;
uniform sampler2D Sheet;
uniform float Intensity;
in vec2 share;
out vec4 result;
void main() {
    vec2 away = share * 2.0 - 1.0, inner = 1.0 - away * away;
    result = texture(Sheet, 0.5 + 0.5 * away * (1.0 - 0.6 * Intensity * inner.x * inner.y));
}
)";

// The way from a pixel to the nearest one of a shape is found in two steps: along its row, as a share of Reach,
constexpr const char* OutlineRowFragment = R"(#version 300 es
precision highp float;
uniform sampler2D Sheet;
uniform int Reach;
in vec2 share;
out vec4 result;
void main() {
    float pixel = 1.0 / float(textureSize(Sheet, 0).x), nearest = 1.0;
    for (int x = -Reach; x <= Reach; x++)
        if (texture(Sheet, share + vec2(float(x) * pixel, 0)).a > 0.5)
            nearest = min(nearest, abs(float(x)) / float(Reach));
    result = vec4(nearest);
}
)";

// and then among the rows above and below. The shape itself stays free.
constexpr const char* OutlineFragment = R"(#version 300 es
precision highp float;
uniform sampler2D Sheet;
uniform int Reach;
uniform float Width;
uniform vec4 Color;
in vec2 share;
out vec4 result;
void main() {
    float pixel = 1.0 / float(textureSize(Sheet, 0).y), nearest = float(Reach);
    for (int y = -Reach; y <= Reach; y++) {
        float x = texture(Sheet, share + vec2(0, float(y) * pixel)).r * float(Reach);
        nearest = min(nearest, length(vec2(x, y)));
    }
    result = vec4(Color.rgb, 1) * Color.a * step(0.5, nearest) * clamp(Width + 1.0 - nearest, 0.0, 1.0);
}
)";

// What the shaders share with those who fill vertices.
std::string Constants() {
    // The ".0" is needed, as this shader language doesn't turn whole numbers into floats by
    // itself.
    std::string lines = Format("const highp float FieldRange = {0}.0;\n", 2 * GlyphAtlas::Spread);
    // The shaders use the entries by name, so renaming one of eVertexKind means changing the
    // shader texts too.
    for (const auto& kind : EnumOf<eVertexKind>().Entries())
        lines += Format("const int {0} = {1};\n", kind.Name, kind.Value);
    return lines;
}

// The text has to begin with its version line and a line break, as the constants go in right
// behind the first one. A failure is thrown with the compiler's log, cut to the size of the
// buffer.
GLuint Compile(GLenum stage, std::string text) {
    text.insert(text.find('\n') + 1, Constants());  // the version has to stand first
    const GLuint shader = glCreateShader(stage);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint ok = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
    if (ok) return shader;
    char fault[1000] = {};
    glGetShaderInfoLog(shader, sizeof(fault), nullptr, fault);
    throw std::runtime_error(std::string("A shader doesn't compile: ") + fault);
}

struct Program {
    GLuint Name;

    Program(const char* vertex, const char* fragment) : Name(glCreateProgram()) {
        const GLuint parts[] = {Compile(GL_VERTEX_SHADER, vertex), Compile(GL_FRAGMENT_SHADER, fragment)};
        for (const GLuint part : parts) {
            glAttachShader(Name, part);
            // An attached shader is only marked here; it goes away together with the program.
            glDeleteShader(part);
        }
        glLinkProgram(Name);
    }
    // Gives -1 for a uniform that the linked program doesn't use; setting that one does nothing.
    GLint Find(const char* uniform) const { return glGetUniformLocation(Name, uniform); }
};

struct PictureProgram : Program {
    // The base is built first, so the program is already linked when these are looked up.
    GLint AxisXY = Find("AxisXY"), Offset = Find("Offset");

    explicit PictureProgram(const char* fragment) : Program(PictureVertex, fragment) {}
    // Takes the edges of the view to -1 and 1. Unturned, with Center.X 10 and HalfSize.X 5, the
    // axis is 0.2 and the offset -2, so a world X of 15 lands at 3 - 2 = 1, the right edge.
    void LookThrough(const View& view) const {
        const float turn = -view.Rotation * Pi / 180, cos = std::cos(turn), sin = std::sin(turn);
        const Vec2 x{cos / view.HalfSize.X, sin / view.HalfSize.Y},
            y{-sin / view.HalfSize.X, cos / view.HalfSize.Y};
        const Vec2 offset = -(x * view.Center.X + y * view.Center.Y);
        glUseProgram(Name);
        glUniform4f(AxisXY, x.X, x.Y, y.X, y.Y);
        glUniform2f(Offset, offset.X, offset.Y);
    }
};

// A copy of the screen, often a smaller one.
struct Copy {
    GLuint Frame = 0, Picture = 0;
    int Width = 0, Height = 0;

    // Makes storage only when the size changes, and then leaves its own frame and picture bound.
    // Callers therefore ask for PresentTarget before they call this.
    void Fit(int width, int height) {
        if (Frame && width == Width && height == Height) return;
        if (!Frame) {
            glGenFramebuffers(1, &Frame);
            glGenTextures(1, &Picture);
        }
        Width = width;
        Height = height;
        glBindTexture(GL_TEXTURE_2D, Picture);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // The preset filter reads smaller levels, which this texture doesn't have; it would count
        // as incomplete and read as black.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        // Without clamping, a blur at one edge would pull in colours from the opposite one.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glBindFramebuffer(GL_FRAMEBUFFER, Frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Picture, 0);
    }
};

// The pixels that the quads cover and so many around them, counted from the view's own corner.
Rect PixelsAround(std::span<const Quad> quads, const View& view, float margin) {
    // Starts inside out, so it takes at least one quad to get a size that isn't negative. Outline
    // turns away an empty painter first.
    Vec2 low{view.Pixels.Width, view.Pixels.Height}, high;
    for (const Quad& quad : quads)
        for (const Vertex& corner : quad) {
            const Vec2 at = view.ToPixels(corner.Place) - Vec2{view.Pixels.X, view.Pixels.Y};
            low = {std::min(low.X, at.X), std::min(low.Y, at.Y)};
            high = {std::max(high.X, at.X), std::max(high.Y, at.Y)};
        }
    return Rect{low.X, low.Y, high.X - low.X, high.Y - low.Y}.Grown(margin);
}

// Stays in force until the scissor test is turned off, and limits clearing and blitting as well as
// drawing.
void CutTo(const Rect& pixels) {
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(pixels.X), int(pixels.Y), int(pixels.Width), int(pixels.Height));
}

// Has to be asked before a copy is bound: the target may be a framebuffer other than the window's,
// and the effects must find their way back to it.
GLuint PresentTarget() {
    GLint target = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    return GLuint(target);
}

// The linear filter lets the copy be smaller than its source, so Blur gets its first halving from
// this step. Afterwards the copy is still bound for drawing, until DrawFrom binds the next target.
void TakeCopy(GLuint target, const Rect& pixels, const Copy& copy) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy.Frame);
    glBlitFramebuffer(int(pixels.X), int(pixels.Y), int(pixels.Max().X), int(pixels.Max().Y), 0, 0, copy.Width,
                      copy.Height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

// What is drawn next goes there, and reads the copy.
void DrawFrom(const Copy& copy, GLuint target, const Rect& pixels) {
    glBindFramebuffer(GL_FRAMEBUFFER, target);
    glViewport(int(pixels.X), int(pixels.Y), int(pixels.Width), int(pixels.Height));
    glBindTexture(GL_TEXTURE_2D, copy.Picture);
}

}  // namespace

// Turns the world against the camera, then scales. HalfSize stands for half of Pixels, hence the
// division by 2: with HalfSize.X 5 and a Width of 800, a point 5 to the right lies 400 pixels from
// the middle.
Vec2 View::ToPixels(Vec2 world) const {
    const Vec2 seen = (Quat::About({0, 0, 1}, -Rotation) * Vec3(world - Center)).XY();
    return Pixels.Center() + Vec2{seen.X / HalfSize.X * Pixels.Width, seen.Y / HalfSize.Y * Pixels.Height} / 2;
}

// Undoes ToPixels in reverse order, scaling first and turning after. The other way round, a turned
// view with unequal scales would come out skewed.
Vec2 View::ToWorld(Vec2 pixels) const {
    const Vec2 away = (pixels - Pixels.Center()) * 2;
    const Vec2 seen{away.X / Pixels.Width * HalfSize.X, away.Y / Pixels.Height * HalfSize.Y};
    return Center + (Quat::About({0, 0, 1}, Rotation) * Vec3(seen)).XY();
}

// Everything that lies on the graphics chip, made anew after a loss.
struct Renderer::Chip {
    PictureProgram Pictures{PictureFragment}, OnlyPictures{OnlyPictureFragment};
    Program Blurs{ScreenVertex, BlurFragment};
    Program Vignettes{ScreenVertex, VignetteFragment};
    // Must stay below the programs, as members are initialized in the order of their declaration.
    GLint Spread = Blurs.Find("Spread"), Strength = Vignettes.Find("Strength"), Color = Vignettes.Find("Color");
    GLuint Corners = 0, Order = 0, Layout = 0, NoLayout = 0;
    // Copies hold a half, a quarter and an eighth of the size for Blur. WholeCopies are shared by
    // Outline and Distort, so nothing in them may be relied on after a call.
    Copy Copies[3], WholeCopies[2];
    std::optional<Program> Lenses, OutlineRows, Outlines;  // seldom needed, so made only then
    uint32_t Losses = GraphicsLosses();

    Chip() {
        glUseProgram(Pictures.Name);
        // These units match those that Show binds. Sheet needs no line, since a sampler starts out
        // at unit 0.
        glUniform1i(Pictures.Find("Glyphs"), 1);
        glUniform1i(Pictures.Find("TonedSheet"), 2);
        glGenVertexArrays(1, &NoLayout);
        glGenVertexArrays(1, &Layout);
        glGenBuffers(1, &Corners);
        glGenBuffers(1, &Order);
        // The vertex array remembers the attributes and the index buffer, but not which
        // GL_ARRAY_BUFFER is bound. That is why Show binds Corners again before it uploads, and
        // Order not.
        glBindVertexArray(Layout);
        glBindBuffer(GL_ARRAY_BUFFER, Corners);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, Order);
        const auto part = [](GLuint at, GLint count, GLenum type, size_t offset) {
            glEnableVertexAttribArray(at);
            // Bytes are normalized, so 255 reaches the shader as 1; floats go through unchanged.
            glVertexAttribPointer(at, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                                  reinterpret_cast<const void*>(offset));
        };
        part(0, 2, GL_FLOAT, offsetof(Vertex, Place));
        part(1, 2, GL_FLOAT, offsetof(Vertex, Texel));
        part(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, Color));
        part(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, Effect));
    }

    void Cover() const {
        // An array without attributes, so that no vertex buffer is read and Layout stays as it is.
        glBindVertexArray(NoLayout);
        glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    }
};

// A new window knows nothing of what lay on the chip for the last one.
Renderer::Renderer() { WhenGraphicsLost(); }
// Stands here because the unique_ptr can delete a Chip only where its full type is known.
Renderer::~Renderer() = default;

// Call this before setting any blending of your own. It sets the state anew each time because Blur
// and Distort leave blending off, or with other factors, when they are done.
Renderer::Chip& Renderer::Ready() {
    if (!_chip || _chip->Losses != GraphicsLosses()) _chip = std::make_unique<Chip>();
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    return *_chip;
}

void Renderer::Clear(Color color, const Rect& pixels) {
    Ready();  // shaders are made in the first, empty frame, while the first pictures are still being decoded
    // glClear pays no heed to the viewport; only the scissor keeps it from wiping the rest of the
    // target.
    CutTo(pixels);
    glClearColor(color.R, color.G, color.B, color.A);
    glClear(GL_COLOR_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
}

void Renderer::Show(Painter& painter, const View& view) {
    const auto batches = painter.Finish();
    if (batches.empty()) return;
    Chip& chip = Ready();
    glViewport(int(view.Pixels.X), int(view.Pixels.Y), int(view.Pixels.Width), int(view.Pixels.Height));
    chip.Pictures.LookThrough(view);
    chip.OnlyPictures.LookThrough(view);

    glBindVertexArray(chip.Layout);
    glBindBuffer(GL_ARRAY_BUFFER, chip.Corners);
    // All quads and indices go up in one piece; each batch is then just a range of the indices.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(painter.Quads().size_bytes()), painter.Quads().data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(painter.Indices().size_bytes()), painter.Indices().data(),
                 GL_STREAM_DRAW);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, GlyphAtlas::Current().TextureName());
    for (const Painter::Batch& batch : batches) {
        if (!batch.Show()) continue;
        glUseProgram(batch.OnlyPictures ? chip.OnlyPictures.Name : chip.Pictures.Name);
        glActiveTexture(GL_TEXTURE2);
        if (batch.TonedSheet) glBindTexture(GL_TEXTURE_2D, batch.TonedSheet->Name());
        glActiveTexture(GL_TEXTURE0);
        if (batch.Sheet) glBindTexture(GL_TEXTURE_2D, batch.Sheet->Name());
        // The last argument is an offset in bytes: a First of 6 becomes 24.
        glDrawElements(GL_TRIANGLES, GLsizei(batch.Count), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(size_t(batch.First) * sizeof(uint32_t)));
        DrawCalls++;
    }
    // With no array bound, an index buffer bound later elsewhere can't slip into Layout.
    glBindVertexArray(0);
    painter.Clear();
    GlyphAtlas::Current().MakeRoom();
}

// Draws the painter into a copy, finds for each pixel the way to the nearest one of that shape in
// two passes, and colours those that are near enough. The painter ends up empty, as after Show.
void Renderer::Outline(Painter& painter, const View& view, Color color, float width) {
    if (painter.Quads().empty()) return painter.Clear();
    Chip& chip = Ready();
    if (!chip.Outlines) {
        chip.OutlineRows.emplace(ScreenVertex, OutlineRowFragment);
        chip.Outlines.emplace(ScreenVertex, OutlineFragment);
    }
    width = std::max(width, 1.f);
    // The line fades out at width + 1, so the search has to reach that far: a width of 2.5 ends at
    // 3.5 and gives a reach of 4.
    const float reach = std::ceil(width) + 1;
    const Rect line = PixelsAround(painter.Quads(), view, reach);
    // The second pass looks up to reach rows beyond the line's box, so the first must have filled
    // those, with one pixel to spare. With a reach of 4 that is a margin of 9 around the quads;
    // farther out, rows may hold leftovers. Both boxes are measured now because Show empties the
    // painter.
    const Rect searched = PixelsAround(painter.Quads(), view, 2 * reach + 1);

    const GLuint target = PresentTarget();
    // The copies begin at 0, wherever the view lies in the target.
    View own = view;
    own.Pixels.X = own.Pixels.Y = 0;
    auto& [shape, rows] = chip.WholeCopies;
    for (Copy& copy : chip.WholeCopies) copy.Fit(int(own.Pixels.Width), int(own.Pixels.Height));
    glBindFramebuffer(GL_FRAMEBUFFER, shape.Frame);
    Clear({0, 0, 0, 0}, own.Pixels);
    Show(painter, own);

    // Distances have to replace what is in the copy, not mix with it. This must follow Clear and
    // Show, as their Ready turns blending on.
    glDisable(GL_BLEND);
    glUseProgram(chip.OutlineRows->Name);
    glUniform1i(chip.OutlineRows->Find("Reach"), int(reach));
    DrawFrom(shape, rows.Frame, own.Pixels);
    CutTo(searched);
    chip.Cover();

    glEnable(GL_BLEND);
    glUseProgram(chip.Outlines->Name);
    glUniform1i(chip.Outlines->Find("Reach"), int(reach));
    glUniform1f(chip.Outlines->Find("Width"), width);
    glUniform4f(chip.Outlines->Find("Color"), color.R, color.G, color.B, color.A);
    DrawFrom(rows, target, view.Pixels);
    // The scissor counts from the target's corner, so the view's corner is added back.
    CutTo({line.X + view.Pixels.X, line.Y + view.Pixels.Y, line.Width, line.Height});
    chip.Cover();
    glDisable(GL_SCISSOR_TEST);
}

void Renderer::Blur(const Rect& pixels, float strength) {
    if (strength <= 0) return;
    Chip& chip = Ready();
    const GLuint target = PresentTarget();
    const int width = int(pixels.Width), height = int(pixels.Height);
    // A width of 1920 gives 960, 480 and 240. A texture needs at least one pixel each way, hence
    // the lower bound for tiny areas.
    for (int i = 0; i < 3; i++) chip.Copies[i].Fit(std::max(1, width >> (i + 1)), std::max(1, height >> (i + 1)));
    const Copy* copies = chip.Copies;
    TakeCopy(target, pixels, copies[0]);

    glDisable(GL_BLEND);
    glUseProgram(chip.Blurs.Name);
    glUniform1f(chip.Spread, 1);
    int from = 0;
    // Down to the eighth and up again to the half; the last step, back to full size, is drawn onto
    // the target. A picture can't be read while it is drawn to, so from and to always differ, and
    // the way up overwrites only copies that have been used already.
    for (const int to : {1, 2, 1, 0}) {
        DrawFrom(copies[from], copies[to].Frame, {0, 0, float(copies[to].Width), float(copies[to].Height)});
        chip.Cover();
        from = to;
    }
    // Mixes by a constant share: strength 0.3 shows 0.3 of the blur and 0.7 of the sharp picture
    // beneath. From 1 on the blur simply replaces it.
    if (strength < 1) {
        glEnable(GL_BLEND);
        glBlendColor(0, 0, 0, strength);
        glBlendFunc(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA);
    }
    DrawFrom(copies[0], target, pixels);
    chip.Cover();
}

void Renderer::Distort(const Rect& pixels, float intensity) {
    // At 0 the lens would give back the same picture, so the copy is saved. Negative values pass
    // and pull the middle together.
    if (intensity == 0) return;
    Chip& chip = Ready();
    if (!chip.Lenses) chip.Lenses.emplace(ScreenVertex, LensFragment);
    const GLuint target = PresentTarget();
    Copy& copy = chip.WholeCopies[0];
    copy.Fit(int(pixels.Width), int(pixels.Height));
    TakeCopy(target, pixels, copy);

    glDisable(GL_BLEND);
    glUseProgram(chip.Lenses->Name);
    glUniform1f(chip.Lenses->Find("Intensity"), intensity);
    DrawFrom(copy, target, pixels);
    chip.Cover();
}

// Needs no copy, as it reads nothing of the target and relies on the blending from Ready.
void Renderer::Vignette(const Rect& pixels, float strength, Color color) {
    if (strength <= 0) return;
    Chip& chip = Ready();
    glViewport(int(pixels.X), int(pixels.Y), int(pixels.Width), int(pixels.Height));
    glUseProgram(chip.Vignettes.Name);
    glUniform1f(chip.Strength, strength);
    glUniform4f(chip.Color, color.R, color.G, color.B, color.A);
    chip.Cover();
}

// Reads from the framebuffer that is bound at the time. Rows are swapped in pairs from the outside
// in, so an odd height leaves its middle row in place.
Image Renderer::Read(const Rect& pixels) {
    const int width = int(pixels.Width), height = int(pixels.Height);
    Image image = Image::Of(width, height);
    // Four bytes a pixel fit the preset row alignment of four, so the rows come without gaps at
    // any width.
    glReadPixels(int(pixels.X), int(pixels.Y), width, height, GL_RGBA, GL_UNSIGNED_BYTE, image.Pixels.data());
    // The graphics library begins with the lowest row.
    for (int y = 0; y < height / 2; y++)
        std::swap_ranges(image.At(0, y), image.At(0, y) + width * 4, image.At(0, height - 1 - y));
    return image;
}
