/*
 * Puts together a container by hand, with a device in a test folder and the real account classes,
 * and checks that the outside services fit in. MakeAll has to satisfy their constructors; after
 * that a guest signs in, and the reminder account reads its answer from tables and player data.
 */
#include "game/app/OutsideServices.h"

#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/base/TestPaths.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "game/core/IConfirmBox.h"
#include "game/core/TimeController.h"
#include "game/data/TableExtension.h"
#include "game/data/TeacherTables.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AuthService.h"

namespace {

// Answers for the message box, whose screens aren't registered here; both calls finish at once.
struct NoBox : IConfirmBox {
    Task<> OpenConfirm(std::string, std::string) override { co_return; }
    Task<> OpenConfirmOverlay(std::string, std::string) override { co_return; }
};

}  // namespace

TEST(OutsideServices, FindEachOtherAndTheAccount) {
    const std::filesystem::path folder = BuildDir() / "outside-services-test";
    // A guest or settings from an earlier run would change the outcome.
    std::filesystem::remove_all(folder);
    FrameLoop loop;
    const auto device = Device::Make(folder);
    App app(*device);
    SettingsStore store(folder / "settings.json", app);
    // An empty catalogue has to lie in the folder before Assets is made over it.
    ReplaceFile(folder / AssetCatalogue::FileName, ToJson(AssetCatalogue()).Write());
    Assets assets(folder, folder / "cache", "");
    ServerSettings settings;
    Services game;
    game.AddExisting(*device);
    game.AddExisting(app);
    game.AddExisting(store);
    game.AddExisting(assets);
    for (const TableEntry& entry : AllTables()) entry.AddTo(game);
    game.Add<LocalSettingsController>();
    game.Add<TimeController>();
    game.Add<NoBox, IConfirmBox>();
    game.Add<PlayerDataManager, IAccount>();
    game.AddExisting(settings);
    game.Add<MainServerHandler>();
    AddOutsideServices(game, "http://127.0.0.1:1/");
    game.MakeAll();

    const auto signIn = game.Get<AuthService>().SignInAnonymouslyAsync();
    // No frame has run since the call, so the local sign-in must finish without waiting.
    EXPECT_TRUE(signIn.Done());
    EXPECT_TRUE(game.Get<AuthService>().IsGuestUser());

    // Teacher 3 allows 8 hours, so a start at 10:00 ends at 18:00. Before a teacher is set there
    // is no end.
    EXPECT_TRUE(game.Get<TeacherTable>().LoadSource("Teacher", "Index\tMaxIntensiveMajorTime\n3\t8").empty());
    auto& account = game.Get<IReminderAccount>();
    EXPECT_EQ(account.IntensiveMajorEnd(), std::nullopt);
    IntensiveMajorInfo& major = game.Get<PlayerDataManager>().Data.IntensiveMajor;
    major.Teacher = 3;
    major.StartTime = double(DateTime::Of(2026, 3, 4, 10).Milliseconds);
    EXPECT_EQ(account.IntensiveMajorEnd(), DateTime::Of(2026, 3, 4, 18));
}
