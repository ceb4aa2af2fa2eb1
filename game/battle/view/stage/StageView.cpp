/*
 * Works out the bounds of a stage and places on it, and keeps the tiles of an endless field around
 * the camera. A plain stage reads its bounds once, in Setup, from two corner objects. The endless
 * one derives them from the camera's cell at the end of each frame, and moves tiles only when that
 * cell changes.
 */
#include "game/battle/view/stage/StageView.h"

#include <algorithm>

#include "engine/base/math/Numbers.h"

namespace {

// Of the three cells around the middle one, that which has this remainder: a tile stays while it is in reach.
float CellOfTile(int middle, int remainder) { return float(middle - 1 + ((remainder - middle) % 3 + 3) % 3); }

}  // namespace

void StageView::Setup(SceneObject&) {
    const Vec3 leftUp = MapLeftUP ? MapLeftUP->Position() : Vec3{};
    const Vec3 rightDown = MapRightDown ? MapRightDown->Position() : Vec3{};
    // The rectangle starts at its lower left corner, so Y comes from the lower right mark and the
    // height is upper minus lower.
    _bounds = {leftUp.X, rightDown.Y, rightDown.X - leftUp.X, leftUp.Y - rightDown.Y};
    Object().SetActive(true);
}

Vec2 GetMapPos(const Rect& bounds, Vec2 rate) {
    return bounds.Min() + bounds.Size() * Vec2{std::clamp(rate.X, 0.f, 1.f), std::clamp(rate.Y, 0.f, 1.f)};
}

Vec2 StageView::GetSpotPosition(int32_t spotIndex) const {
    // If an index occurs twice, the first entry wins. An entry without an object also falls back
    // to the stage's own place.
    const auto found = std::ranges::find(SpotInfos, spotIndex, &SpotInfo::Index);
    return (found != SpotInfos.end() && found->Spot ? *found->Spot : Object()).Position().XY();
}

void StageUnlimitView::Setup(SceneObject& camera) {
    Object().SetPosition({});
    PlaceTiles({});
    const auto follow = [this, followed = Ref<SceneObject>(camera)] {
        if (followed) PlaceTiles(followed->Position().XY());
    };
    EachFrame(Phase::End, follow, Life());
    Object().SetActive(true);
}

void StageUnlimitView::PlaceTiles(Vec2 around) {
    const int column = ToWhole(RoundEven(Ratio(around.X, Step))), row = ToWhole(RoundEven(Ratio(around.Y, Step)));
    const Rect bounds{(float(column) - 1.5f) * Step, (float(row) - 1.5f) * Step, 3 * Step, 3 * Step};
    if (bounds == _bounds) return;
    _bounds = bounds;
    for (int i = 0; i < int(Tiles.size()); i++) {
        // Going from column 0 to 1, the tiles of remainder 0 jump from cell -1 to 2, while those
        // of 1 and 2 stay at 0 and 1.
        const Vec2 cell{CellOfTile(column, i / 3), CellOfTile(row, i % 3)};
        if (const Ref<SceneObject>& tile = Tiles[size_t(i)]) tile->SetPosition(cell * Step);
    }
}
