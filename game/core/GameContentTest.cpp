#include "game/core/GameContent.h"

#include <httplib.h>

#include "game/core/TestCore.h"

using GameContent = TestCore;

TEST_F(GameContent, ComesFromTheReleaseOfTheBuild) {
    WriteTestPackage(Folder / "site/Assets/ServerData/Android", {{"Live", "file", "1"}}, "Tables");
    WriteTestPackage(Folder / "site/Assets/ServerData/NextUpdate/Android", {{"Next", "file", "22"}}, "Costume");
    httplib::Server server;
    server.set_mount_point("/", Folder / "site");
    server.set_keep_alive_max_count(1);
    const int port = server.bind_to_any_port("127.0.0.1");
    std::jthread serving([&] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
    const Guard stop([&] { server.stop(); });
    Assets& assets = Install({}, "http://127.0.0.1:" + std::to_string(port) + "/Assets/ServerData/Android/");

    for (const bool isDevAccount : {true, false}) {
        UseNextUpdate(assets, isDevAccount);
        ASSERT_TRUE(Await(DownloadContentAsync(assets, Life)));
        EXPECT_EQ(assets.Has("Next"), isDevAccount);
        EXPECT_EQ(assets.Has("Live"), !isDevAccount);
    }

    assets.ClearCache("Tables");
    std::filesystem::remove_all(Folder / "site/Assets");
    EXPECT_TRUE(Await(DownloadContentAsync(assets, Life)).Error);
}
