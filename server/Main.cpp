/*
 * Starts the game server from the command line and keeps it up until SIGINT or SIGTERM. Options
 * come first, then the tables are registered as services and loaded from the built content, then
 * the random generator is seeded, and last the server is constructed. From there the main thread
 * only waits. A bad option or a caught exception ends with exit code 1.
 */
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <optional>

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/base/math/Random.h"
#include "engine/platform/Codec.h"
#include "game/core/CRandom.h"
#include "game/data/TableExtension.h"
#include "server/GameServer.h"

namespace {

constexpr const char* Usage = R"(Usage: galvorne-server [options]
  --port N         up to 65535, instead of 5000; 0 takes any that is free
  --host ADDRESS   instead of 127.0.0.1, which only this machine reaches
  --content DIR    the built content, instead of build/content
  --accounts FILE  instead of the one in your data folder
  --test           lets test requests break the connection, and draws the same at every start
)";

// An XDG_DATA_HOME that is set but empty counts as unset. Without HOME as well, the result is
// relative to the working directory: ./.local/share.
std::filesystem::path DataFolder() {
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder) return folder;
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share";
}

Task<> LoadTablesAsync(Assets& assets, Scope& scope, std::optional<std::vector<std::string>>& faults) {
    faults = co_await LoadTableAsync(assets, scope);
}

// The same tables that the game downloads. A missing one counts as empty.
void LoadTables(const std::filesystem::path& content) {
    if (!std::filesystem::exists(content / "remote" / AssetCatalogue::FileName))
        throw std::runtime_error("there is no built content in " + content.string() +
                                 ". Start with ./serve or ./play, which build it");
    FrameLoop loop;
    Scope life;
    Assets assets(content / "remote", content / "server-cache", "");
    std::optional<std::vector<std::string>> faults;
    // The task holds references to these locals, so the loop below must run until it has set
    // faults. An empty list also ends the wait, since the optional then has a value.
    life.Start(LoadTablesAsync(assets, life, faults));
    while (!faults) loop.Frame(0.01);
    // Faults are printed but do not stop the start.
    for (const std::string& fault : *faults) std::fprintf(stderr, "%s\n", fault.c_str());
    BuildTableDatas();
}

}  // namespace

int main(int count, char** arguments) {
    GameServer::Options options;
    options.Content = "build/content";
    options.Accounts = DataFolder() / "galvorne/server/accounts.db";
    for (int i = 1; i < count; i++) {
        const std::string_view option = arguments[i];
        const char* value = i + 1 < count ? arguments[i + 1] : nullptr;
        if (option == "--test") {
            options.TakesTestRequests = true;
            continue;
        }
        if (option == "--port" && value && ParseNumber<uint16_t>(value))
            options.Port = *ParseNumber<uint16_t>(value);
        else if (option == "--host" && value)
            options.Host = value;
        else if (option == "--content" && value)
            options.Content = value;
        else if (option == "--accounts" && value)
            options.Accounts = value;
        else {
            std::fputs(Usage, stderr);
            return 1;
        }
        // Skips the value just used: after "--port 0" at 1 and 2, the next option read is at 3.
        i++;
    }

    // Handled below, by this thread alone.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    // Threads started later inherit this mask, so neither signal can end the process through one
    // of them. One that arrives during loading stays pending until sigwait.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    try {
        Services services;
        for (const TableEntry& entry : AllTables()) entry.AddTo(services);
        LoadTables(options.Content);
        uint64_t seed = 1;
        // With --test the seed stays 1, which makes the draws repeat.
        if (!options.TakesTestRequests) std::memcpy(&seed, SecureRandomBytes(sizeof seed).data(), sizeof seed);
        CRandom.Seed(seed);

        // Only now, because LoadTables appends "remote" itself.
        options.Content /= "remote";
        const GameServer server(options);
        // Asks the server for its port, as option 0 leaves the choice open.
        std::printf("The game server listens on http://%s:%d/\n", options.Host.c_str(), server.Port());
        // Piped output is buffered, and the wait below would hold this line back.
        std::fflush(stdout);
        int signal = 0;
        sigwait(&ends, &signal);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "galvorne-server: %s\n", error.what());
        return 1;
    }
}
