#pragma once

#include "game/battle/core/abilities/Abilities.h"

class BattleHeroInfo;
class PlayerDataManager;
struct ActorData;
struct CharacterInfo;
struct SkillData;

// What a hero brings along, turned into its launchers and effects. What the account or the tables lack is skipped.

// --- What it wears; nothing for a hero without a record ---
void AttachEquips(BattleHeroInfo& hero);  // with their gems
void AttachCards(BattleHeroInfo& hero);
void AttachCostume(BattleHeroInfo& hero);  // both, and the bonus of their set

// --- Its own skills, at the player's levels and those that its effects add ---
void AttachSpecialSkill(BattleHeroInfo& hero);
void AttachPassiveSkill(BattleHeroInfo& hero);
void AttachOnFieldSkill(BattleHeroInfo& hero);
// The attack skill that the player chose for it, or else any, at battle level 1.
void AttachChosenStartSkill(BattleHeroInfo& hero);
void AttachStartSkill(BattleHeroInfo& hero, const SkillData* row);

// --- What the academy has taught it ---
void AttachClassSkill(BattleHeroInfo& hero);
void AttachBattleCurriculumSkill(BattleHeroInfo& hero);
void AttachIntensiveMajorSkill(BattleHeroInfo& hero);
void AttachStudentIDBuff(BattleHeroInfo& hero);

// Of all its skins and titles that the player owns.
Abilities GetExtraAbilities(const PlayerDataManager& player, const CharacterInfo& hero);

// What its gear adds to its battle point, and for one of the player's own heroes the levels of its skills.
int32_t GetLoadoutBattlePoint(const PlayerDataManager& player, const CharacterInfo& hero);
int32_t BattlePointOfSkills(const PlayerDataManager& player, const ActorData& row);

// What this hero gives to its whole party, at the level that it has now.
const SkillData* FindPartyPassiveSkill(const BattleHeroInfo& giver);
