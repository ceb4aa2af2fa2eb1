#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/graphics/Sprite.h"

// From back to front. Canvases that lie before a camera stand in front of its world.
ENUM(eSortingLayer, int32_t, Default = 0, DropItem, WorldTop, Screen)

// The place between back and front: by layer, then by number, then the farther one first, then as in the tree.
struct DrawOrder {
    eSortingLayer Layer = eSortingLayer::Default;
    int32_t Order = 0;
};

ENUM(eSpriteMode, int32_t, Simple = 0, Sliced, Tiled, Filled)
// Where a filled sprite begins to fill. Round ones start at the top.
ENUM(eFillFrom, int32_t, Left = 0, Right, Bottom, Top, Clockwise, CounterClockwise)

// How a sprite covers its area.
struct SpriteShape {
    eSpriteMode Mode = eSpriteMode::Simple;
    bool FlipX = false, FlipY = false;
    eFillFrom From = eFillFrom::Left;
    float Share = 1;  // of a filled one: 0 nothing, 1 all
};

// Two colours that run into each other over the area of what is drawn. They are multiplied with the tint.
struct Gradient {
    Color First, Second;  // left and right, or upper and lower
    bool Vertical = true;
};

// A colour that many things share: a change acts on all that is drawn with it, now and later.
struct Material {
    Color _MultiColor;
};

// What happens to the colours of something.
struct Look {
    Color Tint;                          // multiplied
    float Grey = 0;                      // 1: as in an old photograph
    float Light = 0;                     // 1: adds its light to what is behind, instead of covering it
    float Reveal = 1;                    // 0: hidden; on the way it uncovers itself with a soft edge, from below
    bool Masked = true;                  // cut by the clip areas around it
    const Gradient* Gradient = nullptr;  // read during the call
    const Material* Material = nullptr;  // read during the call
};

struct Vertex {
    Vec2 Place;
    Vec2 Texel;
    uint32_t Color = 0xffffffff;  // red in the lowest byte; not multiplied by alpha
    uint32_t Effect = 0;          // see the shader
};
// Four corners, one after the other along the edge. The first and the third are joined.
using Quad = Vertex[4];

// What a camera sees: an upright or turned rectangle of the world, shown in a part of the target.
struct View {
    Vec2 Center;
    Vec2 HalfSize;       // in units of the world
    float Rotation = 0;  // degrees
    Rect Pixels;         // in the target, from its lower left corner

    Vec2 ToPixels(Vec2 world) const;
    Vec2 ToWorld(Vec2 pixels) const;
};

// Takes everything that a camera shows, sprites of the world and widgets of canvases alike, sorts it and hands it
// to the graphics chip in few calls. Who draws says where it stands and what it shows:
//
//     painter.Place(object.WorldMatrix(), {Layer, Order});
//     painter.Draw(*Picture, Picture->WorldArea(), {.FlipX = FlipX}, {.Tint = Color});
class Painter {
public:
    Painter();
    ~Painter();

    void Begin(const View& view);
    void End();  // sorts and draws

    // Where the next things stand, and between what. Their areas and points are seen from there.
    void Place(const Matrix& placement, DrawOrder order = {});

    void Draw(const Sprite& sprite, const Rect& area, const SpriteShape& shape = {}, const Look& look = {});
    void Fill(const Rect& area, const Look& look);
    // A dark layer with a hole in the shape of a sprite.
    void DrawAround(const Sprite& hole, const Rect& holeArea, const Rect& area, const Look& look);
    // Own corners, in the place that was set. A triangle repeats its last corner.
    void Draw(const Texture* sheet, std::span<const Quad> quads, const Look& look = {});

    // What is true for everything that is drawn as long as it lives.
    class [[nodiscard]] Inside;
    // Cuts to an area of the present place; inside others, to what they have in common.
    Inside Clip(const Rect& area);
    Inside Fade(float alpha);
    // Its parts are sorted among themselves and stand between the others as one thing.
    Inside Group(const Matrix& placement, DrawOrder order);
    // Parts stand as in the tree, whatever their own order. Of canvases with one order, the one with the higher
    // number is in front. A canvas inside another has its own place among all.
    Inside Canvas(DrawOrder order, int number = 0);

    int DrawCalls() const { return _drawCalls; }  // of the last picture

private:
    struct Piece {
        uint64_t Key;
        uint32_t First, Count;  // quads
        const Texture* Sheet;
    };
    struct State {
        Rect Clip{-1e9f, -1e9f, 2e9f, 2e9f};
        float Alpha = 1;
        bool TreeOrder = false;
    };
    struct Chip;

    State _state;
    Matrix _place;
    uint64_t _key = 0;
    View _view;
    std::vector<Vertex> _vertices;
    std::vector<Piece> _pieces;
    std::unique_ptr<Chip> _chip;
    int _drawCalls = 0;
};
