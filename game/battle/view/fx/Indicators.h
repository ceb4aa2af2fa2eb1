#pragma once

#include "engine/base/Reactive.h"
#include "engine/scene/SceneObject.h"

class BattleUnitInfo;

// A warning on the ground. It is there at full size at once, fills evenly on game time, and then destroys itself.
// One that is destroyed earlier never fires.
class IndicatorBase : public Component {
public:
    Ref<SceneObject> ScaleObject;  // 1 x 1 at scale 1
    FIELDS(ScaleObject)

    ReactiveCommand<> WhenFires;  // once; subscribe before its set-up

protected:
    void Fill(float duration, float fireTiming, std::function<void(float share)> show);

private:
    bool _isFire = false;
};

class IndicatorCircle final : public IndicatorBase {
public:
    Ref<SceneObject> FillCircle;
    FIELDS_OF(IndicatorBase, FillCircle)

    // It fires after `fireActionTiming` seconds, at its end at the latest.
    void Setup(Vec2 center, float radius, float duration, float fireActionTiming);
};

// It reaches from its start along its x axis, and fires when it is full. Sizes are length and width.
class IndicatorRect final : public IndicatorBase {
public:
    Ref<SceneObject> FillRect;
    FIELDS_OF(IndicatorBase, FillRect)

    void Setup(Vec2 start, Vec2 size, Vec2 direction, float duration);
    void Setup(const BattleUnitInfo& owner, Vec2 start, Vec2 size, float duration);  // it turns with its owner

private:
    void Setup(Vec2 start, Vec2 size, const std::function<Vec2()>& direction, float duration);
};
