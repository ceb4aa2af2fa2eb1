/*
 * Downloads built sound bundles from a running server process into an empty cache, and checks how
 * loading, resuming and releasing work together. Both tests teach the sound kind and update the
 * catalogue before they download. The built content must exist beforehand.
 */
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/audio/Mixer.h"
#include "engine/base/TestAwait.h"
#include "engine/base/TestFolder.h"
#include "engine/base/TestPaths.h"
#include "engine/platform/Files.h"
#include "game/app/ProjectInstaller.h"
#include "tools/tour/ServerProcess.h"

namespace {

// The built content, handed out by the game's own server.
struct ContentServer : testing::Test {
    // The order of the members counts: Server needs Folder, and Content needs the address of the
    // running Server. Life comes last and so ends first, while Content is still there.
    const std::filesystem::path Folder = TestFolder(), Built = BuildDir() / "../content";
    const ServerProcess Server{Folder / "server"};
    FrameLoop Loop;
    Assets Content{Built / "package", Folder / "cache", ProjectSettings{Server.Address()}.Content()};
    Scope Life;

    std::filesystem::path BundleOf(const std::string& label) const {
        // A bundle's file name is its label, an underscore and more, so the label alone can't name
        // the file.
        for (const auto& file : std::filesystem::directory_iterator(Built / "remote"))
            if (file.path().filename().string().starts_with(label + "_")) return file;
        return {};
    }
};

}  // namespace

TEST_F(ContentServer, ABrokenDownloadGoesOnAndAFailedLoadIsTriedAgain) {
    TeachSounds(Content);
    const auto load = [&] { return *Await(Content.LoadAsync<const SoundClip>("BGM_Lobby", Life)).Value; };
    ASSERT_TRUE(Await(Content.UpdateAsync(Life)));
    EXPECT_FALSE(load());

    const std::string whole = ReadFile(BundleOf("BGMs")).value();
    // A .part file with the first 1000 bytes looks like a download that was interrupted; only the
    // rest should still be asked for.
    ReplaceFile(Folder / "cache" / BundleOf("BGMs").filename().concat(".part"), whole.substr(0, 1000));
    EXPECT_EQ(Content.SizeToLoad({"BGMs"}), int64_t(whole.size()) - 1000);
    int requests = 0;
    // Only the first request is sent to an address that doesn't exist. It fails, and the next one
    // goes through.
    Content.Redirect = [&](const std::string& address) { return requests++ ? address : address + ".gone"; };
    EXPECT_FALSE(Await(Content.DownloadAsync({"BGMs"}, Life)));

    auto first = Content.DownloadAsync({"BGMs"}, Life);
    EXPECT_TRUE(Await(Content.DownloadAsync({"BGMs"}, Life)));
    EXPECT_TRUE(Await(std::move(first)));
    EXPECT_EQ(requests, 2);  // the second caller joined, and the rest fitted what was there
    EXPECT_TRUE(load());
}

TEST_F(ContentServer, AClipOutlivesTheScopeThatLoadedIt) {
    TeachSounds(Content);
    ASSERT_TRUE(Await(Content.UpdateAsync(Life)) && Await(Content.DownloadAsync({"BGMs"}, Life)));
    Mixer mixer(
        [this](std::string address, Scope& scope) { return Content.LoadAsync<const SoundClip>(address, scope); },
        Mixer::Output::Silent);
    Scope battle;
    Content.KeepFor(battle);
    ASSERT_TRUE(*Await(Content.LoadAsync<const SoundClip>("BGM_Lobby", battle)).Value);
    mixer.PlayMusic("BGM_Lobby", MusicTransition::Swift);
    // From here only the mixer can still hold the clip. The frame after it lets releases take
    // effect, as does the one after StopMusic.
    battle.End();
    Loop.Frame(0.1);
    EXPECT_TRUE(Content.Get<const SoundClip>("BGM_Lobby"));
    mixer.StopMusic();
    Loop.Frame(0.1);
    EXPECT_FALSE(Content.Get<const SoundClip>("BGM_Lobby"));
}
