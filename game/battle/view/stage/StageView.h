#pragma once

#include <variant>
#include <vector>

#include "engine/base/Reactive.h"
#include "engine/scene/SceneObject.h"

class BattleHeroInfo;

// What the triggers of a stage tell when a hero enters them.
struct StageColliderTriggerInfo {
    BattleHeroInfo* HeroInfo;
};
struct StageTalkInfo {
    int32_t TalkGroup;
};
struct TelePortInfo {
    BattleHeroInfo* HeroInfo;
    Vec3 Target;
};
using StageEvent = std::variant<StageColliderTriggerInfo, StageTalkInfo, TelePortInfo>;

// The ground of a battle: how far it reaches, and where things stand on it.
class StageView : public Component {
public:
    struct SpotInfo {
        int32_t Index = 0;
        Ref<SceneObject> Spot;
        FIELDS(Index, Spot)
    };
    std::vector<SpotInfo> SpotInfos;
    std::vector<Vec2> HeroPositions{{0, -2}, {-2, -1}, {2, -1}};  // by slot of the deck
    Vec2 DefenseObjectPosition;
    Ref<SceneObject> MapLeftUP, MapRightDown;
    FIELDS(SpotInfos, HeroPositions, DefenseObjectPosition, MapLeftUP, MapRightDown)

    ReactiveCommand<StageEvent> WhenEvent;

    // Once it has been placed. Switches it on.
    virtual void Setup(SceneObject& camera);

    const Rect& Bounds() const { return _bounds; }  // as far as the walls let a body come
    virtual bool IsEndless() const { return false; }
    // Its own place when it has no such spot.
    Vec2 GetSpotPosition(int32_t spotIndex) const;

protected:
    Rect _bounds;
};

// A field without end: nine tiles that keep around the camera. They are its bounds, but no point is outside.
class StageUnlimitView final : public StageView {
public:
    std::vector<Ref<SceneObject>> Tiles;
    float Step = 10;  // the size of a tile
    FIELDS_OF(StageView, Tiles, Step)

    void Setup(SceneObject& camera) override;
    bool IsEndless() const override { return true; }

private:
    void PlaceTiles(Vec2 around);
};

// The stage that the second battle of the tutorial asks for.
class StageTutorial2View final : public StageView {};

// From (0, 0), the lower left corner of its bounds, to (1, 1).
Vec2 GetMapPos(const Rect& bounds, Vec2 rate);
