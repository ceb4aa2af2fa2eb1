/*
 * Runs whole battles to check how units are drawn and how they move. One test bounds the draw
 * calls of a crowd and looks for changing sprites, one compares a monster before and after a hit,
 * and one pushes the leader into the corners of the field. All work on rows of the real tables,
 * and let time pass before they look at the result.
 */
#include <set>

#include "engine/world/SpriteRenderer.h"
#include "game/battle/view/units/UnitSpriteSimpleView.h"
#include "game/data/ActorTables.h"
#include "game/data/StageTables.h"
#include "game/testing/TestBattle.h"

namespace {

TEST(SeasonUnits, ACrowdTurnsItsPagesAndIsDrawnAsOne) {
    TestBattle test;
    test.Start(*Service<StageTable>().Find(1), {10001});
    test.Run(0.04);
    // The count with the hero alone is the base against which the crowd is measured.
    const int alone = test.Game.DrawCalls();
    std::vector<const UnitSpriteSimpleView*> flipBooks;
    for (int i = 0; i < 200; i++) {
        // One row of 20201, eleven of 20101 and 188 of 20001, so that different figures are mixed
        // in the crowd.
        ActorData row = *Service<ActorTable>().Find(i == 150 ? 20201 : i % 19 == 0 ? 20101 : 20001);
        row.Index = 0;
        row.Skills.clear();  // their hits would add numbers and sparks
        // Ten columns from -3.6 to 3.6 and twenty rows; the shift by 1.2 leaves a gap between -1.8
        // and 1.2.
        const Vec2 place{0.8f * float(i % 10) - 3.6f, 0.6f * float(i / 10) - 6};
        const BattleUnitInfo& enemy = test.Enemy(row, place + Vec2{0, i < 100 ? -1.2f : 1.2f});
        if (const auto* view = enemy.View->Get<UnitSpriteSimpleView>()) flipBooks.push_back(view);
    }
    test.Run(0.04);
    EXPECT_LE(test.Game.DrawCalls(), alone + 2);  // bars, and what the hero strikes with

    std::set<SpriteRef> pages;
    for (int frame = 0; frame < 10; frame++) {
        pages.insert(flipBooks.at(0)->MainRenderer->Sprite);
        test.Run(0.02);
    }
    EXPECT_GT(pages.size(), 1u);
}

// Or the same battle would go another way: how a body shakes is another one each time.
TEST(SeasonUnits, AMonsterThatIsHitShakesButFiresFromTheSamePlace) {
    TestBattle test;
    BattleUnitInfo& monster = test.Enemy(*Service<ActorTable>().Find(20001), {3, 0});
    const auto& view = *monster.View->Get<UnitSpriteSimpleView>();
    const auto drawnAt = [&view] { return view.MainRenderer->Object().Position().X; };
    const Vec2 fire = monster.GetExtraPosition("Fire") - monster.Position();
    // Places are taken relative to the body, so that a body which moves does not count as shaking.
    const float rest = drawnAt() - monster.Position().X;
    monster.WhenAttacked();
    test.Run(0.04);
    EXPECT_NE(drawnAt() - monster.Position().X, rest);
    EXPECT_EQ(monster.GetExtraPosition("Fire") - monster.Position(), fire);
}

// The walls stand where the bounds of a stage say.
TEST(SeasonUnits, ALeaderWhoTouchesAWallStandsAtTheEdgeOfTheField) {
    TestBattle test;
    test.Start(*Service<StageTable>().Find(1), {10001});
    BattleHeroInfo& leader = *test->HeroInfo.Value();
    const Rect bounds = *test->MapBounds();
    for (const Vec2 corner : {Vec2{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}) {
        // Starts just short of the corner: in a field 20 wide it stands 9.6 from the middle, and
        // the stick has to bring it to 10.
        leader.WhenTeleport(bounds.Center() + bounds.Size() * corner * 0.48f);
        test.Screens.Stick = corner;
        test.Run(1);
        const Vec2 edge = bounds.Center() + bounds.Size() * corner / 2;
        EXPECT_LT((leader.Position() - edge).Length(), 0.05f) << leader.Position().X << " " << leader.Position().Y;
    }
}

}  // namespace
