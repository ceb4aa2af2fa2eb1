#include "game/testing/TestBattleRows.h"

namespace {

struct SeasonSkills : testing::TestWithParam<int32_t> {
    TestBattle Test;
    const ActorData& Row = *Service<ActorTable>().Find(GetParam());

    // How often it hits a crowd that stands still, in 10 seconds.
    int HitsOf(BattleHeroInfo& hero, const SkillData& skill) {
        Test.Events.clear();
        Test.Attach(hero, skill);
        Test.Run(10);
        Test->DetachSkill(hero, skill);
        Test.Run(0.1);
        EXPECT_FALSE(hero.GetUseWeaponStatus()) << "a launcher that goes lets the weapon go";
        return Test.Count(eBattleEvent::Damaged);
    }
};

TEST_P(SeasonSkills, AttacksHitMoreAtEachLevel) {
    BattleHeroInfo& hero = Test.Hero(Row);
    hero.AttachWeapon(Row.WeaponAddress, Test.Hold(Row.WeaponAddress), true);
    const ActorData dummy = PlainActor([](ActorData& it) { it.MaxHp = 100'000'000; });
    for (int x = 0; x < 5; x++)
        for (int y = -2; y <= 2; y++) Test.Enemy(dummy, {1.6f + 1.1f * float(x), 1.1f * float(y)});

    for (const int32_t group : Row.AllSkillGroups) {
        SkillData skill = *Service<SkillTable>().FirstOfGroup(group);
        if (!skill.IsAttackSkill) continue;
        int before = 0;
        for (const SkillData* level : Service<SkillWrapTable>().OfGroup(group)) {
            skill.Address = level->Address;
            const int hits = HitsOf(hero, skill);
            EXPECT_GT(hits, before) << skill.Address;
            before = hits;
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Heroes, SeasonSkills, testing::Values(10001, 10501, 12501));

}  // namespace
