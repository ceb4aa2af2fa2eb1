/*
 * Turns a wave's spawn rows into enemies on the field. SpawnEnemys gives each spawning row a
 * runner, whose firing comes back to Fire; that picks the unit to surround, PlacesOf lays out
 * positions, and SpawnBatchAsync creates the enemies, waits for their entrance effects and then
 * reports the number to the runner. A batch thus counts on arrival and not on firing, and
 * _entering keeps IsComplete false meanwhile. Apart from this, strayed enemies are gathered and
 * put down again around the hero in batches.
 */
#include "game/battle/flow/waves/Spawners.h"

#include "engine/base/Services.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/bases/FXPlayer.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/battle/flow/BattleController.h"
#include "game/battle/view/stage/StageView.h"
#include "game/core/CRandom.h"

namespace {

Vec2 DrawOffset(const EnemyRegenData& row) {
    const float radius = CRandom.Range(row.RangeMin, row.RangeMax);
    const float angle = CRandom.Range(row.AngleMin, row.AngleMax);
    return ClockwiseFromUp(angle) * radius;
}

bool IsCircle(eEnemyRegenType type) {
    return type == eEnemyRegenType::HeroCircle || type == eEnemyRegenType::DefenseObjectCircle;
}

}  // namespace

// --- Runners ---

void Spawners::SpawnEnemys(int32_t group) {
    // Ended runners stay in the list, because a batch still entering holds a reference to its
    // runner and adds to its count afterwards.
    for (SpawnRunner& runner : _runners) runner.Dispose();
    for (const EnemyRegenData* row : Service<EnemyRegenTable>().OfGroup(group))
        if (row->IsSpawning()) _runners.emplace_back(*row, [this](SpawnRunner& it) { Fire(it); }, _battle.Fight);
}

// A runner that has not fired yet goes on, and can still fire between waves until the next
// SpawnEnemys ends it.
void Spawners::WhenFinishWave() {
    for (SpawnRunner& runner : _runners)
        if (runner.HasFired()) runner.Dispose();
}

// Disposed runners alone are not enough: one can end while a batch of its own is still entering.
// Without any runners or batches this is true at once.
bool Spawners::IsComplete() const {
    return _entering == 0 && std::ranges::all_of(_runners, &SpawnRunner::IsDisposed);
}

void Spawners::Fire(SpawnRunner& runner) {
    using enum eEnemyRegenType;
    const EnemyRegenData& row = runner.Data;
    const bool besieges = row.EnemyRegenType == DefenseObjectCircle || row.EnemyRegenType == DefenseObjectAround;
    const BattleUnitInfo* aim = besieges ? _battle.GetDefenseObject() : _battle.HeroInfo.Value();
    // Without a living unit to surround, this firing is lost: nothing is counted, and the runner
    // tries again after its next period.
    if (!aim || aim->IsDisposed()) return;
    if (row.EnemyRegenType == Boss) return _battle.Bosses.SpawnBoss(runner);

    // A ring counts whole, also where it lies outside the map.
    std::vector<Vec2> places = PlacesOf(row, aim->PositionCenter());
    // With RegenCount 12 and three points of the ring off the map, nine enemies come and twelve
    // are counted. Other shapes count the places found.
    const int32_t countsAs = IsCircle(row.EnemyRegenType) ? row.RegenCount : int32_t(places.size());
    _battle.Run(SpawnBatchAsync(runner, std::move(places), countsAs), _battle.Fight);
}

// --- Shapes ---

std::vector<Vec2> Spawners::PlacesOf(const EnemyRegenData& row, Vec2 center) const {
    // Here RangeMin and RangeMax mean rows and columns, and RegenCount is not used.
    if (row.EnemyRegenType == eEnemyRegenType::MapBox) return BlockAround(row, center);
    if (IsCircle(row.EnemyRegenType)) return RingAround(row, center, 0);
    std::vector<Vec2> places;
    for (int32_t i = 0; i < row.RegenCount; i++) {
        if (row.EnemyRegenType == eEnemyRegenType::SpotRegen) {
            places.push_back(_battle.GetStageView().GetSpotPosition(row.SpotIndex) + DrawOffset(row));
        } else if (const auto place = DrawPlaceInside(row, center)) {
            places.push_back(*place);
        }
    }
    return places;
}

std::vector<Vec2> Spawners::RingAround(const EnemyRegenData& row, Vec2 center, float startAngle) const {
    std::vector<Vec2> places;
    for (int32_t i = 0; i < row.RegenCount; i++) {
        const float radius = CRandom.Range(row.RangeMin, row.RangeMax);
        // Eight places stand 45 degrees apart. The radius is drawn anew for each, so the ring is
        // uneven unless RangeMin equals RangeMax.
        const float angle = startAngle + float(i) * 360 / float(row.RegenCount);
        const Vec2 place = center + ClockwiseFromUp(angle) * radius;
        if (_battle.IsMapInsidePos(place)) places.push_back(place);
    }
    return places;
}

std::optional<Vec2> Spawners::DrawPlaceInside(const EnemyRegenData& row, Vec2 center) const {
    for (int tries = 0; tries < 10; tries++)
        if (const Vec2 place = center + DrawOffset(row); _battle.IsMapInsidePos(place)) return place;
    return {};
}

// Rows and columns in close order, above the hero or else below, and pushed into the map.
std::vector<Vec2> Spawners::BlockAround(const EnemyRegenData& row, Vec2 center) const {
    constexpr float step = 1, gap = 4;
    const float rows = std::ceil(row.RangeMin), columns = std::ceil(row.RangeMax);
    // Measured from first to last place, hence one less than the counts: RangeMin 2.5 and RangeMax
    // 5 make 3 rows of 5, which is 4 wide and 2 high. Below the hero the corner then lies 6 down,
    // so that the top row keeps the gap of 4.
    const Vec2 size = Vec2{columns - 1, rows - 1} * step;
    const std::optional<Rect> map = _battle.MapBounds();
    const bool fitsAbove = !map || center.Y + gap + size.Y <= map->Max().Y;
    Vec2 corner = center + Vec2{-size.X / 2, fitsAbove ? gap : -gap - size.Y};
    if (map) {
        // The lower bound is applied last, so a block larger than the map starts at its lower left
        // and sticks out on the other side.
        corner.X = std::max(map->X, std::min(corner.X, map->Max().X - size.X));
        corner.Y = std::max(map->Y, std::min(corner.Y, map->Max().Y - size.Y));
    }
    std::vector<Vec2> places;
    for (float y = 0; y < rows; y++)
        for (float x = 0; x < columns; x++) places.push_back(corner + Vec2{x, y} * step);
    return places;
}

// --- Entrances ---

Task<> Spawners::SpawnBatchAsync(SpawnRunner& runner, std::vector<Vec2> places, int32_t countsAs) {
    _entering++;
    // Undone on every way out of the coroutine; a count left standing would keep IsComplete false.
    const Guard entered([this] { _entering--; });
    co_await SpawnAllAsync(runner.Data, std::move(places));
    runner.AddRegenCount(countsAs);
}

Task<> Spawners::SpawnAllAsync(const EnemyRegenData& row, std::vector<Vec2> places) {
    const ActorData& actor = *_battle.Game.Actors.Find(row.ActorIndex);  // readying has seen it
    std::vector<Task<>> entrances;
    for (const Vec2 place : places) entrances.push_back(SpawnAsync(CreateEnemy(actor, place)));
    co_await AllOf(std::move(entrances));
}

// Not counted in _entering, so IsComplete takes no notice of it.
Task<> Spawners::SpawnRingAsync(const EnemyRegenData& row) {
    const BattleHeroInfo* hero = _battle.HeroInfo;
    if (!hero || hero->IsDisposed()) co_return;
    const float angle = CRandom.Range(0.f, 360.f);
    co_await SpawnAllAsync(row, RingAround(row, hero->PositionCenter(), angle));
}

Task<> Spawners::SpawnAsync(BattleSubUnitInfo& enemy) {
    co_await CreateEnemyRegenFxAsync(enemy);
    BringIn(enemy);
}

BattleSubUnitInfo& Spawners::CreateEnemy(const ActorData& row, Vec2 place) {
    using enum eStageLevelControlType;
    // The rates are those of the wave current at creation. Elites have their own HP control but
    // share the normal one for moving; the attack rate is not raised.
    const BattleWaveData& wave = _battle.Waves.CurrentRates();
    const LevelControl& harder = _battle.LevelControl;
    const auto hpControl =
        row.ActorGrade == eActorGrade::Elite ? IncreaseEliteEmemyHpRate : IncreaseNormalEmemyHpRate;

    auto& enemy = _battle.NewUnit<BattleSubUnitInfo>(eUnitType::Enemy, &row);
    enemy.MaxHPRateCorrectFactor = harder.RaisedRate(wave.MaxHPRateCorrectFactor, hpControl);
    enemy.MovePowerRateCorrectFactor =
        harder.RaisedRate(wave.MovePowerRateCorrectFactor, IncreaseNormalEmemyMovePowerRate);
    enemy.AttackRateCorrectFactor = wave.AttackRateCorrectFactor;
    enemy.SetupPosition = place;
    enemy.FirstBuild();
    return enemy;
}

// Also where it isn't seen, so that an entrance takes the same time on every screen.
Task<> Spawners::CreateEnemyRegenFxAsync(const BattleUnitInfo& enemy) {
    const Template* original = _battle.FindTemplate("FX_EnemyRegen");
    FXPlayer* fx = original ? _battle.Make<FXPlayer>(*original) : nullptr;
    if (!fx) co_return;
    fx->Object().SetPosition(enemy.SetupPosition);
    co_await fx->PlayAsync(Clock::Game, _battle.Fight);
}

void Spawners::BringIn(BattleSubUnitInfo& enemy) {
    if (!enemy.CreateView()) return enemy.Dispose();
    if (enemy.Data->ActorGrade == eActorGrade::Elite) _battle.AttachHPView(enemy);
    _battle.InsertUnitPool(enemy);
    _battle.AttachSkills(enemy, enemy.Data->Skills);
}

void Spawners::KillAllNormalEnemys() {
    // A copy, since the loop removes from the list it walks. Elites go too, and WhenDie runs
    // before each is disposed.
    for (BattleUnitInfo* enemy : _battle.EnemyInfos.Copy()) {
        if (enemy->IsDisposed() || enemy->Data->ActorGrade == eActorGrade::Boss) continue;
        _battle.WhenDie.Execute(nullptr, enemy);
        enemy->Dispose();
        _battle.EnemyInfos.Remove(enemy);
    }
}

// --- Strays ---

void Spawners::RequestReposition(BattleUnitInfo& enemy) {
    constexpr size_t batch = 30;
    // An enemy waits here once, however often it asks. The pointers are read when the batch is
    // full, so a unit's memory must outlast its disposal until then.
    if (std::ranges::find(_strays, &enemy) == _strays.end()) _strays.push_back(&enemy);
    const BattleHeroInfo* hero = _battle.HeroInfo;
    if (_strays.size() < batch || !hero || hero->IsDisposed()) return;

    int32_t angle = CRandom.Range(0, 360);
    for (BattleUnitInfo* stray : _strays) Reposition(*stray, hero->Position(), angle);
    _strays.clear();
}

// The tries spiral outward, by one unit with every turn.
void Spawners::Reposition(BattleUnitInfo& enemy, Vec2 hero, int32_t& angle) const {
    constexpr double rest = 5;  // seconds between two moves of one enemy
    const double now = FrameLoop::Current().Now(Clock::Game);
    if (enemy.IsDisposed() ||
        (enemy.LastRepositionTime > 0 && !HasCome(enemy.LastRepositionTime + rest, Clock::Game)))
        return;
    const Rect seen = _battle.Seen();
    const float reach = std::max(seen.Width, seen.Height) / 2;
    const Vec2 away = enemy.Position() - hero;
    if (std::max(std::abs(away.X), std::abs(away.Y)) < reach + 2) return;

    for (int tries = 0; tries < 30; tries++) {
        // The angle is shared by the batch and not wrapped, so the integer division counts whole
        // turns: from 350 a step of 40 gives 390, and the radius grows by 1. If all thirty tries
        // fail, the enemy stays and may ask again at once.
        const float radius = reach + float(angle / 360) + CRandom.Range(0.f, 2.f);
        const Vec2 place = hero + ClockwiseFromUp(float(angle)) * radius;
        angle += CRandom.Range(25, 55);
        if (!_battle.IsMapInsidePos(place)) continue;
        enemy.WhenTeleport(place);
        enemy.LastRepositionTime = now;
        return;
    }
}
