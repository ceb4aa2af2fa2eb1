/*
 * Bundles the album, comics and study screens into one ScreenFamily, made of a function that
 * registers their components, one that adds their models to the services and one that lists sample
 * openings. CollectionsScreens only hands these functions over, so nothing is registered or opened
 * until whoever holds the family calls them. The samples open models through the UIController they
 * are given. Those that need a study under way first write one into the player's data and then
 * open the screen, because the screen is to find it there.
 */
#include "game/ui/screens/collections/CollectionsScreens.h"

#include "engine/base/Services.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/data/ActorTables.h"
#include "game/player/Marks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/PushMessageService.h"
#include "game/ui/framework/OnceFilled.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/collections/book/UICharacterBookView.h"
#include "game/ui/screens/collections/book/UICharacterCollectionModel.h"
#include "game/ui/screens/collections/comics/ComicsViews.h"
#include "game/ui/screens/collections/comics/UI4CutControlModel.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorEnchantResultModel.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorSelectTeacherModel.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorView.h"

namespace {

// Pairs each component type with its name written out as a string, so a renamed class needs both
// halves of its row changed. The array is static, so it outlives the call whatever
// AddComponentKinds keeps of it.
void AddCollectionsComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UICharacterBookMainView>("UICharacterBookMainView"),
        KindOf<UICharacterBookView>("UICharacterBookView"),
        KindOf<UICharacterBookSlotCell>("UICharacterBookSlotCell"),
        KindOf<UICharacterBookCardSlotCell>("UICharacterBookCardSlotCell"),
        KindOf<UICharacterCollectionView>("UICharacterCollectionView"),
        KindOf<UICharacterCollectionSlotCell>("UICharacterCollectionSlotCell"),
        KindOf<UIComicsMainStoryView>("UIComicsMainStoryView"),
        KindOf<UIComicsMainStorySlotCell>("UIComicsMainStorySlotCell"),
        KindOf<UIComicsActorStoryView>("UIComicsActorStoryView"),
        KindOf<UIComicsActorStoryGroupSlotCell>("UIComicsActorStoryGroupSlotCell"),
        KindOf<UIComicsActorStorySlotCell>("UIComicsActorStorySlotCell"),
        KindOf<UIComicsActorStoryListView>("UIComicsActorStoryListView"),
        KindOf<UIComicsActorStoryListSlotCell>("UIComicsActorStoryListSlotCell"),
        KindOf<UI4CutControlView>("UI4CutControlView"),
        KindOf<UI4CutView>("UI4CutView"),
        KindOf<UIIntensiveMajorView>("UIIntensiveMajorView"),
        KindOf<UIIntensiveMajorMainSlotCell>("UIIntensiveMajorMainSlotCell"),
        KindOf<UIIntensiveMajorSlotCell>("UIIntensiveMajorSlotCell"),
        KindOf<UIIntensiveMajorSelectTeacherView>("UIIntensiveMajorSelectTeacherView"),
        KindOf<UIIntensiveMajorSelectTeacherSlotCell>("UIIntensiveMajorSelectTeacherSlotCell"),
        KindOf<UIIntensiveMajorEnchantResultView>("UIIntensiveMajorEnchantResultView"),
        KindOf<UIIntensiveMajorEnchantResultSlotCell>("UIIntensiveMajorEnchantResultSlotCell"),
    };
    AddComponentKinds(kinds);
}

// Models are added by type alone. A constructor argument, such as the UIController that
// UICharacterCollectionModel takes, has to come from Services.
void AddCollectionsModels(Services& services) {
    services.Add<UICharacterBookModel>();
    services.Add<UICharacterBookMainModel>();
    services.Add<UICharacterCollectionModel>();
    services.Add<UIComicsMainModel>();
    services.Add<UIComicsMainStoryModel>();
    services.Add<UIComicsActorStoryModel>();
    services.Add<UIComicsActorStoryListModel>();
    services.Add<UI4CutControlModel>();
    services.Add<UIIntensiveMajorModel>();
    services.Add<UIIntensiveMajorSelectTeacherModel>();
    services.Add<UIIntensiveMajorEnchantResultModel>();
}

// A study of three hours, and a few levels of the sword.
void GiveSampleStudy() {
    auto& player = Service<PlayerDataManager>();
    // The start is set back from the server's clock in milliseconds, so the study is three hours
    // old whenever the sample is run. The whole struct is assigned: a study already in the
    // player's data is replaced, and fields not named here get their defaults.
    player.Data.IntensiveMajor = {.StartTime = double(player.GetCurrentServerUTCTimeMilliseconds() - 3 * OneHour),
                                  .Teacher = 2,
                                  .Levels = {{eWeaponType::Sword, {4, 2, 0, 3, 1, 5, 2, 1}}}};
}

// The tap waits for OnceFilled because it takes the first main cell by index, which must exist by
// then. The flag is captured by value, since the callback may run after this function has
// returned.
void OpenSampleMajor(UIController& ui, bool atWeapon) {
    GiveSampleStudy();
    OnceFilled(ui.Open<UIIntensiveMajorModel>(), [atWeapon](UIIntensiveMajorModel::Showing& it) {
        if (atWeapon) it.MainSlotCellInfos.Tap(it.MainSlotCellInfos[0]);
    });
}

void OpenSampleResearch(UIController& ui) {
    GiveSampleStudy();
    // The lists hold seven and six entries while the sample study has eight sword levels, so the
    // sample also shows a result whose lists are shorter than the levels.
    ui.Open<UIIntensiveMajorEnchantResultModel>(eWeaponType::Sword, std::vector{2, 1, 0, 3, 0, 2, 1},
                                                std::vector{2, 0, 0, 3, 0, 1});
}

std::vector<ScreenSample> CollectionsSamples(UIController& ui) {
    // Makes the opener for one comic. The inner lambda copies the index, which is gone once the
    // outer call returns, but holds ui by reference, so ui must outlive the list of samples. The
    // table is searched when the sample is run, not when the list is built.
    const auto comic = [&ui](int32_t index) {
        return [&ui, index] { ui.Open<UI4CutControlModel>(Service<ComicsTable>().Find(index)); };
    };
    const auto heroComics = [&ui](int32_t hero) {
        return [&ui, hero] { ui.Open<UIComicsActorStoryListModel>(Service<ActorTable>().Find(hero)); };
    };
    // The Bosses row passes no type because the showing starts with bosses by default. The four
    // Major rows leave out the last flag and so take its default.
    return {
        {"Album", "Cards", [&ui] { ui.Open<UICharacterBookMainModel>(); }, true},
        {"Album", "Teachers", [&ui] { ui.Open<UICharacterCollectionModel>(eCharacterCollcitionType::Teacher); },
         true},
        {"Album", "Bosses", [&ui] { ui.Open<UICharacterCollectionModel>(); }, true},
        {"Comics", "Shelf", [&ui] { ui.Open<UIComicsMainModel>(); }, true},
        {"Comics", "Story", [&ui] { ui.Open<UIComicsMainStoryModel>(); }, true},
        {"Comics", "Heroes", [&ui] { ui.Open<UIComicsActorStoryModel>(); }, true},
        {"Comics", "Hero", heroComics(10001), true},
        {"Comics", "None", heroComics(10501), true},
        {"Comic", "Bell", comic(1), true},
        {"Comic", "Summer", comic(11), true},
        {"Comic", "Cookie", comic(12), true},
        {"Major", "Study", [&ui] { OpenSampleMajor(ui, false); }},
        {"Major", "Weapon", [&ui] { OpenSampleMajor(ui, true); }},
        {"Major", "Teachers", [&ui] { ui.Open<UIIntensiveMajorSelectTeacherModel>(); }},
        {"Major", "Research", [&ui] { OpenSampleResearch(ui); }},
    };
}

}  // namespace

ScreenFamily CollectionsScreens() {
    return {.AddComponents = AddCollectionsComponents,
            .AddModels = AddCollectionsModels,
            .Samples = CollectionsSamples};
}
