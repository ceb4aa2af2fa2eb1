#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/base/fields/Fields.h"
#include "engine/base/math/Math.h"

// Somebody of the cast: parts on a canvas, and clips that move them. The fields are those of the files, which
// content/cast/README.md explains. The game sees only the templates and atlases that are made of this.
struct Figure {
    struct Part {
        std::string parent;
        std::optional<std::string> sprite;  // left out: named as the part; empty: none
        Vec2 pivot;
        FIELDS(parent, sprite, pivot)
    };
    struct Point {
        std::string parent;
        Vec2 place;
        bool behind = false;
        FIELDS(parent, place, behind)
    };
    // How a part differs from its rest.
    struct Pose {
        Vec2 Shift, Scale{1, 1};
        float Angle = 0, Alpha = 1;
        std::string Sprite;  // empty: its own
    };
    struct Key {
        float Share;  // of the clip
        eEase Ease;
        Pose To;
    };
    struct Track {
        std::vector<float> at, dx, dy, angle, sx, sy, alpha;
        std::vector<std::string> sprite;
        std::vector<eEase> ease{eEase::InOutSine};
        int32_t times = 1;
        FIELDS(at, dx, dy, angle, sx, sy, alpha, sprite, ease, times)

        size_t Count() const;  // of its longest list
        std::vector<Key> Keys(bool loops) const;
        Pose At(float share, bool loops) const;
    };
    struct Clip {
        float length = 0;
        bool loop = false;
        std::string layer;
        std::map<std::string, std::vector<float>> events;
        std::map<std::string, Track> tracks;
        FIELDS(length, loop, layer, events, tracks)
    };
    struct FlipBook {
        std::string clip = "Run";
        int32_t pages = 0;
        FIELDS(clip, pages)
    };

    std::string on;
    std::map<std::string, std::string> colors;
    float battleScale = 0;
    FlipBook flipBook;
    std::vector<std::string> order;
    std::map<std::string, Part> parts;
    std::map<std::string, Point> points;
    std::map<std::string, Clip> clips;
    FIELDS(on, colors, battleScale, flipBook, order, parts, points, clips)

    struct Picture {
        Rect Box;          // on the canvas
        Vec2 Pivot;        // of the part that shows it
        std::string Body;  // what stands between <svg> and </svg>
    };
    std::string Name;
    std::map<std::string, Picture> Pictures;  // all that it shows

    static constexpr Vec2 Ground{240, 440};  // between the feet
    static constexpr float SpriteUnits = 2;  // of a sprite, to one of the canvas

    bool Has(const std::string& part) const;  // of those in `parts`, it has the ones in `order`
    std::string SpriteOf(const std::string& part) const { return parts.at(part).sprite.value_or(part); }
    void Check(FieldReader& reader) const;
};
