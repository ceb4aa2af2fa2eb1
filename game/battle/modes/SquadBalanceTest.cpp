#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>
#include <numeric>

#include "game/battle/core/units/BattleHeroInfo.h"
#include "game/data/EffectTypes.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/CharacterInfo.h"
#include "game/testing/AutoPlay.h"
#include "game/testing/TestSeasonHeroes.h"

// Whoever fights in a squad is worth having there, from the first lesson to the last.
namespace {

// A leader begins alone, with one attack that is drawn unless the player has chosen it. So each of them has to
// serve.
struct Leaders : testing::TestWithParam<int32_t>, AutoPlay {
    static constexpr int32_t BattlesOfLesson = 20;

    struct FirstSkill {
        const SkillData* Attack;
        int Battles = 0, Lost = 0, LostAtOnce = 0;
    };
    std::vector<FirstSkill> FirstSkills;

    Leaders() {
        for (const SkillData* attack : AttacksOf(GetParam())) FirstSkills.push_back({attack});
    }

    // With the recommended power, and each first skill in its turn.
    int WinsIn(const StageData& lesson) {
        const auto squad = SquadOfPower(lesson.RecommendBattlePoint, SquadLedBy(GetParam()));
        int wins = 0;
        for (size_t seed = 1; seed <= BattlesOfLesson; seed++) {
            FirstSkill& first = FirstSkills[seed % FirstSkills.size()];
            squad->GetCharacterInfo(0)->StartSkill = first.Attack->Group;
            Begin({&lesson, squad}, seed);
            const bool isWon = PlayOut();
            first.Battles++;
            first.Lost += !isWon;
            first.LostAtOnce += !isWon && Battle().Waves.ClearWave == 0;
            wins += isWon;
        }
        return wins;
    }
};

// It prints the leader's row of a table: how many battles she wins in each lesson, and with which attack she fares
// worst. The bounds leave room for luck.
TEST_P(Leaders, GetThroughTheFirstWaveWithEachAttackAndWinHardlyLessWithOneThanWithAnother) {
    constexpr int luck = 8;
    std::string row = "| " + TextTable::Get(Service<ActorTable>().FirstOfGroup(GetParam())->Name);
    for (const int32_t lesson : {6, 12, 18})
        row += Format(" | {0} of {1}", WinsIn(*Service<StageTable>().Find(lesson)), BattlesOfLesson);
    const auto [best, worst] = std::ranges::minmax_element(FirstSkills, {}, &FirstSkill::Lost);
    const std::string name = TextTable::Get(worst->Attack->Name);
    std::cout << row << Format(" | {0}: {1} of {2} lost |", name, worst->Lost, worst->Battles) << std::endl;
    EXPECT_LE(worst->Lost, 2 * best->Lost + luck) << name;
    for (const FirstSkill& first : FirstSkills)
        EXPECT_LE(first.LostAtOnce, first.Battles / 3) << TextTable::Get(first.Attack->Name);
}
INSTANTIATE_TEST_SUITE_P(Long, Leaders, testing::ValuesIn(SeasonHeroes), testing::PrintToStringParamName());

struct Teachers : testing::TestWithParam<int32_t>, AutoPlay {
    // Of all damage from the time at which the teacher joins.
    double ShareOf(const TeacherData& teacher, const StageData& lesson) {
        Begin({&lesson, SquadFor(lesson)}, 1);
        Battle().CombineTeachers.AddCombineTeacherStack(teacher, 1);  // comes with the first pick
        const CombineTeacherSkillInfo& joining = Battle().CombineTeachers.CombineTeacherCurrent.front();
        double own = 0, all = 0;
        Scope playing;
        const auto count = [&](const BattleEvent& hit) {
            if (!joining.UnitInfo || hit.Target->AsHero()) return;
            const auto taken = double(hit.Damage.Damage + std::min<int64_t>(hit.Target->Hp, 0));
            all += taken;
            if (hit.Owner == joining.UnitInfo) own += taken;
        };
        Battle().When(eBattleEvent::Damaged).Subscribe(count, playing);
        PlayOut();
        return own / all;
    }
};

// About a tenth. The others heal, guard, hasten, or send to sleep.
TEST_P(Teachers, WhoAttackAreNoticed) {
    if (GetParam() > 1) Game.Player().Data.SkillLevels[AttacksOf(10001).front()->Group] = 2;  // as everybody has
    std::vector<double> shares;
    for (const TeacherData& teacher : Service<TeacherTable>())
        if (const SkillData* skill = Service<SkillTable>().FirstOfGroup(teacher.CombineSkillGroup);
            skill &&
            Service<EffectTable>().Find(skill->Effects.front())->EffectType == eSkillEffectType::NormalDamage)
            shares.push_back(ShareOf(teacher, *Service<StageTable>().Find(GetParam())));
    EXPECT_EQ(shares.size(), 8u);
    EXPECT_NEAR(std::reduce(shares.begin(), shares.end()) / double(shares.size()), 0.1, 0.05);
    EXPECT_GT(std::ranges::min(shares), 0.02);
}
INSTANTIATE_TEST_SUITE_P(Long, Teachers, testing::Values(1, 6, 12, 20), testing::PrintToStringParamName());

}  // namespace
