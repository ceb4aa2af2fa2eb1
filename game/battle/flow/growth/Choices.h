#pragma once

#include "game/battle/core/loadout/SkillChoice.h"

class BattleController;

// The skills that a hero has from level-ups, its first one too, in the order in which they came.
std::vector<const SkillData*> LevelUpSkillsOf(const BattleHeroInfo& hero);

// What the party could learn next, and the learning of it.
class Choices {
public:
    // The first battle speaks of these, in this order.
    static constexpr int32_t GuidedGroups[] = {10101, 10001, 10201};
    static constexpr int32_t DefaultSkills[] = {101, 102, 103};  // the picks for who has nothing to learn
    static constexpr int32_t MaxSkillsOfAKind = 3;  // attack skills of one hero, and as many support skills

    explicit Choices(BattleController& battle) : _battle(battle) {}

    // Attack skills of a hero's own stand twice in these lists, which makes them twice as likely.
    SkillChoices GetNewAbilitys() const;  // of the party; everybody's defaults when there is nothing
    SkillChoices GetNewAbilitys(BattleHeroInfo& hero) const;
    SkillChoices GetDefaultAbilitys(BattleHeroInfo& hero) const;
    SkillChoices GetAddHeroAbilitys() const;  // of the deck, who may still join

    // The cards of a level-up, in the order in which they are shown: so many different ones, if there are.
    SkillChoices DrawCards(int32_t count) const;
    // What auto play takes: a hero, then a teacher, then an attack, then what is for the main hero.
    int32_t RecommendValue(const SkillChoice& card) const;
    size_t BestOf(const SkillChoices& cards) const;  // the first of equally good ones

    // A new skill, the next level of one, or a default. False leaves the target as it was.
    bool AttachNewAbility(const SkillChoice& choice);

private:
    void AddOwnSkills(BattleHeroInfo& hero, SkillChoices& to) const;
    void AddClassSkills(BattleHeroInfo& hero, SkillChoices& to) const;
    bool Add(BattleHeroInfo& hero, const SkillData* row, int32_t battleLevel, SkillChoices& to) const;
    bool CanLaunch(const SkillData& skill) const;
    bool Replace(BattleHeroInfo& hero, const SkillData* held, const SkillData& next);

    BattleController& _battle;
};
