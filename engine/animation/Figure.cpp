/*
 * Turns the description of a figure into template JSON, and also checks such a description and
 * works out the pivots of its sprites. All three first read the JSON into the same structs. Maker
 * then writes the clips and hangs the parts below each other by the names of their parents,
 * turning canvas coordinates with y down into places with y up. Making a template drops the faults
 * found while reading; only FigureFaults returns them.
 */
#include "engine/animation/Figure.h"

#include <algorithm>
#include <array>

#include "engine/animation/Ease.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"

namespace {

// The file as it is written, with its small names.
struct FigurePart {
    std::string name, parent, sprite;
    std::array<float, 4> box{};  // left, top, width, height
    // A point on the canvas like the corner of the box, not relative to it.
    Vec2 pivot;
    int32_t order = 0;
    FIELDS(name, parent, sprite, box, pivot, order)
};
struct Key {
    float time = 0;
    // Empty means that the key does not mention the value, which is not the same as 0: AddTrack
    // writes only what some key of the track mentions.
    std::optional<float> dx, dy, angle, sx, sy, alpha;
    std::optional<std::string> sprite;
    eEase ease = eEase::Linear;
    FIELDS(time, dx, dy, angle, sx, sy, alpha, sprite, ease)
};
struct Clip {
    float length = 0;
    bool loop = false;
    std::map<std::string, std::vector<Key>> tracks;
    FIELDS(length, loop, tracks)
};
struct Figure {
    Vec2 canvas, ground;
    float pixelsPerUnit = 1;
    std::vector<FigurePart> parts;
    std::map<std::string, Clip> clips;
    FIELDS(canvas, ground, pixelsPerUnit, parts, clips)
};

Figure Read(const Json& json) {
    Figure figure;
    FieldReader reader;
    ReadJson(figure, json, reader);
    return figure;
}

// Goes through the writer of float fields, so numbers look as they do in any written field.
Json Number(float value) {
    Json json;
    TypeOfField<float>::Get().Write(&value, json);
    return json;
}
Json Text(std::string text) { return Json(Json::Kind::Text, std::move(text)); }
Json Numbers(std::initializer_list<float> values) {
    Json list(Json::Kind::List);
    for (const float value : values) list.Add(Number(value));
    return list;
}

class Maker {
public:
    Maker(std::string name, const Json& json) : _name(std::move(name)), _figure(Read(json)) {}

    Json Template() const {
        Json root(Json::Kind::Object);
        root.Add("name", Text(_name));
        root.Add("SortingGroup", Json(Json::Kind::Object));
        root.Add("AnimationEventReceiver", Json(Json::Kind::Object));
        Json& animator = root.Add("Animator", Json(Json::Kind::Object));
        Json& clips = animator.Add("Clips", Json(Json::Kind::Object));
        // The animator begins with its first clip, and the map is sorted by name, so a clip called
        // Attack would otherwise come before Idle.
        for (const char* first : {"Idle", "Run"}) AddClip(clips, first);
        for (const auto& [name, clip] : _figure.clips)
            if (name != "Idle" && name != "Run") AddClip(clips, name);

        // The pictures have more pixels than the canvas has units.
        Json parts(Json::Kind::Object);
        parts.Add("name", Text("Parts"));
        // Undoes the factor in Way for places: with 2 pixels per unit, a way of 10 is written as
        // 20 times the world scale and halved again here. The sprites themselves are shrunk by it.
        parts.Add("scale", Numbers({1 / _figure.pixelsPerUnit, 1 / _figure.pixelsPerUnit, 1}));
        AddParts(parts, "", _figure.ground);
        root.Add("children", Json(Json::Kind::List)).Add(std::move(parts));
        return root;
    }

private:
    std::string SpriteOf(const std::string& sprite) const { return "Figure" + _name + "/" + sprite; }
    // A way on the canvas, whose y points down, in units of the world before the scale of the parts.
    Vec2 Way(Vec2 units) const { return Vec2{units.X, -units.Y} * (_figure.pixelsPerUnit * Sprite::WorldScale); }

    // Adds the parts whose parent has this name, then calls itself for the children of each. The
    // first call passes an empty name and the ground, so parts without a parent stand relative to
    // the ground. A part with an unknown parent is reached by no call and left out.
    void AddParts(Json& parent, const std::string& name, Vec2 from) const {
        Json children(Json::Kind::List);
        for (const FigurePart& part : _figure.parts) {
            if (part.parent != name) continue;
            Json& object = children.Add(Json(Json::Kind::Object));
            object.Add("name", Text(part.name));
            // Relative to the parent's pivot: 20 below a parent at 50 on the canvas is 30 higher,
            // so Y becomes positive.
            const Vec2 place = Way(part.pivot - from);
            object.Add("position", Numbers({place.X, place.Y}));
            Json& renderer = object.Add("SpriteRenderer", Json(Json::Kind::Object));
            renderer.Add("Sprite", Text(SpriteOf(part.sprite)));
            renderer.Add("SortingOrder", Number(float(part.order)));
            AddParts(object, part.name, part.pivot);
        }
        if (!children.Items().empty()) parent.Add("children", std::move(children));
    }

    void AddClip(Json& clips, const std::string& name) const {
        const auto found = _figure.clips.find(name);
        // Idle and Run are asked for without knowing whether the figure has them.
        if (found == _figure.clips.end()) return;
        const Clip& clip = found->second;
        Json& to = clips.Add(name, Json(Json::Kind::Object));
        to.Add("Length", Number(clip.length));
        if (clip.loop) to.Add("Loop", Json(Json::Kind::True));
        // Only if there is an Idle, as a following clip that does not exist is a fault of the
        // template.
        if (!clip.loop && _figure.clips.contains("Idle")) to.Add("Then", Text("Idle"));
        const bool runs = _figure.clips.contains("Run");
        if (name == "Idle" && runs) to.Add("To", Json(Json::Kind::Object)).Add("Run", Text("IsRun"));
        if (name == "Run") to.Add("To", Json(Json::Kind::Object)).Add("Idle", Text("!IsRun"));
        Json& keys = to.Add("Keys", Json(Json::Kind::Object));
        // Goes by the parts and not by the tracks, so a track for an unknown part is dropped here;
        // FigureFaults reports it.
        for (const FigurePart& part : _figure.parts)
            if (const auto track = clip.tracks.find(part.name); track != clip.tracks.end())
                AddTrack(keys.Add(part.name, Json(Json::Kind::List)), part, track->second);
    }

    // A key states the whole pose: what one key of the track sets is at rest in those that leave it out.
    void AddTrack(Json& list, const FigurePart& part, const std::vector<Key>& keys) const {
        // True if at least one key mentions at least one of the fields given.
        const auto sets = [&](auto... fields) {
            return std::ranges::any_of(keys, [&](const Key& key) { return ((key.*fields).has_value() || ...); });
        };
        // Both axes count together, because a key writes Position and Scale whole.
        const bool moves = sets(&Key::dx, &Key::dy), turns = sets(&Key::angle), grows = sets(&Key::sx, &Key::sy),
                   fades = sets(&Key::alpha), changes = sets(&Key::sprite);
        const FigurePart* parent = nullptr;
        for (const FigurePart& it : _figure.parts)
            if (it.name == part.parent) parent = &it;
        // A keyed Position replaces the part's own, so the offsets must start from the same place
        // that AddParts gives it. With a pivot at (10, 20) and the parent's at (10, 50), a dx of 5
        // leads to (5, -30) on the canvas.
        const Vec2 rest = part.pivot - (parent ? parent->pivot : _figure.ground);
        for (const Key& key : keys) {
            Json& to = list.Add(Json(Json::Kind::Object));
            to.Add("Time", Number(key.time));
            if (moves) {
                const Vec2 place = Way(rest + Vec2{key.dx.value_or(0), key.dy.value_or(0)});
                to.Add("Position", Numbers({place.X, place.Y}));
            }
            // With y turned over, a turn goes the other way round.
            if (turns) to.Add("Angle", Number(-key.angle.value_or(0)));
            if (grows) to.Add("Scale", Numbers({key.sx.value_or(1), key.sy.value_or(1)}));
            if (fades) to.Add("Tint.A", Number(key.alpha.value_or(1)));
            if (changes) to.Add("Sprite", Text(SpriteOf(key.sprite.value_or(part.sprite))));
            if (key.ease != eEase::Linear) to.Add("Ease", Text(EnumName(key.ease)));
        }
    }

    std::string _name;
    Figure _figure;
};

}  // namespace

Json FigureTemplate(const std::string& name, const Json& figure) { return Maker(name, figure).Template(); }

std::vector<std::string> FigureFaults(const std::string& place, const Json& json) {
    Figure figure;
    // Unlike in Read, a field that the structs do not know is a fault here.
    FieldReader reader(place, FieldReader::Unknown::Fault);
    ReadJson(figure, json, reader);
    // The count serves two checks: 0 means that nobody has the name, more than 1 that it is not
    // unique.
    const auto named = [&](const std::string& name) {
        return std::ranges::count(figure.parts, name, &FigurePart::name);
    };
    for (const FigurePart& part : figure.parts) {
        if (part.name.empty() || named(part.name) > 1)
            reader.Fault("parts: '" + part.name + "' needs a name of its own");
        if (!part.parent.empty() && !named(part.parent))
            reader.Fault("parts." + part.name + ".parent: there is no part '" + part.parent + "'");
    }
    for (const auto& [name, clip] : figure.clips)
        for (const auto& [part, keys] : clip.tracks)
            if (!named(part)) reader.Fault("clips." + name + ".tracks: there is no part '" + part + "'");
    return reader.Faults();
}

std::map<std::string, Vec2> FigurePivots(const Json& json) {
    const Figure figure = Read(json);
    std::map<std::string, Vec2> pivots;
    for (const FigurePart& part : figure.parts) {
        // From the top left of the canvas to shares counted from the bottom left: a box at (10,
        // 20) of 40 by 80 with the pivot at (30, 90) gives 0.5 and 1 - 70 / 80 = 0.125.
        const Vec2 pivot{(part.pivot.X - part.box[0]) / part.box[2],
                         1 - (part.pivot.Y - part.box[1]) / part.box[3]};
        pivots[part.sprite] = pivot;
        // Sprites that keys swap in stand on the same place of the part and get the same pivot. If
        // parts share a sprite, the last one written counts.
        for (const auto& [name, clip] : figure.clips)
            if (const auto track = clip.tracks.find(part.name); track != clip.tracks.end())
                for (const Key& key : track->second)
                    if (key.sprite) pivots[*key.sprite] = pivot;
    }
    return pivots;
}
