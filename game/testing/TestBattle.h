#pragma once

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/flow/growth/BonusBoard.h"
#include "game/testing/TestGame.h"

class MissileBase;

// Screens that answer at once and note what they were asked for. Only the result and the pause stay open.
struct TestBattleScreens : IBattleScreens {
    bool HudComes = true, TakesRebirth = false;
    double BossBannerSeconds = 0;
    bool StaysPaused = true, StaysAtResult = true;
    bool StaysAtPick = false;                         // else it takes the card that auto play would
    std::function<size_t(const SkillChoices&)> Pick;  // in place of auto play's choice

    std::vector<int32_t> WaveEnds, Talks;
    std::vector<eBattleRebirthType> Rebirths;
    std::vector<SkillChoices> Picks;  // the cards of each
    std::vector<BonusBoard> Bonuses;
    std::vector<const TeacherData*> Teachers;
    std::vector<std::string> LimiterNotices;
    std::optional<BattleResult> Result;

    // The HUD's stick.
    ReactiveProperty<Vec2> Stick{Vec2{}};
    ReactiveProperty<bool> IsTouch{false};

    Task<bool> OpenHudAsync(BattleController& battle, Scope& shown) override;
    Task<> ShowWaveEndAsync(int32_t comingWave, Scope&) override;
    Task<> ShowBossCutSceneAsync(BattleUnitInfo&, Scope& scope) override;
    Task<> ShowPauseAsync(BattleController&, Scope& scope) override;
    Task<> ShowNewTalkAsync(int32_t talkGroup, Scope&) override;
    Task<> ShowSkillPickAsync(BattleController& battle, Scope& scope) override;
    Task<> ShowBonusSkillAsync(BattleController& battle, int32_t heroCount, Scope&) override;
    Task<> ShowCombineTeacherAsync(BattleController&, const CombineTeacherSkillInfo& teacher, Scope&) override;
    void ShowMonsterLimiter(std::string textKey, int32_t, Scope&) override { LimiterNotices.push_back(textKey); }
    Task<bool> OfferRebirthAsync(eBattleRebirthType type, Scope&) override;
    Task<> ShowResultAsync(BattleController&, BattleResult result, Scope& scope) override;
};

// A real battle in the whole game: seed 1, an empty field of 100 x 100 around (0, 0), no waves, and in play.
//
//     TestBattle test;
//     test.Enemy({3, 0});
//     const auto& hit = test.Add(EffectData{.EffectType = eSkillEffectType::NormalDamage, .EffectFactor = 1});
//     test.Attach(test.Hero(), R"({"FrostSlashLauncher": {...}})", test.Skill({hit.Index}));
//     test.Run(2);
//     EXPECT_EQ(test.Count(eBattleEvent::Damaged), 1);
//
// The test fails on an error in the log, and when anything of the battle outlives its close.
class TestBattle {
public:
    TestBattle();
    ~TestBattle();

    TestBattleScreens Screens;
    TestGame Game;
    BattleController& Battle() const { return *_battle; }
    BattleController* operator->() const { return _battle.get(); }

    // --- Rows ---

    // To change and hand in: 1000 HP, attack 100, no chance of a critical hit, one unit high, a plain round body.
    // A hero has 100 mana. The season's rows serve as well, with their own figures.
    static ActorData HeroRow();
    static ActorData EnemyRow();
    // Puts it into its table, in place of a row with that index; without an index it gets a free one. For
    // ActorData, SkillData, EffectData, StageData, BattleWaveData and EnemyRegenData.
    template <class Row>
    const Row& Add(Row row);
    const SkillData& Skill(std::vector<int32_t> effects = {}, bool isAttackSkill = true);  // added

    // --- Units, with the skills that their row lists ---

    // The first one leads. The others follow nobody until Party.BuildFollowRing().
    BattleHeroInfo& Hero(const ActorData& row, Vec2 at = {});
    BattleHeroInfo& Hero() { return HeroAt({}); }
    BattleHeroInfo& HeroAt(Vec2 at) { return Hero(HeroRow(), at); }
    BattleSubUnitInfo& Enemy(const ActorData& row, Vec2 at);
    BattleSubUnitInfo& Enemy(Vec2 at) { return Enemy(EnemyRow(), at); }

    // --- Skills, started ---

    // From the text of a template, whose root has the launcher. It hangs on the unit's view.
    SkillLauncher& Attach(BattleUnitInfo& unit, std::string_view json, const SkillData& skill);
    SkillLauncher& Attach(BattleUnitInfo& unit, std::string_view json) { return Attach(unit, json, Skill()); }
    // As the row says, with all loaded that it names.
    SkillLauncher* Attach(BattleUnitInfo& unit, const SkillData& skill);
    UpkeepEffect* Apply(BattleUnitInfo& caster, const BattleTarget& target, const EffectData& row,
                        const SkillData* skill = nullptr);

    // Lets the battle, and the templates that the test writes after it, name this one by its address.
    const Template& Hold(const std::string& address, std::string_view json);
    const Template& Hold(const std::string& address);  // one of the season

    // --- Time, and what happened in it ---

    void Run(double seconds, double frameSeconds = 0.02) { Game.Run(seconds, frameSeconds); }
    bool RunUntil(const std::function<bool()>& test, double seconds = 60);  // false when it never held

    std::vector<BattleEvent> Events;
    int Count(eBattleEvent kind) const;
    // Missiles, as they were when they were first seen, in the frame in which they were fired.
    struct Shot {
        Ref<MissileBase> Missile;
        std::string Name;
        Vec2 From, Direction;  // where its x axis points
        BattleTarget Target;
        double Time;  // since the battle began
    };
    std::vector<Shot> Shots;
    bool IsNoting = true;             // events and shots, which a benchmark must not pay for
    std::vector<std::string> Errors;  // of the log; a test that expects some clears them

    // --- Other battles ---

    // In place of the present one, until it plays or has failed. Heroes are groups, of grade 1 and level 1.
    template <class Mode = BattleController>
    void Start(const CommonStageData& stage, std::vector<int32_t> heroes,
               const CharacterStoryStageData* story = {}) {
        Start(Services::Current().Make<Mode>(), {&stage, DeckOf(heroes), story});
    }
    void Start(std::shared_ptr<BattleController> battle, BattleOrder order);
    std::shared_ptr<DeckInfo> DeckOf(const std::vector<int32_t>& heroes);
    void Close();  // and sees that nothing is left

    static constexpr const char *PlainHero = "TestHero", *PlainEnemy = "TestEnemy", *PlainField = "TestField";

private:
    class OwnTemplates;
    void Load(const BattleNeeds& needs);
    const ActorData& Keep(const ActorData& row);
    void NoteShots();

    std::unique_ptr<OwnTemplates> _templates;
    std::vector<std::shared_ptr<void>> _kept;  // rows, and the tables as they were before a row was added
    std::shared_ptr<BattleController> _battle;
    int32_t _lastIndex = 9000000;
    Guard _hearsLog;
};
