#include "engine/platform/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <stdexcept>

// A folder that cannot be locked at all is no reason not to play.
FolderLock::FolderLock(const std::filesystem::path& folder) : _file(open(folder.c_str(), O_RDONLY | O_CLOEXEC)) {
    if (flock(_file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(_file);
    throw std::runtime_error("the game is already running on " + folder.string());
}

FolderLock::~FolderLock() { close(_file); }
