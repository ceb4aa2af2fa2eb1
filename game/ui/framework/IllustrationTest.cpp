/*
 * Loads the illustration of every skin in the table and shows them one after the other in the same
 * component, checking that each appears either as a moving skeleton or as a flat picture.
 */
#include "game/data/ActorTables.h"
#include "game/ui/framework/TestGame.h"
#include "game/ui/framework/UISetIllustData.h"

namespace {

IllustRef Load(TestGame& game, const std::string& address) {
    IllustRef data;
    // The task itself returns nothing, so the loaded data comes out through the reference, which
    // stays valid because Wait is called while data is in scope.
    game.Wait([](std::string address, IllustRef& to, Scope& scope) -> Task<> {
        to = co_await LoadIllustAsync(address, scope);
    }(address, data, game.Life));
    return data;
}

TEST(Illustration, EverySkinHasOneThatIsShownMovingOrFlat) {
    if (!TestGame::IsContentBuilt()) GTEST_SKIP() << "the content is not built";
    TestGame game;
    auto& shown = *game.Place("Illustration").Get<UISetIllustData>();
    std::set<bool> forms;
    for (const ActorSkinData& skin : game.Game.Get<ActorSkinTable>().Values()) {
        SCOPED_TRACE(skin.IllustDataAddress);
        const IllustRef data = Load(game, skin.IllustDataAddress);
        ASSERT_TRUE(data && data->Actor && data->Background);
        shown.SetupActor(data);
        shown.SetupBg(data);
        game.Run();

        const bool moves = bool(data->SkeletonActor);
        forms.insert(moves);
        EXPECT_EQ(shown.Actor->Active(), !moves);
        // The bool counts as 0 or 1: one child for a moving skin, none for a flat one. As the
        // component is reused, a skeleton left over from the skin before would show up here.
        EXPECT_EQ(shown.SkeletonActorRoot->ChildCount(), moves);
        EXPECT_EQ(shown.Bg->Object().ChildCount(), data->BackgroundLayers.size());
        game.Picture(skin.IllustDataAddress);
        EXPECT_EQ(shown.PlayTouch(), moves);
    }
    // Both forms must occur among the skins, or one side of the checks above would never have run.
    EXPECT_EQ(forms.size(), 2);

    shown.Clear();
    EXPECT_FALSE(shown.Actor->Active() || shown.Bg->Active() || shown.PlayTouch());
}

}  // namespace
