/*
 * Compares text and sprite drawing with a floor, the least that like work costs. For text the
 * floor is the same 500 blocks with numbers that stay as they are; for sprites it is the same
 * quads sent to the driver with a minimal shader. Both sides of each pair are handed to
 * CompareToFloor.
 */
#include <GLES3/gl3.h>

#include "engine/base/BenchRatio.h"
#include "engine/base/math/Random.h"
#include "engine/graphics/TestScreen.h"
#include "engine/graphics/TextBlock.h"

namespace {

// 500 short numbers.
struct Numbers {
    TextStyle Style{
        .Font = TestScreen::FontOf("truetype/quicksand/Quicksand-Bold.ttf"), .Size = 30, .Wrap = false};
    std::vector<TextBlock> Blocks = std::vector<TextBlock>(500);
    Painter Paper;

    void Show(int frame) {
        for (size_t i = 0; i < Blocks.size(); i++) {
            char text[8];
            // From 10000 to 99999, so five characters that fit the buffer. A new frame adds 7,
            // which changes every number.
            int number = 10000 + (frame * 7 + int(i) * 13) % 90000, length = 0;
            // The digits come out backwards, 10013 as "31001", which does not matter for the
            // measurement.
            for (; number > 0; number /= 10) text[length++] = char('0' + number % 10);
            Blocks[i].Set({text, size_t(length)}, Style, {100, 40});
            Paper.Place({.Offset = {float(i), 0, 0}});
            Blocks[i].Draw(Paper, {});
        }
        benchmark::DoNotOptimize(Paper.Quads().data());
        // Without this the quads of all frames would pile up.
        Paper.Clear();
    }
};

// The floor shows frame 0 again and again, so its texts change only the first time. What lies
// between the two is the price of a change.
void ChangingNumbers(benchmark::State& state) {
    Numbers ours, floor;
    int frame = 0;
    CompareToFloor(state, [&] { ours.Show(frame++); }, [&] { floor.Show(0); }, 3);
}

// Quads straight to the driver, with the shortest shader that shows a picture.
class PlainDrawing {
public:
    PlainDrawing() {
        // Places run from 0 to 720 across and from 0 to 1280 upwards: 180 across becomes 180 / 360
        // - 1 = -0.5.
        Attach(GL_VERTEX_SHADER, R"(#version 300 es
            layout(location = 0) in vec4 Corner;
            out vec2 texel;
            void main() { gl_Position = vec4(Corner.xy / vec2(360, 640) - 1.0, 0, 1); texel = Corner.zw; })");
        Attach(GL_FRAGMENT_SHADER, R"(#version 300 es
            precision highp float;
            uniform sampler2D Sheet;
            in vec2 texel;
            out vec4 result;
            void main() { result = texture(Sheet, texel); })");
        glLinkProgram(_program);
        glGenBuffers(2, _buffers);
    }

    void Show(const Sprite& sprite, std::span<const Rect> areas) {
        _quads.clear();
        _indices.clear();
        for (const Rect& area : areas) {
            // Counted before the quad is added, so the second one gets 4, 5, 6, 6, 7, 4.
            for (const uint32_t corner : {0, 1, 2, 2, 3, 0})
                _indices.push_back(uint32_t(_quads.size()) * 4 + corner);
            const Vec2 low = area.Min(), high = area.Max(), from = sprite.From, to = sprite.To;
            _quads.push_back({Vertex{low, from},
                              {{low.X, high.Y}, {from.X, to.Y}},
                              {high, to},
                              {{high.X, low.Y}, {to.X, from.Y}}});
        }
        glUseProgram(_program);
        glBindTexture(GL_TEXTURE_2D, sprite.Sheet->Name());
        // Both buffers stay bound: the attribute and the draw call below read from them, and their
        // null pointers mean offset 0.
        Fill(GL_ARRAY_BUFFER, _buffers[0], std::as_bytes(std::span(_quads)));
        Fill(GL_ELEMENT_ARRAY_BUFFER, _buffers[1], std::as_bytes(std::span(_indices)));
        glEnableVertexAttribArray(0);
        // The four floats are place and texel; the stride skips colour and effect.
        glVertexAttribPointer(0, 4, GL_FLOAT, false, sizeof(Vertex), nullptr);
        glDrawElements(GL_TRIANGLES, GLsizei(_indices.size()), GL_UNSIGNED_INT, nullptr);
    }

private:
    void Attach(GLenum kind, const char* text) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        glAttachShader(_program, shader);
    }
    static void Fill(GLenum kind, GLuint buffer, std::span<const std::byte> bytes) {
        glBindBuffer(kind, buffer);
        glBufferData(kind, GLsizeiptr(bytes.size()), bytes.data(), GL_STREAM_DRAW);
    }

    GLuint _program = glCreateProgram(), _buffers[2];
    std::vector<Quad> _quads;
    std::vector<uint32_t> _indices;
};

// Down to the pixels. A software driver has threads of its own, so the whole program's time counts.
void SpritesOnTheDriver(benchmark::State& state) {
    TestScreen screen;
    Image picture = Image::Of(32, 32);
    std::ranges::fill(picture.Pixels, 128);
    const SpriteRef sprite = Sprite::Of(std::make_shared<Texture>(std::move(picture)));
    Random random;
    std::vector<Rect> areas(20000, {0, 0, 24, 24});
    for (Rect& area : areas) {
        // With sides of 24 every area ends within 720 by 1280, so no pixels are lost at the
        // border.
        area.X = random.Range(0.f, 696.f);
        area.Y = random.Range(0.f, 1256.f);
    }
    const auto paint = [&] {
        for (const Rect& area : areas) screen.Painter.Draw(*sprite, area);
        screen.Show();
        // Waits until the pixels are done. Otherwise only handing over the commands would be
        // measured.
        glFinish();
    };
    // Made after the screen, since its members already call the driver.
    PlainDrawing plain;
    const auto draw = [&] {
        plain.Show(*sprite, areas);
        glFinish();
    };
    // Each runs once unmeasured, so that growing buffers and other first-time work do not count.
    paint();
    draw();
    CompareToFloor(state, paint, draw, 1.2, CLOCK_PROCESS_CPUTIME_ID);
}

}  // namespace

BENCHMARK(ChangingNumbers)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(SpritesOnTheDriver)->UseManualTime()->Iterations(9)->Unit(benchmark::kMillisecond);
