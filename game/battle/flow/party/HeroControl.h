#pragma once

#include "engine/base/Reasons.h"
#include "engine/base/math/Math.h"

class BattleController;
class BattleHeroInfo;

// The player's hand in a battle: the stick, the change of the main hero, special skills and auto play.
class HeroControl {
public:
    static constexpr float ChangeCoolTime = 15;  // seconds until who gave up the lead may take it again

    explicit HeroControl(BattleController& battle);
    void Begin() { _beforeStart.Drop(); }

    // The stick, for as long as the scope lasts. Its length doesn't count.
    void AssignHeroController(const ReactiveProperty<Vec2>& dir, const ReactiveProperty<bool>& isTouch,
                              Scope& scope);
    Guard BlockMove() { return _blocks.Hold("Show"); }
    Guard HideControls() { return _hiders.Hold("Show"); }
    ReactiveProperty<bool> IsBlockMoveController{true}, IsHideControls{false};

    bool IsEnableAutoMode() const;
    void SetAutoMode(bool isActive);  // and remembers it

    // False while it cools down, and for who is dead, not in the party or leading already.
    bool ChangeMainHero(BattleHeroInfo& next);
    void ActiveQTE(int32_t slot);
    bool UseSpecialSkill(BattleHeroInfo& hero);

    // For missions.
    int32_t UseSpecialSkillCount = 0, ChangeMainHeroCount = 0, ChangeMainHeroQTECount = 0;

private:
    void Steer(Vec2 dir, double seconds);

    BattleController& _battle;
    Reasons _blocks, _hiders;
    Guard _beforeStart = BlockMove();
};
