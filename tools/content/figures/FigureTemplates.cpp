/*
 * Builds a figure's templates as JSON: a root with the animator, below it one object for all
 * parts, and in that the tree of parts and points. TemplateMaker works on its own copy of the
 * figure, where layers get their joints first; tree and clips are then made from the same names
 * and pivots, so that keys match their objects. The templates for screen and battle differ in
 * scale, in the addresses of their sprites and in what the root carries. The figure must have
 * passed Figure::Check and have an order that is not empty.
 */
#include "tools/content/figures/FigureTemplates.h"

#include <algorithm>
#include <utility>

#include "engine/animation/Animation.h"
#include "tools/content/figures/FigureDrawings.h"

namespace {

// Parts are sorted by depth and leave the orders to what is hung on them, which goes behind with a depth above 0.
constexpr float DepthStep = 0.001f;

Json Numbers(std::vector<float> values) { return ToJson(values); }
Json Words(std::string text) { return Json(Json::Kind::Text, std::move(text)); }
Json& AddObject(Json& to, std::string name) { return to.Add(std::move(name), Json(Json::Kind::Object)); }

// A way on the canvas, whose y points down, in the units that sprites have in the world.
Vec2 WayOf(Vec2 units) { return Vec2{units.X, -units.Y} * (Figure::SpriteUnits * Sprite::WorldScale); }

// A layer moves joints of its own, which hold the parts: a hero strikes and runs at once.
void AddJointsForLayers(Figure& figure) {
    for (auto& [clipName, clip] : figure.clips) {
        if (clip.layer.empty()) continue;
        // The tracks are taken out and put back under the names of their joints; those of parts
        // that are not in the order are dropped.
        for (auto& [name, track] : std::exchange(clip.tracks, {})) {
            if (!figure.Has(name)) continue;
            const std::string joint = name + " of " + clip.layer;
            clip.tracks[joint] = std::move(track);
            // A second clip of the same layer shares the joint that the first one made.
            if (figure.Has(joint)) continue;
            Figure::Part& part = figure.parts.at(name);
            // The joint takes the part's place below its parent and becomes the part's parent. As
            // both have one pivot, the part lies exactly on it. The sprite is empty, not left out,
            // which would mean a picture named as the joint. A second layer puts its joint between
            // the first and the part, so that both movements reach the part.
            figure.parts[joint] = {std::exchange(part.parent, joint), "", part.pivot};
            figure.order.insert(std::ranges::find(figure.order, name), joint);
        }
    }
}

class TemplateMaker {
public:
    TemplateMaker(const Figure& figure, std::string sprites) : _figure(figure), _sprites(std::move(sprites)) {
        AddJointsForLayers(_figure);
    }

    Json Make(const std::string& name, float scale) const {
        Json root(Json::Kind::Object);
        root.Add("name", Words(name));
        // The third number stays 1, so that depths are not scaled along.
        root.Add("scale", Numbers({scale, scale, 1}));
        AddObject(root, "AnimationEventReceiver");
        AddObject(root, "Animator").Add("Clips", Clips());
        Json& parts = root.Add("children", Json(Json::Kind::List)).Add(Json(Json::Kind::Object));
        parts.Add("name", Words("Parts"));
        // Takes back the SpriteUnits of WayOf: a canvas unit is 2 * WorldScale inside and half of
        // that after this scale; with the 1 / WorldScale of a screen it ends as 1.
        parts.Add("scale", Numbers({1 / Figure::SpriteUnits, 1 / Figure::SpriteUnits, 1}));
        parts.Add("children", ChildrenOf(""));
        return root;
    }

private:
    // Views find their points by name, so a part gives way to a point.
    std::string ObjectOf(const std::string& part) const {
        // Clips name their keys through this too, so a renamed part keeps its movement.
        return _figure.points.contains(part) ? part + "Part" : part;
    }
    Vec2 PivotOf(const std::string& part) const {
        return part.empty() ? Figure::Ground : _figure.parts.at(part).pivot;
    }
    float DepthOf(const std::string& part) const {
        if (part.empty()) return 0;
        // The first of the order lies at -0.001, the third at -0.003; what has no parent counts
        // from 0.
        return -DepthStep * float(std::ranges::find(_figure.order, part) - _figure.order.begin() + 1);
    }

    Json Child(const std::string& name, const std::string& parent, Vec2 place, float depth) const {
        Json object(Json::Kind::Object);
        const Vec2 way = WayOf(place - PivotOf(parent));
        object.Add("name", Words(name));
        // Positions count from the parent, so its depth is taken off: the third part below the
        // first gets -0.003 + 0.001 = -0.002.
        object.Add("position", Numbers({way.X, way.Y, depth - DepthOf(parent)}));
        return object;
    }

    Json ChildrenOf(const std::string& parent) const {
        Json children(Json::Kind::List);
        for (const std::string& name : _figure.order) {
            if (_figure.parts.at(name).parent != parent) continue;
            Json& object = children.Add(Child(ObjectOf(name), parent, PivotOf(name), DepthOf(name)));
            // A joint, or another part without a sprite, gets no renderer but still holds its
            // children.
            if (const std::string sprite = _figure.SpriteOf(name); !sprite.empty())
                AddObject(object, "SpriteRenderer").Add("Sprite", Words(_sprites + sprite));
            object.Add("children", ChildrenOf(name));
        }
        // One step beyond the last part, so -0.011 with ten of them. back() is why the order must
        // not be empty.
        const float front = DepthOf(_figure.order.back()) - DepthStep;
        for (const auto& [name, point] : _figure.points)
            if (point.parent == parent)
                children.Add(Child(name, parent, point.place, point.behind ? DepthStep : front));
        return children;
    }

    // A layer begins with its first clip: the base with Idle, every other with one that leaves it at rest.
    Json Clips() const {
        Json clips(Json::Kind::Object);
        clips.Add("Idle", ClipOf("Idle"));
        for (const auto& [name, clip] : _figure.clips) {
            // The clip at rest has a layer and no keys. It is added just before the first clip of
            // that layer, and Find keeps the next one from adding it again.
            if (!clip.layer.empty() && !clips.Find(RestOf(clip))) {
                Json& rest = AddObject(clips, RestOf(clip));
                rest.Add("Layer", Words(clip.layer));
            }
            if (name != "Idle") clips.Add(name, ClipOf(name));
        }
        return clips;
    }
    static std::string RestOf(const Figure::Clip& clip) {
        return clip.layer.empty() ? "Idle" : clip.layer == "Special Layer" ? "Plain" : "Default";
    }

    Json ClipOf(const std::string& name) const {
        const Figure::Clip& clip = _figure.clips.at(name);
        Json json(Json::Kind::Object);
        json.Add("Length", ToJson(clip.length));
        json.Add("Loop", ToJson(clip.loop));
        if (!clip.layer.empty()) json.Add("Layer", Words(clip.layer));
        // A clip that ends returns to the rest of its own layer, not to that of the base.
        if (!clip.loop) json.Add("Then", Words(RestOf(clip)));
        // Not every figure has Run, and To must not name a clip that is missing.
        if (name == "Idle" && _figure.clips.contains("Run")) AddObject(json, "To").Add("Run", Words("IsRun"));
        if (name == "Run") AddObject(json, "To").Add("Idle", Words("!IsRun"));
        if (name == "Special") {
            json.Add("When", Words("IsSpecial"));
            AddObject(json, "To").Add(RestOf(clip), Words("!IsSpecial"));
        }
        json.Add("Events", ToJson(EventsOf(clip)));
        Json& keys = AddObject(json, "Keys");
        for (const auto& [part, track] : clip.tracks) {
            // Check lets a track pass if its part is not in the order, but ChildrenOf makes no
            // object for that part.
            if (!_figure.Has(part)) continue;
            Json& list = keys.Add(ObjectOf(part), Json(Json::Kind::List));
            for (const Figure::Key& key : track.Keys(clip.loop)) list.Add(KeyOf(part, track, key, clip.length));
        }
        return json;
    }

    static std::vector<Animation::Event> EventsOf(const Figure::Clip& clip) {
        std::vector<Animation::Event> events;
        for (const auto& [name, shares] : clip.events)
            for (const float share : shares) {
                const float time = share * clip.length;
                // The map goes by name, so each event is put in its place by time; at equal times
                // the earlier name stays first. A share of 0.5 in a clip of length 0.8 gives 0.4.
                events.insert(std::ranges::upper_bound(events, time, {}, &Animation::Event::Time), {time, name});
            }
        return events;
    }

    Json KeyOf(const std::string& part, const Figure::Track& track, const Figure::Key& key, float length) const {
        const Figure::Pose& pose = key.To;
        Json json(Json::Kind::Object);
        json.Add("Time", ToJson(key.Share * length));
        json.Add("Ease", ToJson(key.Ease));
        // The whole place below the parent, reckoned as in Child, so that no shift means the place
        // at rest. With the pivot at 240, 300, no parent and a shift of 0, -10, it is 150 canvas
        // units above the ground.
        const Vec2 place = WayOf(PivotOf(part) + pose.Shift - PivotOf(_figure.parts.at(part).parent));
        // Only what the track has lists for is written. With dx alone, y is still needed and comes
        // from the pivot; the depth is not part of the key.
        if (!track.dx.empty() || !track.dy.empty()) json.Add("Position", Numbers({place.X, place.Y}));
        // The sign changes because y points up here and down on the canvas.
        if (!track.angle.empty()) json.Add("Angle", ToJson(-pose.Angle));
        if (!track.sx.empty() || !track.sy.empty()) json.Add("Scale", Numbers({pose.Scale.X, pose.Scale.Y}));
        // Without a sprite ChildrenOf made no renderer, so there is nothing to tint or to change.
        if (_figure.SpriteOf(part).empty()) return json;
        if (!track.alpha.empty()) json.Add("Tint.A", ToJson(pose.Alpha));
        // An empty entry stands for the part's own sprite, which has to be named here.
        if (!track.sprite.empty())
            json.Add("Sprite", Words(_sprites + (pose.Sprite.empty() ? _figure.SpriteOf(part) : pose.Sprite)));
        return json;
    }

    Figure _figure;
    std::string _sprites;  // what the address of each begins with
};

}  // namespace

Json ScreenTemplate(const Figure& figure) {
    // Makes addresses such as FigureVavi/Arm.
    Json root = TemplateMaker(figure, "Figure" + figure.Name + "/").Make(figure.Name, 1 / Sprite::WorldScale);
    AddObject(root, "SortingGroup");
    AddObject(root, "UIHeroView").Add("MainAnimator", Words("."));
    return root;
}

Json BattleTemplate(const Figure& figure) {
    Figure unarmed = figure;
    // Empty, since a sprite left out would mean the one named Weapon. The part stays, with its
    // movement and whatever hangs on it.
    if (unarmed.Has("Weapon")) unarmed.parts.at("Weapon").sprite = "";
    // A sprite Arm of Vavi becomes Units/VaviArm, the name that BattleDrawings gives it. The root
    // is called Figure, whoever it shows.
    return TemplateMaker(unarmed, BattleAtlas + ("/" + figure.Name)).Make("Figure", figure.battleScale);
}
