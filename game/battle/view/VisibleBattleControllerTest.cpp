/*
 * Checks what a battle puts on the screen, by applying effects, letting time run and looking at
 * the active objects below the root. The cases cover the numbers and their spacing, the ration of
 * sparks, the transparency of the party's effects, and the life of a visual tied to an upkeep
 * effect.
 */
#include "engine/world/AfterImage.h"
#include "engine/world/RenderHelpers.h"
#include "game/battle/core/bases/FXPlayer.h"
#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/view/labels/WUIDamageView.h"
#include "game/core/TimeController.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct VisibleBattle : testing::Test {
    template <class T>
    std::vector<T*> Shown() {
        auto shown = Field->Root().GetAllBelow<T>();
        // Objects may stay in the tree while switched off, and those must not count as shown.
        std::erase_if(shown, [](const T* it) { return !it->Active(); });
        return shown;
    }

    TestBattle Field;
    BattleHeroInfo& Hero = Field.Hero(PlainActor());
    const EffectData Hit = Effect(eSkillEffectType::NormalDamage, 1);
};

TEST_F(VisibleBattle, HitsInSightShowTheirNumbersAndAFewSparks) {
    BattleUnitInfo &near = Field.Enemy(PlainActor(), {2, 0}), &far = Field.Enemy(PlainActor(), {40, 0});
    Field.Apply(Hero, far, Hit);
    EXPECT_TRUE(Shown<WUIDamageView>().empty());

    // All ten fall in the same moment, so each has its number but only three get a spark.
    for (int i = 0; i < 10; i++) Field.Apply(Hero, near, Hit);
    Field.Apply(near, Hero, Hit);
    ASSERT_EQ(Shown<WUIDamageView>().size(), 11u);
    EXPECT_EQ(Shown<WUIDamageView>()[0]->Text(), "206");
    EXPECT_EQ(Shown<FXPlayer>().size(), 3u + 1);  // what hits a hero is always shown
    {
        // Game time stands still here, yet sparks run on the real clock and must end. The second
        // also refills their ration for the next hit.
        const Guard frozen = Field->Game.Time.AddScale(0);
        Field.Run(1);
        EXPECT_TRUE(Shown<FXPlayer>().empty()) << "a spark outlasts its moment";
        Field.Apply(Hero, near, Hit);
        EXPECT_EQ(Shown<FXPlayer>().size(), 1u) << "of an ultimate that strikes again";
    }

    Field->ReleaseAllDamageUI();
    Field->IsShowDamage = false;
    Field.Apply(Hero, near, Hit);
    EXPECT_TRUE(Shown<WUIDamageView>().empty());
}

TEST_F(VisibleBattle, NumbersInACrowdStayReadable) {
    BattleUnitInfo& enemy = Field.Enemy(PlainActor(), {2, 0});
    size_t most = 0;
    float lowest = enemy.HitPosition().Y;
    for (int hit = 0; hit < 60; hit++) {
        // Older numbers were placed by earlier hit positions, so the bound is the lowest one so
        // far.
        lowest = std::min(lowest, enemy.HitPosition().Y);
        Field.Apply(Hero, enemy, Hit);
        Field.Run(0.02);
        std::vector<Vec2> readable;
        for (const WUIDamageView* number : Shown<WUIDamageView>()) {
            const Vec2 place = number->Object().Position().XY();
            EXPECT_GE(place.Y, lowest - number->RandomPosition.Y) << "behind the HP bar";
            // Numbers that are fading may be covered, so only opaque ones are compared.
            if (number->Alpha() == 1) readable.push_back(place);
        }
        most = std::max(most, readable.size());
        for (size_t i = 0; i < readable.size(); i++)
            for (size_t j = 0; j < i; j++) {
                const Vec2 apart = readable[i] - readable[j];
                // Distance on one axis is enough: 0.1 across and 0.2 up passes, 0.1 on both fails.
                EXPECT_TRUE(std::abs(apart.X) > 0.3f || std::abs(apart.Y) > 0.15f)
                    << "after hit " << hit << ", " << i << " lies on " << j;
            }
    }
    // Without this the test would also pass if no numbers appeared, as there would be no pairs to
    // compare.
    EXPECT_GT(most, 5u);
}

TEST_F(VisibleBattle, SparksAndTrailsAreSeenThroughLikeTheMissilesOfTheParty) {
    BattleUnitInfo& enemy = Field.Enemy(PlainActor(), {2, 0});
    Field->EffectAlpha = 0.5f;
    Field.Apply(Hero, enemy, Hit);
    ASSERT_EQ(Shown<SpriteRendererGroup>().size(), 1u);
    EXPECT_EQ(Shown<SpriteRendererGroup>()[0]->Alpha, 0.5f);

    const auto trailOf = [&](BattleUnitInfo& owner) {
        SceneObject& object = Field->Root().AddChild("Missile");
        // The trail has to be there before Setup, whose effect on its colour is read afterwards.
        object.Add<SpriteRendererAfterImage>();
        object.Add<MissileBase>().Setup({&Field.Battle(), &owner, nullptr, {}}, {});
        return object.Get<SpriteRendererAfterImage>()->AfterColor.A;
    };
    EXPECT_EQ(trailOf(Hero), 0.5f);
    EXPECT_EQ(trailOf(enemy), 1);
}

TEST_F(VisibleBattle, EffectsShareALoopingVisualWhichFollowsAndEndsWithTheLast) {
    BattleUnitInfo& enemy = Field.Enemy(PlainActor(), {2, 0});
    BattleUnitInfo& boss =
        Field.Enemy(PlainActor([](ActorData& row) { row.ActorGrade = eActorGrade::Boss; }), {4, 0});
    // Nine seconds outlast the check below, so the single visual counted there also proves that
    // the boss shows none.
    Field.Apply(Hero, boss, EffectData::GetFreezingData(9));
    // At 1.5 seconds the first of these is over and the second still holds the shared visual; at
    // 2.1 both are over.
    for (const float seconds : {1.f, 2.f}) Field.Apply(Hero, enemy, EffectData::GetFreezingData(seconds));
    enemy.WhenTeleport({2, 3});
    Field.Run(1.5);
    ASSERT_EQ(Shown<FXPlayer>().size(), 1u);
    EXPECT_EQ(Shown<FXPlayer>()[0]->Object().Position().XY(), enemy.PositionCenter());
    for (const bool isHidden : {true, false}) {
        enemy.WhenHide(isHidden);
        EXPECT_EQ(Shown<FXPlayer>().empty(), isHidden);
    }
    Field.Run(0.6);
    EXPECT_TRUE(Shown<FXPlayer>().empty());

    EffectData own = EffectData::GetFreezingData(9);
    // Without the loop, each application has a visual of its own, hence two.
    own.IsFXLoop = false;
    for (int i = 0; i < 2; i++) Field.Apply(Hero, enemy, own);
    EXPECT_EQ(Shown<FXPlayer>().size(), 2u);
    // The nine seconds are far from over, so it is the end of the unit that must remove both.
    enemy.Dispose();
    EXPECT_TRUE(Shown<FXPlayer>().empty());
}

}  // namespace
