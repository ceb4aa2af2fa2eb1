#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>

#include "tools/tour/GameTour.h"
#include "tools/tour/ServerProcess.h"

namespace {

constexpr const char* Usage = R"(Usage: galvorne-tour NAME [--pictures]
Plays tours/NAME.txt without a window, on a new device and with a game server of its own. With --pictures all of them
are loaded as on a player's device; otherwise only those that a step of the tour takes.
)";

// Each start of the game is a process of its own: only the device's folder and the server remember the last one.
void StartGame(const std::string& name, const std::filesystem::path& folder, const ServerProcess& server,
               TourState& state, Window::Show show) {
    state.End = TourPlayer::eEnd::Failed;
    const pid_t game = fork();
    if (game == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        try {
            GameTour(name, folder, server, state, show).Play();
        } catch (const std::exception& error) {
            std::fprintf(stderr, "  FAILED: %s\n", error.what());
            std::exit(1);
        }
        std::exit(0);
    }
    int status = 0;
    if (game < 0 || waitpid(game, &status, 0) != game || status != 0) state.End = TourPlayer::eEnd::Failed;
    if (WIFSIGNALED(status)) std::fprintf(stderr, "  FAILED: the game crashed: %s\n", strsignal(WTERMSIG(status)));
}

TourState& StateForAllProcesses() {
    void* memory = mmap(nullptr, sizeof(TourState), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    return *new (memory) TourState;
}

// Each holds a copy of the content. After a failure they stay, to be looked at.
void RemoveDevices(const std::filesystem::path& folder) {
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.is_directory()) std::filesystem::remove_all(entry.path());
}

}  // namespace

int main(int count, char** arguments) {
    const bool hasPictures = count == 3 && arguments[2] == std::string_view("--pictures");
    if (count != 2 && !hasPictures) {
        std::fputs(Usage, stderr);
        return 2;
    }
    const std::string name = arguments[1];
    try {
        const std::filesystem::path folder = "build/tours/" + name + ".world";
        const ServerProcess server(folder);
        TourState& state = StateForAllProcesses();
        const auto show = hasPictures ? Window::Show::Offscreen : Window::Show::Unwatched;
        do StartGame(name, folder, server, state, show);
        while (state.End == TourPlayer::eEnd::Restarts);
        if (state.End != TourPlayer::eEnd::Succeeded) return 1;
        RemoveDevices(folder);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "galvorne-tour: %s\n", error.what());
        return 1;
    }
}
