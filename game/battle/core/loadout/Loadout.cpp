/*
 * Gives a hero in battle what the player's records hold for it, and counts what that is worth in
 * battle points. Each source is looked up at the level the player has reached, then either
 * attached as a skill or applied at once as an effect from the hero on itself. Missing records and
 * rows are passed over, so a hero may come out with less but never stops the others. Bonus levels
 * are read from the hero when a skill is looked up, so effects that raise them must come before
 * the call that uses them. Rows made or copied for one hero are handed to its Keep before they are
 * attached.
 */
#include "game/battle/core/loadout/Loadout.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/loadout/SkillChoice.h"
#include "game/core/CRandom.h"
#include "game/data/AcademyTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/GearTables.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"

namespace {

// Accepts null, so that callers can pass on a lookup that may have found nothing.
void Attach(BattleHeroInfo& hero, const SkillData* skill) {
    if (skill) hero.Battle.AttachSkill(hero, *skill);
}

// Most of these come from no skill.
void Apply(BattleHeroInfo& hero, const EffectData& effect, const SkillData* skill = nullptr) {
    hero.Battle.ApplySkillEffect({&hero.Battle, &hero, skill}, hero, effect);
}

const EffectData* FirstEffectOf(const BattleServices& game, const SkillData* skill) {
    // Only the first effect counts; a skill with several gives just that one here.
    return skill && !skill->Effects.empty() ? game.Effects.Find(skill->Effects.front()) : nullptr;
}

// The first row of the group with at least this level; nothing when there is none.
const SkillData* FindSkillFromLevel(const SkillTable& skills, int32_t group, int32_t level) {
    if (group == 0) return nullptr;
    // Goes by the order in which the group lists its rows. With levels 1, 5 and 10 in that order,
    // asking for 4 gives 5, and asking for 11 gives nothing.
    for (const SkillData* skill : skills.OfGroup(group))
        if (skill->Level >= level) return skill;
    return nullptr;
}

// --- Gear ---

void AttachGem(BattleHeroInfo& hero, const EquipData& equip, const std::shared_ptr<GemInfo>& gem) {
    // What a gem does depends on the piece it sits in, so its row is asked for with that piece.
    const GemData row = gem->Data->In(&equip);
    const SkillData* skill = hero.Battle.Game.Skills.Find(row.SkillGroup);
    const EffectData* effect = FirstEffectOf(hero.Battle.Game, skill);
    if (!effect) return;
    // The grown effect belongs to this one gem. Writing it into the table's row would change the
    // skill for everyone who uses it.
    const auto worn = CopyOfRow(*skill);
    // Passes on the levels above the first: a gem of level 1 grows by 0, one of level 5 by 4.
    worn->Grown = std::make_shared<const EffectData>(
        EffectData::ToBuildEffectData(*effect, gem->Level - 1, row.EffectLevelFactor, row.EffectLevelFactor2));
    Attach(hero, &hero.Keep(worn));
}

void AttachEquip(BattleHeroInfo& hero, const std::shared_ptr<EquipInfo>& equip) {
    const BattleServices& game = hero.Battle.Game;
    const EquipData& row = *equip->Data;
    if (const EffectData* effect = game.Effects.Find(row.BaseEffect))
        Apply(hero, EffectData::ToBuildEffectData(*effect, row, equip->Level));

    // The grade chooses the skill level: a grade whose number is 3 asks for level 4. Only the
    // random group may answer with a row above that; the two special groups are asked for the
    // level itself.
    const int32_t level = int32_t(row.Grade) + 1;
    for (const SkillData* skill :
         {FindSkillFromLevel(game.Skills, equip->RandomSkillGroup, level),
          game.Skills.OfLevel(row.SpecialSkillGroup, level), game.Skills.OfLevel(row.SpecialSkillGroup2, level)})
        if (skill) Attach(hero, &hero.Keep(CopyOfRow(*skill)));

    // Gems are looked up by index, and one the player's items do not know is skipped.
    for (const int32_t index : equip->Gems)
        if (const auto gem = game.Player.Items->GetGemInfo(index)) AttachGem(hero, row, gem);
}

size_t OpenOptionsOf(const CardData& card) {
    const size_t open = card.Grade >= eEquipGrade::Epic   ? card.Effects.size()
                        : card.Grade >= eEquipGrade::Rare ? 4
                                                          : 3;
    // An option needs its effect and both factors, so the shortest list sets the limit. A Rare
    // card with 5 effects but 3 second factors opens 3, not 4.
    return std::min({open, card.Effects.size(), card.EffectLevelFactors.size(), card.EffectLevelFactor2s.size()});
}

void AttachCard(BattleHeroInfo& hero, const std::shared_ptr<CardInfo>& card) {
    const CardData& row = *card->Data;
    for (size_t option = 0; option < OpenOptionsOf(row); option++) {
        // An effect that is not found leaves its place empty; the options after it keep their own
        // factors.
        if (const EffectData* effect = hero.Battle.Game.Effects.Find(row.Effects[option]))
            Apply(hero, EffectData::ToBuildEffectData(*effect, card->Level - 1, row.EffectLevelFactors[option],
                                                      row.EffectLevelFactor2s[option]));
    }
}

void WearCostume(BattleHeroInfo& hero, const std::shared_ptr<CostumeInfo>& costume) {
    // A hero without a view still gets the costume's effect.
    if (hero.View) hero.View->Wear(*costume->Data);
    if (const EffectData* effect = hero.Battle.Game.Effects.Find(costume->Option)) Apply(hero, *effect);
}

int32_t BattlePointOfGear(const PlayerDataManager& player, const CharacterInfo& hero) {
    int32_t point = 0;
    for (const auto& [part, uniqueIndex] : hero.EquipInfos) {
        const auto equip = player.Items->GetEquipInfo(uniqueIndex);
        // The gems of a piece that is not found are not counted either.
        if (!equip) continue;
        point += equip->GetBattlePoint();
        for (const int32_t index : equip->Gems)
            if (const auto gem = player.Items->GetGemInfo(index)) point += gem->GetBattlePoint();
    }
    for (const int32_t group : hero.Cards)
        if (const auto card = player.Items->GetCardInfo(group)) point += card->GetBattlePoint();
    for (const uint32_t uniqueIndex : {hero.Cos1, hero.Cos2})
        if (const auto costume = player.Items->GetCostumeInfo(uniqueIndex)) point += costume->Data->BattlePoint;
    return point;
}

// --- Skills ---

// Levels that effects add stop at the skill's highest, or they would take the skill away.
int32_t OwnLevel(const BattleServices& game, int32_t group, int32_t levelUp) {
    // Example: at level 8 with 5 more and a highest row of 10, 13, 12 and 11 find nothing, so 2 of
    // the 5 are kept and the answer is 10. If no row is found at all, the player's level comes
    // back unchanged.
    const int32_t level = game.Player.Heroes->GetSkillLevel(group);
    while (levelUp > 0 && !FindSkillFromLevel(game.Skills, group, level + levelUp)) levelUp--;
    return level + levelUp;
}

const SkillData* OwnSkill(const BattleHeroInfo& hero, int32_t group, int32_t levelUp) {
    return FindSkillFromLevel(hero.Battle.Game.Skills, group, OwnLevel(hero.Battle.Game, group, levelUp));
}

int32_t ChooseStartSkillGroup(const BattleHeroInfo& hero) {
    std::vector<int32_t> attacks;
    for (const int32_t group : hero.Data->AllSkillGroups) {
        // The first row of a group stands for all its levels when asking whether it is an attack.
        const SkillData* skill = hero.Battle.Game.Skills.FirstOfGroup(group);
        if (skill && skill->IsAttackSkill) attacks.push_back(group);
    }
    // The player's choice counts only while it is among this hero's attack skills; otherwise one
    // of them is drawn.
    if (hero.Info && std::ranges::count(attacks, hero.Info->StartSkill) > 0) return hero.Info->StartSkill;
    return CRandom.GetRandom(attacks);
}

void AddBonuses(Abilities& to, const StatBonuses& bonuses) {
    // Adds to what is there, so several sources of one ability sum up.
    for (const auto& [type, value] : bonuses.GetAbilities()) to[type] += value;
}

}  // namespace

void AttachEquips(BattleHeroInfo& hero) {
    // Without a player's record behind the hero there is no gear to look up.
    if (!hero.Info) return;
    for (const auto& [part, uniqueIndex] : hero.Info->EquipInfos)
        if (const auto equip = hero.Battle.Game.Player.Items->GetEquipInfo(uniqueIndex)) AttachEquip(hero, equip);
}

void AttachCards(BattleHeroInfo& hero) {
    if (!hero.Info) return;
    for (const int32_t group : hero.Info->Cards)
        if (const auto card = hero.Battle.Game.Player.Items->GetCardInfo(group)) AttachCard(hero, card);
}

void AttachCostume(BattleHeroInfo& hero) {
    if (!hero.Info) return;
    const BattleServices& game = hero.Battle.Game;
    // Both are looked up before either is worn, because the set bonus below needs the pair.
    const auto first = game.Player.Items->GetCostumeInfo(hero.Info->Cos1);
    const auto second = game.Player.Items->GetCostumeInfo(hero.Info->Cos2);
    if (first) WearCostume(hero, first);
    if (second) WearCostume(hero, second);
    if (!first || !second) return;

    // The set comes on top of the two costumes' own effects, and only when both are found.
    const CostumeSetData* set = PlayerItems::GetCostumeSetData(*first->Data, *second->Data);
    if (const EffectData* effect = set ? game.Effects.Find(set->Effect) : nullptr) Apply(hero, *effect);
}

void AttachSpecialSkill(BattleHeroInfo& hero) {
    Attach(hero, OwnSkill(hero, hero.Data->SpecialSkillGroup, hero.SpecialSkillLevelUp));
}

// Only finds the row and attaches nothing, so the caller decides who gets it. The level is the
// giver's, with its own bonus levels.
const SkillData* FindPartyPassiveSkill(const BattleHeroInfo& giver) {
    return OwnSkill(giver, giver.Data->PartyPassiveSkillGroup, giver.PartyPassiveSkillLevelUp);
}

void AttachPassiveSkill(BattleHeroInfo& hero) {
    Attach(hero, OwnSkill(hero, hero.Data->PassiveSkillGroup, hero.PassiveSkillLevelUp));
}

// The second goes by the level of the first.
void AttachOnFieldSkill(BattleHeroInfo& hero) {
    const BattleServices& game = hero.Battle.Game;
    // The bonus levels are limited by the rows of the first group alone. If that group has no
    // fitting row, the second skill is not attached either.
    const int32_t level = OwnLevel(game, hero.Data->OnFieldSkillGroup, hero.OnFieldSkillLevelUp);
    const SkillData* first = FindSkillFromLevel(game.Skills, hero.Data->OnFieldSkillGroup, level);
    if (!first) return;
    Attach(hero, first);
    Attach(hero, FindSkillFromLevel(game.Skills, hero.Data->OnFieldSkillGroup2, level));
}

void AttachChosenStartSkill(BattleHeroInfo& hero) {
    const BattleServices& game = hero.Battle.Game;
    const int32_t group = ChooseStartSkillGroup(hero);
    // Takes the player's own level, with no bonus levels. A group of 0 stands for no choice and
    // passes on null.
    AttachStartSkill(hero, group ? game.Skills.OfLevel(group, game.Player.Heroes->GetSkillLevel(group)) : nullptr);
}

void AttachStartSkill(BattleHeroInfo& hero, const SkillData* row) {
    // What is attached is the choice's data, kept by the hero because the choice itself ends with
    // this line.
    if (const auto first = ChooseSkill(hero.Battle.Game, row, 1)) Attach(hero, &hero.Keep(first->Data));
}

void AttachClassSkill(BattleHeroInfo& hero) {
    const auto attended = hero.Battle.Game.Player.Progress->GetClassInfo(hero.Data->ClassIndex);
    if (!attended) return;
    if (const EffectData* effect = hero.Battle.Game.Effects.Find(attended->Data->BaseEffect))
        Apply(hero, EffectData::ToBuildEffectData(*effect, *attended->Data, attended->Level));
}

void AttachBattleCurriculumSkill(BattleHeroInfo& hero) {
    const BattleServices& game = hero.Battle.Game;
    for (const auto& course : game.Player.Progress->GetBattleCurriculumInfos()) {
        const SkillData* skill = game.Skills.Find(course->SkillGroup);
        // Unlike the other effects here, this one is applied with its skill, so its context can
        // name where it came from.
        if (const EffectData* effect = FirstEffectOf(game, skill))
            Apply(hero, EffectData::ToBuildEffectData(*effect, *course->Data, course->Level), skill);
    }
}

void AttachIntensiveMajorSkill(BattleHeroInfo& hero) {
    const BattleServices& game = hero.Battle.Game;
    for (const IntensiveMajorData* row : PlayerProgress::GetIntensiveMajorDatas(hero.Data->WeaponType)) {
        const EffectData* effect = game.Effects.Find(row->Effect);
        const int32_t level = game.Player.Data.IntensiveMajor.GetLevel(row->WeaponType, row->SaveIndex);
        // A level below 1 gives nothing, so majors not yet raised are left out.
        if (effect && level >= 1) Apply(hero, EffectData::ToBuildEffectData(*effect, *row, level));
    }
}

void AttachStudentIDBuff(BattleHeroInfo& hero) {
    const BattleServices& game = hero.Battle.Game;
    if (!game.Player.Shop->IsActiveStudentIDPackage()) return;
    if (const EffectData* effect = game.Effects.Find(PlayerShop::GetStudentIDPackageBuffIndex()))
        Apply(hero, *effect);
}

Abilities GetExtraAbilities(const PlayerDataManager& player, const CharacterInfo& hero) {
    Abilities extra;
    // Skins count for the whole group of the hero, and whether one is worn is not asked.
    for (const ActorSkinData* skin : player.Heroes->GetAllHaveActorSkinDatas())
        if (skin->Group == hero.Data->Group) AddBonuses(extra, *skin);
    for (const TitleData* title : player.Heroes->GetHaveTitles(hero)) AddBonuses(extra, *title);
    return extra;
}

int32_t BattlePointOfSkills(const PlayerDataManager& player, const ActorData& row) {
    int32_t point = 0;
    for (const int32_t group : row.AllSkillGroups) point += 100 * player.Heroes->GetSkillLevel(group);
    // Example: three groups at level 2 give 600, the special skill at 1 gives 2000, the field
    // skill at 1 gives 1000, and passives at 2 and 1 give 900, 4500 in all.
    return point + 2000 * player.Heroes->GetSkillLevel(row.SpecialSkillGroup) +
           1000 * player.Heroes->GetSkillLevel(row.OnFieldSkillGroup) +
           300 * (player.Heroes->GetSkillLevel(row.PassiveSkillGroup) +
                  player.Heroes->GetSkillLevel(row.PartyPassiveSkillGroup));
}

int32_t GetLoadoutBattlePoint(const PlayerDataManager& player, const CharacterInfo& hero) {
    // Compares addresses, not contents: a copy of an owned hero's record counts as not owned and
    // gets the points of its gear alone.
    const bool isOwned = player.Heroes->GetCharacterInfoByGroup(hero.Data->Group).get() == &hero;
    return BattlePointOfGear(player, hero) + (isOwned ? BattlePointOfSkills(player, *hero.Data) : 0);
}
