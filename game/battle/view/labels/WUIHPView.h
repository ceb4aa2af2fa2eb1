#pragma once

#include "engine/graphics/Painter.h"
#include "engine/scene/SceneObject.h"

class BattleUnitInfo;
class SkillLauncher;

// The bar over a unit, with the gauges of cold and heat above it; the hero whom the player steers also gets a ring
// at the feet and a light behind. It hangs below the unit's view, and goes with it.
class WUIHPView final : public Component {
public:
    struct Slider {
        Color Tint;
        float Value = 1;
        bool IsShown = false;
        FIELDS(Tint)
    };
    Slider SliderHp, SliderColdWave, SliderHeatstroke;
    Color EnemyTint;
    Vec2 Size{1, 0.12f};
    SpriteRef Back, Fill, Ring, Halo;
    Color RingTint;
    FIELDS(SliderHp, SliderColdWave, SliderHeatstroke, EnemyTint, Size, Back, Fill, Ring, Halo, RingTint)

    // Enemies and summoned heroes show it, of the party only the one who leads.
    void Setup(BattleUnitInfo& unit);

    void Draw(Painter& painter) override;

protected:
    void Update() override;

private:
    void FindGauges();
    void DrawRing(Painter& painter) const;
    void DrawSlider(Painter& painter, const Slider& slider, Rect area) const;

    BattleUnitInfo* _unit = nullptr;
    size_t _launcherCount = 0;
    Ref<SkillLauncher> _coldWave, _heatstroke;
};
