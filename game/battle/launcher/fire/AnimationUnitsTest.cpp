/*
 * Checks against the real game data that the clips which launchers wait for do raise their event,
 * so that no skill waits in vain for its hit. Actors lead through the skill tables to launcher
 * addresses, the launchers' fields are searched for clip units, and what is found becomes a set of
 * figure, clip and layer. Each of these is then played on a fresh copy of the figure while it
 * runs.
 */
#include "game/battle/launcher/fire/AnimationUnits.h"

#include <set>

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "game/data/ActorTables.h"
#include "game/data/SkillTables.h"
#include "game/testing/TestGame.h"

namespace {

using Originals = std::map<std::string, std::shared_ptr<const Template>>;

// A clip that a launcher plays, to strike at its event.
struct Awaited {
    std::string Figure, Clip, Layer;
    // The order lets a set hold these, so a clip that several launchers share is played once.
    auto operator<=>(const Awaited&) const = default;
};

Task<> LoadInto(Originals& originals, std::string address, Scope& scope) {
    originals[address] = co_await Service<Assets>().LoadAsync<const Template>(address, scope);
}

// Collects by group from both tables, and from the first also the skills that the actor lists by
// index.
std::set<std::string> LaunchersOf(const ActorData& actor) {
    std::set<int32_t> groups{actor.SpecialSkillGroup, actor.PassiveSkillGroup, actor.PartyPassiveSkillGroup,
                             actor.OnFieldSkillGroup, actor.OnFieldSkillGroup2};
    groups.insert(actor.AllSkillGroups.begin(), actor.AllSkillGroups.end());
    // An actor's unused group is 0. Left in, it would match every row whose own group is 0.
    groups.erase(0);
    std::set<std::string> addresses;
    for (const SkillData& skill : Service<SkillTable>())
        if (groups.contains(skill.Group) || std::ranges::count(actor.Skills, skill.Index))
            addresses.insert(skill.Address);
    for (const SkillData& level : Service<SkillWrapTable>())
        if (groups.contains(level.Group)) addresses.insert(level.Address);
    return addresses;
}

template <class Unit>
const Unit* UnitIn(const Component& launcher, const FieldInfo& field) {
    // The type must be exactly this one: a field of a derived unit is not found by asking for its
    // base, which is why the bow is asked for separately.
    if (field.Type != &TypeOfField<Unit>::Get()) return nullptr;
    // The cast to void gives the start of the whole launcher object, from which the field is
    // located, and not that of its Component part.
    return static_cast<const Unit*>(field.In(dynamic_cast<const void*>(&launcher)));
}

void AddAwaited(std::set<Awaited>& all, const Component& launcher, const std::string& owner) {
    for (const FieldInfo& field : launcher.Kind().Class().Fields()) {
        if (const auto* unit = UnitIn<SkillLauncherAnmPlayUnit>(launcher, field))
            all.insert({owner, unit->AnimationName, "Base Layer"});
        if (const auto* unit = UnitIn<SkillLauncherWeaponAnmUnit>(launcher, field))
            all.insert({owner, unit->AnimationName, "Weapon Layer"});
        if (const auto* unit = UnitIn<SkillLauncherWeaponAnmDavuduUnit>(launcher, field))
            all.insert({owner, unit->AnimationName, "Weapon Layer"});
        // The dragon has a figure of its own, so its clip is looked for at its address and not at
        // the actor's.
        if (const auto* unit = UnitIn<SkillLauncherZozovuDragonAnmUnit>(launcher, field))
            all.insert({unit->ZozovuDragonAddress, unit->AnimationName, "Base Layer"});
    }
}

struct SeasonClips : GameTest {
    // Kept for the whole test: the pointers that Original hands out stay valid only as long as
    // these do.
    Originals Loaded;

    // Nothing for what is not made yet: the tests of reach watch that.
    const SceneObject* Original(const std::string& address) {
        if (!Service<Assets>().Has(address)) return nullptr;
        if (!Loaded.contains(address)) Game->Wait(LoadInto(Loaded, address, Game->Life));
        return &Loaded.at(address)->Root();
    }

    std::set<Awaited> AllAwaited() {
        std::set<Awaited> all;
        for (const ActorData& actor : Service<ActorTable>())
            for (const std::string& address : LaunchersOf(actor))
                if (const SceneObject* launcher = Original(address))
                    launcher->EachComponent([&](const Component& it) { AddAwaited(all, it, actor.Address); });
        // A unit without a clip name plays nothing, so there is no event to expect.
        std::erase_if(all, [](const Awaited& it) { return it.Clip.empty(); });
        return all;
    }
};

TEST_F(SeasonClips, RaiseTheEventsThatSkillsWaitForAlsoOnTheRun) {
    const std::set<Awaited> all = AllAwaited();
    ASSERT_FALSE(all.empty());
    for (const auto& [address, clip, layer] : all) {
        SCOPED_TRACE(address + " plays " + clip + " on " + layer);
        ASSERT_TRUE(Original(address));
        SceneObject& view = Original(address)->Copy(&Stage::Current().Scene());
        Animator* figure = view.GetBelow<Animator>();
        ASSERT_TRUE(figure) << "a flip-book plays no clips";
        Scope hearing;
        std::vector<std::string> heard;
        figure->WhenEvent.Subscribe([&heard](const std::string& event) { heard.push_back(event); }, hearing);
        // The figure is already running when the clip starts, so the clip has to get its event
        // through on top of the run.
        figure->Set("IsRun");
        Game->Run(0.1, 0.1);
        EXPECT_TRUE(figure->Play(clip, layer));
        // The extra 0.2 seconds leave time to fall back from the clip, which the last check needs.
        Game->Run(figure->Length(clip) + 0.2, 0.1);
        EXPECT_GE(std::ranges::count(heard, clip), 1);
        // A figure that has no clip for running falls back to standing.
        EXPECT_EQ(figure->Playing(), figure->Has("Run") ? "Run" : "Idle");
        view.Destroy();
    }
}

}  // namespace
