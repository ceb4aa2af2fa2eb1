/*
 * Draws the quads at the object's place, plain or cut from a sprite. Texels are mapped in a copy,
 * as Quads must keep their shares for the next frame.
 */
#include "engine/world/MeshRenderer.h"

void MeshRenderer::Draw(Painter& painter) {
    painter.Place(Object().World(), {SortingLayer, SortingOrder});
    const Look look{.Tint = Tint};
    if (!Sprite) return painter.Draw(nullptr, Quads, look);

    static std::vector<Quad> inSheet;  // keeps its memory
    inSheet = Quads;
    const Vec2 from = Sprite->From, to = Sprite->To;
    // A vertical share of 0 becomes To.Y and 1 becomes From.Y.
    for (Quad& quad : inSheet)
        for (Vertex& corner : quad)
            corner.Texel = {Lerp(from.X, to.X, corner.Texel.X), Lerp(to.Y, from.Y, corner.Texel.Y)};
    painter.Draw(Sprite->Sheet.get(), inSheet, look);
}
