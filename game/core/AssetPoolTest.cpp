/*
 * Checks how copies are made, lent, replaced and released, against a small asset store whose
 * template reader a global switch lets succeed, fail or hang. The fixture fills the store, then
 * builds the pool on it. The tests judge mostly by two things: the number of children of the
 * lasting ObjectPool, which are the free copies, and Refs, which turn empty once their object is
 * destroyed.
 */
#include "game/core/AssetPool.h"

#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "game/core/LimitedPool.h"
#include "game/core/TestCore.h"

namespace {

enum class Reading { Works, Fails, Hangs } reading;

// The switch is looked at again after the wait, so a hung read can still end either way. Null
// stands for a template that cannot be read.
Task<std::shared_ptr<const Template>> ReadAsync(AssetFile file, Scope& scope) {
    co_await Until([] { return reading != Reading::Hangs; }, scope);
    if (reading == Reading::Fails) co_return nullptr;
    std::vector<std::string> faults;
    co_return Template::Read(file.Address, file.Text(), {}, faults);
}

struct Pools : TestCore {
    Pools() {
        // The switch outlives each test: one that left it at Fails or Hangs would spoil the next.
        reading = Reading::Works;
        Install({{"Spark", "template", R"({"name": "Spark", "position": [1, 2]})"},
                 {"Smoke", "template", R"({"name": "Smoke"})"},
                 {"Tune", "file", "la la"}});
        Content->Teach<const Template>("template", &ReadAsync);
        Pool.emplace(*Content);
    }
    bool Prepare(const std::string& address, int count) {
        return *Await(Pool->GetOrCreatePoolAsync(address, count, Life)).Value;
    }
    // Counts the free copies of all addresses together; rented ones hang in the scene.
    int Waiting() { return World.Lasting().Find("ObjectPool")->ChildCount(); }

    // Declared before the pool, so it is destroyed after it.
    Stage World;
    std::optional<AssetPool> Pool;
};

}  // namespace

TEST_F(Pools, LendOnlyWhatWasMadeAndGrowByTheWholeCount) {
    EXPECT_EQ(Pool->Rent("Spark"), nullptr);
    EXPECT_FALSE(Pool->IsHave("Spark"));
    ASSERT_TRUE(Prepare("Spark", 0));
    EXPECT_EQ(Pool->Rent("Spark"), nullptr);

    // 3 makes 3. 2 makes none, as copies are free and 3 were made already. 5 is more than the 3
    // ever made, so all 5 are added, not the missing 2: 3 + 5 = 8.
    for (const auto& [asked, waiting] : {std::pair{3, 3}, {2, 3}, {5, 8}}) {
        ASSERT_TRUE(Prepare("Spark", asked));
        EXPECT_EQ(Waiting(), waiting);
    }
    for (int i = 0; i < 8; i++) ASSERT_NE(Pool->Rent("Spark"), nullptr);
    EXPECT_EQ(Pool->Rent("Spark"), nullptr);
    // None is free, so 2 are made although 8 were made before. With the 8 that are out, 10 wait in
    // the end.
    ASSERT_TRUE(Prepare("Spark", 2));
    EXPECT_EQ(Waiting(), 2);
    Pool->ReturnAll("Spark");
    EXPECT_EQ(Waiting(), 10);
    EXPECT_TRUE(World.Scene().Children().empty());
}

TEST_F(Pools, WhatIsAskedForDuringTheLoadAddsUp) {
    auto one = Pool->GetOrCreatePoolAsync("Spark", 5, Life);
    // Asked for before the first has its copies, so 5 + 5 = 10. After it, the second 5 would have
    // made none.
    auto other = Pool->GetOrCreatePoolAsync("Spark", 5, Life);
    ASSERT_TRUE(*Await(std::move(one)).Value && *Await(std::move(other)).Value);
    EXPECT_EQ(Waiting(), 10);
}

TEST_F(Pools, TheNextRenterFindsNoTraceOfTheLast) {
    ASSERT_TRUE(Prepare("Spark", 1));
    SceneObject& first = *Pool->Rent("Spark");
    const Ref<SceneObject> kept = first;
    EXPECT_FALSE(first.ActiveSelf());
    EXPECT_EQ(first.Parent(), &World.Scene());
    first.SetLocalPosition({7, 7});
    first.SetActive(true);
    Pool->Return(first);
    // A second return of the same copy must not bring a second replacement.
    Pool->Return(first);
    EXPECT_FALSE(kept);
    EXPECT_EQ(Waiting(), 1);

    SceneObject& second = *Pool->Rent("Spark");
    EXPECT_EQ(second.LocalPosition(), Vec3(1, 2));
    EXPECT_FALSE(second.ActiveSelf());
    // The rented copy ends with its scene, without a Return, and is replaced all the same.
    World.NewScene("Next");
    EXPECT_TRUE(Pool->IsEnoughPool("Spark"));
}

TEST_F(Pools, ATemplateThatFailsEndsAllWhoWaitAndMayComeLater) {
    reading = Reading::Fails;
    auto one = Pool->GetOrCreatePoolAsync("Spark", 1, Life);
    auto other = Pool->RentObjectAsync("Spark", 10, Life);
    EXPECT_EQ(Await(std::move(one)).Value, false);
    EXPECT_FALSE(*Await(std::move(other)).Value);
    EXPECT_FALSE(Pool->IsHave("Spark"));

    reading = Reading::Works;
    EXPECT_TRUE(*Await(Pool->RentObjectAsync("Spark", 10, Life)).Value);
}

TEST_F(Pools, AWaitEndsWithItsTimeItsScopeOrItsAddress) {
    reading = Reading::Hangs;
    Scope screen(Life);
    auto late = Pool->RentObjectAsync("Spark", 1, Life);
    auto closed = Pool->RentObjectAsync("Spark", 60, screen);
    auto released = Pool->GetOrCreatePoolAsync("Smoke", 4, Life);
    screen.End();
    Pool->Release("Smoke");
    // 12 frames of 0.1 make 1.2 seconds, past the one second that the late renter allows.
    for (int i = 0; i < 12; i++) Loop.Frame(0.1);
    ASSERT_TRUE(late.Done());
    // Running out of time is a normal end with an empty result; the end of the scope cancels the
    // task instead.
    EXPECT_FALSE(*Await(std::move(late)).Value);
    EXPECT_TRUE(Await(std::move(closed)).WasCancelled);

    reading = Reading::Works;
    EXPECT_EQ(Await(std::move(released)).Value, false);
    EXPECT_EQ(Waiting(), 0);
    EXPECT_TRUE(*Await(Pool->RentObjectAsync("Spark", 1, Life)).Value);
    EXPECT_EQ(Waiting(), 0) << "made for those who had given up";
}

TEST_F(Pools, WhatABattleLoadedGoesWithItAndAStoryInsideItKeepsItsOwn) {
    Scope battle(Life), story(Life);
    Pool->ReleaseWith(battle);
    ASSERT_TRUE(Prepare("Spark", 2));
    ASSERT_TRUE(*Await(Content->LoadAsync<const AssetFile>("Tune", Life)).Value);
    Pool->ReleaseWith(story);
    // Spark was first asked for under the battle's note and stays the battle's. Smoke is new, so
    // it belongs to the story.
    ASSERT_TRUE(Prepare("Spark", 1) && Prepare("Smoke", 1));
    const Ref<SceneObject> spark = Pool->Rent("Spark"), smoke = Pool->Rent("Smoke");

    story.End();
    Loop.Frame(0);
    EXPECT_TRUE(spark && !smoke);
    EXPECT_FALSE(Pool->IsHave("Smoke"));
    // Nobody here holds on to the loaded file: the battle's note alone keeps it past the story's
    // end.
    EXPECT_TRUE(Content->Get<const AssetFile>("Tune"));

    battle.End();
    Loop.Frame(0);
    EXPECT_FALSE(spark);
    EXPECT_EQ(Waiting(), 0);
    EXPECT_FALSE(Content->Get<const AssetFile>("Tune"));
    EXPECT_FALSE(Content->Get<const Template>("Spark"));
}

TEST_F(Pools, WhatIsIdleGoesUnlessItIsNamedOrABattleNeedsIt) {
    ASSERT_TRUE(Prepare("Spark", 2) && Prepare("Smoke", 1));
    Loop.Frame(0.1);
    Pool->ReleaseIdle(1);
    EXPECT_EQ(Waiting(), 3);
    const Ref<SceneObject> smoke = Pool->Rent("Smoke");
    for (int i = 0; i < 12; i++) Loop.Frame(0.1);
    // Both have been left alone for 1.2 seconds. Spark stays because it is named, Smoke because a
    // copy of it is out.
    Pool->ReleaseIdle(1, std::array<std::string_view, 1>{"Spark"});
    EXPECT_EQ(Waiting(), 2);
    Pool->ReleaseIdle(1);
    EXPECT_TRUE(smoke && !Pool->IsHave("Spark"));
    smoke->Destroy();
    Pool->ReleaseIdle(1);
    EXPECT_TRUE(Pool->IsHave("Smoke")) << "it has only just come back";

    Scope battle(Life);
    Pool->ReleaseWith(battle);
    ASSERT_TRUE(Prepare("Spark", 1));
    // With zero seconds no pool is too fresh to go, so only the battle's note keeps Spark.
    Pool->ReleaseIdle(0);
    EXPECT_TRUE(Pool->IsHave("Spark") && !Pool->IsHave("Smoke"));
}

TEST_F(Pools, ALimitedOneEndsItsOldestCopyWhenAllAreOut) {
    SceneObject& layer = World.Scene().AddChild("Layer");
    LimitedPool numbers(*Pool), others(*Pool);
    EXPECT_EQ(numbers.Rent(), nullptr);
    ASSERT_EQ(Await(numbers.InitializeAsync("Spark", 2, layer, Life)).Value, true);
    ASSERT_EQ(Await(others.InitializeAsync("Spark", 1, nullptr, Life)).Value, true);

    const Ref<SceneObject> other = others.Rent(), first = numbers.Rent(), second = numbers.Rent();
    second->Destroy();
    // The list is full with two entries, but the second has ended, so its place is used and the
    // first lives on. The fourth finds both places taken and ends the first.
    const Ref<SceneObject> third = numbers.Rent();
    EXPECT_TRUE(first && third);  // the second had made room by itself
    const Ref<SceneObject> fourth = numbers.Rent();
    EXPECT_TRUE(!first && third && fourth && other);
    EXPECT_EQ(layer.ChildCount(), 2);

    // Other renters of the address neither take its copies nor end them.
    EXPECT_EQ(Pool->Rent("Spark"), nullptr);
    Pool->ReturnAll("Spark");
    EXPECT_TRUE(third && fourth && other);

    numbers.ReturnAll();
    EXPECT_EQ(layer.ChildCount(), 0);
    EXPECT_NE(numbers.Rent(), nullptr);
    numbers.Clear();
    EXPECT_FALSE(numbers.IsInitialize());
    EXPECT_EQ(numbers.Rent(), nullptr);
    EXPECT_EQ(layer.ChildCount() + Waiting(), 0);
    EXPECT_TRUE(other);
}
