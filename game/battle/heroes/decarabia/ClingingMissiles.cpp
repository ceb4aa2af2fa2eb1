#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/base/Streams.h"
#include "engine/scene/IChecked.h"
#include "engine/world/ParticlePlayer.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/core/CRandom.h"

// Decarabia's creatures, which hold on to an enemy and strike it again and again.
namespace {

// It hits by itself, so no hook takes its hits over. The collider beside it finds whom it holds on to.
class ClingingMissile : public MissileBase, public IChecked {
public:
    Ref<Animator> AnimatorMain;
    float DueTime = 1, PeriodTime = 1;  // seconds from taking hold to the first strike, and between two
    float UpkeepTime = 1;
    FIELDS_OF(MissileBase, AnimatorMain, DueTime, PeriodTime, UpkeepTime)

    std::vector<std::string> Faults() const final {
        if (Get<Collider>()) return {};
        return {"a missile that clings needs a collider beside it"};
    }

protected:
    virtual Task<> LiveAsync() = 0;
    virtual void ShowStrike() = 0;  // each but the first

    double EndFromNow() const { return FrameLoop::Current().Now(Clock::Game) + UpkeepTime; }

    BattleUnitInfo* FindTouched() {
        const UnitList touched = Context.Battle->GetTargetsInside(*Context.Owner, *Get<Collider>());
        return touched.empty() ? nullptr : touched[0];
    }

    // A period that has begun before the end still has its strike.
    Task<> StrikeAsync(BattleTarget target, double end) {
        co_await Delay(DueTime, Clock::Game, Life());
        if (!Strike(target)) co_return;
        while (!HasCome(end, Clock::Game) && Context.Battle->IsValidBattleTarget(target)) {
            co_await Delay(PeriodTime, Clock::Game, Life());
            if (Strike(target)) ShowStrike();
        }
    }

private:
    void WhenPlaced() final { Life().Start(RunAsync()); }
    Task<> RunAsync() {
        const Guard over([this] { Release(); });
        co_await LiveAsync();
    }
    bool Strike(const BattleTarget& target) {
        if (!Context.Battle->IsValidBattleTarget(target)) return false;
        Context.Battle->ApplySkillEffects(Context, target);
        return true;
    }
};

// Leaps onto its target, and from a fallen one on to whom it touches, until its time is over. Its clips may tell
// "SFX:<address>" and "SHAKE".
class DecarabiaActive1Missile final : public ClingingMissile {
public:
    std::string AnmNameJump1, AnmNameAttack1, AnmNameJump2, AnmNameAttack2;  // each missile draws one pair
    std::vector<Ref<ParticlePlayer>> FXAttacks;                              // each strike one of these
    float JumpPower = 5, JumpDuration = 0.5f;
    FIELDS_OF(ClingingMissile, AnmNameJump1, AnmNameAttack1, AnmNameJump2, AnmNameAttack2, FXAttacks, JumpPower,
              JumpDuration)

private:
    Task<> LiveAsync() override {
        AnimatorMain->WhenEvent.Subscribe([this](const std::string& event) { Hear(event); }, Life());
        const bool isFirstPair = CRandom.Range(1, 3) == 1;
        for (const double end = EndFromNow(); Target && !HasCome(end, Clock::Game); Target = FindTouched()) {
            AnimatorMain->Play(isFirstPair ? AnmNameJump1 : AnmNameJump2);
            co_await FlyToTargetAsync();
            AnimatorMain->Play(isFirstPair ? AnmNameAttack1 : AnmNameAttack2);
            Scope holding(Life());
            EachFrame(Phase::LateUpdate, [this] { Object().SetPosition(GetTargetPosition()); }, holding);
            co_await StrikeAsync(Target, end);
        }
    }

    Task<> FlyToTargetAsync() {
        const Vec2 from = _oldTargetPosition = Position();
        const auto fly = [this, from](float share) {
            const Vec2 way = GetTargetPosition() - from;
            const float height = JumpPower * 4 * share * (1 - share);
            Object().SetPosition(from + Vec2{way.X * share, way.Y * float(Eased(eEase::OutQuad, share)) + height});
        };
        co_await TweenValue(0.f, 1, JumpDuration, fly).Ease(eEase::Linear).Play(Clock::Game, Life());
    }

    // Of a target that is lost: where it was last seen.
    Vec2 GetTargetPosition() {
        if (Context.Battle->IsValidBattleTarget(Target)) _oldTargetPosition = Target.Position();
        return _oldTargetPosition;
    }

    void ShowStrike() override {
        if (!FXAttacks.empty()) FXAttacks[size_t(CRandom.Range(0, int32_t(FXAttacks.size())))]->Play();
    }

    void Hear(const std::string& event) const {
        constexpr std::string_view sound = "SFX:";
        if (event.starts_with(sound)) PlaySfx(Context, event.substr(sound.size()));
        if (event == "SHAKE") Context.Battle->ShakeCamera(0.3f, 15, 21);
    }

    Vec2 _oldTargetPosition;
};

// Waits where it is put until somebody touches it, and then rides on that one: its time counts from there. It has
// one of four looks, and its animator hears by "Attack" that it has taken hold.
class DecarabiaActive2Missile final : public ClingingMissile {
public:
    Ref<ParticlePlayer> FxAttack;
    std::string AnmName1, AnmName2, AnmName3, AnmName4;
    FIELDS_OF(ClingingMissile, FxAttack, AnmName1, AnmName2, AnmName3, AnmName4)

private:
    Task<> LiveAsync() override {
        const std::array looks{&AnmName1, &AnmName2, &AnmName3, &AnmName4};
        AnimatorMain->Set("Attack", false);
        AnimatorMain->Play(*looks[size_t(CRandom.Range(0, 4))], "Base Layer");

        BattleUnitInfo* unit = FindTouched();
        if (!unit) unit = co_await Stream(WhenTouches).FirstAsync(Life());
        AnimatorMain->Set("Attack", true);
        EachFrame(Phase::LateUpdate, [this, unit] { Object().SetPosition(unit->PositionCenter()); }, Life());
        co_await StrikeAsync(unit, EndFromNow());
    }

    void ShowStrike() override {
        if (!FxAttack) return;
        FxAttack->StopEmitting();
        FxAttack->Play();
    }
};

}  // namespace

void AddClingingMissileKinds() {
    static constexpr ComponentKind kinds[] = {
        KindOf<DecarabiaActive1Missile>("DecarabiaActive1Missile"),
        KindOf<DecarabiaActive2Missile>("DecarabiaActive2Missile"),
    };
    AddComponentKinds(kinds);
}
