/*
 * Plays one named tour from the command line and tells by the exit code how it went: 0 for
 * success, 1 for failure, 2 for wrong arguments. One ServerProcess lasts for the whole tour, while
 * the game starts anew as often as the tour restarts. TourState lies in shared memory and carries
 * the tour from one start to the next.
 */
#include <cstdio>
#include <filesystem>
#include <optional>

#include "tools/tour/GameProcess.h"
#include "tools/tour/GameTour.h"
#include "tools/tour/ServerProcess.h"

namespace {

constexpr const char* Usage = R"(Usage: galvorne-tour NAME [--pictures [SHEET VIEW]]
Plays tours/NAME.txt without a window, on a new device and with a game server of its own. With --pictures all of them
are loaded, as on a player's device that is slow at it, and the first frames of every screen must be whole; otherwise
only those are loaded that a step of the tour takes. Two numbers make it slower: seconds that each sheet of pictures and
each view take.
)";

void StartGame(const std::string& name, const std::filesystem::path& folder, const ServerProcess& server,
               TourState& state, std::optional<SlowDevice> device) {
    // Set beforehand, so that a start that ends without a result counts as failed. A Restarts left
    // from the last start would repeat the loop in main forever.
    state.End = TourPlayer::eEnd::Failed;
    const auto play = [&] {
        GameTour tour(name, folder, server, state, device ? Window::Show::Offscreen : Window::Show::Unwatched);
        if (device) tour.LookAt(*device);
        tour.Play();
    };
    // Overrules an end that was written before the run broke off.
    if (!RunApart(play)) state.End = TourPlayer::eEnd::Failed;
}

// Each holds a copy of the content. After a failure they stay, to be looked at.
void RemoveDevices(const std::filesystem::path& folder) {
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.is_directory()) std::filesystem::remove_all(entry.path());
}

}  // namespace

int main(int count, char** arguments) {
    // The count is tested first, as arguments[2] may not exist. A single number after --pictures
    // makes it 4 and leads to the usage.
    const bool hasPictures = (count == 3 || count == 5) && arguments[2] == std::string_view("--pictures");
    if (count != 2 && !hasPictures) {
        std::fputs(Usage, stderr);
        return 2;
    }
    const std::string name = arguments[1];
    try {
        std::optional<SlowDevice> device;
        std::string suffix;
        if (hasPictures) device.emplace(), suffix = ".pictures";
        if (count == 5) {
            device = {NumberOf(arguments[3]), NumberOf(arguments[4])};
            suffix = ".slow";
        }
        // The suffix gives each way of playing its own folder.
        const std::filesystem::path folder = "build/tours/" + name + suffix + ".world";
        const ServerProcess server(folder);
        TourState& state = InSharedMemory<TourState>();
        do StartGame(name, folder, server, state, device);
        while (state.End == TourPlayer::eEnd::Restarts);
        if (state.End != TourPlayer::eEnd::Succeeded) return 1;
        RemoveDevices(folder);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "galvorne-tour: %s\n", error.what());
        return 1;
    }
}
