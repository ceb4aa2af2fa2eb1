#pragma once

#include <deque>
#include <vector>

#include "engine/base/Reactive.h"
#include "engine/base/Task.h"

class BattleController;
class BattleHeroInfo;
struct SkillChoice;
struct SkillData;
struct TeacherData;

// How far a teacher is from joining.
struct CombineTeacherSkillInfo {
    const TeacherData* Data = nullptr;
    const SkillData* CombineSkillData = nullptr;  // nothing when the table has no such level
    int32_t Stack = 1, MaxStack = 1;
    bool IsActive = false;               // it has joined
    BattleHeroInfo* UnitInfo = nullptr;  // from then on

    bool IsMaxStack() const { return Stack >= MaxStack; }
    float Gauge() const { return IsMaxStack() ? 1 : float(Stack) / float(MaxStack); }
};

// Some picks carry a teacher. Who has been picked often enough joins the party, with a skill.
class CombineTeachers {
public:
    explicit CombineTeachers(BattleController& battle) : _battle(battle) {}

    // For one more offer: mostly nobody, else one of this battle's three who is not complete.
    const TeacherData* Draw();
    void AddCombineTeacherStack(const TeacherData& teacher, int32_t maxStack);  // the first pick sets the maximum
    float GaugeAfter(const SkillChoice& pick) const;                            // of the teacher that it carries
    int32_t GetTeacherCombineSkillLevel() const;  // 1 to 5, as the party's skills are trained

    // Announces the first who is complete and shows the arrival. Another one waits for the next pick.
    Task<> WelcomeNextAsync(Scope& scope);

    std::deque<CombineTeacherSkillInfo> CombineTeacherCurrent;  // as they were first picked; they keep their place
    ReactiveCommand<> WhenChangeCombineTeacherInfos;

private:
    const CombineTeacherSkillInfo* Find(const TeacherData* teacher) const;

    BattleController& _battle;
    std::vector<const TeacherData*> _combineTeacherDatas;  // chosen when the first is needed
};
