/*
 * Checks unit views, the weapons they hold and the controls that aim them, inside a test battle.
 * Most cases build a small figure or weapon from JSON text, act on the unit, let the battle run
 * for a set time and read the scene objects afterwards. The fixture's helpers share that work:
 * Figure holds the template, Hero spawns a unit from it, Give attaches a weapon. Expected numbers
 * rest on the default durations of the views, so changing a default can break a case here.
 */
#include "game/battle/core/bases/WeaponView.h"
#include "game/battle/core/units/BattleHeroInfo.h"
#include "game/battle/view/units/UnitHeroView.h"
#include "game/battle/view/units/UnitSpriteSimpleView.h"
#include "game/battle/view/weapons/HeldWeaponViews.h"
#include "game/battle/view/weapons/WeaponControls.h"
#include "game/battle/view/weapons/ZozovuDragonWeaponView.h"
#include "game/core/TimeController.h"
#include "game/testing/TestBattle.h"

namespace {

struct UnitViewTest : testing::Test {
    TestBattle Field;

    // A row whose figure has this view, given as the members of an object.
    ActorData Figure(ActorData row, const std::string& view) {
        // Each figure is held under the same address, which the row must carry to find its
        // template.
        row.Address = "Figure";
        // The names matter: rows move "Attacked", the bow case turns "Weapon", and the sprite lies
        // below BodyScale so that it can shift without the body.
        Field.Hold(row.Address, R"({"Rigidbody": {}, "CircleCollider": {}, )" + view + R"(, "children": [
            {"name": "BodyRoot", "children": [
                {"name": "BodyScale", "children": [{"name": "MainRenderer", "SpriteRenderer": {}}]},
                {"name": "Attacked"}, {"name": "Hand", "rotation": [0, 0, 30]},
                {"name": "Weapon", "position": [0, 1, 0.5]}]}]})");
        return row;
    }
    BattleHeroInfo& Hero(const std::string& more = "") {
        // What is added is pasted behind the view's braces, so it has to begin with a comma.
        return Field.Hero(Figure(TestBattle::HeroRow(), R"("UnitHeroView": {})" + more));
    }
    template <class T>
    T& Give(BattleUnitInfo& unit, const std::string& view) {
        // Both anchors are present so that one template serves the sided weapons as well as the
        // spear.
        const Template& weapon = Field.Hold("Weapon", "{" + view + R"(, "SortingGroup": {},
            "children": [{"name": "SideAnchor"}, {"name": "Anchor"}]})");
        // The cast to a reference throws if the template yields another kind of weapon, which ends
        // the test at once.
        return dynamic_cast<T&>(*unit.AttachWeapon("Weapon", weapon, true));
    }
    static UnitBodyView& BodyOf(const BattleUnitInfo& unit) { return dynamic_cast<UnitBodyView&>(*unit.View); }
    static SpriteRenderer& SpriteOf(const BattleUnitInfo& unit) {
        return *unit.View->Object().GetBelow<SpriteRenderer>();
    }
};

TEST_F(UnitViewTest, AStepPushesAndTurnsUnlessTheUnitIsHeld) {
    BattleHeroInfo& hero = Hero();
    UnitBodyView& body = BodyOf(hero);
    const float power = hero.GetAbilityValue(eAbilityType::MovePower).ToFloat();
    body.MovePosition({-0.5f, 0}, 0.02f);
    // The second step goes straight up: its push adds to the first, giving (-0.5, 1) in all, and
    // having no sideways part it must leave the hero facing left.
    body.MovePosition({0, 1}, 0.02f);
    EXPECT_TRUE(power > 0 && body.Rigid->Speed.Near(Vec2{-0.5f, 1} * power * 0.02f));
    EXPECT_TRUE(hero.IsLeftDirection);
    EXPECT_EQ(body.BodyRoot->LocalScale().X, -1);

    hero.IsCantMove = true;
    body.MovePosition({1, 0}, 0.02f);
    // A push from elsewhere is tried too, and a strong one, since being held has to stop both ways
    // of moving.
    body.MovePositionOther({1, 0}, 10);
    Field.Run(0.2);
    EXPECT_EQ(hero.Position(), Vec2());
    EXPECT_TRUE(hero.IsLeftDirection);
}

TEST_F(UnitViewTest, AFollowerPassesThroughOthersAtItsLeadersPace) {
    BattleHeroInfo& leader = Field.Hero();
    ActorData slow = TestBattle::HeroRow();
    // A pace of its own that differs from the leader's; if the follower used it, the speeds below
    // would not match.
    slow.MovePower = 1;
    BattleHeroInfo& follower = Field.Hero(slow, {3, 0});
    follower.MainHeroInfo = &leader;
    for (BattleHeroInfo* hero : {&leader, &follower}) BodyOf(*hero).MovePosition({1, 0}, 0.02f);
    EXPECT_EQ(BodyOf(follower).Rigid->Speed, BodyOf(leader).Rigid->Speed);
    EXPECT_TRUE(BodyOf(follower).MainCollider->IsTrigger);
    EXPECT_FALSE(BodyOf(leader).MainCollider->IsTrigger);
}

TEST_F(UnitViewTest, ASecondHitBeginsFlashAndShakeAnewAndNothingStays) {
    BattleHeroInfo& hero = Hero();
    hero.WhenAttacked();
    Field.Run(0.2);
    hero.WhenAttacked();
    // By now 0.35 s have gone since the first hit, more than the 0.3 s of a shake. Only a shake
    // begun anew by the second hit can still move the body.
    Field.Run(0.15, 0.01);
    EXPECT_NEAR(SpriteOf(hero).Tint.G, 0.72f, 0.04f);  // half way back
    EXPECT_NE(BodyOf(hero).BodyRoot->LocalPosition(), Vec3());
    // Now 0.35 s after the second hit, so flash and shake are both over.
    Field.Run(0.2);
    EXPECT_EQ(SpriteOf(hero).Tint, Color());
    EXPECT_TRUE(BodyOf(hero).BodyRoot->LocalPosition().XY().Near({}));
}

TEST_F(UnitViewTest, AFlipBookFollowsItsRowAndRestsWhileHeld) {
    ActorData row = Figure(TestBattle::EnemyRow(),
                           R"("UnitSpriteSimpleView": {"AllSprites": ["UI/Star", "UI/Glow", "UI/Lock"]})");
    // FPS1 has to differ from zero for the row to count. Starting at 1 leaves Glow and Lock as
    // pages, hence the letters G and L below, and "Unknown" names a point that the figure lacks,
    // which setup must pass over.
    row.MonsterExtraData2 = {.FPS1 = 1,
                             .FrameInfoZ = 1,
                             .FrameInfoW = 9,
                             .ShakeAmount = 1,
                             .Scale = 2,
                             .ColRadius = 0.3f,
                             .ExtraObjectInfos = {{"Attacked", {0, 2}}, {"Unknown", {}}}};
    BattleUnitInfo& monster = Field.Enemy(row, {});
    EXPECT_EQ(BodyOf(monster).MainCollider->Radius, 0.3f);
    // The point hangs on BodyRoot and not on BodyScale, so the scale of 2 does not double its
    // height.
    EXPECT_EQ(monster.GetExtraPosition("Attacked"), Vec2(0, 2));
    std::string pages;
    for (const bool held : {false, false, false, true, false}) {
        pages += SpriteOf(monster).Sprite->Name[0];
        monster.IsCantMove = held;
        // Two frames of 0.052 s make 0.104 s, just over the 0.1 s of a page, so each round turns
        // one page. The held fourth round turns none, which is why the last letter repeats.
        Field.Run(0.104, 0.052);
    }
    // The first page is drawn at random, so either order is right.
    EXPECT_TRUE(pages == "GLGLL" || pages == "LGLGG") << pages;  // the row asks for more pages than there are

    // With a time scale of zero the game clock stands, yet the flash must go on fading.
    const Guard frozen = Service<TimeController>().AddScale(0);
    monster.WhenAttacked();
    Field.Run(0.1);
    EXPECT_NEAR(SpriteOf(monster).Tint.G, 0.63f, 0.05f) << "a flash ends also while the battle stands";
    EXPECT_EQ(BodyOf(monster).BodyRoot->LocalPosition(), Vec3());
}

TEST_F(UnitViewTest, WhoLeadsStandsBeforeTheEffectsAlsoAfterAnEntrance) {
    BattleHeroInfo &first = Field.Hero(), &second = Field.HeroAt({2, 0});
    const auto isOnTop = [](BattleUnitInfo& hero) {
        const auto group = BodyOf(hero).RendererSortingGroup;
        return group && group->SortingLayer == eSortingLayer::WorldTop;
    };
    EXPECT_EQ(std::pair(isOnTop(first), isOnTop(second)), std::pair(true, false));
    // The lead changes while the entrance still lifts the second hero. Dropping the guard must
    // then leave the order that fits the new leader, not the one from before the lift.
    Guard entrance = second.View->LiftToTop();
    Field->ChangeMainHero(second);
    entrance.Drop();
    EXPECT_EQ(std::pair(isOnTop(first), isOnTop(second)), std::pair(false, true));
}

TEST_F(UnitViewTest, WhoIsHeldTurnsOnlyWhenItIsLetGo) {
    BattleHeroInfo& hero = Hero();
    const auto facing = [&] { return BodyOf(hero).BodyRoot->LocalScale().X; };
    hero.IsCantMove = true;
    hero.LookAt({-5, 0});
    EXPECT_EQ(facing(), 1);
    // Letting go is enough to turn the body: no further LookAt and no frame comes between.
    hero.IsCantMove = false;
    EXPECT_EQ(facing(), -1);
}

TEST_F(UnitViewTest, ALongWeaponIsMirroredToTheLeft) {
    BattleHeroInfo& hero = Hero();
    auto& gun = Give<HeavyLauncherView>(hero, R"("HeavyLauncherView": {})");
    EXPECT_EQ(gun.RendererSortingGroup->SortingOrder, -1);
    gun.IsUse = true;
    // 270 and 90 point straight down and up, the limits that still count as right; 200 lies beyond
    // them and is mirrored.
    for (const auto [aim, side] : {std::pair(270.f, 1), {90, 1}, {200, -1}}) {
        gun.SetRotation(aim);
        Field.Run(0.04);
        EXPECT_EQ(gun.SideAnchor->LocalScale().X, side);
        EXPECT_NEAR(gun.GetRotation(), aim, 0.01f);
    }
    // The last aim left it mirrored. Once no skill uses it, it follows its hero again, who faces
    // right.
    gun.IsUse = false;
    Field.Run(0.04);
    EXPECT_EQ(gun.SideAnchor->LocalScale().X, 1);
}

TEST_F(UnitViewTest, ASpearCanBeThrownAgain) {
    auto& spear = Give<SpearView>(Hero(), R"("SpearView": {})");
    // The second round is the point: the first leaves the blade hidden and 15 up, so a height of 0
    // shows that the rest pose was restored.
    for (int thrust = 0; thrust < 2; thrust++) {
        const Task<> action = spear.PlayAction(1, Field.Game.Life);
        Field.Run(0.1);
        EXPECT_TRUE(spear.Anchor->ActiveSelf() && spear.Anchor->LocalPosition().Y == 0);
        // With the 0.1 s before, this passes the 0.5 s that a thrust takes.
        Field.Run(0.5);
        EXPECT_TRUE(action.Done() && !spear.Anchor->ActiveSelf());
    }
}

TEST_F(UnitViewTest, TheDragonFollowsOnlyWhileNobodyStopsIt) {
    BattleHeroInfo& hero = Hero();
    auto& dragon = Give<ZozovuDragonWeaponView>(hero, R"("ZozovuDragonWeaponView": {})");
    // Two reasons are held at once, so dropping one must not set the dragon free.
    Guard first = dragon.StopFollow("Breath"), second = dragon.StopFollow("Roar");
    hero.WhenTeleport({-5, 0});
    first.Drop();
    Field.Run(0.5);
    EXPECT_EQ(dragon.Object().Position().X, 0);
    second.Drop();
    Field.Run(2);
    EXPECT_NEAR(dragon.Object().Position().X, -5, 0.05f);
    EXPECT_LT(dragon.Object().World().AxisX.X, 0);
}

TEST_F(UnitViewTest, ABowAimsWhereItsHeroGoesUnlessASkillHoldsIt) {
    BattleHeroInfo& hero = Hero(R"(, "DavuduWeaponController": {"TrAnchorWeapon": "Weapon"})");
    auto& bow = *hero.GetExtraControlView<DavuduWeaponController>();
    hero.Direction = {0, 1};
    // Less than the 0.3 s of a turn, so the bow is still moving when the fixed angle comes and
    // must stop that turn as well.
    Field.Run(0.25);
    bow.PlayWeaponAnimation(30);
    Field.Run(1);
    EXPECT_NEAR(bow.TrAnchorWeapon->LocalEuler().Z, 30, 0.01f);
    bow.SetRotate();
    // Each tick of 0.1 s covers a third of the way left, so of the 60 degrees from 30 to 90 next
    // to nothing remains after twenty.
    Field.Run(2);
    EXPECT_NEAR(bow.TrAnchorWeapon->LocalEuler().Z, 90, 1);
}

}  // namespace
