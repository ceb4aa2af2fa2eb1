/*
 * Runs the same scripted minds through two kinds of AI, AILauncherV2 with its groups and
 * AILauncherV3 with its tree, and checks what the enemy does. A test describes its mind once, as
 * MindGroups; Think turns that into JSON for the kind under test and attaches it to a fresh enemy,
 * and Run lets the time pass. The skills leave their marks in one static string, so the order of
 * its letters is the order of use. Where the two kinds differ, the expectation branches on
 * IsTree().
 */
#include <gtest/gtest.h>

#include "game/battle/core/bases/LauncherKind.h"
#include "game/testing/TestBattle.h"

namespace {

// A skill that only notes its use.
struct NotedSkill final : SkillLauncher {
    std::string Mark;
    bool Succeeds = true, Throws = false;
    FIELDS(Mark, Succeeds, Throws)
    static inline std::string Used;

    // SkillUse passes over launchers that answer false here.
    bool IsManualUsable() const override { return true; }
    Task<bool> ManualUseAsync(Scope&) override {
        // Noted before the throw, so a skill that breaks still shows: the X in "XB".
        Used += Mark;
        if (Throws) throw std::runtime_error("it broke");
        co_return Succeeds;
    }
};

enum class eMind { Groups, Tree };

// A state by the names that it has in both kinds.
struct MindState {
    // TreeFields can copy Fields because Fields is declared, and so initialised, before it.
    std::string InGroups, InTree, Fields, TreeFields = Fields;
};
struct MindGroup {
    std::vector<MindState> States;
    float First = 0, Period = 0;  // cool times
    std::string Weights;          // none: a sequence
};

// The index is 9100000 plus the character code, the same sum that Think gives its skills: 'A' (65)
// becomes 9100065. A mark that Think doesn't attach, such as Z, makes a state whose skill the
// enemy lacks.
MindState Uses(char mark) {
    const std::string index = std::to_string(9100000 + mark);
    return {"AIAttackState", "AIStateAttack", R"("targetSkillIndex": )" + index,
            R"("TargetSkillIndex": )" + index};
}
MindState Rests(int seconds) {
    return {"AIRestState", "AIStateRest", R"("RestTime": )" + std::to_string(seconds)};
}
MindState Follows(const std::string& fields) { return {"AIFollowTargetState", "AIStateFollowTarget", fields}; }
const MindState Finds{"AIFindTargetState", "AIStateFindTarget"};
const MindState Wanders{"AIRandomMoveState", "AIStateRandomMove"};
const MindState WaitsForKills{"AIWaitForKillAllNormalEnemy", "AIStateWaitForKillAllNormalEnemy", R"("Count": 1)"};
// With both distances at 4 only the angle is left to chance, so the distance afterwards can be
// checked.
const MindState Teleports{"AITeleportState", "AIStateTeleport",
                          R"("TeleportMinDistance": 4, "TeleportMaxDistance": 4)"};

// The comma goes only between two parts that both have text, so empty fields leave no stray comma
// in the JSON.
void Append(std::string& list, const std::string& item) {
    list += (list.empty() || item.empty() ? "" : ", ") + item;
}
std::string Quoted(const std::string& text) { return '"' + text + '"'; }

// Writes one flat list of named children: the launcher refers to its groups, and a group to its
// states, by name. States are numbered before the group that holds them, so a first group with two
// states is Part2, after Part0 and Part1.
std::string AsGroups(const std::vector<MindGroup>& groups) {
    std::string names, children;
    int count = 0;
    const auto add = [&](const std::string& kind, const std::string& fields) {
        const std::string name = Quoted("Part" + std::to_string(count++));
        Append(children, R"({"name": )" + name + ", " + Quoted(kind) + ": {" + fields + "}}");
        return name;
    };
    for (const MindGroup& group : groups) {
        std::string states;
        for (const MindState& state : group.States) Append(states, add(state.InGroups, state.Fields));
        // Both flags are on so that First and Period each count. With isFirstCoolTimeOn off, a
        // group would wait its groupCoolTime at the start as well.
        std::string fields = R"("groupCoolTimeOn": true, "isFirstCoolTimeOn": true, "states": [)" + states + "]";
        Append(fields, R"("groupFirstCoolTime": )" + std::to_string(group.First));
        Append(fields, R"("groupCoolTime": )" + std::to_string(group.Period));
        // With weights the type can be left out, as a group is Random by default.
        Append(fields,
               group.Weights.empty() ? R"("groupType": "Sequence")" : R"("randomValueList": )" + group.Weights);
        Append(names, add("AIGroup", fields));
    }
    return R"({"AILauncherV2": {"groups": [)" + names + R"(]}, "children": [)" + children + "]}";
}

// Here states are nested in their group and the groups in the start node, so no names are needed.
std::string AsTree(const std::vector<MindGroup>& groups) {
    std::string nodes;
    for (const MindGroup& group : groups) {
        std::string states;
        for (const MindState& state : group.States) {
            std::string fields = R"("is": )" + Quoted(state.InTree);
            Append(fields, state.TreeFields);
            Append(states, "{" + fields + "}");
        }
        std::string fields = group.Weights.empty() ? R"("is": "AISequenceGroup")"
                                                   : R"("is": "AIRandomGroup", "CorrectRates": )" + group.Weights;
        Append(fields, R"("DueTime": )" + std::to_string(group.First));
        Append(fields, R"("PeriodTime": )" + std::to_string(group.Period));
        Append(nodes, "{" + fields + R"(, "Childs": [)" + states + "]}");
    }
    return R"({"AILauncherV3": {"Node": {"is": "AIStartNode", "Childs": [)" + nodes + "]}}}";
}

// The enemy has the skills A, B and C; F fails and X throws.
struct Minds : testing::TestWithParam<eMind>, TestBattle {
    using TestBattle::Run;
    // Far longer than the tests run, so such a group plays once at most.
    static constexpr float Once = 999;  // as a period
    BattleHeroInfo& Leader = Hero();
    BattleUnitInfo* Thinker = nullptr;
    std::string& Used = NotedSkill::Used;

    Minds() {
        static constexpr LauncherKind kinds[] = {OnBody<NotedSkill>("NotedSkill")};
        AddLauncherKinds(kinds);
    }
    bool IsTree() const { return GetParam() == eMind::Tree; }

    // May be called again within a test: the last thinker dies first, so that it can't add marks
    // of its own, and Used starts empty. The skills are attached before the mind, because
    // AILauncherV2 starts its groups in its set-up and a skill that isn't there yet would be
    // passed over as done.
    void Think(const std::vector<MindGroup>& groups, const ActorData& row = EnemyRow()) {
        if (Thinker) Battle().Die(nullptr, *Thinker, {.IsDropItem = false});
        Used.clear();
        Thinker = &Enemy(row, {8, 0});
        for (const char mark : std::string("ABCFX")) {
            std::string fields = R"("Mark": )" + Quoted({mark});
            Append(fields, mark == 'F' ? R"("Succeeds": false)" : mark == 'X' ? R"("Throws": true)" : "");
            SkillData skill;
            skill.Index = 9100000 + mark;
            Attach(*Thinker, R"({"NotedSkill": {)" + fields + "}}", Add(skill));
        }
        Attach(*Thinker, IsTree() ? AsTree(groups) : AsGroups(groups));
    }
    float Distance() const { return (Thinker->Position() - Leader.Position()).Length(); }
};
INSTANTIATE_TEST_SUITE_P(Both, Minds, testing::Values(eMind::Groups, eMind::Tree),
                         [](const auto& it) { return it.param == eMind::Tree ? "Tree" : "Groups"; });

TEST_P(Minds, GroupsTakeTurns) {
    // Some of the strings, traced. "in order": A at 0, B and C at 3, A at 6, B and C at 9. "a cool
    // time begins at the end": A at 0, the rest is over at 2, and 4 more seconds give the second A
    // at 6; the next would come at 12. "one that cools down is passed over": B is ready at 5, but
    // its turn comes when the second A has rested, at 6. "too few weights": [0] is filled up to
    // [0, 1], so only B can be drawn, and one error is logged.
    const struct {
        const char* Name;
        std::vector<MindGroup> Groups;
        const char* UsedIn10Seconds;
        size_t Errors = 0;
    } cases[] = {
        {"in order", {{{Uses('A'), Rests(3), Uses('B')}}, {{Uses('C'), Rests(3)}}}, "ABCABC"},
        {"a cool time begins at the end", {{{Uses('A'), Rests(2)}, 0, 4}}, "AA"},
        {"the first cool time is its own", {{{Uses('A')}, 8, 0.7f}}, "AAA"},
        {"one that cools down is passed over", {{{Uses('A'), Rests(3)}}, {{Uses('B')}, 5, Once}}, "AABAA"},
        {"a failure ends a sequence", {{{Uses('A'), Uses('F'), Uses('B')}, 0, 6}}, "AFAF"},
        {"a skill that it lacks is no failure", {{{Uses('Z'), Uses('A')}, 0, Once}}, "A"},
        {"an error ends one state", {{{Uses('X'), Uses('A')}, 0, Once}, {{Uses('B')}, 0, Once}}, "XB", 1},
        {"weights", {{{Uses('A'), Uses('B'), Uses('C')}, 0, 3, "[0, 0, 5]"}}, "CCCC"},
        {"no weight at all", {{{Uses('A'), Uses('B')}, 0, 3, "[0, 0]"}}, "AAAA"},
        {"too few weights", {{{Uses('A'), Uses('B')}, 0, 3, "[0]"}}, "BBBB", 1},
    };
    for (const auto& it : cases) {
        Think(it.Groups);
        Run(10);
        EXPECT_EQ(Used, it.UsedIn10Seconds) << it.Name;
        // Takes the errors out while counting them, so that they don't reach the next case.
        EXPECT_EQ(std::exchange(Errors, {}).size(), it.Errors) << it.Name;
    }
}

TEST_P(Minds, FollowsByDistanceOrByTime) {
    Think({{{Follows(R"("StopDistance": 3)"), Uses('A')}, 0, Once}});
    Run(0.14);
    EXPECT_EQ(Distance() < 8, IsTree());  // the other stands for its first interval
    ASSERT_TRUE(RunUntil([this] { return Used == "A"; }, 20));
    EXPECT_NEAR(Distance(), 2.5, 0.5);

    // At a distance of 8 the 30 is met from the start, so only the time holds A back. No mark at
    // 2.9 seconds and one at 3.1 put the end near 3, though the fields name no duration.
    Think({{{Follows(R"("StopDistance": 30, "IsHandleByTime": true)"), Uses('A')}, 0, Once}});
    Run(2.9);
    EXPECT_EQ(Used, "");
    Run(0.2);
    EXPECT_EQ(Used, "A");
}

TEST_P(Minds, APauseSkipsAttacksAndInATreeWanderingToo) {
    // The first cool time of 0.1 seconds leaves room to pause before the group begins. Its period
    // is 0, so it comes round again and can attack after the pause.
    Think({{{Wanders, Uses('A')}, 0.1f}});
    Guard paused = Thinker->PauseLaunchers();
    Run(3);
    EXPECT_EQ(Used, "");
    EXPECT_EQ(Thinker->Position().Near({8, 0}), IsTree());
    paused.Drop();
    Run(2.5);
    EXPECT_NE(Used, "");
}

TEST_P(Minds, AMissingHeroHoldsItOnlyForAsLong) {
    Battle().HeroInfo = nullptr;
    // In the tree, Finds fails at once, B has its turn, and A follows when the 2 seconds of
    // cooling are over. With groups, Finds still waits when the hero returns after 1 second, so A
    // comes first and then B.
    Think({{{Finds, Uses('A')}, 0, 2}, {{Uses('B')}, 0, Once}});
    Run(1);
    EXPECT_EQ(Used, IsTree() ? "B" : "");  // the one fails and goes on, the other waits
    Battle().HeroInfo = &Leader;
    Run(1.5);
    EXPECT_EQ(Used, IsTree() ? "BA" : "AB");
}

TEST_P(Minds, TeleportsAtItsClipsEventAndGoesOnWithoutOne) {
    ActorData withClip = EnemyRow();
    withClip.Address = "Boss_Rimewarden";
    Think({{{Teleports, Uses('A')}, 0, Once}}, withClip);
    Run(0.4);
    EXPECT_NEAR(Distance(), 8, 0.01);
    Run(0.8);
    EXPECT_NEAR(Distance(), 4, 0.01);
    EXPECT_EQ(Used, IsTree() ? "" : "A");  // the one's second begins at the event

    // Without the clip the enemy stays at 8. With groups the sequence still goes on to A; in the
    // tree it ends there, and only B is used.
    Think({{{Teleports, Uses('A')}, 0, Once}, {{Uses('B')}, 0, Once}});
    Run(2);
    EXPECT_NEAR(Distance(), 8, 0.01);
    EXPECT_EQ(Used, IsTree() ? "B" : "AB");
}

TEST_P(Minds, WaitsUntilFewOthersAreLeft) {
    BattleUnitInfo& other = Enemy({-5, 0});
    Enemy({-7, 0});
    Think({{{WaitsForKills, Uses('A')}, 0, Once}});
    // Two others are left, more than the 1 allowed, at the counts after 1 and 2 seconds. The death
    // at 2.5 is noticed only by the count at 3, so A is still missing at 2.8 and there at 3.2.
    Run(2.5);
    Battle().Die(nullptr, other, {});
    Run(0.3);
    EXPECT_EQ(Used, "");
    Run(0.4);
    EXPECT_EQ(Used, "A");
}

}  // namespace
