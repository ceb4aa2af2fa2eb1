/*
 * Finds effects of skills, weapons, cards, costumes, courses and teachers that make no difference
 * in battle. Each test fills Left with the effects to try, TryInEachLesson supplies lessons and
 * powers, and Try plays the battles, for which InPlay must name the effects at work. Try records a
 * battle as one hash a frame, then replays it with the same order and seed for each effect in
 * play, that effect's row blanked, and takes the effect off Left if the replay differs. What
 * remains in Left fails in TearDown. All this needs battles that repeat exactly, which Try checks
 * first.
 */
#include <gtest/gtest.h>

#include <map>

#include "game/core/CRandom.h"
#include "game/data/AcademyTables.h"
#include "game/data/EffectTypes.h"
#include "game/data/ProgressTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/ProgressRecords.h"
#include "game/testing/AutoPlay.h"
#include "game/testing/TestSeasonHeroes.h"
#include "game/testing/TestWardrobe.h"

// What a player trains, crafts, draws or pays for does something: without it the same battle goes another way, in
// some lesson at least.
namespace {

// Rows of effects, each with who offers it.
struct Offers : std::map<int32_t, std::string> {
    // The effect is entered before its attached skill is followed, so skills that attach each
    // other in a circle end the recursion at the second visit. The first to offer an effect keeps
    // the entry; later ones change nothing.
    void Add(const std::string& by, int32_t effect) {
        const EffectData* row = Service<EffectTable>().Find(effect);
        if (!row || OnlyShows(*row) || !try_emplace(effect, by).second) return;
        if (row->EffectType == eSkillEffectType::AttachSkill)
            Add(by, Service<SkillTable>().Find(row->EffectFactor.To()));
    }
    // A null skill adds nothing, so callers can pass the outcome of a lookup unchecked.
    void Add(const std::string& by, const SkillData* skill) {
        if (!skill) return;
        for (const int32_t effect : skill->Effects) Add(by, effect);
        for (const int32_t effect : skill->ExtraEffects) Add(by, effect);
    }
    // Returns itself so that a temporary can be filled and asked in one expression, as IsWanted
    // does.
    Offers& Add(const SkillData* skill) {
        if (skill) Add(TextTable::Get(skill->Name), skill);
        return *this;
    }
    // It has nothing to give, and ends before its first tick.
    static bool OnlyShows(const EffectData& row) {
        // With UpkeepTime 5, a DueTime of 6 means a mere show, while a DueTime of 5 doesn't.
        return row.EffectFactor == 0 && row.UpkeepTime > 0 && row.DueTime > row.UpkeepTime;
    }
    bool Shares(const Offers& others) const {
        return std::ranges::any_of(*this, [&](const auto& it) { return others.contains(it.first); });
    }
};

struct OfferedEffects : testing::Test, AutoPlay {
    Offers Left;        // to be tried, or without any difference so far
    // Also grows while a battle runs, as Pick adds the skills taken.
    Offers InPlay;      // of the present battle
    int32_t Pupil = 0;  // whose skills are picked before others

    void TearDown() override {
        for (const auto& [effect, by] : Left)
            ADD_FAILURE() << by << " gives the effect " << effect << " ("
                          << EnumName(Service<EffectTable>().Find(effect)->EffectType)
                          << "), and no lesson goes another way without it";
    }

    // By turns with the recommended power and with little of it, as some effects wait for an emergency.
    void TryInEachLesson(const std::function<void(const StageData& lesson, int32_t power)>& attend) {
        // The round is also the battle's seed. Lesson 5 has full power in round 1, as 5 + 1 is
        // even, a sixth of it in round 2 and full power again in round 3. Once Left is empty the
        // remaining lessons are passed over.
        for (_round = 1; _round <= 3; _round++)
            for (const int32_t index : LessonsOfTheSeason())
                if (const StageData& lesson = *Service<StageTable>().Find(index); !Left.empty())
                    attend(lesson, lesson.RecommendBattlePoint / ((uint64_t(index) + _round) % 2 ? 6 : 1));
    }

    // Plays the battle as it is, and again without one effect after the other.
    void Try(const BattleOrder& order) {
        // Picks follow this copy and not Left, which shrinks between the replays. If they followed
        // Left, an effect just taken off would change the picks of the next replay, and that
        // difference would be credited to the wrong effect.
        _wanted = Left;
        std::vector<size_t> course;
        Begin(order);
        PlayOut([&] { course.push_back(Moment()); });
        // Only the first battle of a fixture is replayed unchanged. If even that differs, a
        // difference proves nothing about an effect.
        if (!std::exchange(_isProven, true)) ASSERT_FALSE(GoesAnotherWay(order, course)) << "with nothing changed";
        // The loop walks a copy, since the replays go through Pick, which adds to InPlay. Asking
        // Left first spares a whole battle for effects already proven.
        for (const auto& [effect, by] : Offers(InPlay))
            if (Left.contains(effect) && GoesAnotherWayWithout(effect, order, course)) Left.erase(effect);
    }

    // A skill that is still to be tried comes first.
    size_t Pick(const SkillChoices& cards) {
        // Auto play's own choice stands unless a card is wanted; of several wanted cards the last
        // one wins.
        size_t best = Battle().Choices.BestOf(cards);
        for (size_t i = 0; i < cards.size(); i++)
            if (IsWanted(cards[i])) best = i;
        if (IsFor(cards[best])) InPlay.Add(cards[best].Data->Row);
        return best;
    }

protected:
    // Runs after each Begin, in the recorded battle and in its replays alike, so what it adds is
    // the same in all of them.
    virtual void WhenBegun() {}

private:
    void Begin(const BattleOrder& order) {
        AutoPlay::Begin(order, _round);
        WhenBegun();
    }

    // By turns the leader stays, changes when somebody offers it, or whenever that can be.
    void PlayAlong() {
        // Stage 7 in round 1 gives 8 % 3 = 2, a change whenever possible; round 2 gives 0 and the
        // leader stays; round 3 gives 1.
        if (const auto way = (uint64_t(Battle().GetStageIndex()) + _round) % 3) LendAHand(way == 2);
    }

    bool IsFor(const SkillChoice& card) const { return card.Target && card.Target->Data->Group == Pupil; }
    // Only the first level of a skill is sought out. Its higher levels are left to auto play's
    // choice.
    bool IsWanted(const SkillChoice& card) const {
        return IsFor(card) && card.Data->BattleLevel == 1 && Offers().Add(card.Data->Row).Shares(_wanted);
    }

    bool GoesAnotherWayWithout(int32_t effect, const BattleOrder& order, const std::vector<size_t>& course) {
        // Copied by value, because the row is replaced under its own index before the replay and
        // has to be put back from here.
        const EffectData row = *Service<EffectTable>().Find(effect);
        EffectData nothing = row;
        nothing.EffectType = eSkillEffectType::None;
        Add(nothing);
        const bool goesAnotherWay = GoesAnotherWay(order, course);
        // Put back before the next effect is tried, so that each replay lacks one effect and no
        // more.
        Add(row);
        return goesAnotherWay;
    }
    bool GoesAnotherWay(const BattleOrder& order, const std::vector<size_t>& course) {
        Begin(order);
        size_t frame = 0;
        bool isSame = true;
        // Stops at the first frame that differs. A replay that outlasts the record differs too:
        // after 900 recorded frames the 901st ends it without a look at the battle.
        PlayWhile([&] { return isSame = frame < course.size() && course[frame++] == Moment(); });
        return !isSame;
    }

    // All that a player could notice, in one number.
    size_t Moment() {
        // Changing the leader belongs here because recording and replay both call this once a
        // frame; done in only one of them, it would itself be a difference.
        PlayAlong();
        size_t seen = 0;
        const auto add = [&seen](auto value) {
            // Multiplying before adding makes the order count: hashes 2 and 3 give 2p + 3, but 3
            // and 2 give 3p + 2. The parameter is taken by value, so decltype names a plain type
            // that std::hash accepts.
            seen = seen * 1099511628211u + std::hash<decltype(value)>()(value);
        };
        for (const auto& units : {Battle().HeroInfos.Copy(), Battle().EnemyInfos.Copy()})
            for (const BattleUnitInfo* unit : units) {
                add(unit->Hp.Value());
                add(unit->Position().X);
                add(unit->Position().Y);
                add(unit->IsTransformation.Value());
            }
        for (BattleUnitInfo* hero : Battle().HeroInfos) add(hero->AsHero()->Mana.Value());
        // Experience and rerolls are included for effects that touch no unit at all.
        add(Battle().LevelUps.Exp);
        add(Battle().LevelUps.SkillAttachRerollCount.Value());
        return seen;
    }

    Offers _wanted;
    uint64_t _round = 0;
    bool _isProven = false;  // that one battle is like the other
};

// --- Of one student: her own skills and weapon, her class and the majors of her kind of weapon ---

struct Students : OfferedEffects, testing::WithParamInterface<int32_t> {
    static constexpr uint32_t OwnWeapon = 1;
    // Must stand before Student, which is initialised from its first element; a group without rows
    // would leave nothing to refer to.
    std::span<const ActorData* const> Grades = Service<ActorTable>().OfGroup(GetParam());
    const ActorData& Student = *Grades.front();
    Offers Always;  // all but the skills of her grades, and what she picks

    // Carry and Study fill Always, so both come before it is poured into Left. Skills that have to
    // be picked go into Left alone and reach InPlay through Pick.
    Students() {
        const SkillTable& skills = Service<SkillTable>();
        for (const int32_t group :
             {Student.SpecialSkillGroup, Student.PassiveSkillGroup, Student.PartyPassiveSkillGroup,
              Student.OnFieldSkillGroup, Student.OnFieldSkillGroup2})
            Always.Add(skills.FirstOfGroup(group));
        for (const EquipData& weapon : Service<EquipTable>())
            if (weapon.SpecialActorGroup == Student.Group && weapon.Grade == eEquipGrade::Epic) Carry(weapon);
        Study(*Service<ClassTable>().Find(Student.ClassIndex));

        Pupil = Student.Group;
        Left.insert(Always.begin(), Always.end());
        for (const ActorData* grade : Grades)
            for (const int32_t index : grade->Skills) Left.Add(skills.Find(index));
        for (const int32_t group : Student.AllSkillGroups) Left.Add(skills.FirstOfGroup(group));
        Screens.Pick = [this](const SkillChoices& cards) { return Pick(cards); };
    }

    void Carry(const EquipData& weapon) {
        const std::string name = TextTable::Get(weapon.Name);
        Game.Player().Items->SetupEquipInfo({{OwnWeapon, {weapon.Index, 1}}});
        Always.Add(name, weapon.BaseEffect);
        // The skill's level follows the weapon's grade: a grade of value 3 asks for level 4.
        for (const int32_t group : {weapon.SpecialSkillGroup, weapon.SpecialSkillGroup2})
            Always.Add(name, Service<SkillTable>().OfLevel(group, int32_t(weapon.Grade) + 1));
    }

    void Study(const ClassData& attended) {
        auto& progress = *Game.Player().Progress;
        progress.SetupClassInfo({{attended.Index, {ClassInfo::MaxLevel}}});
        Always.Add(TextTable::Get(attended.Name), attended.BaseEffect);
        for (const int32_t group : attended.SupportGroups) Left.Add(Service<SkillTable>().FirstOfGroup(group));
        const auto majors = PlayerProgress::GetIntensiveMajorDatas(Student.WeaponType);
        // Levels are matched to subjects by position, so they are pushed in the order in which the
        // majors are listed.
        std::vector<int32_t> levels;
        for (const IntensiveMajorData* major : majors) {
            levels.push_back(major->MaxLevel);
            Always.Add("a subject of her major", major->Effect);
        }
        progress.SetupIntensiveMajorInfo({.Levels = {{int32_t(Student.WeaponType), levels}}});
    }

    // At her first and her last grade by turns.
    void Attend(const StageData& lesson, int32_t power) {
        const auto squad = SquadOfPower(power, SquadLedBy(Student.Group));
        // The remainder by 4 works together with the parity that sets the power. In round 1,
        // lesson 1 has the first grade with full power, 2 the last with little, 3 the last with
        // full and 4 the first with little, so each grade meets both powers.
        const ActorData& grade = lesson.Index % 4 < 2 ? *Grades.front() : *Grades.back();
        CharacterInfo& hero = *squad->GetCharacterInfo(0);
        hero.DataIndex = grade.Index;
        hero.SetDependency();
        hero.EquipInfos[eEquipPart::Weapon] = OwnWeapon;
        InPlay = Always;
        for (const int32_t index : grade.Skills) InPlay.Add(Service<SkillTable>().Find(index));
        // The first attack is taken when none is set, and any later one whose first effect is
        // still untried replaces it. So the last untried attack starts the battle, and once all
        // are proven the choice falls back to the first.
        for (const SkillData* attack : AttacksOf(Student.Group))
            if (hero.StartSkill == 0 || Left.contains(attack->Effects.front())) hero.StartSkill = attack->Group;
        InPlay.Add(Service<SkillTable>().FirstOfGroup(hero.StartSkill));
        Try({&lesson, squad});
    }
};

TEST_P(Students, NoticeWhateverTheyLearn) {
    TryInEachLesson([this](const StageData& lesson, int32_t power) { Attend(lesson, power); });
}
INSTANTIATE_TEST_SUITE_P(Long, Students, testing::ValuesIn(SeasonHeroes), testing::PrintToStringParamName());

// --- For whoever gets it ---

struct LongOfferedEffects : OfferedEffects {
    static const SkillData* SkillAt(int32_t index) { return Service<SkillTable>().Find(index); }

    // All that there is to wear, on somebody else in each lesson. Who has little power goes alone, or would hardly
    // be in danger.
    void TryOnAll() {
        TryInEachLesson([this](const StageData& lesson, int32_t power) {
            // Lessons count from 1, so lesson 1 goes to the first hero; after the last hero it
            // starts over.
            const int32_t wearer = SeasonHeroes[size_t(lesson.Index - 1) % std::size(SeasonHeroes)];
            const bool isAlone = power < lesson.RecommendBattlePoint;
            // Each lesson opens a full wardrobe. The loop ends only because Dress uses it up, and
            // it dresses a new squad each time, even when nothing worn is still untried and no
            // battle follows.
            for (Wardrobe wardrobe; !wardrobe.IsEmpty();) {
                const auto squad = SquadOfPower(power, isAlone ? std::vector{wearer} : SquadLedBy(wearer));
                wardrobe.Dress(*squad->GetCharacterInfo(0));
                InPlay = WornBy(*squad->GetCharacterInfo(0));
                if (InPlay.Shares(Left)) Try({&lesson, squad});
            }
        });
    }

    // The hero must wear a weapon and both costumes, as these are read without a check, while 0
    // marks an empty place for a gem or card. The names stay blank because failures take theirs
    // from Left.
    Offers WornBy(const CharacterInfo& hero) {
        const PlayerItems& items = *Game.Player().Items;
        Offers worn;
        const auto weapon = items.GetEquipInfo(hero.GetEquipUniqueIndex(eEquipPart::Weapon));
        for (const int32_t gem : weapon->Gems)
            if (gem) worn.Add(SkillAt(items.GetGemInfo(gem)->Data->In(weapon->Data).SkillGroup));
        for (const int32_t card : hero.Cards)
            if (card)
                for (const int32_t effect : items.GetCardInfo(card)->Data->Effects) worn.Add("", effect);
        const CostumeInfo &head = *items.GetCostumeInfo(hero.Cos1), &back = *items.GetCostumeInfo(hero.Cos2);
        for (const int32_t option : {head.Option, back.Option}) worn.Add("", option);
        if (const CostumeSetData* set = items.GetCostumeSetData(*head.Data, *back.Data)) worn.Add("", set->Effect);
        return worn;
    }
};

TEST_F(LongOfferedEffects, GemsAreNoticedInEachWeapon) {
    for (const GemData& gem : Service<GemTable>())
        for (const int32_t skill : {gem.SkillGroup, gem.SkillGroup2}) Left.Add(SkillAt(skill));
    TryOnAll();
}

TEST_F(LongOfferedEffects, CardsAreNoticedWithEachOfTheirOptions) {
    for (const AchievementData& mission : Service<AchievementTable>())  // some ask for a good report
        Game.Player().Missions->SetupCompleteAchievement(mission);
    for (const CardData& card : Service<CardTable>())
        for (const int32_t effect : card.Effects) Left.Add(TextTable::Get(card.Name), effect);
    TryOnAll();
}

TEST_F(LongOfferedEffects, CostumesAreNoticedAloneAndInSets) {
    for (const CostumeOptionData& option : Service<CostumeOptionTable>()) Left.Add("a costume", option.Effect);
    // Options do the same as the sets, so each set gets an effect of its own here.
    for (CostumeSetData& set : Service<CostumeSetTable>().RowsToLink()) {
        // If an option and a set shared effect 700, blanking it would silence both and prove
        // nothing about the set. Index 0 makes Add give the copy a new index, to which the set is
        // then pointed.
        EffectData own = *Service<EffectTable>().Find(set.Effect);
        own.Index = 0;
        set.Effect = Add(own).Index;
        Left.Add(TextTable::Get(set.Name), set.Effect);
    }
    TryOnAll();
}

TEST_F(LongOfferedEffects, CoursesAreNoticedByTheSquadThatEverybodyHas) {
    for (const CurriculumData& course : Service<CurriculumTable>()) {
        Game.Player().Progress->SetupCurriculumInfos({{course.Index, {course.MaxLevel}}});
        const bool isSupport = course.CurriculumType == eCurriculumType::Support;
        Left.Add(isSupport ? Service<SkillTable>().OfLevel(course.Index, course.MaxLevel) : SkillAt(course.Index));
    }
    // All courses work at once in every battle, so this is set only once. Try passes over those
    // already taken off Left.
    InPlay = Left;
    TryInEachLesson([this](const StageData& lesson, int32_t power) { Try({&lesson, SquadOfPower(power)}); });
}

struct LongTeachers : OfferedEffects {
    const TeacherData* Present = nullptr;  // from the first pick on
    // Present must be set before Try. The stack is added at each beginning, since every replay is
    // a new battle.
    void WhenBegun() override { Battle().CombineTeachers.AddCombineTeacherStack(*Present, 1); }
};

TEST_F(LongTeachers, AreNoticedWithAllThatTheirSkillsDo) {
    const auto skillOf = [](const TeacherData& it) {
        return Service<SkillTable>().FirstOfGroup(it.CombineSkillGroup);
    };
    for (const TeacherData& teacher : Service<TeacherTable>()) Left.Add(skillOf(teacher));
    TryInEachLesson([&](const StageData& lesson, int32_t power) {
        for (const TeacherData& teacher : Service<TeacherTable>()) {
            Present = &teacher;
            InPlay = Offers().Add(skillOf(teacher));
            if (InPlay.Shares(Left)) Try({&lesson, SquadOfPower(power)});
        }
    });
}

}  // namespace
