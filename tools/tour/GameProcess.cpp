/*
 * Runs a function in a forked child and reduces the way it ended to a bool, and maps memory that
 * parent and child share.
 */
#include "tools/tour/GameProcess.h"

#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <new>
#include <stdexcept>

bool RunApart(const std::function<void()>& start) {
    const pid_t game = fork();
    if (game == 0) {
        // The child dies with its parent instead of playing on alone.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        try {
            start();
        } catch (const std::exception& error) {
            std::fprintf(stderr, "  FAILED: %s\n", error.what());
            std::exit(1);
        }
        // The child must leave here, or it would return into the caller's code as a second copy.
        std::exit(0);
    }
    int status = 0;
    // If fork fails, status stays 0, so ended has to tell that from a success.
    const bool ended = game > 0 && waitpid(game, &status, 0) == game;
    if (WIFSIGNALED(status)) std::fprintf(stderr, "  FAILED: the game crashed: %s\n", strsignal(WTERMSIG(status)));
    return ended && status == 0;
}

void* detail::MapShared(size_t size) {
    // Stays common to both across fork, so map it before the child starts.
    void* memory = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    return memory;
}
