#pragma once

#include "engine/base/Services.h"
#include "game/battle/core/loadout/SkillChoice.h"
#include "game/data/GearTables.h"
#include "game/data/LauncherTypes.h"
#include "game/testing/TestBattle.h"

// The season's heroes at their best, in a TestBattle.

inline constexpr int32_t SeasonHeroes[] = {
    10001,  // Zozovu
    10501,  // Rezuzedor
    11001,  // Gamigin
    11501,  // Sitri
    12001,  // Davudu
    12501,  // Vavi
    13001,  // Leraje
    13501,  // Foras
    14001,  // Crocell
    14501,  // Beleth
    15001,  // Decarabia
};

// With those whom everybody has.
inline std::vector<int32_t> SquadLedBy(int32_t leader) {
    std::vector<int32_t> squad{leader};
    for (const int32_t hero : {10001, 10501, 12501})
        if (hero != leader && squad.size() < 3) squad.push_back(hero);
    return squad;
}

// Those with which a battle may begin.
inline std::vector<const SkillData*> AttacksOf(int32_t hero) {
    std::vector<const SkillData*> attacks;
    for (const int32_t group : Service<ActorTable>().FirstOfGroup(hero)->AllSkillGroups)
        if (const SkillData* skill = Service<SkillTable>().FirstOfGroup(group); skill->IsAttackSkill)
            attacks.push_back(skill);
    return attacks;
}

inline const ActorData& HighestGradeOf(int32_t hero) { return *Service<ActorTable>().OfGroup(hero).back(); }

// All that a hero can have at once, with the skills of its own weapon.
inline std::vector<SkillData> WholeSetOf(const ActorData& row) {
    std::vector<int32_t> groups = row.AllSkillGroups;
    groups.insert(groups.end(), {row.SpecialSkillGroup, row.PassiveSkillGroup, row.PartyPassiveSkillGroup,
                                 row.OnFieldSkillGroup, row.OnFieldSkillGroup2});
    for (const EquipData& weapon : Service<EquipTable>())
        if (weapon.SpecialActorGroup == row.Group && weapon.Index == weapon.Group)
            groups.insert(groups.end(), {weapon.SpecialSkillGroup, weapon.SpecialSkillGroup2});

    std::vector<SkillData> skills;
    for (const int32_t group : groups)
        if (const SkillData* skill = Service<SkillTable>().FirstOfGroup(group)) skills.push_back(*skill);
    for (const int32_t index : row.Skills) skills.push_back(*Service<SkillTable>().Find(index));
    std::erase_if(skills,
                  [](const SkillData& it) { return it.LauncherType == eSkillLauncherType::ItemReactorLauncher; });
    return skills;
}

// With its weapon in hand, and no skill yet.
inline BattleHeroInfo& UntaughtHero(TestBattle& test, ActorData row, Vec2 at = {}) {
    row.Skills.clear();
    BattleHeroInfo& hero = test.Hero(row, at);
    if (!row.WeaponAddress.empty()) hero.AttachWeapon(row.WeaponAddress, test.Hold(row.WeaponAddress), true);
    return hero;
}

// At that battle level, if it has such levels. Nothing when it can't be attached.
inline SkillLauncher* Teach(TestBattle& test, BattleHeroInfo& hero, const SkillData& skill, int32_t battleLevel) {
    const SkillData& row = hero.Keep(std::make_shared<SkillData>(skill));
    const auto picked = ChooseSkill(test->Game, &row, battleLevel);
    return test.Attach(hero, picked ? hero.Keep(picked->Data) : row);
}
