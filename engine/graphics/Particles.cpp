/*
 * Moves the particles of one emitter and hands them to a painter as textured quads. Update ages
 * and moves what is alive, drops what has outlived its life, and only then runs the emission
 * clock, which calls Emit for bursts and for the steady rate. Draw changes nothing in the
 * particles. The template and the placement come in anew with each call, so just the particles,
 * the clock, the owed fraction and the emitting flag last between frames.
 */
#include "engine/graphics/Particles.h"

#include <cmath>

#include "engine/base/math/Directions.h"
#include "engine/base/math/Random.h"

namespace {

constexpr int MostParticles = 10000;  // of one emitter, whatever its template says

float Draw(Vec2 pair) { return LooksRandom.Range(pair.X, pair.Y); }

// Reads a list as a curve over share 0 to 1: with three entries, share 0.75 gives place 1.5,
// halfway between entries 1 and 2.
template <class T>
T At(const std::vector<T>& list, float share, T none) {
    if (list.empty()) return none;
    const float place = share * float(list.size() - 1);
    const size_t first = std::min(size_t(place), list.size() - 1), second = std::min(first + 1, list.size() - 1);
    return Lerp(list[first], list[second], place - float(first));
}

Vec2 PointIn(const ParticleData& data) {
    const Vec2 around = DirectionOf(LooksRandom.Range(0.f, 360.f));
    const float away = LooksRandom.Range(0.f, 1.f);
    switch (data.From) {
    case eEmitFrom::Point: return {};
    // Without the square root half of the points would crowd into the inner half of the radius,
    // which is only a quarter of the disc.
    case eEmitFrom::Disc: return around * data.Area * std::sqrt(away);
    case eEmitFrom::Edge: return around * data.Area;
    case eEmitFrom::Box: {
        const float x = LooksRandom.Range(-1.f, 1.f);
        return Vec2{x, LooksRandom.Range(-1.f, 1.f)} * data.Area;
    }
    case eEmitFrom::Sprite: {
        if (!data.AreaSprite) return {};
        const Rect area = data.AreaSprite->WorldArea();
        return (area.Center() + around * area.Size() * (std::sqrt(away) / 2)) * data.Area;
    }
    }
    return {};
}

}  // namespace

void Particles::Emit(const ParticleData& data, int count, const Matrix& place) {
    // Older particles count towards the limit too; what finds no room is dropped, not put off.
    for (int i = 0; i < count && int(_all.size()) < std::min(data.Most, MostParticles); i++) {
        Particle made;
        made.Place = PointIn(data);
        // The very middle has no way outward to normalize, so it takes a drawn direction, as does
        // each particle of eEmitFrom::Point.
        const Vec2 direction =
            data.Outward && made.Place != Vec2{} ? made.Place.Normalized() : DirectionOf(::Draw(data.Direction));
        made.Speed = direction * ::Draw(data.Speed);
        // Draw divides by Life, so it must stay above 0.
        made.Life = std::max(0.01f, ::Draw(data.Life));
        made.Size = ::Draw(data.Size);
        made.Rotation = ::Draw(data.Rotation);
        made.Spin = ::Draw(data.Spin);
        if (data.Sprites.size() > 1) made.Sprite = uint32_t(LooksRandom.Range(0, int32_t(data.Sprites.size())));
        // Staying particles are turned into world coordinates once, here; the others keep the
        // emitter's own, and Draw passes its placement along.
        if (data.Stays) {
            made.Place = place.Point(made.Place).XY();
            made.Speed = place.Direction(made.Speed).XY();
            made.Size *= place.AxisY.XY().Length();
        }
        _all.push_back(made);
    }
}

void Particles::Update(const ParticleData& data, float seconds, const Matrix& place) {
    if (seconds <= 0) return;
    const Vec2 gravity = data.Stays ? data.Gravity * place.AxisY.XY().Length() : data.Gravity;
    // Dividing never turns the speed round, however long the frame: a Drag of 2 over 0.5 seconds
    // halves it.
    const float slower = 1 / (1 + data.Drag * seconds);
    for (Particle& it : _all) {
        it.Age += seconds;
        it.Speed = (it.Speed + gravity * seconds) * slower;
        it.Place += it.Speed * seconds;
        it.Rotation += it.Spin * seconds;
    }
    // Comes before emitting, so that the dead free their room under the limit and new particles
    // start at age 0.
    std::erase_if(_all, [](const Particle& it) { return it.Age >= it.Life; });

    // Round by round, as a long frame may hold the end of one and the start of the next. Not without end: a round
    // may be too short to use up any time.
    constexpr int MostRounds = 100;
    for (int round = 0; round < MostRounds && _emits && seconds > 0; round++) {
        const float end = std::min(_time + seconds, data.Duration);
        for (const ParticleData::Burst& burst : data.Bursts)
            if (burst.Time >= _time && (burst.Time < end || (burst.Time == 0 && _time == 0)))
                Emit(data, burst.Count, place);
        // The fraction is carried over: at a rate of 10 and 0.06 seconds a frame, 0.6 is owed,
        // then 1.2, which makes one particle and leaves 0.2.
        _due += data.Rate * (end - _time);
        if (_due >= 1) Emit(data, int(std::min(_due, float(MostParticles))), place);
        _due -= std::floor(_due);
        seconds -= end - _time;
        _time = end;
        if (_time < data.Duration) break;
        _time = 0;
        _emits = data.Loop && data.Duration > 0;
    }
}

void Particles::Draw(const ParticleData& data, Painter& painter, const Matrix& place, DrawOrder order) const {
    if (_all.empty() || data.Sprites.empty()) return;
    static std::vector<Quad> quads;  // keeps its memory
    Matrix from = place;
    if (data.Stays) from = {.Offset = {0, 0, place.Offset.Z}};
    painter.Place(from, order);

    const Look look{.Tint = data.Tint, .Light = data.Light};
    const Texture* sheet = nullptr;
    quads.clear();
    for (const Particle& it : _all) {
        const SpriteRef& drawn = data.Sprites[std::min<size_t>(it.Sprite, data.Sprites.size() - 1)];
        if (!drawn) continue;
        const Sprite& sprite = *drawn;
        if (sprite.Sheet.get() != sheet) {
            // One call draws from one sheet, so a change of sheet first sends off what has been
            // gathered.
            if (!quads.empty()) painter.Draw(sheet, quads, look);
            quads.clear();
            sheet = sprite.Sheet.get();
        }
        const float share = it.Age / it.Life, size = it.Size * At(data.Sizes, share, 1.f) / 2;
        const uint32_t color = Pack(At(data.Colors, share, Color{}));
        // As high as the size says, as wide as the picture wants.
        const Vec2 up = DirectionOf(it.Rotation + 90) * size,
                   side = Vec2{up.Y, -up.X} * (sprite.Size.X / sprite.Size.Y);
        quads.push_back({Vertex{it.Place - side - up, sprite.From, color},
                         {it.Place - side + up, {sprite.From.X, sprite.To.Y}, color},
                         {it.Place + side + up, sprite.To, color},
                         {it.Place + side - up, {sprite.To.X, sprite.From.Y}, color}});
    }
    if (!quads.empty()) painter.Draw(sheet, quads, look);
}
