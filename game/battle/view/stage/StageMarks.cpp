/*
 * Switches a spawn mark between two looks, depending on whether its place is in view. Each Update
 * turns the world camera's view into a rectangle, and Point looks for an edge between the mark and
 * the middle of it. When one is crossed, SubRoot is shown there, otherwise MainRoot is. Both stay
 * hidden until a camera has been found.
 */
#include "game/battle/view/stage/StageMarks.h"

#include "engine/base/math/Segments.h"
#include "engine/world/Camera.h"

namespace {

// Where the way from the point to the middle crosses an edge, a little further in.
std::optional<Vec2> PointerAtEdge(Vec2 point, const Rect& seen) {
    constexpr float inset = 0.3f;
    const Vec2 low = seen.Min(), high = seen.Max(), upperLeft{low.X, high.Y}, lowerRight{high.X, low.Y};
    const struct {
        Vec2 From, To, Inward;
    } edges[] = {{upperLeft, low, {1, 0}},
                 {high, lowerRight, {-1, 0}},
                 {upperLeft, high, {0, -1}},
                 {low, lowerRight, {0, 1}}};
    // From (8, 0) with a view from -4 to 4, the way crosses the right edge at 4 and the pointer
    // stands at 3.7. A point inside crosses no edge.
    for (const auto& edge : edges)
        if (CrossCheck2D(point, seen.Center(), edge.From, edge.To))
            return *TryGetCrossCheck2DVector(point, seen.Center(), edge.From, edge.To) + edge.Inward * inset;
    return std::nullopt;
}

}  // namespace

void EnemyRegenView::WhenStarted() {
    MainRoot->SetActive(false);
    SubRoot->SetActive(false);
}

void EnemyRegenView::Update() {
    const Camera* camera = Camera::Find(eCameraLayers::World);
    if (!camera) return;
    const View view = camera->Seen();
    Point(Rect::Around(view.Center, view.HalfSize * 2));
}

void EnemyRegenView::Point(const Rect& seen) {
    const Vec2 own = Object().Position().XY();
    const std::optional<Vec2> atEdge = PointerAtEdge(own, seen);
    SubRoot->SetPosition(atEdge.value_or(own));
    SubRoot->SetActive(atEdge.has_value());
    MainRoot->SetActive(!atEdge);
}
