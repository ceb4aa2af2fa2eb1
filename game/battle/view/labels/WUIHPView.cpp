/*
 * Shows a unit's health and the gauges of two kinds of launcher, and a ring under the leading
 * hero. Setup ties the health and the visibility to the unit's values by subscription, while the
 * gauges are read in each update. Draw then stacks the sliders that are shown from the bottom up.
 * Before Setup there is no unit, and both Update and Draw do nothing.
 */
#include "game/battle/view/labels/WUIHPView.h"

#include "engine/base/math/Numbers.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/units/BattleHeroInfo.h"
#include "game/data/ActorTables.h"
#include "game/data/LauncherTypes.h"
#include "game/data/SkillTables.h"

namespace {

constexpr DrawOrder RingOrder{eSortingLayer::WorldTop, 390}, BarOrder{eSortingLayer::WorldTop, 3200};
constexpr DrawOrder EnemyBarOrder{eSortingLayer::WorldTop, 5};  // behind the shows of ultimates
constexpr float BarRim = 0.035f, GaugeShare = 0.7f;

void ShowGauge(WUIHPView::Slider& slider, const SkillLauncher* launcher) {
    slider.IsShown = launcher;
    if (launcher) slider.Value = launcher->Gauge().value_or(0);
}

// Its round ends are as wide as it is high.
void DrawCapsule(Painter& painter, const Sprite& sprite, const Rect& area, Color tint) {
    // The unit scales the sprite to the height of the area, so its ends keep their shape: a sprite
    // 32 high in an area 0.16 high gives 0.005.
    painter.Draw(sprite, area, {.Mode = eSpriteMode::Sliced, .Unit = area.Height / sprite.Size.Y}, {.Tint = tint});
}

}  // namespace

void WUIHPView::Setup(BattleUnitInfo& unit) {
    _unit = &unit;
    if (unit.AsEnemy()) SliderHp.Tint = EnemyTint;
    SliderHp.IsShown = true;
    const auto show = [this, &unit](int64_t) {
        // The last argument is the share for a maximum of 0, a full bar.
        SliderHp.Value = Ratio(double(unit.Hp.Value()), double(unit.MaxHp.Value()), 1);
    };
    unit.Hp.Subscribe(show, Life());
    unit.MaxHp.Subscribe(show, Life());

    const BattleHeroInfo* hero = unit.AsHero();
    // Heroes without a master show their bar only while they lead. Heroes with one and enemies
    // show it from the start, and other units not at all.
    if (hero && !hero->Master)
        hero->IsMainHero.Subscribe([this](bool leads) { Object().SetActive(leads); }, Life());
    else
        Object().SetActive(hero || unit.AsEnemy());
}

void WUIHPView::Update() {
    if (!_unit) return;
    const size_t count = _unit->SkillLaunchers.size();
    // The launchers are searched only when their number has changed, not in every frame.
    if (std::exchange(_launcherCount, count) != count) FindGauges();
    ShowGauge(SliderColdWave, _coldWave.Get());
    ShowGauge(SliderHeatstroke, _heatstroke.Get());
}

void WUIHPView::FindGauges() {
    for (const auto& [skill, launcher] : _unit->SkillLaunchers) {
        // A launcher once found is kept while it exists, so the first of its kind wins; when it is
        // gone the reference is empty and can be filled again.
        if (!_coldWave && skill->LauncherType == eSkillLauncherType::ColdWaveLauncher) _coldWave = launcher;
        if (!_heatstroke && skill->LauncherType == eSkillLauncherType::HeatstrokeLauncher) _heatstroke = launcher;
    }
}

// Both stand apart from the figure that they hang on, so that no crowd hides them.
void WUIHPView::Draw(Painter& painter) {
    if (!_unit) return;
    if (const BattleHeroInfo* hero = _unit->AsHero(); hero && hero->IsMainHero.Value()) DrawRing(painter);
    const auto apart = painter.Canvas(0, _unit->AsEnemy() ? EnemyBarOrder : BarOrder);
    painter.Place(Object().World());
    // Raised by one rim, so that the dark back, which is larger by a rim, starts at the height of
    // the object.
    Rect area{-Size.X / 2, BarRim, Size.X, Size.Y};
    for (const Slider* slider : {&SliderHp, &SliderColdWave, &SliderHeatstroke}) {
        if (!slider->IsShown) continue;
        DrawSlider(painter, *slider, area);
        // Two rims lie between neighbours, one for the back of each. A hidden slider is passed
        // over before this step and leaves no gap.
        area = {area.X, area.Max().Y + 2 * BarRim, Size.X, Size.Y * GaugeShare};
    }
}

void WUIHPView::DrawRing(Painter& painter) const {
    if (!Ring || !_unit->View) return;
    const auto apart = painter.Canvas(0, RingOrder);
    painter.Place(_unit->View->Object().World());
    // Swings between 0.96 and 1.04 about every 1.26 seconds, and stands still with game time.
    const float breath = 1 + 0.04f * float(std::sin(5 * FrameLoop::Current().Now(Clock::Game)));
    const float height = _unit->Data->Height;
    // The halo grows with the figure: at a height of 1.6 it is 2.56 wide and reaches from -0.64 to
    // 2.4.
    if (Halo)
        painter.Draw(*Halo, {-0.8f * height, -0.4f * height, 1.6f * height, 1.9f * height}, {},
                     {.Tint = RingTint});
    const Vec2 size = Ring->WorldArea().Size() * Vec2{1, 0.55f} * breath;
    painter.Draw(*Ring, Rect::Around({}, size), {}, {.Tint = RingTint});
}

void WUIHPView::DrawSlider(Painter& painter, const Slider& slider, Rect area) const {
    if (!Back || !Fill) return;
    DrawCapsule(painter, *Back, area.Grown(BarRim), {0, 0, 0, 0.9f});
    // Only the fill is shortened, after the back has been drawn at full width. A share above 1 is
    // held at 1 so that it stays inside.
    area.Width *= std::min(slider.Value, 1.f);
    if (area.Width > 0) DrawCapsule(painter, *Fill, area, slider.Tint);
}
