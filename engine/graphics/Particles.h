#pragma once

#include <vector>

#include "engine/graphics/Painter.h"

// The area that particles come from: a point, a disc, its edge, a rectangle, or the oval that a sprite fills.
ENUM(eEmitFrom, int32_t, Point = 0, Disc, Edge, Box, Sprite)

// How an emitter works. Pairs are a smallest and a largest value; each particle draws its own. Lists are spread
// evenly over a particle's life and run into each other.
struct ParticleData {
    float Duration = 1;  // of emitting, in seconds; then it ends or begins again
    bool Loop = false;
    float Rate = 0;  // particles a second
    struct Burst {
        float Time = 0;
        int32_t Count = 10;
        FIELDS(Time, Count)
    };
    std::vector<Burst> Bursts;
    int32_t Most = 200;  // alive at a time

    eEmitFrom From = eEmitFrom::Point;
    Vec2 Area{1, 1};  // half width and half height; of a sprite: a factor
    SpriteRef AreaSprite;
    Vec2 Direction{0, 360};  // degrees, counter-clockwise from the right
    bool Outward = false;    // away from the middle instead
    bool Stays = false;      // what is out does not move along with the emitter

    Vec2 Life{1, 1};
    Vec2 Speed{1, 1};
    Vec2 Gravity;
    float Drag = 0;  // share of the speed that is lost in a second, roughly
    Vec2 Size{1, 1};
    std::vector<float> Sizes;  // factors over the life
    Color Tint;
    std::vector<Color> Colors;       // over the life, with their alpha
    Vec2 Rotation;                   // degrees
    Vec2 Spin;                       // degrees a second
    float Light = 0;                 // 1: glows
    std::vector<SpriteRef> Sprites;  // each particle draws one; an empty entry shows nothing
    FIELDS(Duration, Loop, Rate, Bursts, Most, From, Area, AreaSprite, Direction, Outward, Stays, Life, Speed,
           Gravity, Drag, Size, Sizes, Tint, Colors, Rotation, Spin, Light, Sprites)
};

// The particles of one emitter.
class Particles {
public:
    // From the start; what is out lives on.
    void Play() {
        _time = 0;
        _due = 0;
        _emits = true;
    }
    void StopEmitting() { _emits = false; }
    void Clear() {
        _all.clear();
        _emits = false;
    }
    bool Over() const { return !_emits && _all.empty(); }

    void Update(const ParticleData& data, float seconds, const Matrix& place);
    void Draw(const ParticleData& data, Painter& painter, const Matrix& place, DrawOrder order) const;

private:
    struct Particle {
        Vec2 Place, Speed;
        float Age = 0, Life = 1, Size = 1, Rotation = 0, Spin = 0;
        uint32_t Sprite = 0;
    };
    void Emit(const ParticleData& data, int count, const Matrix& place);

    std::vector<Particle> _all;
    float _time = 0;  // since the start of the round
    float _due = 0;   // particles that the rate owes
    bool _emits = false;
};
