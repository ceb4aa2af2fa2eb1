#pragma once

#include <memory>
#include <vector>

#include "engine/base/Reasons.h"
#include "engine/base/math/Math.h"

class BattleController;
class BattleHeroInfo;
struct CharacterInfo;
struct SkillData;
struct TeacherData;

// What the player's support courses give to a whole battle.
struct SupportBonus {
    float IncreaseBattleExpRate = 0;
    int32_t SkillAttachRerollCount = 0;
    float IncreaseCombineTeacherStackRate = 0;
};

// The player's side: the field owner, the heroes with all that they bring along, and the teachers who join them.
class Party {
public:
    explicit Party(BattleController& battle);

    // --- Readying ---

    void CreateBattleFieldOwner();
    // The deck's first hero takes the field; the others wait until a pick lets them join.
    void CreateLeaderAndReserve() { CreateDeck(eRole::Waiting); }
    void CreateWholeDeck() { CreateDeck(eRole::Follower); }  // all on the field from the start

    // Gives every hero on the field what it still lacks of each one's party passive.
    void AttachPartyPassiveSkills();
    void ApplySupportCurriculumSkill();
    SupportBonus Support;

    // --- In play ---

    // The main hero leads; the others follow by slot, around the end, and then the teachers.
    void BuildFollowRing(BattleHeroInfo* leader = nullptr);

    // Hidden and off the field, until it is shown arriving. Nothing when it has no figure.
    BattleHeroInfo* CreateCombineTeacher(const TeacherData& teacher, const SkillData* combineSkill);
    // These run on real time, over a stopped battle. The newcomer takes its place in the ring and begins to fight.
    Task<> PlayJoinBattleHeroFxAsync(std::shared_ptr<const CharacterInfo> character, Scope& scope);
    Task<> ShowArrivalAsync(BattleHeroInfo& newcomer, std::string mentKey, Scope& scope);
    ReactiveCommand<> WhenAddHero;

    void StartSkillLaunchers();  // of the field owner, the heroes and the summoned heroes
    // Of heroes, teachers and summons, also of those who come meanwhile.
    Guard PauseHeroesSkillLaunchers() { return _pauses.Hold("Show"); }
    void StopMoving();

private:
    enum class eRole { Main, Follower, Waiting };
    void CreateDeck(eRole others);
    BattleHeroInfo& CreateHeroByInfo(std::shared_ptr<const CharacterInfo> character, eRole role, Vec2 place);
    Vec2 StartPosition(int32_t slot) const;
    Vec2 ArrivalPosition() const;
    void MakeRoom(const BattleHeroInfo& newcomer) const;
    void AttachLoadout(BattleHeroInfo& hero);
    void AttachWeaponView(BattleHeroInfo& hero);
    void SpeakWhenManaIsFull(BattleHeroInfo& hero);
    void PauseAll();

    BattleController& _battle;
    std::vector<BattleHeroInfo*> _extraHeroInfos;  // who wait
    Reasons _pauses;
    ScopeSlot _paused;
};
