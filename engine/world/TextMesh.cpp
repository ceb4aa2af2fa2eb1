#include "engine/world/TextMesh.h"

void TextMesh::Draw(Painter& painter) {
    // Lines end where the text says so; the alignment tells which part of them stands on the object.
    constexpr float room = 10000;
    _block.Set(Text, Style, {room, room});
    Matrix place = Object().World();
    place.AxisX = place.AxisX * Sprite::WorldScale;
    place.AxisY = place.AxisY * Sprite::WorldScale;
    painter.Place(place, {SortingLayer, SortingOrder});
    const float x = Style.Align == eTextAlign::Left ? 0 : Style.Align == eTextAlign::Center ? room / 2 : room;
    const float y = Style.Row == eTextRow::Bottom ? 0 : Style.Row == eTextRow::Middle ? room / 2 : room;
    _block.Draw(painter, {-x, -y}, {.Tint = Tint});
}
