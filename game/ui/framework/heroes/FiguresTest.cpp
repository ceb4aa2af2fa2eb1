/*
 * Tests illustrations, figure slots and costumes with real game data in a running test game. Most
 * steps start a load, let the game run until a condition holds, and then look at the scene,
 * because loading takes time. The cases cover what is shown, which of several requests wins, what
 * stays visible meanwhile, and what is released when a scope ends.
 */
#include "engine/assets/Assets.h"
#include "engine/scene/Stage.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/heroes/Costume.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/heroes/UIHeroView.h"
#include "game/ui/framework/heroes/UISetIllustData.h"

namespace {

using Figures = GameTest;

// Runs the game until the illustration is there. Address and target are passed as arguments, since
// a coroutine keeps its parameters in its own frame but not a lambda's captures. The target is a
// reference, so data has to outlive the wait. The load belongs to the game's Life and not to this
// call.
IllustRef Load(TestGame& game, const std::string& address) {
    IllustRef data;
    game.Wait([](std::string address, IllustRef& to, Scope& scope) -> Task<> {
        to = co_await LoadIllustAsync(address, scope);
    }(address, data, game.Life));
    return data;
}

// One placed illustration is reused for the skins in turn, so a figure or background layer left
// over from the previous skin would spoil the child counts.
TEST_F(Figures, EverySkinHasAnIllustrationThatIsShownMovingOrFlat) {
    auto& shown = *Game->Place("Illustration").Get<UISetIllustData>();
    std::set<bool> forms;
    for (const ActorSkinData& skin : Service<ActorSkinTable>().Values()) {
        if (Service<ActorTable>().FirstOfGroup(skin.Group)->ClassIndex == 0) continue;  // a boss has only a figure
        SCOPED_TRACE(skin.IllustDataAddress);
        const IllustRef data = Load(*Game, skin.IllustDataAddress);
        ASSERT_TRUE(data && data->Actor && data->Background);
        shown.SetupActor(data);
        shown.SetupBg(data);
        Game->Run();

        const bool moves = bool(data->SkeletonActor);
        forms.insert(moves);
        EXPECT_EQ(shown.Actor->Active(), !moves);
        // The bool counts as 1 or 0: one figure for a moving skin, none for a flat one.
        EXPECT_EQ(shown.SkeletonActorRoot->ChildCount(), moves);
        EXPECT_EQ(shown.Bg->Object().ChildCount(), data->BackgroundLayers.size());
        Game->Picture(skin.IllustDataAddress);
        EXPECT_EQ(shown.PlayTouch(), moves);
    }
    // Both true and false must have come up, or one of the two forms would have gone untested.
    EXPECT_EQ(forms.size(), 2);

    shown.Clear();
    EXPECT_FALSE(shown.Actor->Active() || shown.Bg->Active() || shown.PlayTouch());
}

TEST_F(Figures, TheLatestIllustrationWins) {
    auto& shown = *Game->Place("Illustration").Get<UISetIllustData>();
    // Holding this one keeps it loaded, so that the later request can be served while the earlier
    // one still waits for its file.
    const IllustRef flat = Load(*Game, "Illust_Davudu");
    shown.Show("Illust_Vavi");  // has to be loaded
    shown.Show("Illust_Davudu");
    // Waits until the file of the displaced request has arrived too. Had that request survived,
    // its figure would now appear and fail the checks below.
    Load(*Game, "Illust_Vavi");
    Game->Run(0.1);
    EXPECT_EQ(shown.Actor->Sprite, flat->Actor);
    EXPECT_EQ(shown.SkeletonActorRoot->ChildCount(), 0);

    shown.Show("Illust_Vavi");
    EXPECT_TRUE(shown.Actor->Active()) << "it stays until the next one is there";
    ASSERT_TRUE(Game->WaitUntil([&] { return shown.SkeletonActorRoot->ChildCount() == 1; }));
    EXPECT_FALSE(shown.Actor->Active());
}

// Pictures named in a template's text load by themselves. The first object asks for both
// background and character, and the character wins, which is why "Vavi" is expected for it.
TEST_F(Figures, TemplatesNamePicturesThatComeLater) {
    SceneObject& object = Game->PlaceText(R"({"children": [
        {"Image": {}, "DIllustData": {"IllustDataAssetName": "Illust_Vavi", "IsApplyBg": true, "IsApplyCharacter": true}},
        {"Image": {}, "DImage": {"Atlas": "ItemIconAtlas", "Sprite": "Gold"}},
        {"UISetIllustData": {"Address": "Illust_Vavi", "IsApplyBg": true}, "children": [{"name": "Bg", "Image": {}}]}]})");
    // Collected before anything has loaded, so the list holds the three images written above and
    // not the layers that the background adds later.
    const auto images = object.GetAllBelow<UIImage>();
    EXPECT_FALSE(images[0]->Enabled() || images[1]->Enabled());
    ASSERT_TRUE(Game->WaitUntil([&] { return images[0]->Sprite && images[1]->Sprite && images[2]->Sprite; }));
    std::string shown;
    for (const UIImage* image : images) shown += image->Active() ? image->Sprite->Name + " " : "";
    EXPECT_EQ(shown, "Vavi Gold LobbyBackFar ");
}

// Follows one slot through its life: competing requests, a repeated one, a change of pose while
// hidden, a replacement, the end of the scope and an address that doesn't exist.
TEST_F(Figures, ASlotShowsTheLatestFigureAndLetsItGoWithTheScope) {
    auto& slot = Stage::Current().Scene().AddChild("Slot").Add<FigureSlot>();
    Scope opening;
    // Set before there is a figure; the slot remembers it for the one that comes.
    slot.SetRun();
    auto first = slot.ShowAsync("UIHero_Vavi", opening), second = slot.ShowAsync("UIHero_Beleth", opening);
    // The displaced call has to finish as well: it returns false instead of waiting on.
    ASSERT_TRUE(Game->WaitUntil([&] { return first.Done() && second.Done(); }));
    ASSERT_EQ(slot.Object().ChildCount(), 1);
    EXPECT_EQ(slot.Figure()->Name(), "Beleth");
    EXPECT_EQ(slot.Object().Copy(nullptr).ChildCount(), 0) << "the copy of a cell begins empty";
    const SceneObject* const figure = slot.Figure();
    slot.Show("UIHero_Beleth", opening);
    EXPECT_EQ(slot.Figure(), figure) << "asked for again, it doesn't flicker";

    UIHeroView& hero = *slot.Hero();
    EXPECT_TRUE(hero.MainAnimator->IsPlaying("Run") && hero.MainAnimator->RealTime);
    // The pose is changed while the figure is hidden, and must be in effect once it is shown
    // again.
    slot.Object().SetActive(false);
    slot.SetIdle();
    slot.Object().SetActive(true);
    Game->Run();
    EXPECT_TRUE(hero.MainAnimator->IsPlaying("Idle"));
    EXPECT_EQ(CostumeAnchorOf(hero, eCostumeViewPos::HeadUp).Name(), "Head");
    EXPECT_EQ(&CostumeAnchorOf(hero, eCostumeViewPos::None), hero.Back->Parent());
    // Without a place for the ground the anchor falls back to the hero's own object, which is the
    // figure's root.
    hero.Ground = nullptr;
    EXPECT_EQ(&CostumeAnchorOf(hero, eCostumeViewPos::Ground), slot.Figure());

    slot.Show("UIHero_Vavi", opening);
    EXPECT_EQ(slot.Figure(), figure) << "it stays until the next one is there";
    ASSERT_TRUE(Game->WaitUntil([&] { return slot.Figure() != figure; }));
    EXPECT_EQ(slot.Figure()->Name(), "Vavi");
    EXPECT_EQ(slot.Object().ChildCount(), 1);

    opening.End();
    Game->Run(0.1);
    EXPECT_EQ(slot.Figure(), nullptr);
    // With the figure its template was let go, and with that the atlas, which is no longer found
    // among the loaded assets.
    EXPECT_EQ(Service<Assets>().Get<const Atlas>("FigureVavi"), nullptr);

    // A missing template ends the task too, and leaves the slot empty.
    auto missing = slot.ShowAsync("UIHero_Nobody", Game->Life);
    EXPECT_TRUE(Game->WaitUntil([&] { return missing.Done(); }) && !slot.Figure());
}

TEST_F(Figures, CostumesHangOnTheirAnchorsOfEachFigureUntilOthersAreWorn) {
    auto& slot = Game->Place("Illustration").AddChild("Slot").Add<FigureSlot>();
    const CostumeData *ribbon = Service<CostumeTable>().Find(11), *wings = Service<CostumeTable>().Find(41);
    const auto parts = [&] { return slot.Object().GetAllBelow<Costume>(); };
    // There is no hero yet, so this just stores the list, and the costumes are put on when the
    // figure arrives. The null stands for an empty place and is skipped.
    slot.Wear({ribbon, nullptr, wings});

    for (const char* figure : {"UIHero_Vavi", "UIHero_Beleth"}) {
        slot.Show(figure, Game->Life);
        ASSERT_TRUE(Game->WaitUntil([&] { return slot.Hero() && parts().size() == 2; })) << figure;
        EXPECT_EQ(slot.Hero()->Head->GetBelow<Costume>()->Object().Name(), ribbon->Address);
        EXPECT_EQ(slot.Hero()->Back->GetBelow<Costume>()->Object().Name(), wings->Address);
    }

    // A new list takes off both costumes and loads the wings afresh, so the parts are searched
    // again instead of being kept from before.
    slot.Wear({wings});
    ASSERT_TRUE(Game->WaitUntil([&] { return parts().size() == 1; }));
    EXPECT_EQ(parts()[0]->Object().Parent(), slot.Hero()->Back.Get());
    EXPECT_TRUE(parts()[0]->UI->ActiveSelf());
}

}  // namespace
