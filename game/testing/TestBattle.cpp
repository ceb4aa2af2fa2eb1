/*
 * Runs real battles inside a test game, with screens that answer for the player and with rows and
 * templates that the test supplies. The constructor holds the plain templates and starts an empty
 * battle; Start closes the present battle, hands the new one the templates gathered so far and
 * listens to its events before it runs. Units and skills then go in by the same pattern: keep a
 * copy of the row where needed, load what it names, and only then build. Rows stay in _kept
 * because the battle refers to them by address. Close checks that nothing of a battle is left
 * behind.
 */
#include "game/testing/TestBattle.h"

#include <ranges>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/scene/Stage.h"
#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/flow/BattleNeeds.h"
#include "game/core/TimeController.h"
#include "game/data/TableExtension.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/framework/stack/UIController.h"

namespace {

constexpr const char* PlainFieldText = R"({
    "name": "TestField", "StageView": {"HeroPositions": [[0, 0], [-2, 0], [2, 0]]},
    "children": [{"name": "MapLeftUP", "position": [-50, 50]}, {"name": "MapRightDown", "position": [50, -50]}]})";

// The view's name becomes a component key of the root, so heroes and enemies share one body. The
// first literal opens the quote before the name and the second closes it, which gives
// "UnitHeroView": {} for a hero.
std::string PlainBodyText(std::string_view view) {
    return R"({"name": "TestBody", "Rigidbody": {}, "CircleCollider": {"Radius": 0.4}, ")" + std::string(view) +
           R"(": {}, "children": [{"name": "BodyRoot", "children": [
               {"name": "Attacked", "position": [0, 0.5]}, {"name": "HeadUp", "position": [0, 1]},
               {"name": "Fire", "position": [0, 0.5]}, {"name": "Weapon", "position": [0, 0.5]}]}]})";
}

// Both overrides do nothing, so no characters are made by default, and the first call to Hero
// supplies the leader.
class EmptyBattle final : public BattleController {
public:
    using BattleController::BattleController;
    void NameNeeds(BattleNeeds&) const override {}
    void CreateDefaultCharacters() override {}
};

// These overloads let Add find the table by the type of its row. A new row type needs one here and
// an instantiation below Add.
ActorTable& TableOf(const ActorData&) { return Service<ActorTable>(); }
SkillTable& TableOf(const SkillData&) { return Service<SkillTable>(); }
EffectTable& TableOf(const EffectData&) { return Service<EffectTable>(); }
StageTable& TableOf(const StageData&) { return Service<StageTable>(); }
BattleWaveTable& TableOf(const BattleWaveData&) { return Service<BattleWaveTable>(); }
EnemyRegenTable& TableOf(const EnemyRegenData&) { return Service<EnemyRegenTable>(); }

}  // namespace

// --- Screens ---

Task<bool> TestBattleScreens::OpenHudAsync(BattleController& battle, Scope& shown) {
    // The battle gets the properties themselves, so a test steers the leader by setting Stick at
    // any later time.
    battle.Control.AssignHeroController(Stick, IsTouch, shown);
    co_return HudComes;
}

Task<> TestBattleScreens::ShowWaveEndAsync(int32_t comingWave, Scope&) {
    WaveEnds.push_back(comingWave);
    co_return;
}

Task<> TestBattleScreens::ShowBossCutSceneAsync(BattleUnitInfo&, Scope& scope) {
    // Runs on the game clock, so it stands still while game time does. At the default of 0 the
    // scene ends at once.
    if (BossBannerSeconds > 0) co_await Delay(BossBannerSeconds, Clock::Game, scope);
}

Task<> TestBattleScreens::ShowPauseAsync(BattleController&, Scope& scope) {
    co_await Until([this] { return !StaysPaused; }, scope);
}

Task<> TestBattleScreens::ShowNewTalkAsync(int32_t talkGroup, Scope&) {
    Talks.push_back(talkGroup);
    co_return;
}

Task<> TestBattleScreens::ShowSkillPickAsync(BattleController& battle, Scope& scope) {
    // The cards are noted before the wait, so a test can read them while the pick is open. The
    // local copy stays valid even if Picks grows and moves its elements.
    const SkillChoices cards = Picks.emplace_back(battle.LevelUps.DrawCards());
    co_await Until([this] { return !StaysAtPick; }, scope);
    // Pick returns an index into cards, not a skill, and it must be below their count. An empty
    // draw takes nothing and doesn't ask Pick.
    if (!cards.empty()) battle.LevelUps.Take(cards[Pick ? Pick(cards) : battle.Choices.BestOf(cards)]);
}

Task<> TestBattleScreens::ShowBonusSkillAsync(BattleController& battle, int32_t heroCount, Scope&) {
    Bonuses.push_back(BonusBoard::Grant(battle, heroCount));
    co_return;
}

Task<> TestBattleScreens::ShowCombineTeacherAsync(BattleController&, const CombineTeacherSkillInfo& teacher,
                                                  Scope&) {
    Teachers.push_back(teacher.Data);
    co_return;
}

Task<bool> TestBattleScreens::OfferRebirthAsync(eBattleRebirthType type, Scope& scope) {
    Rebirths.push_back(type);
    // The answer comes a frame later, so the caller really is suspended between offer and answer.
    co_await NextFrame(scope);
    co_return TakesRebirth;
}

Task<> TestBattleScreens::ShowResultAsync(BattleController&, BattleResult result, Scope& scope) {
    // Set before the wait, so a test can run until Result has a value while the screen is still
    // open.
    Result = std::move(result);
    co_await Until([this] { return !StaysAtResult; }, scope);
}

// --- Templates ---

// Those that the test has written. What else they name comes from the season, and is loaded when it is asked for.
class TestBattle::OwnTemplates final : public AssetFinder {
public:
    explicit OwnTemplates(TestGame& game) : _game(game) {}

    // Templates named inside the text are resolved through Get, so they must be known already or
    // come from the season. Throws the first fault when the text can't be read. A second text for
    // an address replaces the first in All.
    std::shared_ptr<const Template> Read(const std::string& address, std::string_view json) {
        std::vector<std::string> faults;
        const auto read = Template::Read(address, json, [this](const std::string& it) { return Get(it); }, faults);
        if (!read) throw std::runtime_error(faults.front());
        return All[address] = read;
    }

    // Looks among the test's own templates first, so they hide season ones of the same address.
    // Then come those that are loaded already, and last those that must be loaded, which blocks
    // until they are there. Null means that nobody knows the address.
    std::shared_ptr<const Template> Get(const std::string& address) {
        if (All.contains(address)) return All[address];
        if (const auto loaded = Service<Assets>().Get<const Template>(address)) return loaded;
        if (!Service<Assets>().Has(address)) return nullptr;
        _game.Wait(LoadAsync(address));
        return All[address];
    }

    std::map<std::string, std::shared_ptr<const Template>> All;

private:
    Task<> LoadAsync(std::string address) {
        All[address] = co_await Service<Assets>().LoadAsync<const Template>(address, _game.Life);
    }

    // Templates go through Get, so a text can name another one of the test. Other types, and
    // templates that Get doesn't find, are left to the season's assets.
    std::shared_ptr<void> FindNamed(std::type_index type, const std::string& address,
                                    FieldReader& reader) override {
        if (type == typeid(Template))
            if (const auto found = Get(address)) return std::const_pointer_cast<Template>(found);
        // FindNamed can't be called on another object from here. The using declaration makes it
        // public under Season, and the member pointer taken through it still belongs to
        // AssetFinder, so it can be applied to Assets and runs the override there.
        struct Season : AssetFinder {
            using AssetFinder::FindNamed;
        };
        return (Service<Assets>().*&Season::FindNamed)(type, address, reader);
    }

    TestGame& _game;
};

const Template& TestBattle::Hold(const std::string& address, std::string_view json) {
    // Reading may have to wait for assets, and the battle must not move on meanwhile. The guard
    // gives time back on return, also after a throw.
    const Guard frozen = Service<TimeController>().AddScale(0);
    const auto original = _templates->Read(address, json);
    // In the constructor there is no battle yet. Start hands over what has been gathered by then.
    if (_battle) _battle->HoldTemplate(address, original);
    return *original;
}

const Template& TestBattle::Hold(const std::string& address) {
    // What the battle has already is returned without a load, so asking again is cheap and leaves
    // time alone.
    if (const Template* held = _battle->FindTemplate(address)) return *held;
    const Guard frozen = Service<TimeController>().AddScale(0);
    const auto original = _templates->Get(address);
    if (!original) throw std::runtime_error("there is no template " + address);
    _battle->HoldTemplate(address, original);
    return *original;
}

void TestBattle::Load(const BattleNeeds& needs) {
    // A vital template must be found, or Hold throws. Any other is skipped when the season lacks
    // it; if the test wrote it, the battle holds it already.
    for (const auto& [address, need] : needs.Templates())
        if (need == BattleNeeds::eNeed::Vital || Service<Assets>().Has(address)) Hold(address);
}

// --- Its life ---

TestBattle::TestBattle()
    : Game({.Replace = [this](Services& services) { services.StandIn<IBattleScreens>(Screens); }}),
      _templates(std::make_unique<OwnTemplates>(Game)) {
    // Everything above a warning counts as an error. The destructor turns what is left in Errors
    // into test failures.
    _hearsLog = AddLogSink([this](const std::string& message, const std::string&, LogKind kind) {
        if (kind != LogKind::Log && kind != LogKind::Warning) Errors.push_back(message);
    });
    Hold(PlainField, PlainFieldText);
    Hold(PlainHero, PlainBodyText("UnitHeroView"));
    Hold(PlainEnemy, PlainBodyText("UnitSpriteAnmView"));
    // Set before the first Start, so that this battle is seeded too.
    Service<Battles>().Seed = 1;
    Service<TutorialController>().Scripts.clear();  // until a test sets them

    const auto field = std::make_shared<StageData>();
    field->Address = PlainField;
    // The battle gets the stage by reference, so the row must outlive this constructor.
    _kept.push_back(field);
    Start<EmptyBattle>(*field, {});
}

TestBattle::~TestBattle() {
    // Closing comes before the sink is dropped, so that errors logged on the way out still count.
    Close();
    _hearsLog.Drop();
    for (const std::string& error : Errors) ADD_FAILURE() << "the log says: " << error;
}

std::shared_ptr<DeckInfo> TestBattle::DeckOf(const std::vector<int32_t>& heroes) {
    const auto deck = Game.Player().Heroes->CreateDummyDeckInfo();
    // Static, because the heroes keep a pointer to it. It gives the plain body to those whose
    // group brings no skin.
    static const ActorSkinData plainSkin{.Address = PlainHero};
    for (int32_t slot = 0; const int32_t group : heroes) {
        const auto hero = PlayerHeroes::CreateDummyCharacterInfo(group);
        if (!hero->SkinData) hero->SkinData = &plainSkin;
        deck->AddDummyCharacterInfo(slot++, hero);
    }
    return deck;
}

void TestBattle::Start(std::shared_ptr<BattleController> battle, BattleOrder order) {
    Close();
    Events.clear();
    Shots.clear();
    Screens.Result.reset();
    // The reply's PID is one above the player's own: for player 7 it says 8.
    Game.Server.Answer("Stage/StageFinish", "StageFinish",
                       R"({"PID":)" + std::to_string(Game.Player().PID() + 1) + "}");
    _battle = battle;
    // Before the start, so that the battle finds the test's templates in place while it readies
    // itself.
    for (const auto& [address, original] : _templates->All) battle->HoldTemplate(address, original);
    const auto note = [this](const BattleEvent& event) {
        if (IsNoting) Events.push_back(event);
    };
    // Subscribes to each kind that the enum lists, so new kinds are noted without a change here.
    // The subscriptions end with the battle's life.
    for (const auto& kind : EnumOf<eBattleEvent>().Entries())
        battle->When(eBattleEvent(kind.Value)).Subscribe(note, battle->Life);
    // Looks after several phases of a frame, since a missile may be fired in one and gone before
    // the next frame. NoteShots skips those that it knows.
    for (const Phase phase : {Phase::Update, Phase::Animators, Phase::Tweens, Phase::End})
        EachFrame(phase, [this] { NoteShots(); }, battle->Life);

    Service<Battles>().Start(std::move(battle), std::move(order));
    // Returns as soon as the state leaves Readying, so also when the battle has failed. Callers
    // who care must look at State.
    Game.WaitUntil([this] { return _battle->State != eBattleState::Readying; });
}

void TestBattle::Close() {
    if (!_battle) return;
    // Only a weak pointer is left here, so the test itself doesn't keep the battle alive and the
    // check below can see who else does.
    const std::weak_ptr<BattleController> closed = std::exchange(_battle, nullptr);
    Game.Server.Holds = false;
    Service<Battles>().Close();
    Game.Ui().CloseAll();
    EXPECT_FALSE(Stage::Current().Scene().GetBelow<BattleUnitView>()) << "a unit has outlived the battle";
    EXPECT_FALSE(Stage::Current().Scene().GetBelow<MissileBase>()) << "a missile has outlived the battle";
    // Release may take some frames, since tasks that hold the battle must end first. The scene
    // checks above allow no such delay.
    EXPECT_TRUE(Game.WaitUntil([&closed] { return closed.expired(); }, 20)) << "the closed battle never went";
    EXPECT_EQ(Service<TimeController>().Count(), 0) << "the closed battle still holds time";
}

// --- Rows ---

ActorData TestBattle::EnemyRow() {
    // Lowest and highest attack are equal, so damage doesn't vary with a roll between them and a
    // test can expect exact figures.
    return {.Address = PlainEnemy,
            .MaxHp = 1000,
            .MovePower = 30,
            .AttackPhysicsMin = 100,
            .AttackPhysicsMax = 100,
            .AttackMagicalMin = 100,
            .AttackMagicalMax = 100,
            .Drag = 10,
            .Mass = 1,
            .Height = 1};
}

ActorData TestBattle::HeroRow() {
    ActorData row = EnemyRow();
    row.Address = PlainHero;
    row.MaxMana = 100;
    row.GetMana = 10;
    return row;
}

// The table is loaded anew. Its old rows stay where they are, for whoever points at them.
template <class Row>
const Row& TestBattle::Add(Row row) {
    auto& table = TableOf(row);
    // Given indices count up from 9000001 and are shared with skills and launcher names, so no two
    // of them meet.
    if (row.Index == 0) row.Index = ++_lastIndex;
    ByteWriter bytes;
    // The number of rows comes first: five rows and a new index give 6, while a replaced row
    // leaves 5.
    bytes.Write(int32_t(table.Count() + !table.ContainsKey(row.Index)));
    for (const Row& old : table)
        if (old.Index != row.Index) WriteBytes(old, bytes);
    WriteBytes(row, bytes);

    // The table is moved away only after its rows have been written out, since the loop above
    // reads them. The moved one lives in _kept, so earlier references from Add stay valid, though
    // they show the row as it was.
    _kept.push_back(std::make_shared<std::remove_cvref_t<decltype(table)>>(std::move(table)));
    if (std::string fault; !table.LoadDataFromByteArray(bytes.Take(), &fault)) throw std::runtime_error(fault);
    // Runs after the load, so that what is built from the tables takes in the new row.
    BuildTableDatas();
    return *table.Find(row.Index);
}

// The body of Add is seen only in this file, so each row type that tests may use must be
// instantiated here.
template const ActorData& TestBattle::Add(ActorData);
template const SkillData& TestBattle::Add(SkillData);
template const EffectData& TestBattle::Add(EffectData);
template const StageData& TestBattle::Add(StageData);
template const BattleWaveData& TestBattle::Add(BattleWaveData);
template const EnemyRegenData& TestBattle::Add(EnemyRegenData);

const SkillData& TestBattle::Skill(std::vector<int32_t> effects, bool isAttackSkill) {
    SkillData row;
    // Index and group are the same fresh number, so each skill is alone in its group.
    row.Index = row.Group = ++_lastIndex;
    row.Level = 1;
    row.Effects = std::move(effects);
    row.IsAttackSkill = isAttackSkill;
    return Add(std::move(row));
}

// --- Units ---

const ActorData& TestBattle::Keep(const ActorData& row) {
    // Callers often pass a temporary, such as the result of HeroRow, while the unit points at its
    // row. The copy lives as long as this object, and its templates are loaded before the unit is
    // built.
    const auto copy = std::make_shared<ActorData>(row);
    _kept.push_back(copy);
    BattleNeeds needs;
    needs.Actor(*copy);
    Load(needs);
    return *copy;
}

BattleHeroInfo& TestBattle::Hero(const ActorData& row, Vec2 at) {
    auto& hero = _battle->NewUnit<BattleHeroInfo>(eUnitType::Hero, &Keep(row));
    // Null for the first hero, who then leads and is her own MainHeroInfo. Later ones point to
    // her, and the camera stays with her.
    BattleHeroInfo* leader = _battle->HeroInfo;
    hero.IsMainHero = !leader;
    hero.MainHeroInfo = leader ? leader : &hero;
    hero.SetupPosition = at;
    hero.FirstBuild();
    hero.CreateView();
    _battle->InsertUnitPool(hero);
    if (!leader) _battle->Camera.AttachVCam(hero);
    // The view must exist by now, as skills hang on it. Launchers start last, when the unit is in
    // the pool and has all its skills.
    _battle->AttachSkills(hero, row.Skills);
    hero.StartLaunchers();
    return hero;
}

BattleSubUnitInfo& TestBattle::Enemy(const ActorData& row, Vec2 at) {
    // Two steps: the spawner first makes the unit, and BringIn then puts it into play.
    BattleSubUnitInfo& enemy = _battle->Spawners.CreateEnemy(Keep(row), at);
    _battle->Spawners.BringIn(enemy);
    return enemy;
}

// --- Skills ---

SkillLauncher& TestBattle::Attach(BattleUnitInfo& unit, std::string_view json, const SkillData& skill) {
    BattleNeeds needs;
    needs.Skill(&skill);
    Load(needs);
    // A fresh address for each text, so that one launcher's template never replaces another's.
    const Template& original = Hold(Format("TestLauncher{0}", ++_lastIndex), json);
    auto* launcher = _battle->Make<SkillLauncher>(original, &unit.View->Object());
    if (!launcher) throw std::runtime_error("the template's root has no launcher");

    launcher->Object().SetActive(true);
    // Keyed by the address of the row, not by its index. The row must therefore outlive the unit,
    // as those from Add do, and attaching the same row again replaces the entry.
    unit.SkillLaunchers[&skill] = launcher;
    launcher->Attach(unit, skill);
    launcher->Start();
    return *launcher;
}

SkillLauncher* TestBattle::Attach(BattleUnitInfo& unit, const SkillData& skill) {
    BattleNeeds needs;
    needs.Skill(&skill);
    Load(needs);
    // May be empty, and then nothing is started and the caller gets null. The version that takes a
    // text throws instead.
    const Ref launcher = _battle->AttachSkill(unit, skill);
    if (launcher) launcher->Start();
    return launcher.Get();
}

UpkeepEffect* TestBattle::Apply(BattleUnitInfo& caster, const BattleTarget& target, const EffectData& row,
                                const SkillData* skill) {
    // Stands in when no skill is given, so the effect's context never holds a null skill. Static,
    // as an effect may keep the pointer after this call.
    static const SkillData nameless;
    const auto copy = std::make_shared<EffectData>(row);
    _kept.push_back(copy);
    BattleNeeds needs;
    // Loads what the effect names. A skill that is handed in adds nothing to the load.
    needs.Effect(*copy);
    Load(needs);
    return _battle->ApplySkillEffect({_battle.get(), &caster, skill ? skill : &nameless}, target, *copy);
}

// --- What happened ---

bool TestBattle::RunUntil(const std::function<bool()>& test, double seconds) {
    return Game.WaitUntil(test, seconds);
}

int TestBattle::Count(eBattleEvent kind) const {
    // Counts since the last Start, which clears Events, and misses what happened while IsNoting
    // was off.
    return int(std::ranges::count(Events, kind, &BattleEvent::Kind));
}

void TestBattle::NoteShots() {
    if (!IsNoting || _battle->State == eBattleState::Readying) return;
    const double time = FrameLoop::Current().Now(Clock::Game) - _battle->BattleStartTime;
    for (MissileBase* missile : _battle->Root().GetAllBelow<MissileBase>()) {
        // Searched from the newest back, since a missile in flight is most likely among the last
        // shots.
        const auto isThis = [missile](const Shot& shot) { return shot.Missile.Get() == missile; };
        // A missile without a battle in its context has not been set up yet. It is left for a
        // later phase, so that its target and place are noted as fired.
        if (!missile->Context.Battle || std::ranges::any_of(Shots | std::views::reverse, isThis)) continue;
        const SceneObject& object = missile->Object();
        const Vec2 direction = object.World().AxisX.XY().Normalized();
        Shots.push_back({missile, object.Name(), missile->Position(), direction, missile->Target, time});
    }
}
