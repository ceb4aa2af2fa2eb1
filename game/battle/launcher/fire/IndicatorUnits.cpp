/*
 * Puts warning marks on the battlefield and ties a shot's callback to them. Both shapes go through
 * MakeMark, which creates the mark and subscribes the callback under the caller's scope before
 * Setup gives the mark its place and timing. A circle can also start a pull on the main hero that
 * runs each frame and is bound to the mark's life as well as the launcher's.
 */
#include "game/battle/launcher/fire/IndicatorUnits.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/view/fx/Indicators.h"

namespace {

template <class Mark>
Mark* MakeMark(const SkillContext& it, std::string_view address, std::function<void()> fire, Scope& scope) {
    Mark* mark = it.Battle->Make<Mark>(address);
    // An empty callback is not subscribed, which leaves a mark that only warns. A null mark is
    // handed back so that callers can skip Setup.
    if (mark && fire) mark->WhenFires.Subscribe(std::move(fire), scope);
    return mark;
}

}  // namespace

void SkillLauncherIndicatorUnit_Circle::IndicatingTarget(const SkillContext& it, Vec2 target,
                                                         std::function<void()> fire, Scope& scope) {
    auto* mark = MakeMark<IndicatorCircle>(it, "IndicatorCircle", std::move(fire), scope);
    if (!mark) return;
    if (IsBlackHoleOn) SetBlackHole(it, target, mark->Life());
    mark->Setup(target, IndicatorRadius, IndicatorDuration, FireActionTiming);
}

void SkillLauncherIndicatorUnit_Circle::SetBlackHole(const SkillContext& it, Vec2 center, Scope& warning) {
    // The centre is copied once but the hero is looked up each frame, so the pull stays in place
    // and follows a change of hero. Radius and power are read through this: the unit must not move
    // or go away while the pull runs.
    const auto pull = [this, battle = it.Battle, center] {
        BattleHeroInfo* hero = battle->HeroInfo;
        const Vec2 way = hero ? center - hero->Position() : Vec2{};
        if (!hero || way.Length() > IndicatorRadius) return;
        const auto seconds = float(FrameLoop::Current().Delta(Clock::Game));
        // The power is per second of game time: 400 with a frame of 0.02 s gives a step of 8.
        hero->WhenMovePositionOther(way.Normalized(), BlackHoleMovePower * seconds);
    };
    // One slot serves all circles of this unit, so overlapping warnings do not add up their pulls.
    Scope& pulling = _blackHole.Renew(warning);
    pulling.EndWith(it.Launcher->Life());
    EachFrame(Phase::Update, pull, pulling);
}

void SkillLauncherIndicatorUnit_Rect::IndicatingTarget(const SkillContext& it, Vec2 start,
                                                       std::function<void()> fire, Scope& scope) const {
    if (auto* mark = MakeMark<IndicatorRect>(it, "IndicatorRect", std::move(fire), scope))
        mark->Setup(*it.Owner, start, IndicatorLength, IndicatorDuration);
}

void SkillLauncherIndicatorUnit_Rect::IndicatingTarget(const SkillContext& it, Vec2 start, Vec2 end,
                                                       std::function<void()> fire, Scope& scope) const {
    // The length comes from the two points and only the width from IndicatorLength: (0, 0) to (3,
    // 4) gives a length of 5 facing (0.6, 0.8).
    const Vec2 way = end - start;
    if (auto* mark = MakeMark<IndicatorRect>(it, "IndicatorRect", std::move(fire), scope))
        mark->Setup(start, {way.Length(), IndicatorLength.Y}, way.Normalized(), IndicatorDuration);
}
