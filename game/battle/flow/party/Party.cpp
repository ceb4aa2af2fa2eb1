/*
 * Builds the units on the player's side and looks after them during the battle. Each hero is
 * created, gets its view and loadout, and goes either into play or into a waiting list from which
 * PlayJoinBattleHeroFxAsync fetches it later. BuildFollowRing links heroes and teachers into one
 * chain behind the leader and has to run again whenever the leader or the party changes. Support
 * collects course bonuses that LevelUps copies in its Begin, so they must be applied before that.
 * Pauses are counted and share one scope, which holds the launchers of all units concerned.
 */
#include "game/battle/flow/party/Party.h"

#include "engine/base/math/Directions.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/loadout/Loadout.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/flow/BattleController.h"
#include "game/battle/view/stage/StageView.h"
#include "game/core/SoundController.h"
#include "game/data/EffectTypes.h"
#include "game/data/GearTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"

namespace {

constexpr Vec2 WhereHeroesWait{99999, 99999}, WhereTeachersWait{10000, 10000};

}  // namespace

Party::Party(BattleController& battle) : _battle(battle) {
    const auto pause = [this](int reasons) {
        // Only the first reason pauses. Further ones find the scope active and leave it alone, and
        // it ends when the last is gone.
        if (reasons == 0)
            _paused.End();
        else if (!_paused.Active())
            PauseAll();
    };
    _pauses.Count().Subscribe(pause, battle.Life);
}

// --- Readying ---

void Party::CreateBattleFieldOwner() {
    auto& owner = _battle.NewUnit<BattleFieldOwnerInfo>(eUnitType::FieldOwner);
    owner.FirstBuild();
    _battle.FieldOwner = &owner;
    owner.CreateView();
    if (_battle.OffersAutoMode()) {
        _battle.Control.SetAutoMode(_battle.Game.Settings.GetValue(_battle.AutoModeSetting(), false));
        _battle.AttachSkills(owner, std::array{BattleController::AutoPlaySkill});
    }
    _battle.AttachSkills(owner, _battle.StageSkills());
}

// The leader comes first because the others take their MainHeroInfo from the battle's current
// hero. An empty first slot throws, while other empty slots are skipped.
void Party::CreateDeck(eRole others) {
    const DeckInfo& deck = *_battle.GetDeckInfo();
    CreateHeroByInfo(deck.GetCharacterInfo(0), eRole::Main, StartPosition(0));
    for (int32_t slot = 1; slot < DeckInfo::MAX_ACTOR; slot++)
        if (const auto character = deck.GetCharacterInfo(slot))
            CreateHeroByInfo(character, others, others == eRole::Waiting ? WhereHeroesWait : StartPosition(slot));
}

Vec2 Party::StartPosition(int32_t slot) const {
    const std::vector<Vec2>& places = _battle.GetStageView().HeroPositions;
    // With two places on the stage, slot 3 stands at (3, 0), so heroes without a place of their
    // own don't share one spot.
    return size_t(slot) < places.size() ? places[size_t(slot)] : Vec2{float(slot), 0};
}

BattleHeroInfo& Party::CreateHeroByInfo(std::shared_ptr<const CharacterInfo> character, eRole role, Vec2 place) {
    const bool isMain = role == eRole::Main;
    if (!character)  // "There is no hero in the deck."
        throw std::runtime_error(isMain ? "덱에 캐릭터 없음" : "CreateHeroByInfoAsync CharacterInfo is Null");

    auto& hero = _battle.NewUnit<BattleHeroInfo>(eUnitType::Hero, character->Data);
    hero.Info = character;
    hero.CharacterLevel = character->GetLevel();
    hero.ExtraAbilityValues = GetExtraAbilities(_battle.Game.Player, *character);
    hero.IsMainHero = isMain;
    hero.MainHeroInfo = isMain ? &hero : _battle.HeroInfo.Value();
    hero.SetupPosition = place;
    hero.FirstBuild();
    if (!hero.CreateView()) throw std::runtime_error("'" + character->GetAddress() + "' is no hero's figure");
    AttachWeaponView(hero);

    // A waiting hero is fully built and equipped but stays out of the unit pool until it joins.
    if (role == eRole::Waiting)
        _extraHeroInfos.push_back(&hero);
    else
        _battle.InsertUnitPool(hero);
    _battle.AttachHPView(hero);
    if (isMain) _battle.Camera.AttachVCam(hero);
    AttachLoadout(hero);
    // Hp is filled after the loadout, so that MaxHp is read with gear and skills attached.
    hero.Hp = hero.MaxHp.Value();
    SpeakWhenManaIsFull(hero);
    return hero;
}

// What it wears comes first: that may raise the levels of its own skills.
void Party::AttachLoadout(BattleHeroInfo& hero) {
    AttachEquips(hero);
    AttachCards(hero);
    AttachCostume(hero);
    _battle.AttachSkills(hero, hero.Data->Skills);
    hero.RebuildAbility();

    AttachSpecialSkill(hero);
    AttachPassiveSkill(hero);
    AttachOnFieldSkill(hero);
    _battle.AttachStartSkill(hero);
    AttachClassSkill(hero);
    AttachBattleCurriculumSkill(hero);
    AttachIntensiveMajorSkill(hero);
    AttachStudentIDBuff(hero);
}

// Its first weapon is seen while it wears the one that was made for it.
void Party::AttachWeaponView(BattleHeroInfo& hero) {
    const ActorData& row = *hero.Data;
    if (row.WeaponAddress.empty()) return;
    const auto worn = _battle.Game.Player.Items->GetEquipInfo(hero.Info->GetEquipUniqueIndex(eEquipPart::Weapon));
    // The second weapon shows only when the hero has one and isn't wearing its own; in all other
    // cases it is the first.
    const bool wearsItsOwn = worn && worn->Data->SpecialActorGroup == row.Group;
    const std::string& address =
        wearsItsOwn || row.Weapon2Address.empty() ? row.WeaponAddress : row.Weapon2Address;
    if (const Template* weapon = _battle.FindTemplate(address)) hero.AttachWeapon(address, *weapon, true);
}

// The flag lives inside the handler and is cleared when mana drops below the maximum. With a
// maximum of 100, the values 90, 100, 100, 40, 100 make the hero speak twice.
void Party::SpeakWhenManaIsFull(BattleHeroInfo& hero) {
    auto speak = [this, &hero, hasSpoken = false](int32_t mana) mutable {
        // Returning before the flag is touched means that mana which fills too early can still be
        // announced at a later change.
        if (!_battle.IsBattleReady) return;
        const bool isFull = hero.MaxMana() > 0 && mana >= hero.MaxMana();
        if (std::exchange(hasSpoken, isFull) || !isFull) return;
        _battle.ShowMentUI(hero, TextTable::Get(hero.Data->SpecialFullMent), Clock::Game);
        _battle.Game.Sound.PlaySfx(SFX::SPFull);
    };
    hero.Mana.Subscribe(speak, hero.Life);
}

// Every hero gets the skill of every giver, the giver included.
void Party::AttachPartyPassiveSkills() {
    const std::vector<BattleUnitInfo*> heroes = _battle.HeroInfos.Copy();
    for (BattleUnitInfo* giver : heroes)
        if (const SkillData* skill = FindPartyPassiveSkill(*giver->AsHero()))
            for (BattleUnitInfo* hero : heroes) _battle.AttachSkill(*hero, *skill);
}

// Bonuses of the same kind add up over courses: two factors of 0.1 give 0.2. Courses without a
// skill at their level, and effects that aren't found, add nothing.
void Party::ApplySupportCurriculumSkill() {
    using enum eSkillEffectType;
    for (const auto& course : _battle.Game.Player.Progress->GetSupportCurriculumInfos()) {
        const SkillData* skill = _battle.Game.Skills.OfLevel(course->SkillGroup, course->Level);
        if (!skill) continue;
        for (const int32_t index : skill->Effects) {
            const EffectData* effect = _battle.Game.Effects.Find(index);
            const float factor = effect ? effect->EffectFactor.ToFloat() : 0;
            auto& area = _battle.IncreaseItemReactorArea;
            switch (effect ? effect->EffectType : None) {
            case CurriculumIncreaseBattleExpRate: Support.IncreaseBattleExpRate += factor; break;
            case CurriculumIncreaseItemReactorArea: area = area + factor; break;
            case CurriculumSkillAttachRerollCount: Support.SkillAttachRerollCount += ToWhole(factor); break;
            case CurriculumIncreaseCombineTeacherStackRate:
                Support.IncreaseCombineTeacherStackRate += factor;
                break;
            default: break;
            }
        }
    }
}

// --- In play ---

void Party::BuildFollowRing(BattleHeroInfo* leader) {
    if (!leader) leader = _battle.HeroInfo;
    std::vector<BattleUnitInfo*> ring = _battle.HeroInfos.Copy();
    // With heroes A, B, C and leader B the order becomes B, C, A: C follows B, A follows C, and
    // the first teacher follows A. The leader must be in HeroInfos, or the order stays as it was
    // and nobody is marked as main.
    std::ranges::rotate(ring, std::ranges::find(ring, leader));

    BattleHeroInfo* ahead = nullptr;
    for (BattleUnitInfo* unit : ring) {
        BattleHeroInfo& hero = *unit->AsHero();
        hero.FollowHeroInfo = std::exchange(ahead, &hero);
        hero.MainHeroInfo = leader;
        hero.IsMainHero = &hero == leader;
    }
    for (BattleHeroInfo* teacher : _battle.TeacherInfos) teacher->FollowHeroInfo = std::exchange(ahead, teacher);
}

BattleHeroInfo* Party::CreateCombineTeacher(const TeacherData& teacher, const SkillData* combineSkill) {
    const ActorData* row = _battle.Game.Actors.FirstOfGroup(teacher.ActorGroup);
    // Checked before a unit is made, so a teacher who can't be shown leaves nothing behind.
    if (!row || !_battle.FindTemplate(row->Address)) return nullptr;

    auto& unit = _battle.NewUnit<BattleHeroInfo>(eUnitType::Hero, row);
    unit.SetupPosition = WhereTeachersWait;
    unit.MainHeroInfo = _battle.HeroInfo;
    unit.FirstBuild();
    unit.CreateView();
    _battle.TeacherInfos.Add(&unit);
    if (combineSkill) _battle.AttachSkill(unit, *combineSkill);
    unit.RebuildAbility();
    // The combine skill is attached and the abilities are rebuilt first, so the teacher starts
    // with the full MaxHp that results.
    unit.Hp = unit.MaxHp.Value();
    unit.WhenHide(true);
    // The heroes rebuild once the teacher is in TeacherInfos, so anything that depends on that
    // list sees the newcomer.
    for (BattleUnitInfo* hero : _battle.HeroInfos.Copy()) hero->RebuildAbility();
    return &unit;
}

Task<> Party::PlayJoinBattleHeroFxAsync(std::shared_ptr<const CharacterInfo> character, Scope& scope) {
    // Waiting heroes are found by their data row. One that isn't waiting is created on the spot,
    // which already puts it into the unit pool.
    const auto waiting = std::ranges::find(_extraHeroInfos, character->Data, &BattleHeroInfo::Data);
    const bool hasWaited = waiting != _extraHeroInfos.end();
    BattleHeroInfo& hero = hasWaited ? **waiting : CreateHeroByInfo(character, eRole::Follower, ArrivalPosition());
    if (hasWaited) {
        // The list holds pointers, so the reference to the hero outlives the erased entry.
        _extraHeroInfos.erase(waiting);
        _battle.InsertUnitPool(hero);
    }
    hero.WhenHide(true);
    // The party's passive skills come before Hp is filled, for they may change MaxHp. This gives
    // the newcomer the others' skills and the others the newcomer's.
    AttachPartyPassiveSkills();
    hero.Hp = hero.MaxHp.Value();

    co_await ShowArrivalAsync(hero, hero.Data->BattleJoinMent, scope);
    WhenAddHero.Execute();
    for (BattleUnitInfo* member : _battle.HeroInfos.Copy()) member->RebuildAbility();
}

// Above the leader, or below where a wall leaves no room for that.
Vec2 Party::ArrivalPosition() const {
    const Vec2 leader = _battle.HeroInfo.Value()->Position(), step{0, 1.5f};
    const Vec2 above = _battle.NearestMapPos(leader + step);
    // An unchanged height means that the place above is usable. For a leader at (2, 3) it is (2,
    // 4.5); if the map pushes that down to 4, the place nearest to (2, 1.5) is taken instead. A
    // shift to the side alone is accepted.
    return above.Y == (leader + step).Y ? above : _battle.NearestMapPos(leader - step);
}

// Whoever stands where somebody arrives steps to the nearest free place round whom they follow.
void Party::MakeRoom(const BattleHeroInfo& newcomer) const {
    constexpr float room = 0.9f, behind = 1.4f;
    std::vector<BattleHeroInfo*> party = _battle.TeacherInfos.Copy();
    for (BattleUnitInfo* hero : _battle.HeroInfos) party.push_back(hero->AsHero());
    const auto isNear = [](const BattleHeroInfo& hero, Vec2 place) {
        return (hero.Position() - place).Length() < room;
    };
    for (BattleHeroInfo* hero : party) {
        if (hero == &newcomer || !hero->FollowHeroInfo || !isNear(*hero, newcomer.Position())) continue;
        std::vector<Vec2> places;
        // Tries eight places, 1.4 away from whoever is followed. One within 0.9 of any member, the
        // newcomer and the hero itself included, is taken. If none is left, the hero stays where
        // it is.
        for (float angle = 0; angle < 360; angle += 45) {
            const Vec2 place = hero->FollowHeroInfo->Position() + DirectionOf(angle) * behind;
            const bool isTaken = std::ranges::any_of(party, [&](const auto* it) { return isNear(*it, place); });
            if (!isTaken && _battle.IsMapInsidePos(place)) places.push_back(place);
        }
        const auto way = [hero](Vec2 place) { return (hero->Position() - place).Length(); };
        if (!places.empty()) hero->WhenTeleport(*std::ranges::min_element(places, {}, way));
    }
}

// All waits and effects run on the real clock, because LevelUps plays this while game time is
// scaled to 0 and a delay in game time would not end. The guards keep the stick blocked, the
// newcomer on top and the camera close until the show is over.
Task<> Party::ShowArrivalAsync(BattleHeroInfo& newcomer, std::string mentKey, Scope& scope) {
    _battle.ReleaseAllDamageUI();
    const Guard blocked = _battle.Control.BlockMove();
    const Vec2 place = ArrivalPosition();
    newcomer.WhenTeleport(place);
    MakeRoom(newcomer);
    const Guard onTop = newcomer.View->LiftToTop();
    const Guard closeUp = _battle.Camera.CloseUp(place);
    co_await NextFrame(scope);  // effects play only where the camera is

    const Ref<SceneObject> fx = _battle.PlayFx("FX_Teleport2", place, Clock::Real);
    newcomer.WhenHide(false);
    co_await Delay(0.3, Clock::Real, scope);
    _battle.ShakeCamera(0.3f, 7, 5);
    _battle.ShowMentUI(newcomer, TextTable::Get(mentKey), Clock::Real);
    co_await Delay(0.5, Clock::Real, scope);
    // At least 0.8 seconds have passed by now; the reference turns empty when the effect's object
    // is gone, however long that takes.
    co_await Until([&fx] { return !fx; }, scope);

    _battle.ShakeCamera(0.3f, 7, 5);
    // The newcomer gets its place in the chain before its launchers start, so its skills don't
    // begin without a leader to refer to.
    BuildFollowRing();
    newcomer.StartLaunchers();
}

void Party::StartSkillLaunchers() {
    _battle.FieldOwner->StartLaunchers();
    // Works on a copy, so units that launchers add to the lists don't disturb the loop. Summons
    // that aren't heroes are passed over.
    for (BattleUnitInfo* unit : ListView(_battle.HeroInfos, _battle.HeroSummonInfos).Copy())
        if (unit->AsHero()) unit->StartLaunchers();
}

// The scope keeps one pause guard per unit and releases them all when it ends. Units that are
// added during the pause are caught by the subscription, so a hero who joins then doesn't start
// fighting alone.
void Party::PauseAll() {
    Scope& paused = _paused.Renew(_battle.Life);
    const auto pause = [&paused](BattleUnitInfo* unit) { paused.Hold(unit->PauseLaunchers()); };
    const auto pauseEach = [&](const auto& units) {
        units.WhenAdded().Subscribe(pause, paused);
        std::ranges::for_each(units.Copy(), pause);
    };
    pauseEach(_battle.HeroInfos);
    pauseEach(_battle.TeacherInfos);
    pauseEach(_battle.HeroSummonInfos);
}

void Party::StopMoving() {
    // Only heroes are told to stop; teachers and summons are not.
    for (BattleUnitInfo* hero : _battle.HeroInfos) hero->WhenMoveStop();
}
