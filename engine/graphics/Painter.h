#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/fields/Enum.h"
#include "engine/base/math/Math.h"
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
    float Unit = 1;   // length of one of the sprite's own units where it is drawn: 0.01 in the world
};

// Two colours that run into each other over the area of what is drawn. They are multiplied with the tint.
struct Gradient {
    Color First, Second;  // left and right, or upper and lower
    bool Vertical = true;
    FIELDS(First, Second, Vertical)
};

enum class eVertexKind : uint32_t;

// What happens to the colours of something.
struct Look {
    Color Tint;                          // multiplied
    float Grey = 0;                      // 1: as in an old photograph
    float Light = 0;                     // 1: adds its light to what is behind, instead of covering it
    float Reveal = 1;                    // 0: hidden; on the way it uncovers itself with a soft edge, from below
    bool Masked = true;                  // cut by the clip areas around it
    const Gradient* Gradient = nullptr;  // read during the call
};

// As vertices hold it: red in the lowest byte.
uint32_t Pack(Color color);

struct Vertex {
    Vec2 Place;
    Vec2 Texel;                   // as a share of the texture, from its upper left; of glyphs in pixels
    uint32_t Color = 0xffffffff;  // not multiplied by alpha
    uint32_t Effect = 0;          // four bytes for the shader: see VertexKind.h
};
// Four corners, one after the other along the edge. A triangle repeats its last one.
using Quad = std::array<Vertex, 4>;

// Takes everything that a camera shows, sprites of the world and widgets of canvases alike, and sorts it into few
// draw calls. Who draws says where it stands and what it shows:
//
//     painter.Place(Object().World(), {Layer, Order});
//     painter.Draw(*Picture, Picture->WorldArea(), {.FlipX = FlipX}, {.Tint = Color});
//
// Textures have to live until the picture is shown.
class Painter {
public:
    // Where the next things stand, and between what. Their areas and points are seen from there.
    void Place(const Matrix& placement, DrawOrder order = {});

    void Draw(const Sprite& sprite, const Rect& area, const SpriteShape& shape = {}, const Look& look = {});
    void Fill(const Rect& area, const Look& look);
    // A layer with a hole in the shape of a sprite.
    void FillAround(const Rect& area, const Sprite& hole, const Rect& holeArea, const Look& look);
    // Own corners: rings, particles. Their colours are multiplied with the tint.
    void Draw(const Texture* sheet, std::span<const Quad> quads, const Look& look = {});
    // Signs from the glyph atlas, whose effect bytes are set already.
    void DrawGlyphs(std::span<const Quad> quads, Vec2 offset, const Look& look = {});

    // What is true for everything that is drawn while it lives.
    class [[nodiscard]] Inside;
    // Cuts to an area of the present place; inside others, to what they have in common.
    Inside Clip(const Rect& area);
    // The same, and from the part that is shown in full all fades towards the edge. Of several, the innermost
    // fades.
    Inside Clip(const Rect& area, const Rect& full);
    Inside Fade(float alpha);
    // Stands between the others as one thing; its parts are sorted among themselves.
    Inside Group(float depth, DrawOrder order);
    bool InGroup() const { return _state.Grouped; }
    // Its parts stand as in the tree, whatever their own order. Inside another canvas or a group it still has a
    // place of its own among all.
    Inside Canvas(float depth, DrawOrder order);

    // A row of triangles that one call can draw. It reads a plain sheet, a toned one and the glyphs, so that
    // things and their effects can lie over each other in any order. A sheet may be missing.
    struct Batch {
        const Texture *Sheet, *TonedSheet;
        uint32_t First, Count;      // indices
        bool OnlyPictures = false;  // tinted at most: a shorter shader will do
        // False when one of its sheets isn't there yet.
        bool Show() const {
            const bool isThere = !Sheet || Sheet->Show();
            return (!TonedSheet || TonedSheet->Show()) && isThere;
        }
    };
    // Sorts what has been drawn. Valid until the next thing is drawn.
    std::span<const Batch> Finish();
    std::span<const Quad> Quads() const { return {_quads.data(), _used}; }
    std::span<const uint32_t> Indices() const { return _indices; }
    void Clear();

private:
    struct Piece {
        uint64_t Key;
        uint32_t First;  // quad
        uint16_t Count;
        uint16_t Sheet : 15;  // among _sheets
        uint16_t OnlyPictures : 1;
    };
    struct Line;
    struct State {
        Rect Clip;
        Rect Full, Faded;  // where a soft edge begins and ends
        float Alpha = 1;
        bool Clipped = false, Soft = false, TreeOrder = false, Grouped = false;
        size_t FirstPiece = 0;  // of the group
    };

    uint64_t KeyOf(float depth, DrawOrder order) const;
    Vec2 InView(Vec2 p) const { return _start + _right * p.X + _up * p.Y; }
    Rect InView(const Rect& area) const;
    Quad* Grow(size_t count);
    std::span<Quad> Since(size_t first) { return {_quads.data() + first, _used - first}; }
    void DrawInSteps(const Sprite& sprite, const Rect& area, const SpriteShape& shape, const Look& look);
    void AddPart(const Rect& area, Vec2 from, Vec2 to);
    void AddGrid(const Sprite& sprite, const Rect& area, float unit);
    void AddTiles(const Sprite& sprite, const Rect& area, float unit);
    void AddCut(const Quad& quad, std::span<const Line> lines);
    void CutFilled(size_t first, const Rect& area, const SpriteShape& shape);
    void CutAll(size_t first, std::span<const Line> lines);
    void CutTo(size_t first, const Rect& area);
    bool AllWithin(size_t first, const Rect& area);
    void ClipAll(size_t first);
    void Soften(size_t first, const Line& full, float width);
    Color TintOf(const Look& look) const;
    void Vary(size_t first, const Rect& area, const Look& look);
    void Finish(size_t first, const Texture* sheet, const Rect& area, const Look& look, eVertexKind kind);
    void Add(size_t first, const Texture* sheet, const Look& look);
    void AddPiece(size_t first, size_t count, const Texture* sheet, bool onlyPictures);
    void ChangeSheet(const Texture* sheet);
    void Sort(size_t first);

    State _state;
    Vec2 _right{1, 0}, _up{0, 1}, _start;  // where the next things stand
    uint64_t _key = 0;
    std::vector<Quad> _quads;  // larger than what is used, so that growing clears nothing
    size_t _used = 0;
    std::vector<const Texture*> _sheets{nullptr};
    uint16_t _sheet = 0;  // the latest
    std::vector<Piece> _pieces;
    std::vector<Piece> _apart;  // canvases that are finished
    std::vector<Piece> _spare;
    std::vector<uint32_t> _indices;
    std::vector<Batch> _batches;
};

class [[nodiscard]] Painter::Inside {
public:
    Inside(Inside&& other) noexcept;
    ~Inside();

private:
    friend class Painter;
    enum class eKind { State, Group, Canvas };
    Inside(Painter& painter, eKind kind = eKind::State, uint64_t key = 0);

    Painter* _painter;
    State _outer;
    eKind _kind;
    uint64_t _key;
    size_t _firstPiece, _firstApart;
};
