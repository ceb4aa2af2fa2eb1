/*
 * Serves two releases from a local site and checks that the switch for the next one works in both
 * directions.
 */
#include "game/core/GameContent.h"

#include "engine/platform/TestWebServer.h"
#include "game/core/TestCore.h"

using GameContent = TestCore;

TEST_F(GameContent, ComesFromTheReleaseOfTheBuild) {
    WriteTestPackage(Folder / "site/Assets/ServerData/Android", {{"Live", "file", "1"}}, "Tables");
    WriteTestPackage(Folder / "site/Assets/ServerData/NextUpdate/Android", {{"Next", "file", "22"}}, "Costume");
    TestWebServer server;
    server.set_mount_point("/", Folder / "site");
    Assets& assets = Install({}, server.Begin() + "Assets/ServerData/Android/");

    for (const bool isDevAccount : {true, false}) {
        UseNextUpdate(assets, isDevAccount);
        ASSERT_TRUE(Await(DownloadContentAsync(assets, Life)));
        EXPECT_EQ(assets.Has("Next"), isDevAccount);
        EXPECT_EQ(assets.Has("Live"), !isDevAccount);
    }

    assets.ClearCache("Tables");
    // With the label out of the cache and the files gone from the site, there is something to
    // fetch and nowhere to get it, so the call must fail.
    std::filesystem::remove_all(Folder / "site/Assets");
    EXPECT_TRUE(Await(DownloadContentAsync(assets, Life)).Error);
}
