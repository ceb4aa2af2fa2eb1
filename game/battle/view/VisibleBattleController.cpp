/*
 * Turns the events of a battle into numbers, speech bubbles, sparks and lasting effects.
 * ReadyDisplayAsync has to run first: it holds the templates, fills the pools and makes the canvas
 * on which numbers and bubbles live. Numbers and the puffs of the dead are rented from limited
 * pools, other visuals are made for each use. Numbers, sparks and puffs are skipped out of sight,
 * and the methods that return a visual give null when there is none.
 */
#include "game/battle/view/VisibleBattleController.h"

#include "engine/world/RenderHelpers.h"
#include "game/battle/core/bases/FXPlayer.h"
#include "game/battle/view/fx/FxLook.h"
#include "game/battle/view/labels/WUIBattleWorldCanvas.h"
#include "game/battle/view/labels/WUIDamageView.h"
#include "game/battle/view/labels/WUIHPView.h"
#include "game/battle/view/labels/WUIOnFieldMentView.h"
#include "game/core/LocalSettingsController.h"

namespace {

constexpr const char* CanvasAddress = "WorldCanvas";
constexpr const char* NumberAddress = "WUIDamageView";
constexpr const char* BubbleAddress = "WUIOnFieldMentView";
constexpr int MostAtOnce = 200;        // of each kind of number, and of puffs
constexpr size_t MostUpkeepFxs = 100;  // of each address

// For rows that name none of their own: by the element of the attacker, but one for all that hurts the heroes.
constexpr const char* ElementHitFxs[] = {"FX_Hit_Fire", "FX_Hit_Water", "FX_Hit_Wind", "FX_Hit_Earth"};
constexpr const char* HeroHitFx = "FX_Hit_Hero";
// A sweep through a crowd shows three sparks, and a stream of hits 25 a second.
constexpr double HitFxSeconds = 0.04, HitFxsAtOnce = 3;

}  // namespace

VisibleBattleController::VisibleBattleController(Services& services)
    : CommonBattleController(services),
      _numbers(Game.Pool),
      _criticalNumbers(Game.Pool),
      _deathFxs(Game.Pool) {
    IsShowDamage = Game.Settings.GetValue(eLocalSettingType::ShowBattleDamage, true);
    EffectAlpha = Game.Settings.GetValue(eLocalSettingType::SetHeroBattleEffectAlpha, 1.f);
    Life.WhenEnds([this] {
        for (LimitedPool* pool : {&_numbers, &_criticalNumbers, &_deathFxs}) pool->Clear();
    });
}

// Life has to end here, while the pools still exist: members of this class are gone before the
// base destructor runs.
VisibleBattleController::~VisibleBattleController() { Life.End(); }

Task<> VisibleBattleController::ReadyDisplayAsync(Scope& scope) {
    co_await HoldTemplateAsync(CanvasAddress, scope);
    co_await HoldTemplateAsync(BubbleAddress, scope);
    co_await HoldTemplateAsync(HeroHitFx, scope);
    for (const char* address : ElementHitFxs) co_await HoldTemplateAsync(address, scope);
    co_await _deathFxs.InitializeAsync(DeathFx, MostAtOnce, Root(), scope);

    _worldCanvas = Make<WUIBattleWorldCanvas>(CanvasAddress);
    // Without a canvas the number pools stay uninitialised, and ShowMentUI shows no bubbles
    // either.
    if (!_worldCanvas) co_return;
    _worldCanvas->Object().SetActive(true);
    // Both pools use the same template but differ in layer. Having two also keeps 200 ordinary
    // numbers from using up the places of the critical ones.
    co_await _numbers.InitializeAsync(NumberAddress, MostAtOnce, _worldCanvas->Layer1, scope);
    co_await _criticalNumbers.InitializeAsync(NumberAddress, MostAtOnce, _worldCanvas->Layer2, scope);
}

WUIDamageView* VisibleBattleController::RentNumber(LimitedPool& pool, Vec2 position) {
    return IsShowDamage.Value() && Sees(position) ? pool.Rent<WUIDamageView>() : nullptr;
}

// A hit on a hero goes to the critical pool whether or not it is critical, and its number is not
// told which it was.
void VisibleBattleController::ShowDamageUI(Vec2 position, DamageInfo damage, bool isHeroAttacked) {
    WUIDamageView* number =
        RentNumber(damage.IsCritical || isHeroAttacked ? _criticalNumbers : _numbers, position);
    if (!number) return;
    if (isHeroAttacked)
        number->SetupAttacked(position, damage.Damage);
    else
        number->Setup(position, damage.Damage, damage.IsCritical);
}

void VisibleBattleController::ShowRecoveryUI(Vec2 position, int64_t recovery) {
    if (WUIDamageView* number = RentNumber(_numbers, position)) number->SetupRecovery(position, recovery);
}

void VisibleBattleController::ShowManaUI(Vec2 position, int32_t percent) {
    if (WUIDamageView* number = RentNumber(_numbers, position))
        number->SetupMana(position, std::to_string(percent) + "%");
}

void VisibleBattleController::ReleaseAllDamageUI() {
    _numbers.ReturnAll();
    _criticalNumbers.ReturnAll();
    if (!_worldCanvas) return;
    for (auto* bubble : _worldCanvas->Layer3->GetAllBelow<WUIOnFieldMentView>()) bubble->Object().Destroy();
}

void VisibleBattleController::ShowMentUI(BattleUnitInfo& unit, const std::string& ment, float seconds,
                                         Clock clock) {
    auto* bubble = _worldCanvas ? Make<WUIOnFieldMentView>(BubbleAddress) : nullptr;
    if (!bubble) return;
    bubble->Setup(unit, ment, *_worldCanvas, clock, seconds);
    // Time stands during an ultimate, and a bubble would hide it to its end.
    const auto makeWay = [bubble](const BattleEvent&) { bubble->Object().Destroy(); };
    // The subscription lives only as long as the bubble, because makeWay holds a bare pointer to
    // it.
    When(eBattleEvent::UseSpecialSkill).Subscribe(makeWay, bubble->Life());
}

SceneObject* VisibleBattleController::PlayFx(std::string_view address, Vec2 position, Clock clock) {
    if (!Sees(position)) return nullptr;
    const Ref fx = address == DeathFx ? _deathFxs.Rent<FXPlayer>() : Make<FXPlayer>(address);
    if (!fx) return nullptr;
    fx->Object().SetPosition(position);
    fx->Play(clock);
    // The Ref is tested again because playing may already have ended the effect.
    return fx ? &fx->Object() : nullptr;
}

// The address in the row wins. Without one the element picks the spark by remainder, so a value of
// 5 takes the second of the four instead of reading past them.
void VisibleBattleController::ShowHitFx(const BattleUnitInfo& attacker, const BattleUnitInfo& target,
                                        const EffectData& effect) {
    const bool isOnHero = IsHeroSide(target.UnitType);
    // Only sparks on the other side are rationed; a hit on a hero neither waits for this time nor
    // moves it.
    if (!isOnHero && !HasCome(_nextHitFxTime, Clock::Real)) return;
    std::string_view address = effect.AddressHit;
    if (address.empty())
        address = isOnHero ? HeroHitFx : ElementHitFxs[size_t(attacker.Data->Element) % std::size(ElementHitFxs)];
    // Some ultimates strike while time stands, and the last hit on a boss stops it: the spark would hang there.
    SceneObject* spark = PlayFx(address, target.PositionCenter(), Clock::Real);
    // A spark that was not made, for instance out of sight, uses up none of the ration.
    if (!spark || isOnHero) return;
    const float alpha = EffectAlpha * EffectAlphaAt(target.PositionCenter());
    if (alpha < 1) spark->Add<SpriteRendererGroup>().Alpha = alpha;  // also at 0: it is heard
    // After a quiet spell, hits at 10.00 move the next time to 9.96, 10.00 and 10.04, so three
    // sparks pass at once and the fourth waits. The lower bound keeps a longer pause from saving
    // up more than three.
    const double earliest = FrameLoop::Current().Now(Clock::Real) - (HitFxsAtOnce - 1) * HitFxSeconds;
    _nextHitFxTime = std::max(_nextHitFxTime, earliest) + HitFxSeconds;
}

// One too many takes the place of the oldest.
void VisibleBattleController::CountUpkeepFx(const std::string& address, SceneObject& fx) {
    auto& shown = _upkeepFxs[address];
    // Effects that have ended leave empty references, which would otherwise count towards the
    // limit.
    std::erase_if(shown, [](const Ref<SceneObject>& it) { return !it; });
    if (shown.size() >= MostUpkeepFxs) shown.front()->Destroy();
    shown.emplace_back(fx);
}

SceneObject* VisibleBattleController::ShowUpkeepFx(BattleUnitInfo& unit, const EffectData& effect) {
    const Ref fx = Make<FXPlayer>(effect.FXAddress);
    if (!fx) return nullptr;
    CountUpkeepFx(effect.FXAddress, fx->Object());
    const Ref<SceneObject> point =
        effect.FXPosition.empty() ? nullptr : unit.View->GetExtraObject(effect.FXPosition);
    // A mark over a head would be lost behind the HP bar.
    const Ref bar = effect.FXPosition == "HeadUp" ? unit.View->Object().GetBelow<WUIHPView>() : nullptr;
    // A named point that exists comes first, then the centre for rows that name none, and the
    // unit's plain position if the name is not found. The bar is asked each time, so the mark is
    // raised by 0.3 only while the bar shows.
    const auto follow = [&object = fx->Object(), &unit, point, bar, isCentered = effect.FXPosition.empty()] {
        const Vec2 place = point ? point->Position().XY() : isCentered ? unit.PositionCenter() : unit.Position();
        object.SetPosition(place + Vec2{0, bar && bar->Active() ? 0.3f : 0});
    };
    const auto* look = fx->Get<FxLook>();
    // A look made for a height of 2 grows by half on a unit of height 3. Both heights must be
    // positive, which also rules out a division by zero.
    if (look && look->WearerHeight > 0 && unit.Data->Height > 0)
        fx->Object().SetLocalScale(fx->Object().LocalScale() * (unit.Data->Height / look->WearerHeight));
    // Placed once right away, as the effect would otherwise wait at its initial spot for the first
    // LateUpdate.
    follow();
    EachFrame(Phase::LateUpdate, follow, fx->Life());
    fx->Play(Clock::Game);
    return fx ? &fx->Object() : nullptr;
}
